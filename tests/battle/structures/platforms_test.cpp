#include "battle/structures/box_kinds.h"
#include "data/map_loader.h"
#include "support/structures.h"
#include "ui/battle/script.h"

namespace {

class PlatformsTest : public StructuresTest {
 protected:
  void Play(CXPlayer* boss, int motion, int frame) {
    boss->m_XRenderDESC.iCurMotion = motion;
    boss->m_XRenderDESC.iAniCurFrame = frame;
    boss->m_iFrameTick = 0;
  }
};

}  // namespace

TEST_F(PlatformsTest, APlatformComesLooseTwentyFramesAfterTheFirstStep) {
  CXBox* platform = Make(489);
  field.step(5);
  EXPECT_EQ(platform->m_iBoxType, ID_TYPE_BOX_CRUMBLE);
  platform->m_bStepped = 1;
  field.step(20);
  EXPECT_EQ(platform->m_iBoxType, ID_TYPE_BOX_CRUMBLE);
  field.step();
  EXPECT_EQ(platform->m_iBoxType, ID_TYPE_AIRRAIL);
  const float y = platform->m_vTransform.y;
  field.step(10);
  EXPECT_GT(platform->m_vTransform.y, y + 100);
  field.step(5);
  EXPECT_EQ(Count(kGroupBox, 489), 0u);
}

TEST_F(PlatformsTest, ACrumblingPlatformBearsEighteenFrames) {
  CXBox* platform = Make(453);
  field.step();
  for (int frame = 1; frame <= 18; ++frame) {
    EXPECT_EQ(Count(kGroupBox, 453), 1u) << frame;
    platform->m_bStepped = 1;
    ++platform->m_iStepCount;
    field.step();
  }
  EXPECT_EQ(Count(kGroupBox, 453), 0u);
}

TEST_F(PlatformsTest, ABossRaisesTheBarrierForAWhile) {
  CXBox* barrier = Make(433);
  CXPlayer* boss = MakeBoss(207, 1200);
  field.step(2);
  EXPECT_EQ(barrier->m_bEnable, 0);
  Play(boss, 366, 1);
  field.step();
  EXPECT_EQ(barrier->m_bEnable, 1);
  Play(boss, 1, 0);
  field.step(80);
  EXPECT_EQ(barrier->m_bDamageEnable, 1);
  EXPECT_EQ(barrier->m_XRenderDESC.m_iModuleMode, 0);
  field.step(815);
  EXPECT_EQ(barrier->m_bDamageEnable, 1);
  field.step(90);
  EXPECT_EQ(barrier->m_bDamageEnable, 0);
  EXPECT_EQ(barrier->m_bEnable, 0);
}

TEST_F(PlatformsTest, AnIcicleWithoutAHeroStrikesWithItsOwnPower) {
  CXBox* dropper = Make(455, 1000, 0, 2000);
  dropper->m_fAP = 7;
  CXPlayer* boss = MakeBoss(208, 1200);
  field.camera().m_pTarget = nullptr;
  field.step();
  Play(boss, 366, 1);
  field.step();
  Play(boss, 1, 0);
  field.step(15);
  ASSERT_GE(Count(kGroupEnemyShoot, 426), 1u);
  for (CXObj* shot : field.manager().m_listType[kGroupEnemyShoot]) {
    EXPECT_FLOAT_EQ(shot->AsPlayer()->m_fAP, 7);
  }
}

TEST_F(PlatformsTest, ADoorOpensBeforeTheHeroAndClosesBehindHim) {
  CXBox* door = Make(438);
  CXPlayer* hero = MakeHero(500);
  field.step();
  EXPECT_EQ(door->m_bDamageEnable, 1);
  hero->m_vTransform.x = 800;
  field.step();
  EXPECT_EQ(door->m_bDamageEnable, 0);
  const XEnemyRegenState& scene = GetGameUIScript()->m_XEnemyRegenState;
  EXPECT_EQ(scene.bPlayerStop, 1);
  EXPECT_FLOAT_EQ(scene.vTarget.x, door->m_vTransform.x + 270);
  EXPECT_EQ(field.stage().m_bStopObjects, 1);  // a boss has been met

  hero->m_vTransform.x = 1200;
  field.step();
  EXPECT_EQ(door->m_bDamageEnable, 1);
  EXPECT_EQ(scene.bPlayerStop, 0);
  EXPECT_GT(field.camera().m_fAreaLeft, 900);

  hero->m_vTransform.x = 900;  // the way back has no scene
  field.step();
  EXPECT_EQ(door->m_bDamageEnable, 0);
  EXPECT_EQ(scene.bPlayerStop, 0);
}

