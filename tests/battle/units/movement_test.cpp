#include "support/unit_field.h"

using MovementTest = UnitFieldTest;

TEST_F(MovementTest, AJumpRisesAndFallsBack) {
  CXPlayer* hero = Make(1, 1000);
  hero->m_fJumpUp = 1;
  float highest = kFloorLine;
  int frames = 0;
  while (hero->IsJumping() && ++frames < 200) {
    hero->ResetMoveDelta();
    hero->OnMoveJump();
    if (hero->m_fJumpUp != 0) {
      EXPECT_EQ(Motion(*hero), 3);
    }
    hero->AddMoveDelta();
    hero->OnCollideTile();
    highest = std::min(highest, hero->m_vTransform.y);
  }
  EXPECT_LT(frames, 100);
  EXPECT_LT(highest, kFloorLine - 100);
  EXPECT_EQ(hero->m_vTransform.y, kFloorLine);
}

TEST_F(MovementTest, ASecondJumpStartsOnceAndLateInTheFall) {
  CXPlayer* hero = Make(1, 1000);
  SetMotion(*hero, 4);
  hero->m_bDoubleJump = 1;
  hero->m_fJumpDown = 240;
  hero->OnMoveJump();
  EXPECT_EQ(hero->m_bDoubleJumpDone, 0);
  hero->OnMoveJump();
  EXPECT_EQ(hero->m_bDoubleJumpDone, 1);
  EXPECT_EQ(hero->m_fJumpUp, 45);
  EXPECT_EQ(hero->m_vSpeed.y, 20);
  hero->m_fJumpUp = 0;
  hero->m_fJumpDown = 250;
  hero->m_bDoubleJump = 1;
  hero->OnMoveJump();
  EXPECT_EQ(hero->m_fJumpUp, 0);
}

TEST_F(MovementTest, StepsOfOneFrame) {
  CXPlayer* hero = Make(1, 1000);
  SetMotion(*hero, 3);
  hero->m_vSpeed.x = 4;
  hero->m_fJumpDirect = 1;
  hero->OnMoveHeight();
  EXPECT_EQ(hero->m_vDelta.x, 5);  // 2.8 would be too little

  const struct {
    float delta, accel, deltaAfter, accelAfter;
  } speeds[] = {{46, 9, 46, 9}, {46, 9.5f, 45, 9}, {-46, -10, -45, -9}, {46, -10, 46, -10}};
  for (const auto& s : speeds) {
    hero->m_vDelta.x = s.delta;
    hero->m_vAccel.x = s.accel;
    hero->OnMoveCheck();
    EXPECT_EQ(hero->m_vDelta.x, s.deltaAfter);
    EXPECT_EQ(hero->m_vAccel.x, s.accelAfter);
  }

  hero->m_vDelta = {70, 0, 0};
  hero->m_bHold = 1;
  hero->AddMoveDelta();
  EXPECT_EQ(hero->m_vTransform.x, 1000);
  hero->m_fJumpUp = 10;
  hero->AddMoveDelta();
  EXPECT_EQ(hero->m_vTransform.x, 1050);

  hero->m_bFly = 1;
  hero->m_fFlyHeight = 200;
  hero->m_vTransform.y = 1000;
  SetMotion(*hero, 2);
  hero->OnMoveCheck();
  EXPECT_EQ(hero->m_vTransform.y, 1000);  // jumps
  hero->m_fJumpUp = 0;
  hero->OnMoveCheck();
  EXPECT_EQ(hero->m_vTransform.y, kFloorLine - 200);
}

TEST_F(MovementTest, ASlideDecaysToNothing) {
  CXPlayer* hero = Make(1, 1000);
  for (const float start : {1.2f, -1.2f}) {
    hero->m_fSlideSpeed = start;
    hero->OnMoveReduce();
    EXPECT_FLOAT_EQ(hero->m_vAccel.x, start > 0 ? 0.7f : -0.7f);
    for (int i = 0; i < 3; ++i) hero->OnMoveReduce();
    EXPECT_EQ(hero->m_fSlideSpeed, 0);
    EXPECT_EQ(hero->m_vAccel.x, 0);
  }
}

TEST_F(MovementTest, AMarchEndsAtItsPlace) {
  CXPlayer* hero = Make(1, 1000);
  CXPlayer* enemy = Make(106, 1650);
  enemy->m_ppTarget[ID_TARGET_TARGET] = hero;
  enemy->m_iMoveState = 1;
  enemy->m_iBeginPosition = 6;  // ends 648 before the target's other side
  enemy->m_bEnable = 0;
  enemy->OnMoveState();
  EXPECT_EQ(enemy->m_bEnable, 0);
  enemy->m_vTransform.x = 351;
  enemy->OnMoveState();
  EXPECT_EQ(enemy->m_iMoveState, 0);
  EXPECT_EQ(enemy->m_bEnable, 1);
  EXPECT_EQ(enemy->m_XRenderDESC.m_iFlip, 0);
}

TEST_F(MovementTest, ABounceSeriesClimbsInBiggerSlowerSteps) {
  CXPlayer* hero = Make(1, 1000);
  SetMotion(*hero, 28);
  hero->m_bUnitJumpCountLeft = hero->m_bJumpCount = 1;
  for (int n = 1; n <= 5; ++n) {
    hero->SetJumpCount();
    EXPECT_FLOAT_EQ(hero->m_vJumpStep.y, 55.0f * n);
    EXPECT_FLOAT_EQ(hero->m_vSpeed.y, 5.0f / n);
  }
  hero->SetJumpCount();
  EXPECT_EQ(hero->m_bJumpCount, 0);
  EXPECT_EQ(hero->m_vJumpCountSlide.x, 5);
}
