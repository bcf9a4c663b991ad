#pragma once

#include <algorithm>

#include "data/save_records.h"

// The four unit families in the order of tabs and cards.
struct XUnitFamily {
  int iFirstCard;    // lobby element of the first unit
  int iFirstSlot;    // deck slot element, and the code of the first unit in a deck
  int iFirstObject;  // type id on the battlefield
  int iCount;
  LevelFamily eLevels;  // block of levels and decks in the saves
  int iStateTable;
  int iFirstState;  // stat record of the first unit
};

inline constexpr XUnitFamily kUnitFamilies[4] = {
    {99, 45, 1, 53, kLevelHeroes, 0, 1},
    {319, 10000, 715, 10, kLevelDroids, 1, 10002},
    {332, 20000, 725, 10, kLevelBugs, 1, 10201},
    {345, 30000, 735, 14, kLevelDevils, 1, 10301},
};
inline constexpr int kHeroCount = kUnitFamilies[kHeroes].iCount;

// One hero is a machine; when it falls, its pilot fights on. Both count within the heroes.
inline constexpr int kMachineHero = 37, kPilotHero = 36;

// The family of a unit code in a deck; null for an empty or unknown one.
constexpr const XUnitFamily* FamilyOfDeckCode(int code) {
  for (const XUnitFamily& family : kUnitFamilies)
    if (code >= family.iFirstSlot && code < family.iFirstSlot + family.iCount) return &family;
  return nullptr;
}

// Its type id on the battlefield; 0 for an empty or unknown code.
constexpr int UnitOfDeckCode(int code) {
  const XUnitFamily* family = FamilyOfDeckCode(code);
  return family != nullptr ? family->iFirstObject + code - family->iFirstSlot : 0;
}

// The number within its family of a unit on the battlefield. Type ids come from other players too.
constexpr int UnitOfType(int family, int type) {
  const XUnitFamily& row = kUnitFamilies[std::clamp(family, 0, 3)];
  return std::clamp(type - row.iFirstObject, 0, row.iCount - 1);
}
