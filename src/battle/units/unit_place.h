#pragma once

#include "data/save_records.h"

inline constexpr int kFamilyNone = -1;  // enemies of the stage, structures, vehicles
inline constexpr int kFirstDroid = 715;
inline constexpr int kFirstBug = 725;
inline constexpr int kFirstDevil = 735;
inline constexpr int kLastDevil = 749;
inline constexpr int kLastHero = 105;

// A player's unit by its type id: family and number within it.
struct XUnitPlace {
  int iFamily = kFamilyNone;  // UnitFamily
  int iIndex = 0;
};

constexpr XUnitPlace GetUnitPlace(int type) {
  if (type >= 1 && type <= kLastHero) return {kHeroes, type - 1};
  if (type >= kFirstDevil && type <= kLastDevil) return {kDevils, type - kFirstDevil};
  if (type >= kFirstBug && type < kFirstDevil) return {kBugs, type - kFirstBug};
  if (type >= kFirstDroid && type < kFirstBug) return {kDroids, type - kFirstDroid};
  return {};
}

// The devils fight as enemies of the stage too, under ids of their own. 0 to 14; -1: no devil.
constexpr int GetDevilNumber(int type) {
  constexpr int kFirstEnemy = 406, kLastEnemy = 420;
  if (type >= kFirstEnemy && type <= kLastEnemy) return type - kFirstEnemy;
  return type >= kFirstDevil && type <= kLastDevil ? type - kFirstDevil : -1;
}

// Droids, bugs and devils
constexpr bool IsDeckTroop(int type) { return type >= kFirstDroid && type <= kLastDevil; }