TEST_F(PlatformsTest, ADoorWaitsForItsOwnSwitches) {
  CXBox* door = Make(446, 1300);
  CXBox* plate = Make(444);
  CXBox* cover = Make(443, 1100);
  field.step(3);
  EXPECT_EQ(plate->m_iBaseIndex, 1);
  EXPECT_EQ(plate->m_XRenderDESC.iCurMotion, 0);
  EXPECT_EQ(cover->m_iBaseIndex, 2);  // no door waits for this one: it works a bridge
  EXPECT_EQ(cover->m_XRenderDESC.iCurMotion, 3);
  EXPECT_EQ(door->m_bDamageEnable, 1);
  EXPECT_EQ(field.stage().m_bAreaMessageOff, 1);
  plate->OnSendMessage(kMessageRelease, nullptr);
  field.step(2);
  EXPECT_EQ(door->m_bDamageEnable, 0);
  EXPECT_EQ(field.stage().m_bAreaMessageOff, 0);
}

TEST_F(PlatformsTest, ADrawbridgeComesDown) {
  CXBox* half = Make(485, 1500, 2);
  CXBox* lever = Make(443);
  MakeHero(900);
  field.step(2);
  EXPECT_FLOAT_EQ(half->m_vRotate.z, -70);
  lever->SetMotion(2);
  field.step(3);
  EXPECT_EQ(GetGameUIScript()->m_XEnemyRegenState.bPlayerStop, 1);
  field.step(10);
  EXPECT_FLOAT_EQ(half->m_vRotate.z, 0);
  EXPECT_EQ(half->m_XRenderDESC.iCurMotion, 6);
  EXPECT_EQ(GetGameUIScript()->m_XEnemyRegenState.bPlayerStop, 0);
}

TEST_F(PlatformsTest, WeatherIsMadeOnce) {
  Make(550);
  field.step(2);
  EXPECT_EQ(Count(kGroupBox, 550), 20u);
  Make(550);
  field.step(2);
  EXPECT_EQ(Count(kGroupBox, 550), 21u);
}

TEST_F(PlatformsTest, TheCartClearsTheStageAtItsGoal) {
  field.systems.m_pXGames->Create(CXGames::kMapLoader);
  field.systems.m_pXGames->m_pXMapLoader->m_iTileX = 100;
  field.stage().m_vStageClearPos.x = 2000;
  CXBox* cart = Make(500);
  cart->m_bJumpEnable = 0;
  CXPlayer* enemy = MakeUnit(106, 3000);
  field.step(10);
  EXPECT_FLOAT_EQ(cart->m_vDelta.x, 5);
  cart->m_vTransform.x = 2500;
  field.step();
  EXPECT_EQ(field.stage().m_iStageClearTick, 0);  // somebody still fights
  enemy->OnSendMessage(kMessageRelease, nullptr);
  field.step(2);
  EXPECT_EQ(field.stage().m_iStageClearTick, 1);
  EXPECT_FLOAT_EQ(cart->m_vDelta.x, 0);
}

struct Spawn {
  int iRegenID, iID, iType;
};

TEST_F(PlatformsTest, SpawnersMakeWhatTheMapAsksFor) {
  CXBox* spawner = Make(437, 2000);
  for (const Spawn& spawn : {Spawn{0, 0, 106}, {5, 0, 110}, {5, 120, 120}, {50, 0, 0}}) {
    spawner->m_iRegenID = spawn.iRegenID;
    const CXPlayer* unit = spawner->SetEnemyRegen(spawn.iID);
    EXPECT_EQ(unit != nullptr ? unit->m_iType : 0, spawn.iType) << spawn.iRegenID;
    if (unit != nullptr) {
      EXPECT_EQ(unit->m_XRenderDESC.m_iFlip, 1);  // looks at the hero
    }
  }
  spawner->m_iRegenID = 1029;
  spawner->m_iMapValue = 2001;
  EXPECT_FLOAT_EQ(spawner->SetBoxRegen()->AsBox()->m_vMoveSpeed.x, -20);
  spawner->m_iRegenID = 1030;
  EXPECT_EQ(spawner->SetBoxRegen(), nullptr);
  field.stage().m_bResultShown = 1;
  EXPECT_EQ(spawner->SetEnemyRegen(120), nullptr);
}
