#include "ui/shop/free_offers.h"

#include <algorithm>
#include <limits>

#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/remaining_time.h"
#include "data/save_together.h"
#include "platform/clock.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/window_parts.h"

namespace {

constexpr struct {
  int CXFileIOOptionsExt::*pAds;  // watched so far
  float fFirst, fStep, fMost;
  int iWait;
} kOffers[kFreeOffers] = {
    {&CXFileIOOptionsExt::m_iFreeGoldAdCount, 30000, 500, 200000, 480},
    {&CXFileIOOptionsExt::m_iFactoryGoldAdCount, 50000, 500, 200000, 1200},
    {&CXFileIOOptionsExt::m_iFreeGemsAdCount, 30, 2, 200, 720},
};

// The factory item of gold has no stock: its record holds the start of the wait.
XGameItemStock& GoldItem() {
  return GetSave<CXFileIOGame>()->m_XFactoryItemIO[kFactoryFreeGold - kFirstFactoryItem];
}

int& StartOfWait(int offer) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (offer == kFactoryGold) return GoldItem().iCount;
  return offer == kFreeGold ? options.m_iFreeGoldAdTime : options.m_iFreeGemsAdTime;
}

}  // namespace

bool IsFreeOffered(const CXGameUIScene& scene, int offer) {
  if (offer == kFreeGemsOffer) return true;
  const int list = offer == kFreeGold ? ID_SHOPSELECT_HUB : ID_SHOPSELECT_FACTORY;
  const int id = offer == kFreeGold ? int{kFreeGemButton} : int{kFactoryFreeGold};
  const auto& elements = scene.m_pvShopPlayer[list];
  return std::any_of(elements.begin(), elements.end(),
                     [id](const auto* element) { return element->m_iID == id; });
}

int GetFreeAmount(int offer, int further) {
  const auto& row = kOffers[offer];
  const auto ads =
      static_cast<float>(GetSave<CXFileIOOptionsExt>()->*row.pAds) + static_cast<float>(further);
  return static_cast<int>(std::clamp(row.fFirst + row.fStep * ads, row.fFirst, row.fMost));
}

int GetFreeWait(int offer) {
  if (offer == kFactoryGold && GoldItem().bOwned == 0) return 0;
  if (StartNowIfAhead(StartOfWait(offer))) {
    if (offer == kFactoryGold)
      StoreSave<CXFileIOGame>();
    else
      StoreSave<CXFileIOOptionsExt>();
  }
  return GetRemainTime(StartOfWait(offer), kOffers[offer].iWait);
}

void CountFreeAd(int offer) {
  StartOfWait(offer) = static_cast<int>(platform::now());
  if (offer == kFactoryGold) GoldItem().bOwned = 1;
  int& ads = GetSave<CXFileIOOptionsExt>()->*kOffers[offer].pAds;
  if (ads < std::numeric_limits<int>::max()) ++ads;
}

void EndFactoryGoldWait() {
  if (GetFreeWait(kFactoryGold) == 0) GoldItem().bOwned = 0;
}

std::string GetFreeWaitText(int seconds) {
  return GameText(kTextCaptions, 33) + "\n" + GetMinutesText(seconds);
}

void AskFreeAd(int offer) {
  WarnIfOffline();
  GetGameUIScene()->m_iGameVideoReward = offer + 1;
  ShowRewardedAd();
}

void PayFreeAd(CXGameUIScene& scene) {
  const int offer = scene.m_iGameVideoReward - 1;
  if (offer < 0 || offer >= kFreeOffers) return;
  if (CXGameInBilling::TakeFullReward() == 0) return;
  const XSaveTogether together;
  OfferReward(scene, offer == kFreeGemsOffer ? GIFT_GEMS : GIFT_GOLD, GetFreeAmount(offer));
  CountFreeAd(offer);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptionsExt>();
  ++Params().m_iVideoCount;
  scene.m_iGameVideoReward = 0;
}

void SwitchFreeReminders() {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iGameVideoSwitch = (options.m_iGameVideoSwitch + 1) % 2;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveBack);
  if (options.m_iGameVideoSwitch == 1) GetGameUIScene()->m_iFreeRewardTick = 0;
}
