#include <gtest/gtest.h>

#include "battle/cool_time.h"
#include "battle/structures/box.h"
#include "support/duel.h"

namespace {

struct AttackTest : testing::Test, Duel {
  AttackTest() {
    // An attack motion with a rectangle in front of the unit
    VXSPRITEFRAME& frame = sheet.pVxAni[6].pVxFrame[0];
    frame.iBox0Left = 20;
    frame.iBox0Top = -100;
    frame.iBox0Right = 120;
    frame.iBox0Bottom = -10;
    hero.m_XRenderDESC.iCurMotion = 6;
  }
  ~AttackTest() override { sheet.pVxAni[6].pVxFrame[0] = {}; }

  bool Strikes(CXPlayer& target) {
    const float before = target.m_fHP;
    hero.OnAttackCollide();
    const bool struck = target.m_fHP != before;
    target.m_fHP = before;
    return struck;
  }

  VXSPRITE& sheet = GetSheet();
};

struct AttackChoiceTest : testing::Test, Duel {
  AttackChoiceTest() {
    for (XStateAttack& attack : record.pAttack) attack.fMaxHP = 100;
    record.pAttack[0].fRate = 100;
    record.pAttack[0].fMaxDist = 300;
    hero.m_pXState = &record;
    hero.m_fView = 1000;
    hero.m_pXAttackAction.resize(3);
    hero.m_iCurTick = 100;
  }
  // Frames until the attack starts; 0: never.
  int Wait(int frames) {
    for (int frame = 1; frame <= frames; ++frame) {
      hero.OnAttack();
      hero.OnCheckAttackDelay();
      if (hero.m_XRenderDESC.iCurMotion == 6) return frame;
    }
    return 0;
  }
};

}  // namespace

TEST_F(AttackTest, TheRectangleLiesWhereTheUnitFaces) {
  const struct {
    float fDistance;
    int iFlip;
    bool bStrikes;
  } cases[] = {{100, 0, true},  {160, 0, true},  {161, 0, false},
               {100, 1, false}, {-100, 1, true}, {-161, 1, false}};
  for (const auto& test : cases) {
    hero.m_XRenderDESC.m_iFlip = test.iFlip;
    enemy.m_vTransform.x = hero.m_vTransform.x + test.fDistance;
    EXPECT_EQ(Strikes(enemy), test.bStrikes) << test.fDistance << ", " << test.iFlip;
  }
}

TEST_F(AttackTest, OnlyAttackMotionsStrike) {
  EXPECT_TRUE(Strikes(enemy));
  EXPECT_EQ(hero.m_ppTarget[ID_TARGET_TARGET], &enemy);
  hero.m_XRenderDESC.iCurMotion = 1;
  EXPECT_FALSE(Strikes(enemy));
  hero.m_XRenderDESC.iCurMotion = 6;
  hero.m_bDeadStop = 1;
  EXPECT_FALSE(Strikes(enemy));
}

TEST_F(AttackTest, AThrownBodyStrikesItsOwnSide) {
  CXPlayer& ally = Make(2, 1050);
  field.manager().OBM_ListAddProc();
  hero.m_XRenderDESC.iCurMotion = 1;
  hero.m_bAttackCollideBody = 1;
  enemy.m_vTransform.x = 1050;
  EXPECT_TRUE(Strikes(ally));
  EXPECT_FALSE(Strikes(enemy));
}

TEST_F(AttackTest, StructuresChooseWhoMayStrikeThem) {
  CXBox& box = *CXCreateObj::SetBox(443);
  box.m_vTransform = enemy.m_vTransform;
  box.m_vCollide = {80, 130, 0};
  box.m_fHP = box.m_fFullHP = 1000;
  box.m_bUnitHit = 1;
  field.manager().OBM_ListAddProc();
  for (const auto& [group, strikes] :
       {std::pair<int, bool>{0, true}, {kGroupPlayer, true}, {kGroupEnemy, false}}) {
    box.m_iBoxParam = group;
    hero.m_bEngaged = 0;
    enemy.m_bDamageEnable = 0;
    hero.OnAttackCollide();
    EXPECT_EQ(hero.m_bEngaged != 0, strikes) << group;
  }
}

TEST_F(AttackTest, WhoeverFollowsAMasterGoesWithIt) {
  CXPlayer& shadow = *CXCreateObj::SetPlayer(602);
  shadow.m_ppTarget[ID_TARGET_LINK] = &enemy;
  CXPlayer& slave = Make(3, 500);
  slave.m_ppTarget[ID_TARGET_LINK] = &enemy;
  field.manager().OBM_ListAddProc();
  enemy.OnSendMessage(kMessageRelease, nullptr);
  shadow.CheckReleaseTargetLink();
  slave.CheckReleaseTargetLink();
  field.manager().OnCheckRelease();
  EXPECT_TRUE(shadow.IsDeactive());
  EXPECT_FALSE(slave.IsDeactive());
  EXPECT_EQ(slave.m_ppTarget[ID_TARGET_LINK], nullptr);
}

TEST_F(AttackChoiceTest, AnAttackWaitsBeforeItStarts) {
  const int start = Wait(100);
  EXPECT_GE(start, 10);
  EXPECT_LE(start, 25);
  EXPECT_EQ(hero.m_ppTarget[ID_TARGET_TARGET], &enemy);
}

TEST_F(AttackChoiceTest, ANewcomerStrikesAtOnce) {
  hero.m_iCurTick = 5;
  enemy.m_vTransform.x = hero.m_vTransform.x + 50;
  EXPECT_EQ(Wait(3), 1);
  EXPECT_EQ(hero.m_bFirstContact, 1);
}

TEST_F(AttackChoiceTest, NoAttackWithoutReachHPOrLevel) {
  const auto never = [this](auto change) {
    const XStatePlayer before = record;
    change(record.pAttack[0]);
    EXPECT_EQ(Wait(60), 0);
    record = before;
    hero.m_iAttackID = 0;
  };
  never([](XStateAttack& attack) { attack.fMaxDist = 99; });
  never([](XStateAttack& attack) { attack.fMinHP = 100; });
  never([](XStateAttack& attack) { attack.iLV = 2; });
  never([](XStateAttack& attack) { attack.fRate = 0; });
  EXPECT_NE(Wait(60), 0);
}
