#include "battle/objects/create_obj.h"

#include <gtest/gtest.h>

#include "battle/structures/box.h"
#include "support/battlefield.h"

namespace {

TEST(CreateObj, EveryIdHasItsListOrMakesNothing) {
  struct Range {
    int iFirst, iLast, iGroup;
  };
  constexpr Range kRanges[] = {
      {1, 53, 9},    {101, 105, 9},  {106, 154, 8},  {156, 163, 8}, {206, 210, 8}, {306, 315, 8},
      {406, 420, 8}, {425, 425, 11}, {426, 426, 10}, {427, 427, 6}, {428, 428, 1}, {429, 429, 6},
      {430, 430, 1}, {431, 471, 6},  {472, 472, 10}, {473, 475, 6}, {477, 501, 6}, {528, 535, 6},
      {550, 550, 6}, {578, 580, 6},  {581, 581, 4},  {582, 583, 2}, {584, 590, 0}, {602, 602, 12},
      {603, 603, 8}, {605, 615, 12}, {617, 618, 14}, {619, 631, 7}, {638, 638, 9}, {641, 684, 9},
      {689, 708, 8}, {715, 749, 9},
  };
  const auto groupOf = [&](int id) {
    for (const Range& range : kRanges) {
      if (id >= range.iFirst && id <= range.iLast) return range.iGroup;
    }
    return -1;
  };
  Battlefield field;
  for (int id = -1; id <= 751; ++id) {
    if (id >= 536 && id <= 577 && id != 550) continue;  // props have lists by id
    const CXObj* obj = CXCreateObj::Set(id);
    EXPECT_EQ(obj ? obj->m_iGroup : -1, groupOf(id)) << id;
  }
  field.step(2);
}

TEST(CreateObj, CopiesOfHeroesFightForTheEnemy) {
  Battlefield field;
  const CXPlayer* copy = CXCreateObj::SetPlayer(690);
  EXPECT_EQ(copy->m_iType, 1);
  EXPECT_EQ(copy->m_iCopyID, 690);
  EXPECT_EQ(copy->m_iCopyIndex, 1);
  EXPECT_EQ(copy->m_iGroup, kGroupEnemy);
  EXPECT_EQ(copy->m_XRenderDESC.m_iFlip, 1);
}

TEST(CreateObj, UnitsHaveTheTraitsOfTheirKind) {
  Battlefield field;
  const CXPlayer* hero = CXCreateObj::SetPlayer(42);
  EXPECT_TRUE(hero->m_bFly);
  EXPECT_FLOAT_EQ(hero->m_fFlyHeight, 32.4f);
  EXPECT_FLOAT_EQ(hero->m_fShipDamageReduce, 0.1f);
  EXPECT_FALSE(CXCreateObj::SetPlayer(43)->m_bFly);
  const CXPlayer* enemy = CXCreateObj::SetPlayer(115);
  EXPECT_FALSE(enemy->m_bEffectImmune[0]);
  EXPECT_TRUE(enemy->m_bEffectImmune[2]);
  EXPECT_TRUE(enemy->m_bLevelBoost);
}

TEST(CreateObj, StructuresAreDressed) {
  Battlefield field;
  const CXBox* tower = CXCreateObj::SetBox(481);
  EXPECT_EQ(tower->m_iBoxType, 40);
  EXPECT_EQ(tower->m_fHP, 500);
  EXPECT_EQ(tower->m_iBoxParam, kGroupEnemy);
  EXPECT_EQ(tower->m_iHitGroup, kGroupEnemyShoot);
  EXPECT_FALSE(tower->m_bSolid);
  EXPECT_TRUE(CXCreateObj::SetBox(482)->m_bSolid);
  EXPECT_EQ(CXCreateObj::SetBox(461)->m_iKindRow, 5);
}

}  // namespace
