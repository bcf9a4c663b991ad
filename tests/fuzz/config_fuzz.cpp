#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string>

#include "net/device_list.h"
#include "net/network.h"
#include "support/running_game.h"

static std::unique_ptr<RunningGame> g_game;

// Without assets it starts at once.
static void Start() {
  static const TempFolder empty;
  platform::Settings settings;
  settings.assets = empty.path();
  g_game = std::make_unique<RunningGame>(settings);
  if (!g_game->loadView()) __builtin_trap();
  // Later than what the game itself keeps until the end, and so before it
  std::atexit([] { g_game.reset(); });
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (!g_game) Start();
  const std::string text(reinterpret_cast<const char*>(data), size);
  for (const auto parser :
       {&CCNetwork::OnDownloadGameAds, &CCNetwork::OnDownloadAdsUpdate,
        &CCNetwork::OnDownloadGameUpdate, &CCNetwork::OnDownloadGameVersion,
        &CCNetwork::OnDownloadGameParams, &CCNetwork::OnDownloadGamePlayParams,
        &CCNetwork::OnDownloadGamePlayID, &CCNetwork::OnDownloadGameNewRelease,
        &CCNetwork::OnDownloadGameEvent01, &CCNetwork::OnDownloadGameEvent02,
        &CCNetwork::OnDownloadGameADV, &CCNetwork::OnDownloadCloudMessage,
        &CCNetwork::OnDownloadGetCurrentTimer, &CCNetwork::OnDownloadGameDeviceID})
    (GetNetwork()->*parser)(text);
  g_game->steps(1);
  return 0;
}
