/*
 * Turns a press on a panel header into a purchase of whatever is selected in the mini shop.
 * PressPanelHeader finds the item, swallows presses that merely run on from earlier tapping, and
 * passes the rest to the buying function for the item's kind. Units go through BuyUnit: levels are
 * mended, the offer is looked up, questions, store and balance get their say, and then come goods,
 * saves and payment. The four families share that path and differ mainly by their kFamilies row.
 */
#include <algorithm>
#include <iterator>

#include "app/music.h"
#include "app/system_basic.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/save_together.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/buy_blocks.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/offers.h"
#include "ui/lobby/elements/payment.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

using Scene = CXGameUIScene;
using Element = CXGameUIBattleMiniShop;

// Both ends are included, so {1, 0} holds no id at all. The table uses it where a family has no
// such question.
struct IdRange {
  int iFirst, iLast;
  bool Has(int id) const { return id >= iFirst && id <= iLast; }
};

// How the four families differ when something of theirs is bought. Questions are asked before units
// within these ranges are bought, for gold or gems, and for dollars.
struct FamilyPurchase {
  int iQuestion;  // kind of popup
  IdRange asks[2];
  IdRange asksForDollars;
  int (Scene::*isOpen)();
  void (Scene::*placeInDeck)(int unit, int state);
  void (Element::*raiseLivingUnits)(int id);
  // Hero 102 reports under 306 - 293 = 13, right after the 12 that ReportLevel uses for its level.
  int iPowerUpValue;  // number of the reported value, less three times the card's
};
// BuyUnit indexes this by the item's kind, counted from ItemKind::hero, so the rows must keep the
// order of that enum.
const FamilyPurchase kFamilies[4] = {
    {23,
     {{102, 114}, {116, 124}},
     {131, 151},
     nullptr,
     &Scene::SetBuyPlayerBattleSlotHeroes,
     &Element::SetPlayerUpgradeLevelUp,
     293},
    {25,
     {{319, 328}, {1, 0}},
     {319, 328},
     &Scene::IsPlayerDroidsUnlock,
     &Scene::SetBuyPlayerBattleSlotDroids,
     &Element::SetDroidsUpgradeLevelUp,
     953},
    {26,
     {{332, 341}, {1, 0}},
     {332, 341},
     &Scene::IsPlayerBugsUnlock,
     &Scene::SetBuyPlayerBattleSlotBugs,
     &Element::SetBugsUpgradeLevelUp,
     896},
    {27,
     {{345, 352}, {1, 0}},
     {1, 0},
     &Scene::IsPlayerDevilzUnlock,
     &Scene::SetBuyPlayerBattleSlotDevils,
     &Element::SetDevilsUpgradeLevelUp,
     935},
};

// One press of a header with a unit selected.
struct UnitPurchase {
  XElementStep& step;
  int iID;
  XItemProgress unit;
  const FamilyPurchase& family;
  int iPage;  // of the power-up screen, 0: closed
};

bool IsHero(const UnitPurchase& buy) { return buy.unit.eKind == ItemKind::hero; }

// --- Before the price ---

// Numbers out of range come from damaged or restored saves.
void MendLevels(UnitPurchase& buy) {
  const XItemProgress& unit = buy.unit;
  // With 10 extra and 5 store levels allowed, a saved 40 becomes 15 and a saved -2 becomes 0.
  const int most = unit.pPrice->iExtraLevels + unit.GetStoreLevels();
  if (unit.pWholeExtra != nullptr && (*unit.pWholeExtra > most || *unit.pWholeExtra < 0)) {
    *unit.pWholeExtra = std::clamp(*unit.pWholeExtra, 0, most);
    StoreSave<CXFileIOGameMaxLV>();
  }
  // Levels count from 0, so a cap of 20 allows 19. The bound stays at 0 or more because std::clamp
  // needs a lower limit that doesn't exceed the upper one.
  const int highest = std::max(unit.GetLevelCap() - 1, 0);
  if (const int level = unit.GetLevel(); level < 0 || level > highest)
    buy.unit.SetLevel(std::clamp(level, 0, highest));
}

// Heroes for dollars come with the stages, unless a pack brings them now.
bool WaitsForStage(UnitPurchase& buy, const XItemOffer& offer) {
  if (buy.step.iClearedStages >= offer.iStage) return false;
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.m_iWaitInAppIndex = GetSendInAppID(buy.unit.pPrice->fDollars);
  shop.m_iWaitInAppElementID = buy.iID;
  CXMusic::OnPlayWave(kWaveSelect);
  GetBattleUI()->Ask(kPopUpWaitForStage,
                     GameText(kTextCaptions, 41) + "\n" + GameText(kTextReminders, 11), 3);
  return true;
}

