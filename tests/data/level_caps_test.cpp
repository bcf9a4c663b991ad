#include "data/level_caps.h"

#include <gtest/gtest.h>

namespace {

void ExpectCap(const XLevelCap& cap, int base, int extra, int bonus) {
  EXPECT_EQ(cap.iBase, base);
  EXPECT_EQ(cap.iExtra, extra);
  EXPECT_EQ(cap.iBonus, bonus);
}

TEST(LevelCaps, EveryKindHasItsOwn) {
  ExpectCap(GetUnitCap(kHeroes, 0), 49, 15, 0);
  ExpectCap(GetUnitCap(kHeroes, 7), 38, 23, 3);
  ExpectCap(GetUnitCap(kDroids, 7), 21, 28, 0);
  ExpectCap(GetUnitCap(kBugs, 0), 47, 18, 0);
  ExpectCap(GetUnitCap(kDevils, 13), 20, 16, 0);
  ExpectCap(GetPartCap(4), 31, 6, 0);
  ExpectCap(GetPartCap(6), 20, 8, 3);
  ExpectCap(GetShipCap(0), 40, 5, 3);
  ExpectCap(GetWeaponCap(1, 2), 14, 5, 0);
  ExpectCap(GetSuitCap(14), 5, 2, 0);
  ExpectCap(GetMechanicCap(2), 10, 0, 0);
}

TEST(LevelCaps, WhatThereIsNotHasNone) {
  for (const XLevelCap& cap :
       {GetUnitCap(kHeroes, 53), GetUnitCap(kHeroes, -1), GetUnitCap(4, 0), GetPartCap(13),
        GetShipCap(-1), GetWeaponCap(6, 0), GetSuitCap(20), GetMechanicCap(3)})
    ExpectCap(cap, 0, 0, 0);
}

}  // namespace
