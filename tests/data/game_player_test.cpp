#include "data/game_player.h"

#include <gtest/gtest.h>

#include "data/state_loader.h"

namespace {

XStatePlayer unitKind(int table, int id) {
  XStatePlayer record;
  record.iTableKind = table;
  record.iID = id;
  record.fHPParam = 2;
  record.fDFParam = 3;
  record.pAttack = {{.fAP = 10}};
  return record;
}

TEST(Growth, PlayableUnitsGrowFaster) {
  // 2 + 2 x (10 / 5) x (2 x 0.5) = 6 per level
  const std::pair<XStatePlayer, float> kinds[] = {{unitKind(kStatePlayer, 1), 63},
                                                  {unitKind(kStateEnemy, 500), 23},
                                                  {unitKind(kStateEnemy, 10000), 63},
                                                  {unitKind(kStateMechanic, 10000), 23}};
  for (const auto& [record, HP] : kinds)
    EXPECT_EQ(CXGameUIPlayer::GetHP(&record, 10, 1), HP) << record.iTableKind << " " << record.iID;
  EXPECT_EQ(CXGameUIPlayer::GetHP(nullptr, 10, 1), 0);
  EXPECT_EQ(CXGameUIPlayer::GetExp(0), 500);
  EXPECT_EQ(CXGameUIPlayer::GetExp(10), 700);
}

TEST(Growth, AbilitiesTakeLevelThenFlatThenRate) {
  XStatePlayer record = unitKind(kStateEnemy, 1);
  XStateAbilities abilities;
  CXGameUIPlayer::SetAbilities(abilities);
  EXPECT_EQ(abilities.GetAttackAP(0), 0);

  abilities.pXStatePlayer = &record;
  EXPECT_EQ(abilities.GetAttackAP(0), 10);
  EXPECT_EQ(abilities.GetAttackAP(1), 0);
  abilities.fAbilityHP = 100;
  abilities.fAbilityLV = 1;
  abilities.fAbilityHPAdd = 50;
  abilities.fAbilityHPRate = 0.1f;
  CXGameUIPlayer::SetAbilities(abilities);
  EXPECT_FLOAT_EQ(abilities.fAbilityHP, 385);  // ((100 + 100 x 2) + 50) x 1.1
  EXPECT_EQ(abilities.fAbilityAP, 0);
}

TEST(Growth, HeroesGainFromTheirCapOn) {
  XStatePlayer record;
  const struct {
    int hero;
    float level, HP;
  } cases[] = {{0, 63, 100}, {0, 64, 110}, {0, 70, 122}, {53, 0, 110}, {-1, 0, 110}, {64, 0, 110}};
  for (const auto& [hero, level, HP] : cases) {
    XStateAbilities abilities;
    abilities.pXStatePlayer = &record;
    abilities.fAbilityHP = 100;
    abilities.fAbilityLV = level;
    CXGameUIPlayer::SetPlayerLevelUpMax(abilities, hero);
    EXPECT_FLOAT_EQ(abilities.fAbilityHP, HP) << hero << " " << level;
  }
}

TEST(Growth, BasesShipsAndWeaponsToo) {
  float level = 100;
  CXGameUIPlayer::SetBaseLevelUpMax(level, 4);
  EXPECT_EQ(level, 100);
  level = 45;
  CXGameUIPlayer::SetBaseLevelUpMax(level, 0);
  EXPECT_FLOAT_EQ(level, 49.5f);
  level = 27;
  CXGameUIPlayer::SetBattleShipLevelUpMax(level, 1);
  EXPECT_FLOAT_EQ(level, 29.7f);
  level = 10;
  CXGameUIPlayer::SetWeaponsLevelUpMax(level, 9, -1);  // the last weapon of the first ship
  EXPECT_FLOAT_EQ(level, 13);
}

TEST(Growth, ShipsRaiseSomePartsOfTheBase) {
  const struct {
    int part, ship;
    float value;
  } cases[] = {{158, 1, 350}, {159, 0, 300}, {168, 2, 80100}, {161, 1, 100}, {158, 11, 100}};
  for (const auto& [part, ship, expected] : cases) {
    float value = 100;
    CXGameUIPlayer::SetBattleShipLV(value, part, ship);
    EXPECT_FLOAT_EQ(value, expected) << part << " " << ship;
  }
  float value = 100;
  CXGameUIPlayer::SetBattleShipLVEX(value, 158, 0, 2);
  EXPECT_EQ(value, 100);
  CXGameUIPlayer::SetBattleShipLVEX(value, 172, 0, 2);
  EXPECT_FLOAT_EQ(value, 110);
}

}  // namespace
