#include <cstdint>
#include <string>

#include "fuzzed_game.h"
#include "net/network.h"
#include "net/request_table.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

// Listings name the files that the game then asks for: none may leave its folder or run a script.
static void CheckNames() {
  for (int id = 25; id <= 29; ++id) {
    const std::string file = GetRequestFile(*FindRequest(id, nullptr), nullptr);
    if (file.find_first_of("/\\") != std::string::npos || file == ".." || file.ends_with(".php"))
      __builtin_trap();
  }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  GetFuzzedGame();
  const std::string text(reinterpret_cast<const char*>(data), size);
  GetGameUIScene()->m_iGameModePVPStep = 3;
  for (const auto parser : {&CCNetwork::OnDownloadGameReadFilePVP,
                            &CCNetwork::OnDownloadReadGamePVP, &CCNetwork::OnDownloadReadGameShark})
    (GetNetwork()->*parser)(text);
  CheckNames();
  GetGameUIScene()->m_iGameModePVPStep = 0;
  return 0;
}
