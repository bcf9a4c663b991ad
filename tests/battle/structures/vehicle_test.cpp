#include "battle/structures/vehicle.h"

#include "app/mouse.h"
#include "data/state_global.h"
#include "support/structures.h"
#include "support/unit_record.h"
#include "ui/battle/joystick.h"
#include "ui/battle/script.h"

namespace {

class VehicleTest : public StructuresTest {
 protected:
  VehicleTest() {
    field.systems.m_pXGames->Create(CXGames::kStateGlobal);
    XJoyStick& layout = *GetStateGlobal()->m_pXJoyStick;
    layout.vArea[0] = {0, 500, 100, 100};
    for (int button : {2, 3, 4}) {
      layout.vArea[button] = {600.0f + 100 * static_cast<float>(button), 500, 40, 0};
    }
    vehicle = dynamic_cast<CXVehicle*>(MakeUnit(638, 1000));
    vehicle->SetParam(&record);
    field.step();
    vehicle->Create2D(&maker.sheet);
    vehicle->SetMotion(1);
    vehicle->m_fJumpUp = vehicle->m_fJumpDown = 0;
    GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 0;
  }

  void Touch(int state, float x) { GetMouse()->Set(state, {x, 140}, {x, 140}); }
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      field.step();
      GetMouse()->Release();
      for (int button = 0; button < CXGameUIJoyPad::kButtons; ++button) {
        GetGameUIJoyPad()->m_pXButton[button].m_iTouch = 0;
      }
    }
  }
  int Motion() const { return vehicle->m_XRenderDESC.iCurMotion; }

  XStatePlayer record = PlainUnit();
  CXVehicle* vehicle;
};

}  // namespace

TEST_F(VehicleTest, DrivesWhileADirectionIsHeld) {
  Touch(ID_TOUCH_BEGAN, 150);
  Step(3);
  EXPECT_GT(vehicle->m_vTransform.x, 1000);
  Touch(ID_TOUCH_BEGAN, 50);  // the other finger turns it round
  Step();
  EXPECT_EQ(GetGameUIJoyPad()->m_pXButton[1].m_iPress, 0);
  EXPECT_LT(vehicle->m_vDelta.x, 0);
  Touch(ID_TOUCH_ENDED, 50);
  Step(2);
  EXPECT_EQ(vehicle->m_vDelta.x, 0);
}

TEST_F(VehicleTest, AWeaponFiresOnlyWhenItIsCharged) {
  Touch(ID_TOUCH_BEGAN, 800);
  Step();
  EXPECT_EQ(Motion(), 6);
  EXPECT_LE(vehicle->m_XVehicleAttackCoolTime[0].iCoolTime, 1);
  EXPECT_EQ(vehicle->m_XVehicleAttackCoolTime[1].iCoolTime, 100);
  Touch(ID_TOUCH_ENDED, 800);
  Step(15);
  vehicle->SetMotion(1);
  vehicle->m_fJumpDown = 0;
  Touch(ID_TOUCH_BEGAN, 800);
  Step();
  EXPECT_NE(Motion(), 6);
  Touch(ID_TOUCH_ENDED, 800);
  Step(15);
  vehicle->SetMotion(1);
  vehicle->m_fJumpDown = 0;
  Touch(ID_TOUCH_BEGAN, 800);
  Step();
  EXPECT_EQ(Motion(), 6);
}

TEST_F(VehicleTest, APressedButtonEndsTheAutomaticDrive) {
  field.scene().m_iControlAuto = 1;
  Step();
  EXPECT_EQ(vehicle->m_bControl, 0);
  Touch(ID_TOUCH_BEGAN, 900);
  Step();
  EXPECT_EQ(vehicle->m_bControl, 1);
  EXPECT_EQ(field.scene().m_iControlAuto, 0);
}

TEST_F(VehicleTest, OneWithoutHPLandsBeforeItFallsApart) {
  vehicle->m_fHP = 0;
  vehicle->m_fJumpDown = 200;
  vehicle->OnMotionDead(nullptr, 0);
  EXPECT_NE(Motion(), 42);
  vehicle->m_fJumpDown = 0;
  vehicle->m_vDelta.y = 0;
  vehicle->OnMotionDead(nullptr, 0);
  EXPECT_EQ(Motion(), 42);
}
