// What single kinds of units do beside walking and striking, with their own records.

#include <gtest/gtest.h>

#include <set>

#include "battle/objects/fx.h"
#include "data/state_loader.h"
#include "real_battle.h"

namespace {

constexpr int kScrapper = 106, kAnt = 306, kKnight = 1, kGiant = 23;

class HabitsTest : public testing::Test {
 protected:
  HabitsTest() {
    battle.StopProduction();
    battle.KeepBases();
  }

  // How many effects show this animation of the unit's own sheet.
  int CountPieces(const VXSPRITE* sheet, int motion) {
    // A piece is known by the very sheet object it shares with its unit, together with the motion;
    // the same motion on another sheet doesn't count.
    int count = 0;
    for (CXObj* fx : battle.manager().m_listType[kGroupFx])
      count += fx->m_pXSprite == sheet && fx->m_XRenderDESC.iCurMotion == motion;
    return count;
  }

  RealBattle battle;
};

}  // namespace

TEST_F(HabitsTest, AnArmFliesOffOnceAndGoes) {
  constexpr int kArm = 40;
  CXPlayer* enemy = battle.Put(kScrapper, 1, 2470);
  CXPlayer* hero = battle.Put(1, 0, 2400);
  battle.game.steps(5);
  const VXSPRITE* sheet = enemy->m_pXSprite;
  hero->m_fHP = hero->m_fFullHP = 1e6f;
  enemy->m_fFullHP = 1e6f;
  // Just above half of the full million: a loss of 51 leaves 499999 and crosses the half, which
  // the check after the loop confirms.
  enemy->m_fHP = 500050;
  // Gathers the arms of all 600 frames. A second arm that came after the first had gone would pass
  // the limit of one per frame, but not this.
  std::set<const CXObj*> arms;
  for (int i = 0; i < 600; ++i) {
    battle.game.steps(1);
    EXPECT_LE(CountPieces(sheet, kArm), 1);
    for (CXObj* fx : battle.manager().m_listType[kGroupFx])
      if (fx->m_pXSprite == sheet && fx->m_XRenderDESC.iCurMotion == kArm) arms.insert(fx);
  }
  EXPECT_LT(enemy->m_fHP, 5e5f);
  EXPECT_EQ(arms.size(), 1u);
  EXPECT_EQ(CountPieces(sheet, kArm), 0) << "it lies there for ever";
}

// Every blow throws whom it strikes, but the giant stands while he strikes himself.
TEST_F(HabitsTest, NoBlowInterruptsAGiant) {
  CXStateLoader::GetInstPtr()->GetXState(kStateEnemy, 1)->pAttack[0].fFinishAttack = 100;
  for (const int type : {kKnight, kGiant}) {
    CXPlayer* hero = battle.Put(type, 0, 2400);
    CXPlayer* enemy = battle.Put(kScrapper, 1, 2470);
    battle.game.steps(5);
    int thrown = 0, struck = 0;
    for (int i = 0; i < 1000; ++i) {
      // Filled up before each frame, so nobody dies and any health below a million after the step
      // means a blow in that very frame.
      hero->m_fHP = hero->m_fFullHP = enemy->m_fHP = enemy->m_fFullHP = 1e6f;
      hero->m_fAvoidAttack = 0;
      // Read before the step, because the blow itself may change the motion.
      const bool strikes = hero->m_XRenderDESC.iCurMotion == 6;
      battle.game.steps(1);
      struck += strikes && hero->m_fHP < 1e6f;
      thrown += strikes && hero->IsAnimationDamage();
    }
    EXPECT_GT(struck, 0) << type;
    // Holds for both types at once: the knight must be thrown at least once, the giant never. The
    // check above makes sure that blows did land while they were striking.
    EXPECT_EQ(thrown == 0, type == kGiant) << thrown;
    battle.ClearUnits();
  }
}

TEST_F(HabitsTest, NoTwoAntsAreOfOneSize) {
  std::set<float> sizes;
  for (int i = 0; i < 5; ++i) {
    CXPlayer* bug = battle.Put(kAnt, 1, 3000);
    battle.game.steps(2);
    sizes.insert(bug->m_vScale.x);
    // Sizes may differ from 1 by 0.08; the last thousandth is for rounding.
    EXPECT_NEAR(bug->m_vScale.x, 1, 0.081f);
  }
  // Three different sizes among five are enough, as chance may give two ants the same one.
  EXPECT_GT(sizes.size(), 2u);
}

// They rise a little to strike, and whoever is run down there stays as high.
TEST_F(HabitsTest, FlyersFightOnAfterABlow) {
  constexpr int kSpear = 17, kStrike = 6, kRunDown = 8, kThrown = 15;
  for (const int type : {727, 730}) {
    SCOPED_TRACE(type);
    CXPlayer* flyer = battle.Put(type, 1, 2470);
    CXPlayer* hero = battle.Put(kSpear, 0, 2350);
    // A reference, so each use below sees the motion of that moment, before and after the step.
    const int& motion = flyer->m_XRenderDESC.iCurMotion;
    bool thrown = false;
    int strikes = 0;
    for (int i = 0; i < 1200; ++i) {
      flyer->m_fHP = flyer->m_fFullHP = 1e6f;
      flyer->m_fAvoidAttack = 0;
      if (motion == kStrike) {
        // Heights are taken off the floor line, so smaller y is higher: with a fly height of 100
        // this is 103 above the floor.
        flyer->m_vTransform.y = kFloorLine - flyer->m_fFlyHeight - 3;
        if (hero->m_XRenderDESC.iCurMotion != kRunDown) hero->SetMotion(kRunDown);
      }
      battle.game.steps(1);
      thrown |= motion == kThrown;
      // Only frames from 600 on count, so strikes at the start can't stand in for fighting on
      // later.
      strikes += i >= 600 && motion == kStrike;
    }
    EXPECT_TRUE(thrown);
    EXPECT_GT(strikes, 0);
    battle.ClearUnits();
  }
}

// They are too heavy to be thrown, but not to fall.
TEST_F(HabitsTest, HeavyFlyersFallDead) {
  for (const int type : {114, 154, 722}) {
    CXPlayer* flyer = battle.Put(type, 1, 2500);
    battle.game.steps(5);
    // Makes sure that it flies at all; one already on the floor would pass the last check without
    // falling.
    ASSERT_LT(flyer->m_vTransform.y, kFloorLine - 50) << type;
    flyer->m_fHP = 0;
    // Death is called for directly, with no striker, so the fall doesn't depend on a blow that
    // lands.
    flyer->OnMotionDead(nullptr, kMessageHit);
    battle.game.steps(30);
    EXPECT_EQ(flyer->m_vTransform.y, kFloorLine) << type;
    battle.ClearUnits();
  }
}
