#include "ui/shop/speed_ads.h"

#include <algorithm>

#include "app/game_in_buy.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "data/remaining_time.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/widgets/window_parts.h"

namespace {

using Saved = CXFileIOOptionsExt;

constexpr int kAdsInRow = 3;
constexpr int kWait = 3600, kLongWait = 10800;  // seconds
constexpr int kSecondsPerAd = 1200;

// An ad that was asked for elsewhere pays there.
bool IsAdOfOther() {
  const int asked = GetGameUIScene()->m_iGameVideoReward;
  return asked >= 1 && asked <= 3;
}

// The seconds until the last ad lies so long ago.
int GetWait(const XSpeedAds& ads, int length) {
  int& start = GetSave<Saved>()->*ads.pAdTime;
  if (StartNowIfAhead(start)) StoreSave<Saved>();
  return GetRemainTime(start, length);
}

}  // namespace

const XSpeedAds kSpeed2XAds{&Saved::m_iGameSpeed2XSeconds, &Saved::m_iGameSpeed2XAdTime,
                            &Saved::m_iGameSpeed2XAdsLeft};
const XSpeedAds kSpeed3XAds{&Saved::m_iGameSpeed3XSeconds, &Saved::m_iGameSpeed3XAdTime,
                            &Saved::m_iGameSpeed3XAdsLeft};

bool AdsAreOff() { return CXGameInBuy::GetInstPtr()->m_iDisableAds != 0; }
bool OwnsDoubleSpeed() { return GetSave<Saved>()->m_iGameSpeed2XBought != 0; }

void ShowRewardedAd() {
  CXGameInBuy::GetInstPtr()->IsEnableAdFullReward();
  GetGameUIStage()->SetVisibleAdFullReward();
}

void StartAd() {
  GetGameUIScene()->m_iGameVideoReward = 0;
  ShowRewardedAd();
}

bool TakeAd() {
  if (IsAdOfOther()) return false;
  int done = 0;
  GetGameUIStage()->SetEnableAdFullReward(done);
  return done != 0;
}

void RefillSpeedAds(const XSpeedAds& ads) {
  Saved& options = *GetSave<Saved>();
  if (options.*ads.pAdsLeft > 0 || GetWait(ads, kLongWait) != 0) return;
  options.*ads.pAdsLeft = kAdsInRow;
  StoreSave<Saved>();
}

int GetSpeedAdWait(const XSpeedAds& ads) {
  return GetWait(ads, GetSave<Saved>()->*ads.pAdsLeft <= 0 ? kLongWait : kWait);
}

void StartSpeedAd() {
  WarnIfOffline();
  StartAd();
}

bool TakeSpeedAd(const XSpeedAds& ads) {
  if (!TakeAd()) return false;
  Saved& options = *GetSave<Saved>();
  options.*ads.pAdTime = static_cast<int>(platform::now());
  options.*ads.pAdsLeft = std::max(options.*ads.pAdsLeft - 1, 0);
  options.*ads.pSeconds += kSecondsPerAd;
  StoreSave<Saved>();
  GetBattleUI()->AddNotice(GameText(kTextButtons, 20));
  platform::log("Speed3x bVideoComplete, %d, %d", options.*ads.pAdTime, options.*ads.pSeconds);
  return true;
}

void PrepareAds() {
  CXGameInBuy& bridge = *CXGameInBuy::GetInstPtr();
  if (bridge.m_iDisableAds != 0 || bridge.GetDeviceSDKVersion() == 0 ||
      bridge.GetLoadAdmobAds() == 0)
    return;
  int& asked = GetBattleUI()->m_pGameUIShop->m_iWaitAdRequest;
  if (asked == 0) {
    if (bridge.IsInterstitialAdRequest() == 0 && bridge.IsRewardedVideoAdRequest() == 0)
      Registry().CreateAcknowledged("Waiting for Ad...");
    asked = 1;
  }
  bridge.OnLoadAdmobAds();
}

void CXGameUIShop::MoveGamePack2XADS() {
  if (AdsAreOff() || OwnsDoubleSpeed()) return;
  RefillSpeedAds(kSpeed2XAds);
  if (GetSave<Saved>()->m_iGameSpeed2XSeconds != 0 || GetSpeedAdWait(kSpeed2XAds) != 0) return;
  StartSpeedAd();
}

void CXGameUIShop::MoveGamePack3XADS() {
  if (!OwnsDoubleSpeed()) return;
  RefillSpeedAds(kSpeed3XAds);
  if (GetSpeedAdWait(kSpeed3XAds) == 0) StartSpeedAd();
}

void CXGameUIShop::OnMoveGamePack2XADS() {
  if (!OwnsDoubleSpeed()) TakeSpeedAd(kSpeed2XAds);
}

void CXGameUIShop::OnMoveGamePack3XADS() {
  if (OwnsDoubleSpeed()) TakeSpeedAd(kSpeed3XAds);
}
