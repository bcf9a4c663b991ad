#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string>

#include "net/network.h"
#include "net/request_table.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

static std::unique_ptr<RunningGame> g_game;

// Without assets it starts at once.
static void Start() {
  static const TempFolder empty;
  platform::Settings settings;
  settings.assets = empty.path();
  g_game = std::make_unique<RunningGame>(settings);
  if (!g_game->loadView()) __builtin_trap();
  std::atexit([] { g_game.reset(); });
}

// Listings name the files that the game then asks for: none may leave its folder or run a script.
static void CheckNames() {
  for (int id = 25; id <= 29; ++id) {
    const std::string file = GetRequestFile(*FindRequest(id, nullptr), nullptr);
    if (file.find_first_of("/\\") != std::string::npos || file == ".." || file.ends_with(".php"))
      __builtin_trap();
  }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (!g_game) Start();
  const std::string text(reinterpret_cast<const char*>(data), size);
  GetGameUIScene()->m_iGameModePVPStep = 3;
  for (const auto parser : {&CCNetwork::OnDownloadGameReadFilePVP,
                            &CCNetwork::OnDownloadReadGamePVP, &CCNetwork::OnDownloadReadGameShark})
    (GetNetwork()->*parser)(text);
  CheckNames();
  GetGameUIScene()->m_iGameModePVPStep = 0;
  return 0;
}
