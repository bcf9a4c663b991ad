#include <gtest/gtest.h>

#include <algorithm>

#include "data/object_names.h"
#include "support/steered_unit.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

class MapCameraTest : public SteeredUnitTest {
 protected:
  bool isFree() { return camera().m_pTarget == camera().m_pMainCamera[kCameraMap]; }

  void drag(float from, float y, float way) {
    platform::press(from, y);
    game.steps(1);
    platform::drag(from + way, y);
    game.steps(1);
  }
};

TEST_F(MapCameraTest, ADragLeavesTheSteeredUnitForAWhile) {
  drag(500, 300, 8);
  EXPECT_FALSE(isFree());  // too short
  platform::release(508, 300);
  game.steps(2);

  drag(500, 300, 12);
  EXPECT_TRUE(isFree());
  platform::release(512, 300);
  game.steps(20);
  EXPECT_TRUE(isFree());
  game.steps(20);
  EXPECT_FALSE(isFree());
  EXPECT_TRUE(stick().IsControlPlayer(unit));
}

TEST_F(MapCameraTest, OnlyTheMiddleCountsWhileAUnitIsSteered) {
  drag(200, 150, 40);
  EXPECT_FALSE(isFree());
}

TEST_F(MapCameraTest, APauseLetsGoOfTheStick) {
  platform::press(170, 390);
  game.steps(3);
  EXPECT_TRUE(stick().IsControllerPress());
  platform::back();
  game.steps(2);
  platform::release(170, 390);
  game.steps(2);
  GetGameUIScene()->ResetUIPause();
  game.steps(2);
  EXPECT_FALSE(stick().IsControllerPress());
}

TEST_F(MapCameraTest, ALetGoUnitFightsByHimselfUntilHeIsTappedAgain) {
  platform::tap(35, 150);  // the red button
  game.steps(40);
  EXPECT_FALSE(stick().IsControlPlayer(unit));
  EXPECT_EQ(stick().m_bPanelIn, 0);
  const float x = unit->m_vTransform.x;
  game.steps(30);
  EXPECT_NE(unit->m_vTransform.x, x);

  tapUnit();
}

// Some modes show the field from another distance.
TEST_F(MapCameraTest, AUnitIsTakenWhereHeIsDrawn) {
  for (const int mode : {MODE_STAGE, MODE_WAVE, MODE_ZOMBIES, MODE_SHARK}) {
    SCOPED_TRACE(mode);
    Params().m_iBattleReady = 1;
    Params().m_iGameMode = mode;
    GetView()->SetNextViewID(3);
    game.steps(1);
    ASSERT_TRUE(game.loadView());
    makeUnit();
    for (const float height : {0.1f, 0.5f, 0.9f}) {
      tapUnit(height);
      platform::tap(35, 150);  // let go
      game.steps(40);
    }
  }
}

// Automatic play comes back from a drag to the unit in front.
TEST_F(MapCameraTest, TheUnitInFrontIsFollowedAfterADrag) {
  platform::tap(35, 150);  // let go
  game.steps(40);
  platform::tap(1104, 33);  // automatic
  game.steps(5);
  drag(500, 300, -40);
  EXPECT_TRUE(isFree());
  platform::release(460, 300);
  game.steps(2);
  for (int i = 0; i < 120 && isFree(); ++i) game.steps(1);
  const auto& units = GetObjManager()->m_vecUnits[0];
  const auto front = std::max_element(units.begin(), units.end(), [](auto* a, auto* b) {
    return a->m_vTransform.x < b->m_vTransform.x;
  });
  ASSERT_NE(front, units.end());
  EXPECT_EQ(camera().m_pTarget, *front);
}

// While one thumb steers, the other presses buttons beside the stick and drags over it.
TEST_F(MapCameraTest, OnlyItsOwnFingerMovesTheStick) {
  constexpr int kSteering = 1, kOther = 2;
  platform::press(130, 390, kSteering);
  game.steps(1);
  platform::drag(190, 390, kSteering);
  game.steps(1);
  const struct {
    float fromX, fromY, toX, toY;
  } others[] = {{180, 570, 180, 570}, {300, 500, 90, 400}};
  for (const auto& other : others) {
    platform::press(other.fromX, other.fromY, kOther);
    game.steps(2);
    platform::drag(other.toX, other.toY, kOther);
    game.steps(2);
    platform::release(other.toX, other.toY, kOther);
    const float x = unit->m_vTransform.x;
    game.steps(5);
    EXPECT_TRUE(points(1)) << other.toX;
    EXPECT_GT(unit->m_vTransform.x, x);
  }
  platform::drag(70, 390, kSteering);
  game.steps(1);
  EXPECT_TRUE(points(0));
  platform::release(70, 390, kSteering);
  game.steps(1);
  EXPECT_FALSE(stick().IsControllerPress());
}

