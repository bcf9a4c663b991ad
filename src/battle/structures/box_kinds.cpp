#include "battle/structures/box_kinds.h"

#include "battle/structures/box.h"

namespace {

const BoxRules kNoRules;

const BoxRules* const kRules[kBoxKinds] = {
    &kNormalBox,       // 0
    &kCrumbleBox,      // 1
    &kIceBridge,       // 2
    &kNoRules,         // 3
    &kNoRules,         // 4
    &kNoRules,         // 5
    &kConveyor,        // 6
    &kConveyorSand,    // 7
    &kNoRules,         // 8
    &kIceBridgePart,   // 9
    &kNoRules,         // 10
    &kFloorBox,        // 11
    &kFloorBox,        // 12
    &kNoRules,         // 13
    &kAirRail,         // 14
    &kIceRock,         // 15
    &kBossLift,        // 16
    &kNoRules,         // 17
    &kNoRules,         // 18
    &kBossLift,        // 19
    &kBossLift,        // 20
    &kSceneSwitch,     // 21
    &kEnemyCall,       // 22
    &kRegenBox,        // 23
    &kCrateRegen,      // 24
    &kEnemyDoor,       // 25
    &kWeaponCrate,     // 26
    &kLaserGun,        // 27
    &kPinBox,          // 28
    &kSwitchBox,       // 29
    &kSwitchDoor,      // 30
    &kGachaBox,        // 31
    &kNoRules,         // 32
    &kEnemyJump,       // 33
    &kBreakableCrate,  // 34
    &kIcicle,          // 35
    &kSignBox,         // 36
    &kWeatherBox,      // 37
    &kPlateBox,        // 38
    &kVehicleBox,      // 39
    &kDefenseTower,    // 40
    &kDefenseShield,   // 41
    &kDropperBox,      // 42
    &kOpenBridge,      // 43
    &kFireHydrant,     // 44
    &kDeadLine,        // 45
    &kKind46Box,       // 46
    &kBaseBox,         // 47
    &kThrowCrate,      // 48
    &kNoRules,         // 49
    &kCartBox,         // 50
    &kCartBox,         // 51
    &kBaseBox,         // 52
    &kMechanicBox,     // 53
};

}  // namespace

const BoxRules& GetBoxRules(int kind) {
  return kind >= 0 && kind < kBoxKinds ? *kRules[kind] : kNoRules;
}

void CXBox::InitBoxState() {}

void CXBox::OnMoveBox() {}

void CXBox::Release() {}
