#include "ui/lobby/elements/item_offer.h"

#include <algorithm>
#include <cstdint>
#include <iterator>

#include "data/constants.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/level_caps.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/offers.h"

namespace {

// --- Where items are saved ---

struct KindRange {
  const XElementRange& range;
  ItemKind eKind;
};
const KindRange kKinds[] = {
    {kHeroCards, ItemKind::hero},       {kDroidCards, ItemKind::droid},
    {kBugCards, ItemKind::bug},         {kDevilCards, ItemKind::devil},
    {kToolCards, ItemKind::tool},       {kShipCards, ItemKind::ship},
    {kWeaponCards, ItemKind::weapon},   {kFactoryCards, ItemKind::factory},
    {kSuitCards, ItemKind::suit},       {kMechanicCards, ItemKind::mechanic},
    {kCostumeCards, ItemKind::costume},
};

int FamilyOf(ItemKind kind) { return static_cast<int>(kind) - static_cast<int>(ItemKind::hero); }

void FindUnit(XItemProgress& unit) {
  const int family = FamilyOf(unit.eKind);
  XPlayerLevelIO& saved =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kUnitFamilies[family].eLevels][unit.iIndex];
  unit.pLevel = &saved.fLV;
  unit.pOwned = &saved.bBuy;
  unit.pWholeExtra = &GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[family][unit.iIndex].iExtraLV;
}

void FindTool(XItemProgress& tool) {
  XPlayerLevelIO& saved = GetSave<CXFileIOGame>()->m_XBaseLevelIO[tool.iIndex];
  tool.pLevel = &saved.fLV;
  tool.pOwned = &saved.bBuy;
  tool.pWholeExtra = &GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[0][tool.iIndex].iExtraLV;
}

void FindShip(XItemProgress& ship) {
  CXFileIOBattleShip& saved = *GetSave<CXFileIOBattleShip>();
  ship.pLevel = &saved.m_XShipLevelIO[ship.iIndex].fLV;
  ship.pOwned = &saved.m_XShipLevelIO[ship.iIndex].bBuy;
  ship.pExtra = &saved.m_XShipMaxLV[ship.iIndex].fLV;
}

void FindWeapon(XItemProgress& weapon, int ship) {
  CXFileIOBattleShip& saved = *GetSave<CXFileIOBattleShip>();
  const int slot = std::min(weapon.iIndex, 7);
  weapon.pLevel = &saved.m_XShipLevelIO[ship].XParts[slot].fLV;
  weapon.pExtra = &saved.m_XShipMaxLV[ship].XParts[slot].fLV;
}

void FindEquipment(XItemProgress& item) {
  const int suit = item.eKind == ItemKind::suit ? 0 : 1;
  XGameEquipItems& saved = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[suit][item.iIndex];
  item.pWholeLevel = &saved.iLV;
  item.pOwned = &saved.bBuy;
  item.pWholeExtra = &GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[suit + 2][item.iIndex].iExtraLV;
}

void FindFactoryItem(XItemProgress& item) {
  XGameItemStock(&stock)[24] = GetSave<CXFileIOGame>()->m_XFactoryItemIO;
  if (item.iIndex >= static_cast<int>(std::size(stock))) return;
  item.pWholeLevel = &stock[item.iIndex].iCount;
  item.pOwned = &stock[item.iIndex].bOwned;
}

void FindCostume(XItemProgress& costume) {
  XCostumeIO& saved = GetSave<CXFileIOCostumeEquip>()
                          ->m_XCostumeEquip[0][costume.iIndex / 2]
                          .XCostume[costume.iIndex % 2];
  costume.pOwned = &saved.bBuy;
  costume.pLevel = &saved.fExp;
}

// Saves may hold anything.
int WholeNumber(float saved) {
  return saved == saved ? static_cast<int>(std::clamp(saved, -1e6f, 1e6f)) : 0;
}

// --- Prices ---

constexpr int kLeastGold = 10000, kMostGold = 12000000;
constexpr int kLeastGems = 10, kMostGems = 11000;

std::int64_t Grown(int base, int count) {
  return base * (1 + static_cast<std::int64_t>(count) * count);
}

// What divides the gold of a level to give the gems of an extra one.
int ExtraLevelDivisor(const XItemProgress& item) {
  if (item.IsUnit()) return 200;
  return item.eKind == ItemKind::suit || item.eKind == ItemKind::mechanic ? 20 : 10;
}

bool IsHeroesPackOn() { return Params().m_iGameParams[PARAM_HEROES_PACK] != 0; }

