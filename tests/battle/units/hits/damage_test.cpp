#include <gtest/gtest.h>

#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "data/object_names.h"
#include "support/duel.h"

namespace {

struct DamageTest : testing::Test, Duel {
  CXShoot& Shoot(float ap) {
    CXShoot& shot = Place(CXCreateObj::SetShoot(425), enemy);
    shot.m_fHP = 1;
    shot.m_fAP = ap;
    shot.m_ppTarget[ID_TARGET_SHOOTER] = &hero;
    return shot;
  }
};

}  // namespace

TEST_F(DamageTest, ABlowLosesStrengthWithDistanceAndGainsByBoosts) {
  const struct {
    float fDistance, fAPRate, fDamage;
    int iGrade;
  } cases[] = {{100, 0, 100, 0},    {500, 0, 100, 0},  {1000, 0, 50, 0},    {100, 1.9f, 100, 0},
               {100, 2.5f, 200, 1}, {100, 3, 200, 3},  {100, 4.9f, 200, 3}, {100, 5, 200, 4},
               {100, 9, 200, 8},    {100, 10, 200, 9}, {100, 30, 200, 9}};
  for (const auto& test : cases) {
    enemy.m_vTransform.x = hero.m_vTransform.x + test.fDistance;
    hero.m_fAPRate = test.fAPRate;
    XAttackDamage damage;
    EXPECT_TRUE(enemy.IsDamaged(&hero, damage));
    EXPECT_FLOAT_EQ(damage.m_fAP, test.fDamage) << test.fDistance << ", " << test.fAPRate;
    EXPECT_EQ(damage.m_iCritical, test.iGrade) << test.fAPRate;
  }
}

TEST_F(DamageTest, TheSpreadAddsHundredthsWhateverThePower) {
  hero.m_fAP = 1000;
  hero.m_fAttackMin = 0.9f;
  hero.m_fAttackMax = 1.1f;
  for (int i = 0; i < 200; ++i) {
    XAttackDamage damage;
    ASSERT_TRUE(enemy.IsDamaged(&hero, damage));
    EXPECT_GE(damage.m_fAP, 899.9f);
    EXPECT_LE(damage.m_fAP, 920.1f);
    EXPECT_EQ(damage.m_bMinRoll != 0, damage.m_fAP < 901);
    EXPECT_EQ(damage.m_bMaxRoll, 0);
  }
  hero.m_fAttackMax = 0.8999f;  // an upside-down spread rolls nothing
  XAttackDamage damage;
  EXPECT_TRUE(enemy.IsDamaged(&hero, damage));
}

TEST_F(DamageTest, OnlyTheFirstTickOfAFrameStrikes) {
  hero.m_iFrameTick = 1;
  EXPECT_EQ(Hit(enemy, hero), 0);
  hero.m_iFrameTick = 0;
  EXPECT_EQ(Hit(enemy, hero), 100);
}

TEST_F(DamageTest, WhoLiesDownIsReachedBySpecialAttacksOnly) {
  enemy.m_XRenderDESC.iCurMotion = 38;
  XAttackDamage damage;
  EXPECT_FALSE(enemy.IsDamaged(&hero, damage));
  hero.m_bAttackExcept = 1;
  EXPECT_TRUE(enemy.IsDamaged(&hero, damage));
  EXPECT_EQ(damage.m_bDownHit, 1);
  hero.m_bAttackExcept = 0;
  enemy.m_XMotionDamage.bKnockAway = 1;
  EXPECT_TRUE(enemy.IsDamaged(&hero, damage));
}

TEST_F(DamageTest, AGrabHoldsItsDamageBack) {
  hero.m_XRenderDESC.iCurMotion = 127;
  EXPECT_EQ(Hit(enemy, hero), 0);
  EXPECT_EQ(enemy.m_fSavedAP, 100);
  EXPECT_EQ(hero.m_ppTarget[ID_TARGET_GRAP], &enemy);
  hero.m_XRenderDESC.iCurMotion = 1;
  EXPECT_EQ(Hit(enemy, hero, kMessageField), 100);
}

TEST_F(DamageTest, AShotStrikesAUnitOnce) {
  CXShoot& shot = Shoot(70);
  shot.m_iHitMode = kShootHitNone;
  hero.SetParam(&record);
  XAttackDamage damage;
  EXPECT_TRUE(enemy.IsDamaged(&shot, damage));
  EXPECT_FLOAT_EQ(damage.m_fAP, 70);
  EXPECT_FALSE(enemy.IsDamaged(&shot, damage));
  shot.m_bPierce = 1;
  EXPECT_TRUE(enemy.IsDamaged(&shot, damage));
}

TEST_F(DamageTest, AShotWithoutOwnerHurtsByItsOwnPower) {
  CXShoot& shot = Shoot(50);
  shot.m_ppTarget[ID_TARGET_SHOOTER] = nullptr;
  EXPECT_EQ(Hit(enemy, shot), 50);

  // A share counts in place of it, and once.
  for (const int reachesAll : {0, 1}) {
    CXShoot& fraction = Shoot(50);
    fraction.m_ppTarget[ID_TARGET_SHOOTER] = nullptr;
    fraction.m_bAttackExcept = reachesAll;
    fraction.m_fAPRate = 0.3f;
    fraction.m_iFractionGroup = kGroupEnemy;
    XAttackDamage damage;
    EXPECT_TRUE(enemy.IsDamaged(&fraction, damage));
    EXPECT_FLOAT_EQ(damage.m_fAP, 300) << reachesAll;
    EXPECT_EQ(fraction.m_fAPRate, 0);
  }
}

TEST_F(DamageTest, AnAttackerWearsItselfOutOnABase) {
  CXBox& base = *CXCreateObj::SetBox(529);
  base.m_vTransform = hero.m_vTransform;
  base.m_fHP = base.m_fFullHP = 100000;
  for (float expected : {100.0f, 50.0f, 25.0f, 12.5f, 10.0f, 10.0f}) {
    XAttackDamage damage;
    ASSERT_TRUE(base.CXPlayer::IsDamaged(&hero, damage));
    EXPECT_FLOAT_EQ(damage.m_fAP, expected);
  }
}

TEST_F(DamageTest, TheLastBoostClearsTheRate) {
  hero.m_iBusterTime = hero.m_iHulkState = 1;
  EXPECT_FALSE(hero.IsResetAPRate(hero.m_iBusterTime));
  EXPECT_EQ(hero.m_fAPRate, 2);
  hero.m_iHulkState = 0;
  EXPECT_TRUE(hero.IsResetAPRate(hero.m_iBusterTime));
}
