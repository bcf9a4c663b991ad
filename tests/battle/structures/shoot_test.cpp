#include "battle/structures/shoot.h"

#include <gtest/gtest.h>

#include <cmath>

#include "data/object_names.h"
#include "support/battlefield.h"
#include "support/sheets.h"

namespace {

class ShootTest : public testing::Test {
 protected:
  ShootTest() { maker.AddAnimation(4); }

  CXShoot* Fire(const char* name = "") {
    CXShoot* shot = CXCreateObj::SetShoot(425);
    shot->Create2D(&maker.sheet);
    shot->CXObj::SetMotion(0);
    shot->SetName(name);
    shot->m_vTransform = {1000, 1000, 600};
    shot->m_bJumpEnable = 0;
    shot->m_iEndAtLastFrame = 0;
    shot->m_bAreaCheck = 0;
    return shot;
  }

  CXPlayer* AddEnemy(float x, float hp) {
    CXPlayer* unit = CXCreateObj::SetPlayer(101);
    unit->m_vTransform = {x, 1000, 600};
    unit->m_fHP = unit->m_fFullHP = hp;
    return unit;
  }

  size_t Count(int group) {
    size_t count = 0;
    for (const CXObj* object : field.manager().m_listType[group]) count += object != nullptr;
    return count;
  }

  // Frames until no shot is left.
  int FramesLeft() {
    for (int frame = 0; frame < 1000; ++frame) {
      field.step();
      if (Count(kGroupPlayerShoot) == 0) return frame;
    }
    return -1;
  }

  _MyBitmap bitmap = BlankBitmap(200, 100);
  SheetMaker maker{bitmap};
  Battlefield field;
};

TEST_F(ShootTest, AnArrowsAfterimagePointsItsWay) {
  Fire("Hero03-Shoot-Missile")->m_vRotate.z = 30;
  field.step(2);
  EXPECT_GT(Count(kGroupFx), 0u);
  for (const CXObj* image : field.manager().m_listType[kGroupFx]) EXPECT_EQ(image->m_vRotate.z, 30);
}

TEST_F(ShootTest, FlashesUntilItHasAppeared) {
  CXShoot* shot = Fire();
  shot->m_bAppear = 1;
  shot->m_iAppearMode = shot->m_iCreateTick = 3;
  for (const int mode : {3, 3, 3, 3, 0, 0}) {
    field.step();
    EXPECT_EQ(shot->m_XRenderDESC.m_iRenderMode, mode) << shot->m_iCurTick;
  }
}

TEST_F(ShootTest, LivesAHundredTicksUnlessToldOtherwise) {
  Fire();
  EXPECT_EQ(FramesLeft(), 100);
  CXShoot* shot = Fire();
  shot->m_iLifeTicks = 10;
  EXPECT_EQ(FramesLeft(), 10);
}

TEST_F(ShootTest, FadesOutWithoutHurtingAnybody) {
  CXShoot* shot = Fire();
  shot->m_iLifeTicks = 3;
  shot->m_fAP = 50;
  shot->SetDeleteAlpha(19);
  shot->SetDeleteAlpha(0);  // leaves the kind
  field.step(4);
  EXPECT_EQ(shot->m_fAP, 0);
  EXPECT_EQ(shot->m_XRenderDESC.m_iRenderMode, 19);
  EXPECT_EQ(FramesLeft(), 14);
}

TEST_F(ShootTest, EndsAtItsDistanceAtOnceOrAfterItsStop) {
  CXShoot* shot = Fire();
  shot->m_vDelta.x = 40;
  shot->m_fMaxDistance = 100;
  EXPECT_EQ(FramesLeft(), 2);
  shot = Fire();
  shot->m_vDelta.x = 40;
  shot->m_fMaxDistance = 100;
  shot->m_iStopCount = 10;
  EXPECT_EQ(FramesLeft(), 7);
}

TEST_F(ShootTest, AMissileTurnsToItsTargetAndFliesOnWhenThatDies) {
  CXPlayer* enemy = AddEnemy(1000, 100);
  enemy->m_vTransform.y = 1600;
  CXShoot* shot = Fire();
  shot->m_vDelta.x = 10;
  shot->m_iMissile = 1;
  shot->m_iHoldTick = 1;
  shot->m_iLifeTicks = 900;
  shot->m_iHitUnits = 0;
  shot->m_ppTarget[ID_TARGET_MISSILE] = enemy;
  enemy->m_ppTarget[ID_TARGET_MISSILE] = shot;
  field.step(20);
  EXPECT_GT(shot->m_vDelta.y, 0);
  enemy->m_fHP = 0;
  field.step(3);
  EXPECT_EQ(shot->m_ppTarget[ID_TARGET_MISSILE], nullptr);
  EXPECT_NEAR(std::hypot(shot->m_vDelta.x, shot->m_vDelta.y), 10, 0.01);
}

// A hit without a direction must not make its speed a number that is none.
TEST_F(ShootTest, AMissileWithoutSpeedStaysWhereItIs) {
  CXShoot* shot = Fire();
  shot->m_iMissile = 1;
  field.step(3);
  EXPECT_EQ(shot->m_vTransform.x, 1000);
}

TEST_F(ShootTest, PaysForAHitOnceInAFewTicks) {
  CXShoot* shot = Fire();
  shot->m_fHP = 100;
  field.step();
  CXPlayer* enemy = AddEnemy(5000, 30);
  shot->OnSendMessage(kMessageHit, enemy);
  EXPECT_EQ(shot->m_fHP, 70);
  shot->OnSendMessage(kMessageHit, enemy);
  EXPECT_EQ(shot->m_fHP, 70);
  field.step(6);
  shot->OnSendMessage(kMessageHit, enemy);
  EXPECT_EQ(shot->m_fHP, 40);
}

TEST_F(ShootTest, HidesUntilItsTime) {
  CXShoot* shot = Fire();
  shot->m_iAppearTick = 5;
  shot->m_vAppearDelta = {20, 0, 0};
  field.step(5);
  EXPECT_EQ(shot->m_bEnable, 0);
  EXPECT_EQ(shot->m_vTransform.x, 1000);
  field.step(2);
  EXPECT_EQ(shot->m_bEnable, 1);
  EXPECT_GT(shot->m_vTransform.x, 1000);
}

TEST_F(ShootTest, AMeteorStrikesTheGroundAndLeavesItsImpact) {
  CXShoot* shot = Fire("Shoot-ID_SPRITE_METEOR");
  shot->m_vTransform.y = 1300;
  shot->m_vDelta.y = 100;
  field.step(3);
  bool impact = false;
  for (CXObj* object : field.manager().m_listType[kGroupPlayerShoot])
    impact |= object->GetNameID() == objectName("Shoot-ID_SPRITE_METEOR-Exp");
  EXPECT_TRUE(impact);
}

// Its bearer is gone with the unit that both belong to.
TEST_F(ShootTest, AShieldEndsWithoutABearer) {
  Fire("Shoot-Attack_Shield01");
  EXPECT_EQ(FramesLeft(), 0);
}

TEST_F(ShootTest, EveryNameEndsItsShot) {
  for (const std::string_view name : c_strObjectNames) {
    CXShoot* shot = Fire(std::string(name).c_str());
    field.manager().OnTransform();
    shot->OnSendMessage(kMessageRelease, nullptr);
    shot->OnSendMessage(kMessageRelease, nullptr);  // once is enough
    field.step(2);
  }
}

}  // namespace
