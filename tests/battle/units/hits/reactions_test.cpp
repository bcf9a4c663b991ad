#include <gtest/gtest.h>

#include "battle/objects/fx.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "support/duel.h"

namespace {

struct ReactionsTest : testing::Test, Duel {
  // The motion that the enemy would play; the blow comes from the left.
  int React(int attacker, int motion, int frame = 0) {
    hero.m_iType = attacker;
    hero.m_XRenderDESC.iCurMotion = motion;
    hero.m_XRenderDESC.iAniCurFrame = frame;
    enemy.m_XMotionDamage = {};
    enemy.m_iLastHitMotion = enemy.m_iComboMotion = 0;
    enemy.m_fJumpUp = enemy.m_fJumpDown = 0;
    int reaction = 0;
    enemy.SetPlayerHits(&hero, 1, reaction);
    return reaction;
  }
  int CountFx(int name) {
    field.manager().OBM_ListAddProc();
    int count = 0;
    for (CXObj* obj : field.manager().m_listType[kGroupFx]) count += obj->GetNameID() == name;
    return count;
  }
};

}  // namespace

TEST_F(ReactionsTest, EachAttackerThrowsItsOwnWay) {
  const struct {
    int iAttacker, iMotion, iFrame;
    int iReaction;
    float fSpeed, fGoal;
    int iTicks;
    float fRise;
    int iThen;
  } cases[] = {{13, 6, 0, 12, 1, 30, 20, 0, 0},    {13, 8, 0, 15, 1, 100, 33, 0, 0},
               {13, 9, 0, 0, 0, 0, 0, 0, 0},       {1, 67, 0, 12, 1, 200, 33, 0, 0},
               {7, 6, 0, 25, 1, 10, 10, 0, 26},    {39, 7, 0, 18, 1, 0, 33, 16, 0},
               {39, 8, 0, 18, 1, 0, 33, 10, 0},    {43, 6, 0, 12, 1, 30, 20, 0, 0},
               {50, 7, 50, 18, 1, 0, 30, 8, 0},    {51, 8, 0, 0, 0, 0, 0, 0, 0},
               {107, 6, 0, 12, 1, 10, 20, 0, 0},   {107, 8, 0, 18, 1, 0, 33, 16, 0},
               {107, 9, 0, 0, 0, 0, 0, 0, 0},      {115, 6, 0, 28, 0.1f, 1, 20, 0, 29},
               {414, 6, 0, 12, 1, 100, 16, 0, 0},  {638, 61, 0, 12, 1, 150, 16, 0, 0},
               {208, 365, 0, 16, 20, 0, 30, 25, 0}};
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << test.iAttacker << " in " << test.iMotion);
    EXPECT_EQ(React(test.iAttacker, test.iMotion, test.iFrame), test.iReaction);
    const XMotionDamage& reaction = enemy.m_XMotionDamage;
    EXPECT_FLOAT_EQ(reaction.vDelta.x, test.fSpeed);
    if (test.fGoal != 0) {
      EXPECT_FLOAT_EQ(reaction.vLimit.x, enemy.m_vTransform.x + test.fGoal);
    }
    EXPECT_EQ(reaction.iTickMax, test.iTicks);
    EXPECT_NEAR(enemy.m_fJumpUp != 0 ? enemy.m_vJumpStep.y : 0, test.fRise, 0.5f);
    EXPECT_EQ(enemy.m_iComboMotion, test.iThen);
  }
}

TEST_F(ReactionsTest, AUnitCarriesOneMarkOfAKind) {
  enemy.m_XRenderDESC.iCurMotion = 28;  // neither attacks nor walks: slides by chance only
  for (int i = 0; i < 10; ++i) {
    React(6, 7);
    CountFx(0);
  }
  EXPECT_EQ(CountFx(objectName("Hero06-Shoot-Fx")), 1);
}

TEST_F(ReactionsTest, AVehicleRunsOverWithoutLockingTheFacing) {
  enemy.m_bTurnLock = 1;
  EXPECT_EQ(React(638, 7), 206);
  EXPECT_EQ(enemy.m_bTurnLock, 0);
  EXPECT_FLOAT_EQ(enemy.m_XMotionDamage.vDelta.x, -5);
}

TEST_F(ReactionsTest, OneMotionThrowsOnce) {
  hero.m_iType = 999;
  hero.m_XRenderDESC.iCurMotion = 7;
  int reaction = 0;
  enemy.m_iLastHitMotion = 7;
  enemy.SetPlayerHitBasic(&hero, 1, reaction);
  EXPECT_EQ(reaction, 0);
  enemy.m_iLastHitMotion = 0;
  enemy.SetPlayerHitBasic(&hero, -1, reaction);
  EXPECT_EQ(reaction, 13);
  EXPECT_FLOAT_EQ(enemy.m_XMotionDamage.vDelta.x, -20);
}