XItemOffer OfferItself(const XItemProgress& item) {
  const XItemPrice& price = *item.pPrice;
  XItemOffer offer{OfferStep::buy, price.iGold};
  if (price.iGold != 0) return offer;
  offer.iGems = price.iGems;
  offer.fDollars = price.fDollars;
  if (item.IsUnit()) {
    if (item.eKind == ItemKind::hero && IsHeroesPackOn() && offer.iGems != 0) offer.fDollars = 0;
    if (offer.fDollars != 0 && IsGamePaidDay(kSaleUnits))
      offer.iGems = 0;
    else if (offer.iGems != 0)
      offer.fDollars = 0;
    if (item.eKind == ItemKind::hero && price.fDollars != 0 &&
        !(IsHeroesPackOn() && price.iGems != 0))
      offer.iStage = GetDrawStageBuy(item.iIndex);
  } else if (item.eKind == ItemKind::mechanic) {
    if (IsGamePaidWeekly()) offer.iGems = 0;
    if (offer.iGems != 0) offer.fDollars = 0;
  } else if (offer.fDollars != 0) {
    offer.iGems = 0;
  }
  return offer;
}

XItemOffer OfferLevel(const XItemProgress& item) {
  constexpr int kLastDearer = 20;  // units: later levels cost the same
  const int level = item.GetLevel();
  XItemOffer offer{OfferStep::level};
  offer.iGold =
      GetLevelPrice(item.pPrice->iUpgrade, item.IsUnit() ? std::min(level, kLastDearer) : level);
  offer.iStones =
      static_cast<int>(std::min<std::int64_t>(Grown(item.pPrice->iStones, level), 2000000000));
  return offer;
}

XItemOffer OfferExtraLevel(const XItemProgress& item) {
  constexpr int kLastDearer = 9;
  const int extra = item.GetExtraLevels(), sold = item.pPrice->iExtraLevels;
  if (extra < sold) {
    const bool dear = item.eKind == ItemKind::tool && item.iIndex == kToolMinerals - kFirstPart;
    return {OfferStep::extraLevel, 0,
            GetGemPrice(item.pPrice->iUpgrade, std::min(extra, kLastDearer),
                        ExtraLevelDivisor(item), dear ? 6 : 1)};
  }
  XItemOffer offer;
  if (extra < sold + item.GetStoreLevels()) {
    offer.eStep = OfferStep::storeLevels;
    offer.fDollars = item.GetStoreLevelPrice();
  }
  return offer;
}

// Devils pay more for the stronger of their two attacks.
float PowerUpFactor(const XItemProgress& unit, int page) {
  constexpr float kFactors[6] = {1, 1, 1.4f, 1.7f, 5, 2};
  if (unit.eKind != ItemKind::devil || (page != 2 && page != 3)) return kFactors[page];
  const XUnitFamily& devils = kUnitFamilies[3];
  const XStatePlayer* state =
      CXStateLoader::GetInstPtr()->GetXState(devils.iStateTable, devils.iFirstState + unit.iIndex);
  const bool firstIsStronger = state != nullptr && state->iAttackMax >= 2 &&
                               state->GetAttack(0)->fAP >= state->GetAttack(1)->fAP;
  return firstIsStronger ? kFactors[5 - page] : kFactors[page];
}

XItemOffer OfferPowerUp(const XItemProgress& unit, int page) {
  constexpr int kLastDearer = 20;
  if (FindPowerUp(unit, page) == nullptr) return {};
  const int count = GetPowerUpCount(unit, page);
  const bool done = page == kHalfCostPage ? count != 0 : count >= GetPowerUpCap(unit, page) - 1;
  if (done) return {};
  return {OfferStep::powerUp, 0,
          GetGemPrice(unit.pPrice->iUpgrade, std::clamp(count, 0, kLastDearer), 1500,
                      PowerUpFactor(unit, page))};
}

}  // namespace

// --- Progress ---

XItemProgress FindItem(int item, int ship) {
  XItemProgress found;
  for (const KindRange& kind : kKinds)
    if (item >= kind.range.iFirst && item <= kind.range.iLast) {
      found.eKind = kind.eKind;
      found.iIndex = item - kind.range.iFirst;
    }
  ship = std::clamp(ship, 0, 5);
  found.pPrice =
      found.eKind == ItemKind::weapon ? &GetWeaponPrice(item, ship) : &GetItemPrice(item);
  switch (found.eKind) {
    case ItemKind::hero:
    case ItemKind::droid:
    case ItemKind::bug:
    case ItemKind::devil: FindUnit(found); break;
    case ItemKind::tool: FindTool(found); break;
    case ItemKind::ship: FindShip(found); break;
    case ItemKind::weapon: FindWeapon(found, ship); break;
    case ItemKind::factory: FindFactoryItem(found); break;
    case ItemKind::suit:
    case ItemKind::mechanic: FindEquipment(found); break;
    case ItemKind::costume: FindCostume(found); break;
    case ItemKind::none: break;
  }
  return found;
}

int GetWearer(const XItemProgress& item) {
  const bool suit = item.eKind == ItemKind::suit;
  if (!suit && item.eKind != ItemKind::mechanic) return 0;
  const int page = (suit ? kSuitKind : kMechanicKind).iPage;
  const int card = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[page][item.iIndex].iWearer;
  return FindUnitOfCard(card).iFamily >= 0 ? card : 0;
}

