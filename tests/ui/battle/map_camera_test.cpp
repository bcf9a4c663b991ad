#include <gtest/gtest.h>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "platform/input.h"
#include "render/geometry.h"
#include "support/running_game.h"
#include "ui/battle/create_button.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"

namespace {

// A battle in which the player steers the first unit.
class MapCameraTest : public testing::Test {
 protected:
  MapCameraTest() {
    EXPECT_TRUE(game.startStage());
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    CXGameUIBattleCreateButton& button = *GetGameUIScene()->m_vecDeckButtons[0].front();
    GetGameUIScene()->m_XBattleGAS[0].fGAS = 1000;
    button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
    game.steps(1);
    platform::tap(button.m_vPos.x, button.m_vPos.y);
    game.steps(30);
    unit = GetObjManager()->m_vecUnits[0].at(0);
    camera().m_pTarget = camera().m_pMainCamera[kCameraHero] = camera().m_pSaved = unit;
    game.steps(2);
    EXPECT_TRUE(GetGameUIJoyStick()->IsControlPlayer(unit));
  }

  static CXRenderCamera& camera() { return *GetCamera(); }
  bool isFree() { return camera().m_pTarget == camera().m_pMainCamera[kCameraMap]; }

  void drag(float from, float y, float way) {
    platform::press(from, y);
    game.steps(1);
    platform::drag(from + way, y);
    game.steps(1);
  }

  RunningGame game;
  CXPlayer* unit = nullptr;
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
  EXPECT_TRUE(GetGameUIJoyStick()->IsControlPlayer(unit));
}

TEST_F(MapCameraTest, OnlyTheMiddleCountsWhileAUnitIsSteered) {
  drag(200, 150, 40);
  EXPECT_FALSE(isFree());
}

TEST_F(MapCameraTest, APauseLetsGoOfTheStick) {
  platform::press(170, 390);
  game.steps(3);
  EXPECT_TRUE(GetGameUIJoyStick()->IsControllerPress());
  platform::back();
  game.steps(2);
  platform::release(170, 390);
  game.steps(2);
  GetGameUIScene()->ResetUIPause();
  game.steps(2);
  EXPECT_FALSE(GetGameUIJoyStick()->IsControllerPress());
}

TEST_F(MapCameraTest, ALetGoUnitFightsByHimselfUntilHeIsTappedAgain) {
  platform::tap(35, 150);  // the red button
  game.steps(40);
  EXPECT_FALSE(GetGameUIJoyStick()->IsControlPlayer(unit));
  EXPECT_EQ(GetGameUIJoyStick()->m_bPanelIn, 0);
  const float x = unit->m_vTransform.x;
  game.steps(30);
  EXPECT_NE(unit->m_vTransform.x, x);

  const PVRTVec3 pos = unit->m_vTransform - camera().m_vWorld;
  const float depth = unit->m_vTransform.z;
  platform::tap(CXGeometry::PROJ_X(pos.x, depth),
                CXGeometry::PROJ_Y(pos.y - unit->m_vCollide.y / 2, depth));
  game.steps(3);
  EXPECT_TRUE(GetGameUIJoyStick()->IsControlPlayer(unit));
}

}  // namespace
