#include "battle/structures/box.h"

#include <gtest/gtest.h>

#include "battle/structures/box_kinds.h"
#include "support/battlefield.h"

namespace {

class BoxTest : public testing::Test {
 protected:
  Battlefield field;
};

TEST_F(BoxTest, AHitShakesItForNineFrames) {
  CXBox* crate = CXCreateObj::SetBox(452);
  crate->m_iShakeTick = 1;
  float expected = 5;
  for (int i = 0; i < 9; ++i, expected = -expected) {
    crate->OnCheck();
    EXPECT_FLOAT_EQ(crate->m_vDrawOffset.x, expected);
  }
  crate->OnCheck();
  EXPECT_EQ(crate->m_iShakeTick, 0);
  EXPECT_FLOAT_EQ(crate->m_vDrawOffset.x, 0);
}

TEST_F(BoxTest, FollowsItsMasterMirrored) {
  CXBox* master = CXCreateObj::SetBox(437);
  CXBox* part = CXCreateObj::SetBox(437);
  master->m_vTransform = {1000, 1000, 600};
  part->m_ppTarget[ID_TARGET_PARENT] = master;
  part->m_vLinkOffset = {50, -20, -1};
  part->m_XRenderDESC.m_iFlip = 1;
  part->m_vFollow.y = 0;
  part->OnMove();
  EXPECT_FLOAT_EQ(part->m_vTransform.x, 950);
  EXPECT_FLOAT_EQ(part->m_vTransform.y, 0);
  EXPECT_FLOAT_EQ(part->m_vTransform.z, 599);
}

TEST_F(BoxTest, BouncesLowerEachTimeAndThenSlides) {
  CXBox* thrown = CXCreateObj::SetBox(452);
  thrown->m_iBounceMax = 2;
  thrown->m_vSpeed.x = 20;
  thrown->m_fAP = 8;
  thrown->SetJumpCount();
  EXPECT_FLOAT_EQ(thrown->m_vSpeed.y, 5);
  EXPECT_FLOAT_EQ(thrown->m_fAP, 4);
  thrown->SetJumpCount();
  EXPECT_FLOAT_EQ(thrown->m_vSpeed.y, 2.5f);
  thrown->SetJumpCount();
  EXPECT_EQ(thrown->m_bBounce, 0);
  EXPECT_FLOAT_EQ(thrown->m_fBoxSlideSpeed, 20);
  thrown->OnMoveBase();
  EXPECT_FLOAT_EQ(thrown->m_vDelta.x, 16);
}

TEST_F(BoxTest, CarsTurnAtTheEndsOfTheirRail) {
  CXBox* car = CXCreateObj::SetBox(435);
  car->m_vStartPos = car->m_vTransform = {1000, 1000, 600};
  car->m_vSpeed = {-8, 0, 0};
  car->m_XRenderDESC.iCurMotion = 5;  // two steps to the left
  car->m_vTransform.x = 130;
  car->OnCheck();
  EXPECT_FLOAT_EQ(car->m_vTransform.x, 136);
  EXPECT_FLOAT_EQ(car->m_vDelta.x, 8);
}

TEST_F(BoxTest, TheLastBossOfTheListIsTheTrigger) {
  CXBox* lift = CXCreateObj::SetBox(436);
  CXPlayer* bosses[2] = {CXCreateObj::SetPlayer(115), CXCreateObj::SetPlayer(115)};
  field.manager().OBM_ListAddProc();
  for (CXPlayer* boss : bosses) {
    boss->m_fHP = 10;
    boss->m_iMoveState = 11;
  }
  lift->OnMoveBox();
  EXPECT_EQ(lift->m_ppTarget[ID_TARGET_OWNER], bosses[1]);
}

}  // namespace