bool XItemProgress::IsOwned() const { return pOwned != nullptr ? *pOwned != 0 : GetLevel() != 0; }

void XItemProgress::Own() {
  if (pOwned != nullptr) *pOwned = 1;
}

int XItemProgress::GetLevel() const {
  if (pWholeLevel != nullptr) return std::clamp(*pWholeLevel, -1000000, 1000000);
  return pLevel != nullptr ? WholeNumber(*pLevel) : 0;
}

void XItemProgress::SetLevel(int level) {
  if (pWholeLevel != nullptr) *pWholeLevel = level;
  if (pLevel != nullptr) *pLevel = static_cast<float>(level);
}

int XItemProgress::GetExtraLevels() const {
  const int extra = pWholeExtra != nullptr ? *pWholeExtra
                    : pExtra != nullptr    ? WholeNumber(*pExtra)
                                           : 0;
  return std::clamp(extra, 0, pPrice->iExtraLevels + GetStoreLevels());
}

void XItemProgress::SetExtraLevels(int count) {
  if (pWholeExtra != nullptr) *pWholeExtra = count;
  if (pExtra != nullptr) *pExtra = static_cast<float>(count);
}

int XItemProgress::GetLevelCap() const { return pPrice->iLevels + GetExtraLevels(); }

namespace {

PVRTVec2 StoreOffer(const XItemProgress& item) {
  const auto at = [&](const auto& table) {
    return item.iIndex < static_cast<int>(table.size()) ? table[item.iIndex] : PVRTVec2{0, 0};
  };
  switch (item.eKind) {
    case ItemKind::hero: return at(g_vHeroLevelCapOffer);
    case ItemKind::tool: return at(g_vBaseLevelCapOffer);
    case ItemKind::ship: return at(g_vBattleShipLevelCapOffer);
    default: return {0, 0};
  }
}

}  // namespace

int XItemProgress::GetStoreLevels() const { return static_cast<int>(StoreOffer(*this).x); }
float XItemProgress::GetStoreLevelPrice() const { return StoreOffer(*this).y; }

float* FindPowerUp(const XItemProgress& unit, int page) {
  constexpr int kParts[6] = {0, 0, 1, 2, 3, 4};
  if (!unit.IsUnit() || page < 1 || page > 5 || (page == 5 && unit.eKind != ItemKind::hero))
    return nullptr;
  const LevelFamily levels = kUnitFamilies[FamilyOf(unit.eKind)].eLevels;
  return &GetSave<CXFileIOGameExt>()
              ->m_XPlayerLevelIO[levels][unit.iIndex]
              .XParts[kParts[page]]
              .fLV;
}

int GetPowerUpCount(const XItemProgress& unit, int page) {
  const float* value = FindPowerUp(unit, page);
  return value != nullptr ? WholeNumber(*value) : 0;
}

int GetPowerUpCap(const XItemProgress& unit, int page) {
  constexpr int kHalfCostCap = 10;
  if (page == kHalfCostPage) return kHalfCostCap;
  return static_cast<int>(GetPowerUpCap(FamilyOf(unit.eKind), unit.iIndex, std::min(page, 3) - 1));
}

// --- Offers ---

int GetLevelPrice(int base, int count) {
  return static_cast<int>(std::clamp<std::int64_t>(Grown(base, count), kLeastGold, kMostGold));
}

int GetGemPrice(int base, int count, int divisor, float factor) {
  const std::int64_t price = Grown(base, count) / divisor;
  return static_cast<int>(
      std::clamp(static_cast<float>(price) * factor, 1.0f * kLeastGems, 1.0f * kMostGems));
}

XItemOffer GetItemOffer(const XItemProgress& item, int powerUpPage) {
  if (item.eKind == ItemKind::none || item.eKind == ItemKind::costume || item.pPrice->iLevels == 0)
    return {};
  if (item.eKind == ItemKind::factory)
    return {OfferStep::buy, 0, item.pPrice->iGems, 0, item.pPrice->fDollars};
  if (!item.IsOwned()) return OfferItself(item);
  if (powerUpPage != 0 && item.IsUnit()) return OfferPowerUp(item, powerUpPage);
  if (item.GetLevel() < item.GetLevelCap() - 1) return OfferLevel(item);
  return powerUpPage != 0 ? XItemOffer{} : OfferExtraLevel(item);
}

int GetCostumePrice(int costume, float percent) {
  const XGameHeroCostume& row =
      g_XHeroCostume[std::clamp(costume, 0, static_cast<int>(g_XHeroCostume.size()) - 1)];
  const int dollars = static_cast<int>(row.m_fPrice);
  const float base = dollars == 0 ? 500 : 1000.0f * static_cast<float>(std::min(dollars, 15));
  const int tenths = std::clamp(static_cast<int>(percent * 10 + 0.001f), 0, 100);
  const float price = base + base * 1.25f * static_cast<float>(tenths);
  return static_cast<int>(std::clamp(price, 1.0f * kLeastGold, 1.0f * kMostGold));
}
