#pragma once

#include <gtest/gtest.h>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "platform/input.h"
#include "render/geometry.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"

// A battle in which the player steers the first unit.
class SteeredUnitTest : public testing::Test {
 protected:
  SteeredUnitTest() {
    EXPECT_TRUE(game.startStage());
    makeUnit();
    tapUnit();
  }

  void makeUnit() {
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    CXGameUIBattleCreateButton& button = *GetGameUIScene()->m_vecDeckButtons[0].front();
    GetGameUIScene()->m_XBattleGAS[0].fGAS = 1000;
    button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
    game.steps(1);
    platform::tap(button.m_vPos.x, button.m_vPos.y);
    game.steps(30);
    unit = GetObjManager()->m_vecUnits[0].at(0);
  }

  // At a part of his height on the screen.
  void tapUnit(float height = 0.5f) {
    const PVRTVec3 pos = unit->m_vTransform - camera().m_vWorld;
    const float depth = unit->m_vTransform.z;
    platform::tap(CXGeometry::PROJ_X(pos.x, depth),
                  CXGeometry::PROJ_Y(pos.y - unit->m_vCollide.y * height, depth));
    game.steps(15);  // until the panel is in its place
    EXPECT_TRUE(stick().IsControlPlayer(unit));
  }

  static CXRenderCamera& camera() { return *GetCamera(); }
  static CXGameUIJoyStick& stick() { return *GetGameUIJoyStick(); }

  // Does the stick point there? 0 left, 1 right.
  static bool points(int direction) {
    return stick().IsControllerDirect(direction, stick().m_fStickAngle) != 0;
  }

  RunningGame game;
  CXPlayer* unit = nullptr;
};
