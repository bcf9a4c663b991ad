#include <cstdint>
#include <string>

#include "fuzzed_game.h"
#include "net/device_list.h"
#include "net/network.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  RunningGame& game = GetFuzzedGame();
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
  game.steps(1);
  return 0;
}
