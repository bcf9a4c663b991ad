#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>

#include "app/engine.h"
#include "data/game_singletons.h"
#include "net/database.h"
#include "net/network.h"
#include "platform/request.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

static std::unique_ptr<RunningGame> g_game;

// Without assets it starts at once; without its folder no save waits for the disk.
static void Start() {
  static const TempFolder empty;
  platform::Settings settings;
  settings.assets = empty.path();
  g_game = std::make_unique<RunningGame>(settings);
  if (!g_game->loadView()) __builtin_trap();
  std::filesystem::remove_all(g_game->saves.path(""));
  std::atexit([] { g_game.reset(); });
}

// The first byte picks the request, the second the column that it asks for; the rest is the reply.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  constexpr int kFirst = 51, kCount = 62;
  if (!g_game) Start();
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
