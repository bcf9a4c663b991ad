#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <vector>

#include "battle/cool_time.h"
#include "battle/units/player.h"
#include "support/battlefield.h"
#include "support/unit_record.h"

namespace {

class UnitTimersTest : public testing::Test {
 protected:
  UnitTimersTest() {
    hero = CXCreateObj::SetPlayer(1);
    hero->SetParam(&record);
    hero->m_vTransform = {1000, kFloorLine, 600};
    hero->m_iMoveState = 9;
    field.step(20);  // faded in
  }
  void Check(int frames) {
    while (frames-- > 0) {
      hero->OnCheckHitCount();
      hero->IncCurTick();
    }
  }

  XStatePlayer record = PlainUnit();
  Battlefield field;
  CXPlayer* hero;
};

}  // namespace

TEST_F(UnitTimersTest, AHitFlashesForTwoFrames) {
  for (bool lasting : {false, true}) {
    hero->m_iHitFlash = 1;
    hero->m_bHitFlashLong = lasting;
    int shown = 0;
    for (int frame = 0; frame < 20; ++frame) {
      Check(1);
      shown += hero->m_iDuplicateMotion01 == 3;
    }
    EXPECT_EQ(shown, lasting ? 9 : 2);
    EXPECT_EQ(hero->m_bHitFlashLong, 0);
  }
}

TEST_F(UnitTimersTest, SlowForNinetyFrames) {
  const float speed = hero->m_vSpeedBase.x;
  hero->m_iSlowTick = 1;
  Check(89);
  EXPECT_FLOAT_EQ(hero->m_vSpeed.x, speed / 2);
  Check(1);
  EXPECT_FLOAT_EQ(hero->m_vSpeed.x, speed);
}

TEST_F(UnitTimersTest, DoubledStrikesEnd) {
  hero->m_fAPRate = hero->m_fAPRateSaved = 0.5f;
  hero->m_iAttackAPTick = 1;
  hero->m_fAPRate = 2;
  Check(89);
  EXPECT_EQ(hero->m_fAPRate, 2);
  Check(1);
  EXPECT_EQ(hero->m_iAttackAPTick, 0);
  EXPECT_EQ(hero->m_fAPRate, 0.5f);
}

TEST_F(UnitTimersTest, TheBusterCostsHalfTheHP) {
  hero->m_fHP = hero->m_fFullHP = hero->m_fBusterHP = 1000;
  hero->m_iBusterTime = 1;
  Check(9);
  EXPECT_EQ(hero->m_fHP, 1000);
  Check(1);
  EXPECT_EQ(hero->m_fHP, 975);
  Check(100);
  EXPECT_EQ(hero->m_fHP, 500);
  Check(490);
  EXPECT_EQ(hero->m_iBusterTime, 0);
  EXPECT_EQ(hero->m_fHP, 500);
}

TEST_F(UnitTimersTest, ChargesFillAndBlink) {
  XCoolTimeAttack& charge = hero->m_pXCoolTimeAttack[3];
  charge = {.fMax = 100, .fRate = 1};
  Check(95);
  EXPECT_EQ(charge.iBlink, 0);
  Check(1);
  EXPECT_GT(charge.iBlink, 0);
  Check(4);
  EXPECT_EQ(charge.fCharge, 100);
  Check(50);
  EXPECT_EQ(charge.fCharge, 100);
  EXPECT_EQ(charge.iBlink, 0);
}

// Each time is longer than the one before; the strongest have only the first.
TEST_F(UnitTimersTest, ABossIsInvincibleAgainForLonger) {
  const struct {
    int type, level;
    std::vector<int> times;
  } kBosses[] = {
      {406, 0, {40, 200, 360}}, {407, 1000, {50, 305, 510}}, {417, 0, {80, 720}}, {420, 0, {400}}};
  for (const auto& boss : kBosses) {
    hero->m_iType = boss.type;
    hero->SetInvinciblePlayer(boss.level);
    std::vector<int> times;
    bool before = false;
    for (int frame = 0; frame < 5000; ++frame) {
      Check(1);
      const bool now = hero->m_iInvincible != 0;
      if (now && !before) times.push_back(0);
      if (now) ++times.back();
      before = now;
    }
    EXPECT_THAT(times, testing::Pointwise(testing::FloatNear(1), boss.times))
        << boss.type << " at level " << boss.level;
  }
}

TEST_F(UnitTimersTest, TheSuitShieldGrowsBackUntilItIsGone) {
  hero->m_fFullHP = hero->m_fHP = 1000;
  hero->m_fSuitsLife = 0.1f;
  hero->CreateSuitsLife();
  EXPECT_EQ(hero->m_fHP, 1100);
  hero->m_fHP = 1050;
  field.step(2);
  EXPECT_FLOAT_EQ(hero->m_fHP, 1050.05f);
  hero->m_fHP = 1000;
  field.step();
  EXPECT_EQ(hero->m_fShieldFullHP, 0);
  EXPECT_EQ(hero->m_fFullHP, 1000);
}

TEST_F(UnitTimersTest, TheEnlargedBodyComesAndGoes) {
  const float own = hero->m_vScale.x;
  hero->m_iHulkState = 1;
  hero->m_iSuitsHulkModeID = 50;
  Check(61);
  EXPECT_FLOAT_EQ(hero->m_vScale.x, own * 1.5f);
  EXPECT_EQ(hero->m_iInvincible, 0);
  hero->m_XRenderDESC.iCurMotion = 1;
  Check(120);
  EXPECT_FLOAT_EQ(hero->m_vScale.x, own);
  EXPECT_EQ(hero->m_iHulkState, 0);
}
