#include <gtest/gtest.h>

#include "battle/units/player.h"
#include "render/sprite_sheet.h"
#include "support/battlefield.h"
#include "support/unit_record.h"

namespace {

constexpr int kFrames = 6;

// A sheet whose motions all have the same frames.
VXSPRITE MakeSheet(int motions) {
  VXSPRITE sheet;
  sheet.nSprCount = motions;
  sheet.pVxAni = std::shared_ptr<VXSPRITEANI[]>(new VXSPRITEANI[motions]);
  for (int i = 0; i < motions; ++i) {
    sheet.pVxAni[i].nFrameCount = kFrames;
    sheet.pVxAni[i].fDelay = 1;
    sheet.pVxAni[i].pVxFrame = std::make_unique<VXSPRITEFRAME[]>(kFrames);
  }
  return sheet;
}

class MotionEndTest : public testing::Test {
 protected:
  MotionEndTest() {
    hero = Make(1);
    field.step();
    hero->m_pXSprite = &sheet;
    hero->m_fJumpUp = hero->m_fJumpDown = 0;
  }
  ~MotionEndTest() override { hero->m_pXSprite = nullptr; }

  CXPlayer* Make(int type) {
    CXPlayer* unit = CXCreateObj::SetPlayer(type);
    unit->SetParam(&record);
    unit->m_iMoveState = 9;
    unit->m_vTransform = {1000, kFloorLine, 600};
    return unit;
  }
  int Motion() const { return hero->m_XRenderDESC.iCurMotion; }

  // Ends the motion as the drawing does.
  void End(int motion) {
    hero->CXObj::SetMotion(motion);
    hero->m_XRenderDESC.iAniCurFrame = kFrames;
    hero->m_vDelta = {0, 0, 0};
    hero->m_fJumpUp = hero->m_fJumpDown = 0;
    hero->OnAnimationPlayer();
  }

  XStatePlayer record = PlainUnit();
  VXSPRITE sheet = MakeSheet(370);
  Battlefield field;
  CXPlayer* hero;
};

}  // namespace

TEST_F(MotionEndTest, LeadsOn) {
  const struct {
    int motion, next;
  } cases[] = {{6, 1},   {7, 1},   {365, 1},  {64, 1}, {111, 1}, {361, 1},  {12, 1}, {132, 1},
               {14, 1},  {22, 1},  {201, 1},  {5, 1},  {51, 1},  {43, 1},   {20, 1}, {103, 1},
               {17, 20}, {38, 20}, {104, 20}, {4, 4},  {50, 50}, {300, 300}};
  for (const auto& c : cases) {
    End(c.motion);
    EXPECT_EQ(Motion(), c.next) << "after " << c.motion;
  }
  for (int motion : {6, 12, 5, 20}) {
    hero->m_iComboMotion = 8;
    End(motion);
    EXPECT_EQ(Motion(), 8) << "queued after " << motion;
  }
}

TEST_F(MotionEndTest, AnAttackInTheAirWaitsForTheGround) {
  hero->CXObj::SetMotion(6);
  hero->m_bJumpDownCount = 1;
  hero->m_vDelta = {0, 10, 0};
  for (int call = 0; call < 2; ++call) {
    hero->m_XRenderDESC.iAniCurFrame = kFrames;
    hero->OnAnimationPlayer();
    EXPECT_EQ(Motion(), 6);
    EXPECT_EQ(hero->m_XRenderDESC.iAniCurFrame, kFrames - 1);
  }
  hero->m_XRenderDESC.iAniCurFrame = kFrames;
  hero->OnAnimationPlayer();
  EXPECT_EQ(Motion(), 1);
  EXPECT_EQ(hero->m_fJumpDown, 270);
}

TEST_F(MotionEndTest, TheDeadStayDownOnceOrRiseChanged) {
  hero->m_fHP = 0;
  End(17);
  const int stamp = hero->m_iStampTick;
  EXPECT_EQ(stamp, hero->m_iCurTick);
  hero->IncCurTick();
  End(17);
  EXPECT_EQ(hero->m_iStampTick, stamp) << "one death";

  hero->m_iStampTick = 0;
  hero->m_iDarkenTick = 1;
  hero->m_iRebirthTime = 10;
  hero->m_iZombieGroup = kGroupEnemy;
  for (int tick = 0; tick < 9; ++tick) End(17);
  EXPECT_EQ(hero->m_fHP, 0);
  End(17);
  EXPECT_FLOAT_EQ(hero->m_fHP, 0.3f * hero->m_fFullHP);
  EXPECT_EQ(hero->m_iGroup, kGroupEnemy);
  EXPECT_EQ(hero->m_bZombieState, 1);
  EXPECT_EQ(Motion(), 20);
  field.step(3);
  bool listed = false;
  for (CXObj* obj : field.manager().m_listType[kGroupEnemy]) listed |= obj == hero;
  EXPECT_TRUE(listed);
}

TEST_F(MotionEndTest, FiltersOfAMotion) {
  const struct {
    const char* what;
    int carried, booster, current, asked, result;
  } cases[] = {
      {"plain", -1, 0, 1, 6, 6},
      {"booster", -1, 1, 1, 6, 62},
      {"carried jump", 7, 0, 1, 3, 236},
      {"carried walk", 7, 0, 1, 2, 233},
      {"throw", 0, 0, 1, 6, 229},
      {"lands with it", 0, 0, 230, 5, 227},
      {"no plain motion while carrying", 0, 0, 228, 1, 228},
      {"a hit", 0, 0, 228, 13, 13},
  };
  for (const auto& c : cases) {
    hero->m_XObjectState.iID = c.carried;
    hero->m_iBooster = c.booster;
    hero->m_fJumpDown = 0;
    hero->CXObj::SetMotion(c.current);
    hero->SetMotion(c.asked);
    EXPECT_EQ(Motion(), c.result) << c.what;
  }
  hero->m_XObjectState.Reset();
  hero->m_fAG = 50;
  sheet.pVxAni[7].fDelay = 1.3f;
  hero->SetMotion(7);
  EXPECT_EQ(hero->m_fFrameDelay, 1);
}

TEST_F(MotionEndTest, AResetSetsTheHeldUnitFree) {
  CXPlayer* held = Make(2);
  field.step();
  hero->m_ppTarget[ID_TARGET_GRAP] = held;
  held->m_iTargetAnimation = 131;
  held->m_bAnimation = 0;
  hero->m_iComboMotion = 7;
  hero->m_fJumpAccelUp = 9;
  hero->OnResetParam();
  EXPECT_EQ(hero->m_ppTarget[ID_TARGET_GRAP], nullptr);
  EXPECT_EQ(held->m_bAnimation, 1);
  EXPECT_EQ(held->m_fJumpDown, 180);
  EXPECT_EQ(hero->m_iComboMotion, 0);
  EXPECT_EQ(hero->m_fJumpAccelUp, 3.5f);
  EXPECT_EQ(hero->m_bJumpDownCount, 1);
}
