#include "data/level_caps.h"

#include <array>

#include "data/constants.h"
#include "data/equipment.h"
#include "data/item_ids.h"
#include "data/item_prices.h"

namespace {

// The items of the upgrade screens, by the numbers of their elements
constexpr int kFirstShip = 194;

XLevelCap CapOf(const XItemPrice& item) { return {item.iLevels, item.iExtraLevels, 0}; }

// Item `index` of `count`
XLevelCap Cap(int first, int count, int index) {
  return index >= 0 && index < count ? CapOf(GetItemPrice(first + index)) : XLevelCap{};
}

template <size_t N>
XLevelCap WithBonus(XLevelCap cap, const std::array<PVRTVec2, N>& offers, int index) {
  if (cap.iBase != 0) cap.iBonus = static_cast<int>(offers[index].x);
  return cap;
}

}  // namespace

XLevelCap GetUnitCap(int family, int unit) {
  if (family < kHeroes || family > kDevils) return {};
  const XUnitFamily& units = kUnitFamilies[family];
  const XLevelCap cap = Cap(units.iFirstCard, units.iCount, unit);
  return family == kHeroes ? WithBonus(cap, g_vHeroLevelCapOffer, unit) : cap;
}

XLevelCap GetPartCap(int part) {
  return WithBonus(Cap(kFirstPart, kBaseParts, part), g_vBaseLevelCapOffer, part);
}

XLevelCap GetShipCap(int ship) {
  return WithBonus(Cap(kFirstShip, kBattleShips, ship), g_vBattleShipLevelCapOffer, ship);
}

XLevelCap GetWeaponCap(int weapon, int ship) {
  return CapOf(GetWeaponPrice(kFirstWeapon + weapon, ship));
}

XLevelCap GetSuitCap(int suit) { return Cap(kSuitKind.iFirst, kSuitKind.iCount, suit); }

XLevelCap GetMechanicCap(int mechanic) {
  constexpr int kMechanics = 3;  // that are sold
  return Cap(kMechanicKind.iFirst, kMechanics, mechanic);
}

float GetPowerUpCap(int family, int unit, int part) {
  const PVRTVec3* const caps[4] = {g_vHeroUpgradeMax.data(), g_vDroidsUpgradeMax.data(),
                                   g_vBugsUpgradeMax.data(), g_vDevilsUpgradeMax.data()};
  return caps[family][unit][part];
}
