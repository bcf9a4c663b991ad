/*
 * Crowds a running battle with nearly everything the game can create and checks that it keeps its
 * rules. The first two tests hold a fight going with Reinforce while they add structures by number
 * or effects by name, and a Watch looks at the field after each frame of their loops. The other
 * two follow one feature from start to end: a vehicle that is boarded, driven and left, and the
 * field buttons of both sides. Input goes through platform taps where the control has a place on
 * the screen, and through the control's fields where it has none.
 */
#include "app/mouse.h"
#include "armies/real_battle.h"
#include "armies/watch.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/ui_button.h"
#include "data/object_names.h"
#include "render/geometry.h"
#include "support/unit_sheet.h"
#include "ui/battle/joystick.h"
#include "ui/battle/stage/stage.h"

namespace {

// Pairs: an even index holds a unit for side 0, the odd one after it a unit for side 1. Reinforce
// relies on there being ten pairs.
constexpr int kUnits[] = {1,   106, 9,   115, 16,  119, 23,  128, 34,  141,
                          717, 148, 723, 310, 728, 312, 734, 408, 740, 419};

// Sends units of both sides to keep a fight going.
void Reinforce(RealBattle& battle, const Watch& watch, int frame) {
  for (int side = 0; side < 2; ++side)
    if (watch.Living(side) < 10)
      battle.Put(kUnits[2 * (frame / 20 % 10) + side], side, 900.0f + frame * 7 % 1700);
}

bool IsBase(int id) { return id >= 528 && id <= 535; }

// All structures, with other words of the map in each round.
int PlaceStructures(int round) {
  int count = 0;
  for (int id = 427; id <= 631; ++id) {
    // Bases are made in round 0 only, while the other structures come again in each round.
    if (IsBase(id) && round != 0) continue;
    CXBox* box = CXCreateObj::SetBox(id);
    if (!box) continue;
    // A base takes up one of the 15-wide places too and is counted, but keeps its own map value
    // and motion.
    box->m_vTransform = {900 + 15.0f * static_cast<float>(count++), kFloorLine - 20, 600};
    if (IsBase(id)) continue;
    // Each round has its own thousand: id 430 in round 3 gets 2000 + 1 + 3000 = 5001.
    box->m_iMapValue = 2000 + id % 3 + 1000 * round;
    box->m_iRegenID = round == 0 ? id % 60 : 1000 + id;
    if (round != 0) box->SetMotion(id % 5);
  }
  return count;
}

// Releases one structure in the name of side 0's first unit, and does nothing if either is
// lacking. The candidates are gathered first, so the message goes out when the walk over the live
// list is over. The number may be any count from zero up, as it wraps round the candidates.
void BreakOne(CXObjManager& field, int number) {
  std::vector<CXObj*> boxes;
  for (CXObj* object : field.m_listType[kGroupBox])
    if (!IsBase(object->m_iType) && !object->IsDeactive()) boxes.push_back(object);
  const auto& units = field.m_vecUnits[0];
  if (boxes.empty() || units.empty()) return;
  boxes[number % boxes.size()]->OnSendMessage(kMessageRelease, units.front());
}

}  // namespace

TEST(Everything, EveryStructureStandsAmongFightingUnits) {
  RealBattle battle;
  battle.StopProduction();
  Watch watch(battle.manager());
  for (int frame = 0; frame < LongFight(10000); ++frame) {
    // Every 500 frames another round begins, and after four they repeat: frame 2500 gives 5 % 4 =
    // round 1.
    if (frame % 500 == 0) {
      EXPECT_GT(PlaceStructures(frame / 500 % 4), 100);
    }
    if (frame % 20 == 0) Reinforce(battle, watch, frame);
    if (frame % 4 == 3) BreakOne(battle.manager(), frame);
    battle.KeepBases();
    battle.game.steps(1);
    // A broken tower ends the battle, one way or the other.
    GetGameUIStage()->m_iGameOverTick = GetGameUIStage()->m_iStageClearTick = 0;
    watch.Look();
  }
}

