#pragma once

#include <algorithm>

#include "data/unit_families.h"

// Levels that open or limit something.

// Level at which a unit's second and third attack can be raised and used; 0: always.
constexpr int GetSkillLevel(int family, int unit) {
  if (family == 3) return unit == 2 || unit == 4 ? 5 : unit < 6 ? 0 : 3;
  if (family != 0 || unit < 5 || unit > 52) return 0;
  if (unit < 24) return 5;
  if (unit < 47) return 3;
  constexpr int kLast[] = {4, 4, 5, 6, 4, 6};  // heroes 48 to 53
  return kLast[unit - 47];
}

// The minerals that a family's base can hold, by the level of the store.
constexpr int GetMineralStore(int family, int level) {
  constexpr int kStart[4] = {200, 250, 150, 300};
  constexpr int kHighest = 37;
  const int steps = std::clamp(level, 0, kHighest) + 4;
  return kStart[std::clamp(family, 0, 3)] + 100 * steps * (steps + 1) / 2;
}

// The level that a part of the enemy's base has at a stage. Those that bring minerals and units
// grow slowly.
constexpr int GetEnemyPartLevel(int part, int stage) {
  const bool slow = (part >= 3 && part <= 7) || part == 9;
  return stage / (slow ? 5 : 2);
}

inline constexpr int kBaseParts = 13, kBattleShips = 6;
inline constexpr int kShipWeapons[4] = {1, 2, 8, 10};  // base parts that are weapons of its ship

// How far something can be raised.
struct XLevelCap {
  int iBase = 0;   // levels that gold buys, the highest + 1
  int iExtra = 0;  // that come on top of them for gems
  int iBonus = 0;  // and for money
};

// What a level may reach, with `more` levels on top of those that can be bought.
constexpr float GetHighestLevel(const XLevelCap& cap, int more = 0) {
  return static_cast<float>(cap.iBase + cap.iExtra + cap.iBonus - 1 + more);
}

// All 0 for what there is not. Units are counted within their UnitFamily, the others from 0.
XLevelCap GetUnitCap(int family, int unit);
XLevelCap GetPartCap(int part);  // parts and tools of the base
XLevelCap GetShipCap(int ship);
XLevelCap GetWeaponCap(int weapon, int ship);
XLevelCap GetSuitCap(int suit);
XLevelCap GetMechanicCap(int mechanic);
float GetPowerUpCap(int family, int unit, int part);  // how far one of the three can be raised

// Units whose cost can be halved.
constexpr bool HasHalfCost(int family, int unit) {
  if (family == 3) return unit >= 6;
  return family == 0 ? unit == 22 || unit >= 28 : unit >= 7;
}