// True when a question or the store takes the purchase over.
bool GoesToStore(UnitPurchase& buy, const XItemOffer& offer) {
  const FamilyPurchase& family = buy.family;
  if (offer.eStep == OfferStep::storeLevels) {
    SetBuyCashInApp(offer.fDollars);
    return true;
  }
  if (offer.eStep != OfferStep::buy) return false;
  // The stage comes first, so a unit that still has to wait raises no purchase question.
  if (WaitsForStage(buy, offer)) return true;
  const bool asks = family.asks[0].Has(buy.iID) || family.asks[1].Has(buy.iID);
  if ((offer.iGold != 0 || offer.iGems != 0) && asks &&
      AskBeforePurchase(buy.step, buy.iID, family.iQuestion))
    return true;
  if (offer.fDollars == 0) return false;
  if (family.asksForDollars.Has(buy.iID) &&
      AskBeforePurchase(buy.step, buy.iID, family.iQuestion, offer.fDollars))
    return true;
  SetBuyCashInApp(offer.fDollars);
  return true;
}

// The guide's first action is free.
bool IsGuided(const XElementStep& step, ItemKind kind) {
  return kind == ItemKind::hero && step.element.m_iID == kHeroesHeader &&
         GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide == 1;
}

// True: the guide waits for something else than an extra level.
bool EndGuide(const UnitPurchase& buy, XItemOffer& offer) {
  if (!IsGuided(buy.step, buy.unit.eKind)) return false;
  if (offer.eStep == OfferStep::extraLevel) return true;
  // Clearing the price before HasMoney and Pay see the offer is what makes the action free. State
  // 2 then turns IsGuided false, so the next purchase costs its usual price.
  offer.iGold = offer.iGems = 0;
  GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide = 2;
  StoreSave<CXFileIOOptionsExt>();
  return false;
}

// --- What was bought ---

void ReportLevel(const UnitPurchase& buy) {
  if (IsHero(buy)) ReportValue(3 * buy.iID - 294, buy.unit.GetLevel());
}

// A costume that the player wants opens with its hero's level.
void CheckCostumeGoal(const UnitPurchase& buy) {
  // A reference, so the writes below change the UI's own array. Once the level is reached, wanted
  // drops to 0 and later calls return early.
  int(&goal)[3] = GetBattleUI()->m_iCostumeLVID;  // wanted, reached, costume
  if (goal[0] == 0 || !CXGameRosters::IsEnableCostumeID(buy.iID)) return;
  const auto& costume =
      g_XHeroCostume[std::clamp(goal[2], 0, static_cast<int>(g_XHeroCostume.size()) - 1)];
  const bool reached = buy.unit.GetLevel() >= costume.m_iLevel;
  goal[1] = reached ? 1 : goal[1];
  goal[0] = reached ? 0 : 1;
}

void CheckQuests(const UnitPurchase& buy) {
  constexpr int kSuitQuest = 3;
  if (buy.iID != 116 && buy.iID != 119) return;
  CXGameUIStage& stage = *GetGameUIStage();
  if (stage.SetGameEquipSuitsContents(kSuitQuest) != 0) stage.SetGameEquipSuitsMessage(kSuitQuest);
}

void RaiseLevel(UnitPurchase& buy) {
  // The level goes up first because the report and the costume goal read it back: a costume that
  // needs 5 is reached by the press from 4 to 5.
  buy.unit.SetLevel(buy.unit.GetLevel() + 1);
  ReportLevel(buy);
  (buy.step.element.*buy.family.raiseLivingUnits)(buy.iID);
  if (!IsHero(buy)) return;
  CheckQuests(buy);
  CheckCostumeGoal(buy);
}

void RaisePowerUp(UnitPurchase& buy) {
  constexpr float kHalfCostDays = 3;
  float& value = *FindPowerUp(buy.unit, buy.iPage);
  // The half-cost page is set to 3 whatever was left on it, while other pages gain one per
  // purchase. A negative value counts as 0, so -1 becomes 1.
  value = buy.iPage == kHalfCostPage ? kHalfCostDays : std::max(value, 0.0f) + 1;
  if (buy.iPage == kHalfCostPage) buy.step.scene.ResetBattleCreateButtons();
  const auto power = [&](int page) { return *FindPowerUp(buy.unit, page); };
  // Packs three power-ups into one number by thousands: 5, 12 and 3 give 3012005. The limit of 2e9
  // keeps the float within int, since converting a larger one is undefined.
  ReportValue(3 * buy.iID - buy.family.iPowerUpValue,
              static_cast<int>(std::min(power(1) + power(2) * 1e3f + power(3) * 1e6f, 2e9f)));
}

void TakeGoods(UnitPurchase& buy, OfferStep bought) {
  switch (bought) {
    case OfferStep::buy:
      buy.unit.Own();
      (buy.step.scene.*buy.family.placeInDeck)(buy.unit.iIndex, buy.step.element.m_bSlotInUse);
      ReportLevel(buy);
      break;
    case OfferStep::powerUp: RaisePowerUp(buy); break;
    case OfferStep::extraLevel:
      if (IsHero(buy)) platform::log("1.Max, %d", buy.unit.GetExtraLevels());
      buy.unit.SetExtraLevels(buy.unit.GetExtraLevels() + 1);
      (buy.step.element.*buy.family.raiseLivingUnits)(buy.iID);
      break;
    default: RaiseLevel(buy); break;
  }
}

