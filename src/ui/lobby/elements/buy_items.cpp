#include <algorithm>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/transform.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/totals.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/buy_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/offers.h"
#include "ui/lobby/elements/payment.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/popup.h"

namespace {

// --- Factory ---

// An item without a price is earned by an ad. Its card waits for the end of the ad.
void OfferAd(XElementStep& step, int id) {
  ShowRewardedAd();
  if (step.scene.m_pMiniShopSelect != nullptr) step.scene.m_pMiniShopSelect->m_iPendingAdItem = id;
}

// --- Suits and walkers ---

bool AsksForSuit(int id) { return id >= 100155 && id <= 100164; }

// Suits of a pack can't be had without it.
bool ComesWithPack(const XItemProgress& suit) {
  return suit.eKind == ItemKind::suit && !suit.IsOwned() && suit.pPrice->iPack != 0 &&
         GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit.iIndex].iQuest == 0;
}

// A walker's price depends on the day.
void LogWeekday() {
  int weekday = 0;
  CXSystemTime::GetWeek(&weekday);
  platform::log("CXSystemTime::GetWeek, %d \n", weekday);
}

bool HasStones(const XItemOffer& offer) {
  const float stones = GetSave<CXFileIOGameEquip>()->m_fBlackStone;
  if (offer.iStones == 0 || stones >= static_cast<float>(offer.iStones)) return true;
  GetBattleUI()->AddNotice(GameText(kTextAbilities, 3));
  return false;
}

void TakeEquipment(XItemProgress item, const XItemOffer& offer) {
  if (offer.eStep == OfferStep::buy)
    item.Own();
  else if (offer.eStep == OfferStep::extraLevel)
    item.SetExtraLevels(item.GetExtraLevels() + 1);
  else
    item.SetLevel(item.GetLevel() + 1);
  float& stones = GetSave<CXFileIOGameEquip>()->m_fBlackStone;
  stones = std::max(stones - static_cast<float>(offer.iStones), 0.0f);
}

// --- Costumes ---

struct CostumePurchase {
  int iNumber;  // from 0, two for each hero
  int iHero;
  int iSlot;  // 0 the hero's own look
};

XCostumeIO& SavedCostume(const CostumePurchase& costume, int slot) {
  return GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][costume.iHero].XCostume[slot];
}

XPlayerLevelIO& SavedHero(const CostumePurchase& costume) {
  return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][costume.iHero];
}

// This costume comes later; the player may choose it as his goal.
bool WaitsForLevel(const CostumePurchase& costume) {
  const int level = g_XHeroCostume[costume.iNumber].m_iLevel;
  if (SavedHero(costume).fLV >= static_cast<float>(level)) return false;
  GetBattleUI()->m_iCostumeLVID[2] = costume.iNumber;
  const std::string wanted = CXSystemFiles::GetComma(level + 1);
  GetBattleUI()->Ask(kPopUpRaiseHero, GameText(kTextCostumes, 13) + "\n" +
                                          GameText(kTextCostumes, 12) + wanted + "\n" +
                                          GameText(kTextCostumes, 14));
  return true;
}

bool AsksForCostume(int id) { return id == 120015 || id == 120017 || id == 120027 || id == 120039; }

void RaiseCostume(XElementStep& step, const CostumePurchase& costume) {
  XCostumeIO& saved = SavedCostume(costume, costume.iSlot);
  if (saved.fExp + 0.001f >= 100) return;
  const XItemOffer offer{OfferStep::level, GetCostumePrice(costume.iNumber, saved.fExp)};
  if (!HasMoney(step, offer)) return;
  saved.fExp = std::min(saved.fExp + 0.1f, 100.0f);
  StoreSave<CXFileIOCostumeEquip>();
  Pay(offer);
}

}  // namespace

bool BuyFactoryItem(XElementStep& step, int id, const XItemProgress& item) {
  TellAfterBattle(step);
  const XItemOffer offer{OfferStep::buy, 0, item.pPrice->iGems};
  if (offer.iGems == 0) {
    OfferAd(step, id);
    return false;
  }
  if (item.pOwned == nullptr || !HasMoney(step, offer)) return false;
  *item.pOwned = 1;
  *item.pWholeLevel = std::max(*item.pWholeLevel, 0);
  AddTo(*item.pWholeLevel, 1);
  if (step.scene.m_iBattleVSmodeTeam != 0) Params().m_XBattleFactoryItem[0][item.iIndex].bOwned = 1;
  Pay(offer);  // the same record holds item and money
  return false;
}

bool BuyEquipment(XElementStep& step, int id, const XItemProgress& equipment) {
  if (ComesWithPack(equipment)) {
    GetBattleUI()->AddToast(GameText(kTextAbilities, 0));
    return false;
  }
  const XItemOffer offer = GetItemOffer(equipment, step.scene.m_iMenuPowerUp);
  if (offer.eStep == OfferStep::none) return false;
  if (equipment.eKind == ItemKind::mechanic && offer.eStep == OfferStep::buy) LogWeekday();
  if (offer.fDollars != 0) {
    if (!AsksForSuit(id) || !AskBeforePurchase(step, id, kPopUpBuyElement, offer.fDollars))
      SetBuyCashInApp(offer.fDollars);
    return false;
  }
  if (!HasStones(offer) || !HasMoney(step, offer)) return false;
  TakeEquipment(equipment, offer);
  StoreSave<CXFileIOGameMaxLV>();
  StoreSave<CXFileIOGameEquip>();
  Pay(offer);
  if (equipment.eKind == ItemKind::suit)
    ReportValue(253, static_cast<int>(std::min(GetSave<CXFileIOGameEquip>()->m_fBlackStone, 2e9f)));
  return false;
}

bool BuyCostume(XElementStep& step, int id, const XItemProgress& item) {
  const CostumePurchase costume{item.iIndex, item.iIndex / 2, item.iIndex % 2};
  if (step.scene.m_iSelectID[kSelectHero] != kHeroCards.iFirst + costume.iHero ||
      costume.iSlot == 0)
    return false;
  const bool owned = item.IsOwned();
  if (!owned && WaitsForLevel(costume)) return false;
  if (SavedCostume(costume, costume.iSlot - 1).bBuy == 0) {
    GetBattleUI()->AddNotice(GameText(kTextHeadings, 7));
    return false;
  }
  const float dollars = g_XHeroCostume[costume.iNumber].m_fPrice;
  if (!owned && dollars != 0) {
    if (!AsksForCostume(id) || !AskBeforePurchase(step, id, kPopUpBuyElement, dollars))
      SetBuyCashInApp(dollars);
    return false;
  }
  SavedHero(costume).XParts[5].fLV = static_cast<float>(costume.iSlot);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  RaiseCostume(step, costume);
  return false;
}
