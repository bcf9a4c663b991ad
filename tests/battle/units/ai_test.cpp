#include "battle/structures/box.h"
#include "support/unit_field.h"
#include "ui/battle/joystick.h"

namespace {

class AITest : public UnitFieldTest {
 protected:
  AITest() {
    record.iMoveID = 1;
    record.fForwardMaxHP = 100;
    record.fForwardRate = 100;
    record.iForwardTick = 30;
  }
};

}  // namespace

TEST_F(AITest, AUnitWalksTowardsTheNearestOpponentAhead) {
  CXPlayer* hero = Make(1, 2000);
  Make(106, 1900);  // behind
  CXPlayer* ahead = Make(106, 2400);
  ahead->m_XRenderDESC.m_iFlip = 1;
  hero->m_vDelta = {0, 0, 0};
  hero->OnMoveAI();
  EXPECT_EQ(hero->m_XMoveState.iKind, 0);
  EXPECT_EQ(hero->m_XMoveState.vFactor.x, 1);
  EXPECT_EQ(hero->m_vDelta.x, record.fRun);
}

TEST_F(AITest, HPChoosesTheMove) {
  record.fForwardMinHP = 40, record.fForwardMaxHP = 60;
  record.fBackMinHP = 0, record.fBackMaxHP = 30, record.fBackRate = 100, record.iBackTick = 10;
  record.fStopMinHP = 60, record.fStopMaxHP = 100, record.fStopRate = 100, record.iStopTick = 20;
  CXPlayer* hero = Make(1, 2000);
  CXPlayer* enemy = Make(106, 2900);
  const struct {
    float hp;
    int kind, length;
  } cases[] = {{500, 0, 30}, {600, 0, 30}, {601, 2, 20}, {300, 1, 10}, {400, 0, 0}, {350, 0, 0}};
  for (const auto& c : cases) {
    hero->m_fHP = c.hp;
    hero->m_XMoveState = {};
    hero->RollMove(*enemy, 0);
    EXPECT_EQ(hero->m_XMoveState.iKind, c.kind) << c.hp;
    EXPECT_EQ(hero->m_XMoveState.iLength, c.length) << c.hp;
  }
}

TEST_F(AITest, AUnitStopsWhereItsAttackReaches) {
  record.pAttack.resize(1);
  record.pAttack[0].fMaxDist = 150;
  record.pAttack[0].fRate = 100;
  CXPlayer* hero = Make(1, 2000);
  CXPlayer* enemy = Make(106, 2150);
  hero->m_vDelta = {6, 0, 0};
  hero->StopInRange(enemy);
  EXPECT_EQ(hero->m_vDelta.x, 6);
  enemy->m_vTransform.x = 2149;
  hero->StopInRange(enemy);
  EXPECT_EQ(hero->m_vDelta.x, 0);
  EXPECT_EQ(hero->m_XMoveState.iKind, 2);
  EXPECT_EQ(hero->m_XMoveState.iLength, 30);
  record.pAttack.push_back({});  // cancels what was found before it
  hero->m_vDelta = {6, 0, 0};
  hero->StopInRange(enemy);
  EXPECT_EQ(hero->m_vDelta.x, 6);
}

TEST_F(AITest, AUnitClimbsToAHigherTarget) {
  record.fJump = 100;
  CXPlayer* hero = Make(1, 2000);
  CXPlayer* enemy = Make(106, 2100);
  enemy->m_vTransform.y = hero->m_vTransform.y - 162;
  hero->ClimbOrDrop(*enemy);
  EXPECT_EQ(hero->m_fJumpUp, 0);
  enemy->m_vTransform.y -= 1;
  hero->ClimbOrDrop(*enemy);
  EXPECT_EQ(hero->m_fJumpUp, 1);
  EXPECT_EQ(hero->m_fJumpDirect, 1);
}

TEST_F(AITest, AttackParametersGrowWithTheLevel) {
  CXPlayer* hero = Make(1, 2000);
  hero->m_fLV = 100;
  int a = 10, b = 0, c = 50, d = 0, e = 200;
  float chance = 10;
  hero->SetExAttackParams(a, b, c, d, chance, e);
  EXPECT_EQ(a, 3);
  EXPECT_EQ(b, 0);
  EXPECT_EQ(c, 40);
  EXPECT_FLOAT_EQ(chance, 11);
  EXPECT_EQ(e, 190);
  hero->m_fLV = 8;
  EXPECT_FALSE(hero->IsAttackSkillUseLV(2));
  hero->m_fLV = 9;
  EXPECT_TRUE(hero->IsAttackSkillUseLV(2));
}

