#pragma once

#include <string>

// What the app's Java part reports. Each function stands for the native method of the same name;
// the values wait in CXGameInBilling, CXGameInBuy or CXGameUIParams until the game reads them. Call
// them on the main thread: the exported methods hand over to it. All may come before launch; those
// that need an object which isn't there yet do nothing then.
namespace java_natives {

void GetUUID(const std::string& id);
void GetLanguage(const std::string& code);
void SetVideoCompleted(int value);
void SetVideoUse(int value);
void SetOfferwallUse(int value);
void GetOfferwallEarn(int amount);
void OnContentShow(int value);
void OnContentDismiss(int value);
void SetInterstitialUse(int value);
void SetFullRewardCompleted(int value);
void SetFullRewardUse(int value);
void IsGameTestDebug();
void GetUsingVideoAdsID();
void SetInitializeBuildVersionSdk(int value);
void SetInitializeAdmobAds(int value);
void SetDisableCountryCode(int value);
void SetGDPRMessage(int value);

}  // namespace java_natives