void BeginUpgradeGuide(XElementStep& step) {
  // Has to run before IsStillTapping and EndGuide, which both ask IsGuided and need the 1 set
  // here. A guide already at 2 stays there.
  int& guide = GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide;
  if (step.element.m_iID != kHeroesHeader || step.scene.m_iUpgradeGuideStep != 1) return;
  step.scene.m_iUpgradeGuideStep = 2;
  if (guide == 0) guide = 1;
}

bool IsFree(const XElementStep& step, const XItemProgress& item, const XItemOffer& offer) {
  const bool hasPrice = offer.iGold != 0 || offer.iGems != 0 || offer.fDollars != 0;
  return offer.eStep != OfferStep::none && (!hasPrice || IsGuided(step, item.eKind));
}

// Who taps on behind the last level for gold doesn't mean the next one, which the same button sells
// for gems or real money; behind what was free he doesn't mean to pay at all. It waits until the
// taps have ceased for a while.
bool IsStillTapping(XElementStep& step, int id, const XItemProgress& item) {
  constexpr int kFrames = 30;
  const XItemOffer offer = GetItemOffer(item, step.scene.m_iMenuPowerUp);
  CXGameUIBattleMiniShop& header = step.element;
  const bool isFree = IsFree(step, item, offer);
  // Say the last gold level was bought at tick 100 and a tap at 120 would cost gems. It is refused
  // and moves the mark to 120, so a tap at 149 is refused as well, and one at 150 passes.
  const bool isTapping =
      header.m_iGoldItem == id && header.m_iCurTick - header.m_iGoldTick < kFrames;
  if (isTapping && !isFree && (offer.iGold == 0 || header.m_bGoldFree != 0)) {
    header.m_iGoldTick = header.m_iCurTick;
    return true;
  }
  // Purchases for gems or dollars leave the marks alone. m_bGoldFree records whether this press
  // was free, because after a free one even a gold price is held back.
  if (isFree || offer.iGold != 0) {
    header.m_iGoldItem = id;
    header.m_iGoldTick = header.m_iCurTick;
    header.m_bGoldFree = isFree;
  }
  return false;
}

}  // namespace

bool BuyUnit(XElementStep& step, int id, const XItemProgress& unit) {
  const FamilyPurchase& family =
      kFamilies[static_cast<int>(unit.eKind) - static_cast<int>(ItemKind::hero)];
  if (family.isOpen != nullptr && (step.scene.*family.isOpen)() == 0) return false;
  UnitPurchase buy{step, id, unit, family, step.scene.m_iMenuPowerUp};
  MendLevels(buy);
  if (buy.iPage != 0 && !unit.IsOwned()) {
    GetBattleUI()->AddToast(GameText(kTextRefusals, 0)).m_iKind = kPopUpOpenHeroes;
    return false;
  }
  XItemOffer offer = GetItemOffer(unit, buy.iPage);
  if (offer.eStep == OfferStep::none) return false;
  if (buy.iPage == kHalfCostPage && AskBeforeSpecial(step, id, kPopUpSpecialHero)) return false;
  // The first check that stops the press skips the rest. EndGuide uses up the free action, so it
  // comes after the store and gem checks, and HasMoney follows it to see the cleared price.
  if (GoesToStore(buy, offer) || !HasGems(step, offer) || EndGuide(buy, offer) ||
      !HasMoney(step, offer))
    return false;
  TakeGoods(buy, offer.eStep);
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOGameMaxLV>();
  Pay(offer);
  return false;
}

// Every header buys what is selected, whichever it is.
bool PressPanelHeader(XElementStep& step) {
  if (step.element.m_bEnabled == 0) return false;
  BeginUpgradeGuide(step);
  const int id = step.scene.m_iMiniShopSelectID;
  const XItemProgress item =
      FindItem(id, step.scene.m_iLastSelectID[kSelectBattleShip] - kShipCards.iFirst);
  if (item.pPrice->iLevels == 0 && item.eKind != ItemKind::costume) return false;
  if (IsStillTapping(step, id, item)) return false;
  // Lives until the function returns, so the saves and the payment made by the buying call both
  // fall within its lifetime. A narrower scope would end it too early.
  const XSaveTogether together;  // what is bought, and the money
  switch (item.eKind) {
    case ItemKind::hero:
    case ItemKind::droid:
    case ItemKind::bug:
    case ItemKind::devil: return BuyUnit(step, id, item);
    case ItemKind::tool:
    case ItemKind::ship:
    case ItemKind::weapon: return BuyBasePart(step, id, item);
    case ItemKind::factory: return BuyFactoryItem(step, id, item);
    case ItemKind::suit:
    case ItemKind::mechanic: return BuyEquipment(step, id, item);
    case ItemKind::costume: return BuyCostume(step, id, item);
    case ItemKind::none: break;
  }
  return false;
}
