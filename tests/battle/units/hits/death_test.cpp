#include <gtest/gtest.h>

#include <map>

#include "battle/objects/fx.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "support/duel.h"
#include "ui/battle/items/item.h"

namespace {

struct DeathTest : testing::Test, Duel {
  DeathTest() { hero.m_iType = 31; }  // kills in no way of its own

  void Kill(CXPlayer& unit, CXPlayer& killer) {
    unit.m_fHP = -5;
    unit.OnMotionDead(&killer, kMessageHit);
  }
  void Revive(CXPlayer& unit) {
    unit.m_fHP = 1000;
    unit.m_XRenderDESC.iCurMotion = 1;
    unit.m_bDamageEnable = 1;
    unit.m_XMotionDamage = {};
  }
  void SetBases() {
    for (int side : {0, 1}) {
      CXBox* base = CXCreateObj::SetBox(side == 0 ? 529 : 528);
      base->m_vTransform.x = side == 0 ? 0.0f : 3000.0f;
      base->m_fHP = 1;
      field.scene().m_pXBase[side] = base;
    }
  }
  int CountItems() {
    field.manager().OBM_ListAddProc();
    int count = 0;
    for (CXObj* obj : field.manager().m_listType[kGroupItem]) count += !obj->IsDeactive();
    return count;
  }
};

}  // namespace

TEST_F(DeathTest, TheKillerChoosesTheMotion) {
  const struct {
    int iKiller, iMotion, iFrame;
    float fDistance;
    int iDeath;
  } cases[] = {{1, 6, 0, 100, 33},   {2, 6, 0, 100, 34},   {2, 7, 0, 100, 33},
               {42, 6, 0, 499, 36},  {42, 7, 0, 140, 36},  {42, 7, 0, 160, 24},
               {45, 7, 23, 100, 34}, {45, 7, 24, 100, 35}, {50, 7, 0, 499, 36},
               {528, 7, 0, 100, 36}, {46, 8, 0, 900, 27},  {749, 7, 0, 100, 36}};
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << test.iKiller << " in " << test.iMotion);
    Revive(enemy);
    hero.m_iType = test.iKiller;
    hero.m_XRenderDESC.iCurMotion = test.iMotion;
    hero.m_XRenderDESC.iAniCurFrame = test.iFrame;
    hero.m_vTransform.x = enemy.m_vTransform.x - test.fDistance;
    Kill(enemy, hero);
    EXPECT_EQ(enemy.m_XRenderDESC.iCurMotion, test.iDeath);
  }
}

TEST_F(DeathTest, OtherwiseFourMotionsByChance) {
  std::map<int, int> counts;
  for (int i = 0; i < 400; ++i) {
    Revive(enemy);
    Kill(enemy, hero);
    ++counts[enemy.m_XRenderDESC.iCurMotion];
  }
  EXPECT_EQ(counts.size(), 4u);
  for (const auto& [motion, share] : {std::pair{15, 120}, {16, 120}, {17, 80}, {19, 80}}) {
    EXPECT_NEAR(counts[motion], share, 35) << motion;
  }
  EXPECT_LT(enemy.m_XMotionDamage.vDelta.x * enemy.GetRotateY(), 0);  // backwards
}

TEST_F(DeathTest, AFreezingBlowLeavesTheBodyWhereItIs) {
  hero.m_iType = 3;
  hero.m_XRenderDESC.iCurMotion = 7;
  hero.m_iAttackEffect = 0;
  Kill(enemy, hero);
  EXPECT_EQ(enemy.m_XRenderDESC.iCurMotion, 24);
  EXPECT_EQ(enemy.m_XMotionDamage.iTick, 0);
  EXPECT_EQ(enemy.m_fJumpUp, 0);
}

TEST_F(DeathTest, WhoWillRiseKeepsItsBodyAndPaysOnce) {
  enemy.m_iZombieGrade = 1;
  hero.m_iType = 1;
  hero.m_XRenderDESC.iCurMotion = 6;
  Kill(enemy, hero);
  EXPECT_NE(enemy.m_XRenderDESC.iCurMotion, 33);
  EXPECT_EQ(enemy.m_iDarkenTick, 1);
  EXPECT_EQ(enemy.m_iDeathCount, 1);
  EXPECT_GE(enemy.m_iRebirthTime, 100);
  EXPECT_LT(enemy.m_iRebirthTime, 150);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_iKillTotal, 1);

  const float paid = field.scene().m_XBattleGAS[1].fGAS;
  Revive(enemy);
  enemy.m_iZombieGrade = 1;
  Kill(enemy, hero);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_iKillTotal, 1);
  EXPECT_EQ(field.scene().m_XBattleGAS[1].fGAS, paid);
}