TEST_F(AITest, TheStickSteersTheHero) {
  CXPlayer* hero = Make(1, 2000);
  CXRenderCamera& camera = field.camera();
  camera.SetMainCamera(hero, kCameraHero);
  camera.m_pTarget = hero;
  CXGameUIJoyStick& stick = *GetGameUIJoyStick();
  stick.m_pXButtonControl[0].m_iPress = 1;
  const auto steer = [&](float angle) {
    camera.m_bControlView = 1;
    stick.m_fStickAngle = angle;
    hero->m_vDelta = {0, 0, 0};
    hero->OnMovePlayer();
    return hero->m_vDelta.x;
  };
  EXPECT_EQ(steer(0), 6);
  EXPECT_FLOAT_EQ(steer(180), -4.2f);  // backs away, still facing right
  EXPECT_EQ(hero->m_XRenderDESC.m_iFlip, 0);
  EXPECT_EQ(hero->m_iFrameStep, -1);
  Make(106, 1500);
  EXPECT_EQ(steer(180), -6);  // turns to the enemy behind
  EXPECT_EQ(hero->m_XRenderDESC.m_iFlip, 1);

  hero->CreateAttackAction();
  stick.m_pXButtonControl[1].m_iPress = stick.m_pXButtonControl[2].m_iPress = 1;
  hero->m_bControl = 1;
  steer(0);
  EXPECT_EQ(Motion(*hero), 7);
}

TEST_F(AITest, AnEnemyWalksToItsPointInAScene) {
  CXPlayer* enemy = Make(106, 795);
  enemy->m_vScriptTarget = {800, 0, 1};
  enemy->m_vSpeedBase.x = 4;
  for (int i = 0; i < 2; ++i) {
    enemy->OnMoveSceneScriptEnemy();
    EXPECT_EQ(enemy->m_vDelta.x, 4);
    enemy->m_vTransform.x += 4;
  }
  enemy->OnMoveSceneScriptEnemy();
  EXPECT_EQ(enemy->m_vDelta.x, 0);
  EXPECT_EQ(enemy->m_vScriptTarget, (PVRTVec3{0, 0, 0}));
}

TEST_F(AITest, UnitsStayWithinTheField) {
  CXGameUIScene& scene = field.scene();
  CXBox* own = CXCreateObj::SetBox(427);
  CXBox* other = CXCreateObj::SetBox(427);
  field.step();
  own->m_fHP = other->m_fHP = 100;
  scene.m_pXBase[0] = own;
  scene.m_pXBase[1] = other;
  scene.m_fBaseFront[0] = 500;
  scene.m_fBaseFront[1] = 4900;
  const auto check = [](CXPlayer& unit, float x) {
    unit.m_vTransform.x = x;
    unit.OnCheckArea();
    return unit.m_vTransform.x;
  };
  CXPlayer* enemy = Make(106, 2000);
  CXPlayer* hero = Make(1, 2000);
  EXPECT_EQ(check(*enemy, 600), 700);
  EXPECT_EQ(check(*hero, 4890), 4700);
  EXPECT_EQ(check(*hero, 3000), 3000);
  field.params.m_iGameMode = MODE_WAVE;
  field.registry.m_iSeasonWave = 1;
  record.pAttack[0].fMaxDist = 300;
  field.stage().SetShip(0, 1);
  hero->m_vStartPos.z = 0;
  EXPECT_EQ(check(*hero, 2100), 1900);
  // Who holds the line beside him stands a few steps from him, always on the same spot.
  hero->m_vStartPos.z = 600;
  const float spot = check(*hero, 2100);
  EXPECT_LE(spot, 1900);
  EXPECT_EQ(check(*hero, spot), spot);
  hero->m_vStartPos.z = 601;
  EXPECT_GT(std::abs(check(*hero, 2100) - spot), 30);
  scene.m_pXBase[0] = scene.m_pXBase[1] = nullptr;
}