TEST_F(ReactionsTest, AStrikeThrowsAndTurnsWhoIsHit) {
  hero.m_bAttackMark = 1;
  hero.m_XRenderDESC.iCurMotion = 6;
  enemy.m_XRenderDESC.m_iFlip = 0;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 12);
  EXPECT_EQ(enemy.m_XMotionDamage.pDamageMotionObj, &hero);
  EXPECT_EQ(enemy.m_XRenderDESC.m_iFlip, 1);
  EXPECT_GT(enemy.m_XMotionDamage.vDelta.x, 0);
}

// Else it would be put back into its own motion for ever.
TEST_F(ReactionsTest, AnAttackThatThrowsNobodyLeavesTheUnitFree) {
  hero.m_iType = 999;
  hero.m_bAttackMark = 1;
  hero.m_XRenderDESC.iCurMotion = 52;
  EXPECT_GT(Hit(enemy, hero), 0);
  EXPECT_EQ(enemy.m_XMotionDamage.pDamageMotionObj, nullptr);
}

TEST_F(ReactionsTest, GoingOnToStrikeKeepsTheUnitLocked) {
  hero.m_bAttackMark = 1;
  hero.m_XRenderDESC.iCurMotion = 6;
  enemy.m_iHitMotionTick = 4;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_iHitMotionTick, 1);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 0);
}

TEST_F(ReactionsTest, AWeakBlowIsOnlyNotedAtFirst) {
  hero.m_XRenderDESC.iCurMotion = 6;
  enemy.m_XRenderDESC.iCurMotion = 6;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 0);
  hero.m_bAttackChance = 1;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 0);
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 12);
}

TEST_F(ReactionsTest, InTheAirItIsJuggled) {
  hero.m_bAttackMark = 1;
  enemy.m_XRenderDESC.iCurMotion = 21;
  enemy.m_vTransform.y -= 200;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 15);
  EXPECT_EQ(enemy.m_fJumpUp, 45);
}

TEST_F(ReactionsTest, ImmuneToAKindOfReaction) {
  enemy.m_bFirstHit = 1;
  hero.m_XRenderDESC.iCurMotion = 7;
  hero.m_bAttackChance = 1;
  hero.m_iAttackEffect = 1;
  enemy.m_bEffectImmune[1] = 1;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 0);
  enemy.m_bEffectImmune[1] = 0;
  hero.m_iType = 999;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_XMotionDamage.iMotion, 13);  // the attack's own throw has the last word
  EXPECT_EQ(enemy.m_iComboMotion, 26);
}

TEST_F(ReactionsTest, AZombieBombInfectsTheOtherSide) {
  for (const auto& [name, infects] :
       {std::pair{"Shoot-ID_SPRITE_ZOMBIEBOMB", true}, {"eShoot-ID_SPRITE_ZOMBIEBOMB", false}}) {
    CXShoot& bomb = Place(CXCreateObj::SetShoot(425), enemy);
    bomb.SetName(name);
    bomb.m_fHP = 1;
    bomb.m_fAP = 10;
    bomb.m_bAttackMark = 1;
    enemy.m_iZombieGroup = enemy.m_iZombieGrade = enemy.m_bZombieMark = 0;
    Hit(enemy, bomb);
    EXPECT_EQ(enemy.m_iZombieGroup, infects ? kGroupPlayer : 0) << name;
    EXPECT_EQ(enemy.m_iZombieGrade, infects) << name;
  }
}

TEST_F(ReactionsTest, AHeldUnitWithoutGroundIsCarried) {
  enemy.m_XRenderDESC.iCurMotion = 131;
  enemy.m_ppTarget[ID_TARGET_TARGET] = &hero;
  hero.m_ppTarget[ID_TARGET_GRAP] = &enemy;
  hero.m_XRenderDESC.iCurMotion = 128;
  enemy.SetPlayerMoveDamaged();
  EXPECT_EQ(enemy.m_vTransform.x, hero.m_vTransform.x);
  EXPECT_EQ(enemy.m_vTransform.y, hero.m_vTransform.y - 120);
}

// Three times the damage may kill: then it has to be a death like any other.
TEST_F(ReactionsTest, AFrozenUnitThatIsShatteredDies) {
  hero.m_iType = 47;
  hero.m_XRenderDESC.iCurMotion = 6;
  hero.m_fAP = 400;
  enemy.m_XRenderDESC.iCurMotion = 28;
  const int kills = GetSave<CXFileIOGame>()->m_iKillTotal;
  Hit(enemy, hero);
  EXPECT_EQ(enemy.m_fHP, 0);
  EXPECT_EQ(enemy.m_bDamageEnable, 0);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_iKillTotal, kills + 1);
}
