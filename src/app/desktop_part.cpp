#include "app/desktop_part.h"

#include <random>
#include <string>

#include "app/java_natives.h"
#include "data/game_params.h"
#include "platform/device.h"
#include "platform/hostapp.h"
#include "platform/request.h"
#include "platform/runtime.h"

namespace {

using platform::HostArgs;
using platform::HostValue;

constexpr int kDeviceLevel = 34;

// The player's code of a new save. It opens the player's backup, so nobody must guess it; a game
// that runs by its own clock repeats itself and gets the same one each time.
std::string NewDeviceID() {
  std::string id(32, '0');
  if (platform::settings().startTime) return id;
  std::random_device source;
  for (char& digit : id) digit = "0123456789abcdef"[source() & 15];
  return id;
}

template <class Call>
void Offer(const char* method, Call call) {
  platform::offer(method, [call](const HostArgs& args) {
    call(args);
    return HostValue{};
  });
}

// The real Java part reports later, too.
void ReportLater(void (*native)(int), int value) {
  platform::onMainThread([=] { native(value); });
}

const std::string& Text(const HostArgs& args) { return std::get<std::string>(args.at(0)); }

void OfferAds() {
  for (const char* method : {"OnShowBanner", "OnLoadAdmobAds", "OnReloadUmpFormUpdate",
                             "OnInterstitial", "IsFullReward", "IsVideo", "OnUsingVideoAdsID"})
    Offer(method, [](const HostArgs&) {});
  for (const char* method : {"IsBannerViewAdRequest", "IsInterstitialAdRequest"})
    platform::offer(method, [](const HostArgs&) { return HostValue{false}; });
  platform::offer("IsRewardedVideoAdRequest", [](const HostArgs&) { return HostValue{true}; });

  Offer("OnInitializeAdmobAds",
        [](const HostArgs&) { ReportLater(java_natives::SetInitializeAdmobAds, 1); });
  Offer("IsInterstitial", [](const HostArgs&) { java_natives::SetInterstitialUse(1); });
  Offer("OnFullReward",
        [](const HostArgs&) { ReportLater(java_natives::SetFullRewardCompleted, 1); });
  Offer("OnVideo", [](const HostArgs&) { ReportLater(java_natives::SetVideoCompleted, 1); });
}

void OfferDevice() {
  Offer("SetClipboardText", [](const HostArgs& args) { platform::copyText(Text(args)); });
  Offer("DrawTextToast", [](const HostArgs& args) { platform::toast(Text(args)); });
  platform::offer("IsConnectedNetwork",
                  [](const HostArgs&) { return HostValue{platform::canReply()}; });
  platform::offer("IsPlayGameSignedIn", [](const HostArgs&) { return HostValue{false}; });
}

void OfferStore() {
  platform::withdraw("OnRequest");
#ifndef __ANDROID__
  if (platform::settings().store != platform::Store::practice) return;
  Offer("OnRequest", [](const HostArgs& args) {
    platform::onMainThread([product = std::get<int>(args.at(0))] {
      platform::toast("Practice purchase: nothing is paid.");
      if (auto* params = CXGameUIParams::GetInstPtr()) params->OnBuyInApps(product);
    });
  });
#endif
}

}  // namespace

void OfferDesktopPart() {
  if (platform::hasJava()) return;
  OfferAds();
  OfferDevice();
  OfferStore();
  java_natives::GetUUID(NewDeviceID());
  java_natives::SetInitializeBuildVersionSdk(kDeviceLevel);
}
