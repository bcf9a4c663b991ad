#include "app/java_natives.h"

#include "app/game_in_buy.h"
#include "data/game_params.h"

namespace java_natives {
namespace {

void DisableAds(int value) {
  if (auto* buy = CXGameInBuy::GetInstPtr()) buy->m_iDisableAds = value;
}

}  // namespace

void GetUUID(const std::string& id) { CXGameInBilling::m_strUUID = id; }
void GetLanguage(const std::string& code) { CXGameInBilling::m_strCountryCode = code; }
void SetVideoCompleted(int value) { CXGameInBilling::m_bVideoCompleted = value; }
void SetVideoUse(int value) { CXGameInBilling::m_bVideoUse = value; }
void SetOfferwallUse(int value) { CXGameInBilling::m_bOfferwallUse = value; }

// The saves may not be read yet, so the running battle view grants the award.
void GetOfferwallEarn(int amount) {
  auto* params = CXGameUIParams::GetInstPtr();
  if (amount && params) params->OnEarnOfferwall(amount);
}

void OnContentShow(int value) {
  if (auto* params = CXGameUIParams::GetInstPtr()) params->m_iContentShow = value;
}

void OnContentDismiss(int value) {
  if (auto* params = CXGameUIParams::GetInstPtr()) params->m_iContentDismiss = value;
}

void SetInterstitialUse(int value) { CXGameInBilling::m_bInterstitialUse = value; }
void SetFullRewardCompleted(int value) { CXGameInBilling::m_bFullRewardCompleted = value; }
void SetFullRewardUse(int value) { CXGameInBilling::m_bFullRewardUse = value; }
void IsGameTestDebug() {}

void GetUsingVideoAdsID() {
  if (const auto* params = CXGameUIParams::GetInstPtr())
    CXGameInBilling::OnUsingVideoAdsID(params->m_iGameParams[PARAM_VIDEO_ADS_ID]);
}

void SetInitializeBuildVersionSdk(int value) {
  CXGameInBilling::m_iInitializeBuildVersionSdk = value;
  if (!value) DisableAds(1);
}

void SetInitializeAdmobAds(int value) {
  CXGameInBilling::m_bLoadAdmobAds = value;
  if (!value) DisableAds(1);
}

void SetDisableCountryCode(int value) { DisableAds(value); }
void SetGDPRMessage(int value) { CXGameInBilling::m_bGDPRMessage = value; }

}  // namespace java_natives