TEST_F(MapCameraTest, TheHeroStopsWithTheFingerAlsoAfterAVictory) {
  platform::press(190, 390);
  game.steps(3);
  GetGameUIStage()->m_iStageClearTick = 1;
  game.steps(3);
  EXPECT_TRUE(stick().IsControllerPress());
  platform::release(190, 390);
  game.steps(1);
  EXPECT_FALSE(stick().IsControllerPress());
}

// A question lies over the battle while the finger is lifted.
TEST_F(MapCameraTest, AQuestionLetsGoOfTheStick) {
  Params().m_iStageKind = 1;  // a mission asks whether to leave it
  platform::press(190, 390);
  game.steps(3);
  EXPECT_TRUE(stick().IsControllerPress());
  platform::back();
  game.steps(3);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_FALSE(stick().IsControllerPress());
}

TEST_F(MapCameraTest, TheShopLetsGoOfTheStick) {
  platform::press(190, 390);
  game.steps(3);
  EXPECT_TRUE(stick().IsControllerPress());
  GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGems);
  game.steps(3);
  EXPECT_FALSE(stick().IsControllerPress());
}

TEST_F(MapCameraTest, AutomaticPlayLeavesTheSteeredHeroAlone) {
  for (int taps = 0; taps < 2; ++taps) {  // on and off
    platform::tap(1104, 33);
    for (int i = 0; i < 60; ++i) {
      game.steps(1);
      ASSERT_TRUE(stick().IsControlPlayer(unit)) << taps << ' ' << i;
    }
  }
}

// While the bomb counts down, the view shows where it will fall: the player drags it there.
TEST_F(MapCameraTest, ABombIsAimedAwayFromTheSteeredHero) {
  CXGameUIItemManager& items = *GetGameUIScene()->m_pXGameUIItemManager;
  items.Add(0, ID_COUNTITEM_NUCLEAR, 100);
  game.steps(2);
  platform::tap(568, 107);
  game.steps(5);
  ASSERT_TRUE(isFree());
  for (int i = 0; i < 2; ++i) {
    drag(900, 300, -300);
    platform::release(600, 300);
    game.steps(30);
  }
  const float aim = camera().m_vLookAt.x;
  EXPECT_GT(aim, unit->m_vTransform.x + 700);
  items.Add(0, ID_COUNTITEM_LIGHTNING, 100);
  game.steps(2);
  platform::tap(568, 107);
  game.steps(100);
  EXPECT_NEAR(camera().m_vLookAt.x, aim, 30);
  const CXObj* bomb = nullptr;
  for (int i = 0; i < 300 && bomb == nullptr; ++i) {
    game.steps(1);
    for (const CXObj* shot : GetObjManager()->m_listType[kGroupPlayerShoot])
      if (shot->GetNameID() == objectName("Shoot-ID_SPRITE_NUCLEARBOMB")) bomb = shot;
  }
  ASSERT_NE(bomb, nullptr);
  EXPECT_NEAR(bomb->m_vTransform.x, aim, 30);
}

TEST_F(MapCameraTest, APowerUpsMessageLeavesTheStickAlone) {
  GetGameUIScene()->m_pXGameUIItemManager->Add(0, ID_COUNTITEM_COOLINGTIME, 100);
  platform::press(190, 390, 1);
  game.steps(2);
  platform::tap(568, 107);
  game.steps(2);
  ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
  for (int i = 0; i < 150; ++i) {
    game.steps(1);
    ASSERT_TRUE(stick().IsControllerPress()) << i;
  }
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
  platform::release(190, 390, 1);
  game.steps(1);
  EXPECT_FALSE(stick().IsControllerPress());
}

}  // namespace