TEST(Everything, EveryNameFliesAmongFightingUnits) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  Watch watch(battle.manager());
  int frame = 0;
  for (const std::string_view name : c_strObjectNames) {
    // Adds the name to any failure in the steps below, which otherwise would show only a line of
    // this loop.
    SCOPED_TRACE(name);
    for (int step = 0; step < 12; ++step, ++frame) {
      if (frame % 20 == 0) Reinforce(battle, watch, frame);
      battle.KeepBases();
      battle.game.steps(1);
      GetGameUIStage()->m_iGameOverTick = 0;  // one effect ends the battle
      watch.Look();
    }
    for (const int id : {425, 426, 602}) {  // shots of both sides, and an effect
      const int side = id == 426 ? 1 : 0;
      auto& units = battle.manager().m_vecUnits[side];
      // A side may have nobody left at this moment; its shot is then left out, since it needs an
      // owner for its sheet and place.
      if (units.empty()) continue;
      CXPlayer& owner = *units.front();
      CXPlayer* made = CXCreateObj::SetPlayer(id);
      made->Create2D(owner.m_pXSprite);
      made->SetMotion(frame % 10);
      made->SetName(name);
      made->m_vTransform = owner.m_vTransform;
      made->m_vTransform.y -= 60;
      made->m_vDelta.x = side == 0 ? 10 : -10;
      made->m_XRenderDESC.m_iFlip = side;
      made->m_fHP = made->m_fFullHP = 100;
      made->m_fAP = 20;
      made->m_ppTarget[ID_TARGET_SHOOTER] = &owner;
    }
  }
  // Within the loop the steps come before the objects are made, so those of the last name get
  // their frames only here.
  battle.game.steps(300);
}

TEST(Everything, AHeroBoardsDrivesAndLeavesAVehicle) {
  // Locals go in reverse order: declared before the battle, the sheet is still there while the
  // battle that uses it is taken down.
  VXSPRITE sheet = UnitSheet();  // the game has no pictures of a vehicle
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  CXPlayer& hero = *battle.Put(1, 0, 1200);
  battle.game.steps(30);
  CXPlayer* vehicle = hero.OnCreateID(73);
  ASSERT_NE(vehicle, nullptr);
  battle.game.steps(2);
  vehicle->Create2D(&sheet);
  hero.m_bDamageEnable = 0;  // sits inside
  battle.game.steps(60);

  const float start = vehicle->m_vTransform.x;
  platform::press(280, 520);  // to the right
  battle.game.steps(60);
  platform::release(280, 520);
  EXPECT_GT(vehicle->m_vTransform.x, start + 100);
  EXPECT_EQ(hero.m_vTransform.x, vehicle->m_vTransform.x);
  battle.game.steps(5);
  const float health = vehicle->m_fHP;
  CXButton& leave = GetGameUIJoyPad()->m_pXButton[11];  // has no place on the screen
  // Pressed through its fields for a single frame; Reset then lets go, so that the button isn't
  // held during the 90 frames that follow.
  leave.m_iPress = leave.m_iTouch = 1;
  battle.game.steps(1);
  leave.Reset();
  battle.game.steps(90);
  const CXBox* parked = nullptr;
  for (CXObj* object : battle.manager().m_listType[kGroupBox])
    if (object->m_iType == 480) parked = object->AsBox();
  ASSERT_NE(parked, nullptr);
  // The vehicle has become a box of type 480, another object, and must have taken the health over
  // unchanged.
  EXPECT_EQ(parked->m_fHP, health);
}

TEST(Everything, FieldButtonsActForBothSides) {
  RealBattle battle(1);
  battle.KeepBases();
  const auto count = [&](int side) {
    int buttons = 0;
    for (CXObj* object : battle.manager().m_listType[kGroupButton]) {
      const auto* button = dynamic_cast<CXUIButton*>(object);
      if (button != nullptr && button->m_iGroupBase == side) ++buttons;
    }
    return buttons;
  };
  const int before[2] = {count(0), count(1)};
  EXPECT_GT(before[0], 0);
  EXPECT_GT(before[1], 0);
  // The player taps where he sees a button, the other side decides for itself.
  for (int frame = 0; frame < 1400; ++frame) {
    // Gas is full for both sides in every frame, so only the charge of a button can hold it back.
    for (XBattleGAS& gas : battle.scene().m_XBattleGAS) gas.fGAS = gas.fGASMax = 5000;
    battle.game.steps(1);
    if (frame % 100 != 99) continue;
    for (CXObj* object : battle.manager().m_listType[kGroupButton]) {
      const auto* button = dynamic_cast<CXUIButton*>(object);
      if (button == nullptr || button->m_iGroupBase != 0 ||
          button->m_XCoolTimeAttack.fCharge < button->m_XCoolTimeAttack.fMax)
        continue;
      // A copy, so the button itself stays put. The camera's offset is taken off x and y, then
      // both are projected with the button's depth.
      PVRTVec3 at = button->m_vTransform;
      at.x -= GetCamera()->m_vWorld.x;
      at.y -= GetCamera()->m_vWorld.y;
      platform::tap(CXGeometry::PROJ_X(at.x, at.z), CXGeometry::PROJ_Y(at.y, at.z));
      battle.game.steps(3);
      // One button for each hundred frames. Leaving the loop also matters because the steps above
      // may have changed the list it walks.
      break;
    }
  }
  EXPECT_LT(count(0), before[0]);
  EXPECT_LT(count(1), before[1]);
}
