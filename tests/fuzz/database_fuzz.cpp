#include <cstdint>

#include "app/engine.h"
#include "data/game_singletons.h"
#include "fuzzed_game.h"
#include "net/database.h"
#include "net/network.h"
#include "platform/request.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

// The first byte picks the request, the second the column that it asks for; the rest is the reply.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  constexpr int kFirst = 51, kCount = 62;
  GetFuzzedGame();
  if (size < 2) return 0;
  const int id = kFirst + data[0] % kCount;
  GetNetwork()->m_XNetworkValue[id].m_iSelect = static_cast<int8_t>(data[1]);
  platform::Response response;
  response.status = 200;
  response.ok = true;
  response.body.assign(reinterpret_cast<const char*>(data) + 2, size - 2);
  GetNetwork()->OnFinishedGameDB(id, response);
  GetGameUIScene()->ReleaseRanking();
  Registry().ReleaseGameUIGift();
  return 0;
}
