#include "battle/structures/base.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "battle/objects/fx.h"
#include "battle/structures/box.h"
#include "battle/units/attack_damage.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "support/battlefield.h"

namespace {

class BaseTest : public testing::Test {
 protected:
  CXBox* place(int type, int side, float x) {
    CXBox* base = CXCreateObj::SetBox(type);
    base->m_vTransform = {x, kFloorLine, 600};
    base->SetBaseIndex(side);
    base->m_fHP = base->m_fFullHP = 1000;
    field.scene().m_pXBase[side] = base;
    return base;
  }
  void destroy(CXBox* base) {
    CXPlayer* killer = CXCreateObj::SetPlayer(base->m_iBaseGroup == kGroupEnemy ? 1 : 115);
    base->OnSendMessage(kMessageRelease, killer);
  }
  const CXFx* wreck() {
    field.manager().OBM_ListAddProc();
    for (CXObj* obj : field.manager().m_listType[kGroupFx]) {
      if (obj->GetNameID() == objectName("Fx-Boom-Base")) return obj->AsFx();
    }
    return nullptr;
  }

  Battlefield field;
  CXGameUIStage& stage = field.stage();
};

TEST_F(BaseTest, TheEnemysFallClearsTheStageOnce) {
  CXBox* own = place(528, 0, 500);
  destroy(place(529, 1, 3000));
  EXPECT_EQ(stage.m_iStageClearTick, 1);
  EXPECT_EQ(field.scene().m_pXBase[1], nullptr);
  stage.m_iStageClearTick = 30;
  destroy(place(529, 1, 3000));
  EXPECT_EQ(stage.m_iStageClearTick, 30);
  destroy(own);
  EXPECT_EQ(field.scene().m_pXBase[0], nullptr);
}

TEST_F(BaseTest, ALostBattleIsNotWonAfterwards) {
  CXBox* base = place(531, 0, 500);
  base->m_iBaseUpgradeLV = 4;
  destroy(base);
  EXPECT_EQ(stage.m_iGameOverTick, 1);
  ASSERT_NE(wreck(), nullptr);  // a continued battle builds the base again from it
  EXPECT_EQ(wreck()->m_iBaseID, 531);
  EXPECT_EQ(wreck()->m_iBaseSlot, 1);
  EXPECT_EQ(wreck()->m_iBaseWord, 4);
  destroy(place(529, 1, 3000));
  EXPECT_EQ(stage.m_iStageClearTick, 0);
}

// It stands there in the very picture from which the base is missing.
TEST_F(BaseTest, TheWreckIsDrawnInTheFrameOfTheFall) {
  CXBox* base = place(529, 1, 3000);
  field.step();
  field.manager().OnTransform();
  destroy(base);
  const std::vector<XOBJSORT>& drawn = field.manager().m_vecDraw[1];
  EXPECT_TRUE(std::any_of(drawn.begin(), drawn.end(), [](const XOBJSORT& entry) {
    return entry.pObj->GetNameID() == objectName("Fx-Boom-Base");
  }));
  field.manager().OnRender2D();
  field.manager().OBM_MessageProc();
}

TEST_F(BaseTest, ATeamLosesWithItsLastBase) {
  field.params.m_iBattleTeamMode = 2;
  CXBox* first = place(528, 0, 500);
  CXBox* second = place(528, 2, 500);
  destroy(first);
  EXPECT_EQ(stage.m_iGameOverTick, 0);
  destroy(second);
  EXPECT_EQ(stage.m_iGameOverTick, 1);
}

TEST_F(BaseTest, WithoutADestroyerNothingIsDecided) {
  place(529, 1, 3000)->OnSendMessage(kMessageRelease, nullptr);
  EXPECT_EQ(stage.m_iStageClearTick, 0);
  EXPECT_EQ(wreck(), nullptr);
}

TEST_F(BaseTest, OnBossStagesTheEnemysBaseComesBackOnce) {
  field.scene().m_bBossStage = 1;
  destroy(place(529, 1, 3000));
  CXBox* second = GetSideBase(1);
  ASSERT_NE(second, nullptr);
  EXPECT_EQ(second->m_iType, 530);
  EXPECT_EQ(stage.m_iStageClearTick, 0);
  field.step(3);
  EXPECT_GT(second->m_iBaseEventTick, 1);  // late enemies wait for it
  destroy(second);
  EXPECT_EQ(stage.m_iStageClearTick, 1);
}

TEST_F(BaseTest, TheChosenShipReplacesThePlainBase) {
  CXBox* base = place(528, 0, 500);
  stage.SetShip(0, 4);
  EXPECT_TRUE(base->ResetCreateBase(0));
  EXPECT_TRUE(base->IsDeactive());
  const CXBox* ship = GetSideBase(0);
  EXPECT_EQ(ship->m_iType, 532);
  EXPECT_FLOAT_EQ(ship->m_vTransform.y, kFloorLine - 2);
  EXPECT_EQ(stage.m_iGameOverTick, 0);

  CXBox* other = place(528, 0, 500);
  stage.SetShip(0, 2);
  EXPECT_FALSE(other->ResetCreateBase(0));
  EXPECT_EQ(other->m_iShipModel, 538);
  EXPECT_FALSE(place(529, 1, 3000)->ResetCreateBase(0));
}

TEST_F(BaseTest, GunsGrowWithTheirParts) {
  CXBox* base = place(528, 0, 500);
  stage.m_XBaseLevelIO[0][159 - 158].fLV = stage.m_XBaseLevelIO[0][160 - 158].fLV = 10;
  base->SetAttackBoxBase(200, 0.5f);
  EXPECT_FLOAT_EQ(base->m_fBaseAttackAP[0], 3600);
  EXPECT_FLOAT_EQ(base->m_fBaseAttackAP[1], 9600);
}

TEST_F(BaseTest, EarlyEnemyBasesAreWeak) {
  GetSave<CXFileIOGame>()->m_iPlayLevel = 0;
  CXBox* base = place(529, 1, 3000);
  stage.m_XBaseLevelIO[1][0].fLV = 10;
  const auto getHP = [&](int number) {
    field.params.m_iCurrentStage = number;
    base->SetAvilitiesEnemyBase();
    return base->m_fFullHP;
  };
  EXPECT_FLOAT_EQ(getHP(30), 39200);
  EXPECT_FLOAT_EQ(getHP(10), 39200 * 0.2625f);
  EXPECT_FLOAT_EQ(getHP(1), 39200 * 0.15f);
  field.params.m_iGameMode = MODE_SHARK;
  EXPECT_FLOAT_EQ(getHP(1), 12400);
  EXPECT_EQ(base->m_bDamageEnable, 0);  // until the player's base has come
}

TEST_F(BaseTest, LightningSilencesItsSideForAWhile) {
  CXBox* const bases[] = {place(528, 0, 500), place(529, 1, 3000)};
  place(528, 2, 500);
  place(528, 4, 500);
  const auto getFrames = [&](int side) {
    int& tick = field.scene().m_XBattleGAS[side].iProduceStopTick2;
    tick = 1;
    int frames = 0;
    for (; tick != 0 && frames < 1000; ++frames) bases[side]->OnCheckFX();
    return frames;
  };
  field.params.m_iGameMode = MODE_VS;
  EXPECT_EQ(getFrames(0), 570);
  field.params.m_iGameMode = MODE_STAGE;
  field.params.m_iStageKind = MISSION_BOSSES;
  EXPECT_EQ(getFrames(0), 180) << "a mission spares the player";
  EXPECT_EQ(getFrames(1), 720);
  EXPECT_EQ(field.scene().m_iWeaponStopTime, 0);
}

TEST_F(BaseTest, EachAlarmIsRaisedOnce) {
  CXBox* base = place(529, 1, 3000);
  XBattleGAS& gas = field.scene().m_XBattleGAS[1];
  gas.fGASMax = 100;
  const auto run = [&](float HP) {
    gas.fGAS = 0;
    base->m_fHP = HP;
    RunBaseAlarms(*base);
    return gas.fGAS;
  };
  EXPECT_EQ(run(800), 0);
  EXPECT_GE(run(799), 56);
  EXPECT_EQ(run(799), 0);
  EXPECT_GE(run(150), 120);
}

TEST_F(BaseTest, DamageIsHeldWithinBounds) {
  field.params.m_iGameMode = MODE_SHARK;
  CXBox* base = place(528, 0, 500);
  CXPlayer* hero = CXCreateObj::SetPlayer(1);
  XAttackDamage record;
  float ap = 5000;
  base->ResetTargetAP(ap, hero, &record);
  EXPECT_FLOAT_EQ(ap, 1805);

  field.params.m_iGameMode = MODE_STAGE;
  stage.m_XBaseLevelIO[0][0].fLV = 100;
  base->m_fHP = 100;
  ap = 1000;
  base->ResetTargetAP(ap, hero, nullptr);
  EXPECT_FLOAT_EQ(ap, 800);
}

TEST_F(BaseTest, AFullFieldBreaksTheOtherSidesBaseSooner) {
  CXBox* base = place(529, 1, 3000);
  CXPlayer* hero = CXCreateObj::SetPlayer(1);
  hero->m_XRenderDESC.iCurMotion = 6;
  const auto getPower = [&](int player, int enemy) {
    field.manager().m_bSideLimit[0] = player;
    field.manager().m_bSideLimit[1] = enemy;
    XAttackDamage record;
    float ap = 100;
    base->ResetTargetAP(ap, hero, &record);
    return ap;
  };
  const float plain = getPower(0, 0);
  EXPECT_FLOAT_EQ(getPower(0, 1), plain);
  EXPECT_FLOAT_EQ(getPower(1, 0), 1.5f * plain);
}

TEST_F(BaseTest, ABlowThatDealsNothingKeepsNobodyElseOff) {
  CXBox* base = place(529, 1, 3000);
  CXPlayer *first = CXCreateObj::SetPlayer(1), *second = CXCreateObj::SetPlayer(1);
  first->m_fAP = second->m_fAP = 100;
  first->m_fHP = second->m_fHP = 1;
  first->m_vTransform = second->m_vTransform = base->m_vTransform;
  first->m_iFrameTick = 1;  // its blow has counted before
  base->OnSendMessage(kMessageHit, first);
  EXPECT_EQ(base->m_fHP, 1000);
  base->OnSendMessage(kMessageHit, second);
  const float hp = base->m_fHP;
  EXPECT_LT(hp, 1000);
  first->m_iFrameTick = 0;
  base->OnSendMessage(kMessageHit, first);
  EXPECT_EQ(base->m_fHP, hp);
}

TEST_F(BaseTest, AShotOffGunLetsTheShipAttackAgainAndAgain) {
  CXBox* base = place(528, 0, 500);
  base->m_pXPartsModule.resize(2);
  base->m_pXPartsModule[0].m_vPos = base->m_pXPartsModule[1].m_vPos = {5, 5};
  base->m_piPartBlink.resize(2);
  base->m_piPartBlink[0].iBlink = 1;
  base->m_XBattleShipWeapon[2].iCount = 1;
  int frames = 0;
  while (base->m_iSpecialTimer1 == 0 && frames < 200) {
    RunBaseParts(*base);
    ++frames;
  }
  EXPECT_EQ(frames, 90);
  base->m_XBattleShipWeapon[2].iCount = 0;
  for (int i = 0; i < 90; ++i) RunBaseParts(*base);
  EXPECT_EQ(base->m_iSpecialTimer1, 0);
}

}  // namespace