TEST_F(DeathTest, ABeamGoesAtOnce) {
  enemy.m_iMoveState = 3;
  Kill(enemy, hero);
  EXPECT_TRUE(enemy.IsDeactive());
}

TEST_F(DeathTest, EnemiesPayMineralsToBothTeams) {
  enemy.m_fFullHP = 5000;
  Kill(enemy, hero);
  const XBattleGAS(&gas)[6] = field.scene().m_XBattleGAS;
  EXPECT_EQ(gas[1].fGAS, 5);
  EXPECT_EQ(gas[0].fGAS, 0);  // comes when the mineral arrives
  field.step(60);
  EXPECT_GE(gas[0].fGAS, 50);

  field.scene().m_iGameTotalUnitCount = 1;
  const float before = gas[2].fGAS;
  Revive(enemy);
  Kill(enemy, hero);
  EXPECT_EQ(gas[2].fGAS, before + 50);
}

TEST_F(DeathTest, FallenHeroesPayTheEnemyOnly) {
  hero.m_fFullHP = 5000;
  for (const int crowded : {0, 1}) {
    field.scene().m_iGameTotalUnitCount = crowded;
    Revive(hero);
    Kill(hero, enemy);
    field.step(60);
    EXPECT_EQ(field.scene().m_XBattleGAS[0].fGAS, 0);
    EXPECT_EQ(field.scene().m_XBattleGAS[1].fGAS, 5 * (1 + crowded));
  }
}

TEST_F(DeathTest, ACrowdedFieldCreditsGoldAtOnce) {
  field.scene().m_iGameTotalUnitCount = 1;
  const auto pay = [&](float hp) {
    field.stage().m_XGameResult.fGetGold = 0;
    Revive(enemy);
    enemy.m_fFullHP = hp;
    Kill(enemy, hero);
    return field.stage().m_XGameResult.fGetGold;
  };
  EXPECT_EQ(pay(100), 10);
  EXPECT_EQ(pay(10000), 50);
  EXPECT_EQ(pay(1e6f), 100);
  GetSave<CXFileIOGame>()->m_iPlayLevel = 2;  // counts in ordinary stages
  EXPECT_EQ(pay(40000), 50);
  field.params.m_iStageKind = 1;
  EXPECT_EQ(pay(10000), 150);
  EXPECT_EQ(pay(1e6f), 300);
  enemy.m_iEnemyHeroID = 5;
  EXPECT_EQ(pay(1e6f), 900);
  field.params.m_iStageKind = MISSION_ITEMS;  // an item mission pays nothing
  EXPECT_EQ(pay(1e6f), 0);
  field.params.m_iStageKind = MISSION_NONE;
  enemy.m_bReward = 0;
  EXPECT_EQ(pay(1e6f), 0);
}

TEST_F(DeathTest, EveryPowerUpDropsOnceABattleAndBetweenTheBasesOnly) {
  field.params.m_iCurrentStage = 20;
  field.params.m_iStageKind = MISSION_TIME;  // no rare one
  GetSave<CXFileIOGame>()->m_XBaseLevelIO[169 - 158].fLV = 25;
  const auto kill = [&](int times) {
    while (times-- > 0) {
      Revive(enemy);
      enemy.m_fFullHP = 1;
      enemy.m_iDeadReward = 0;
      Kill(enemy, hero);
    }
  };
  kill(300);
  EXPECT_EQ(CountItems(), 0);
  SetBases();
  kill(3000);
  EXPECT_EQ(CountItems(), 7);
}

TEST_F(DeathTest, KillsCountForSidesOnly) {
  field.params.m_iBattleTeamMode = 1;
  Kill(enemy, hero);
  EXPECT_EQ(field.registry.m_iKillCount[0], 1);
  CXBox& tower = *CXCreateObj::SetBox(529);
  tower.m_iBaseIndex = 77;  // other structures keep markers there
  Revive(enemy);
  Kill(enemy, tower);
  Revive(hero);
  Kill(hero, enemy);
  int total = 0;
  for (int kills : field.registry.m_iKillCount) total += kills;
  EXPECT_EQ(total, 2);
}

TEST_F(DeathTest, TheLastMissionBossClearsTheStage) {
  field.params.m_iStageKind = MISSION_BOSSES;
  field.params.m_llBattleValues[2] = &enemy;
  Kill(enemy, hero);
  EXPECT_EQ(field.params.m_llBattleValues[2], nullptr);
  EXPECT_EQ(field.stage().m_iStageClearTick, 1);
}
