#pragma once

class CXBox;

// Kinds of structures: CXBox::m_iBoxType. Pick-up items use the word for kinds of their own.
enum BoxKind {
  ID_TYPE_BOX_NORMAL = 0,
  ID_TYPE_BOX_CRUMBLE = 1,  // crumbles under a unit
  ID_TYPE_BOX_ICEBRIDGE = 2,
  ID_TYPE_BOX_KIND03 = 3,  // ice
  ID_TYPE_BOX_KIND04 = 4,
  ID_TYPE_BOX_KIND05 = 5,  // up-draught
  ID_TYPE_CONVEYOR = 6,
  ID_TYPE_CONVEYORSAND = 7,
  ID_TYPE_BOX_KIND08 = 8,  // jump pad
  ID_TYPE_BOX_ICEBRIDGEPART = 9,
  ID_TYPE_BOX_KIND10 = 10,  // burning floor
  ID_TYPE_BOX_KIND11 = 11,  // soft floor
  ID_TYPE_BOX_KIND12 = 12,  // dust floor
  ID_TYPE_BOX_KIND13 = 13,  // damaging up-draught
  ID_TYPE_AIRRAIL = 14,
  ID_TYPE_BOX_ICEROCK = 15,   // spikes
  ID_TYPE_BOX_BOSSLIFT = 16,  // hot floor
  ID_TYPE_BOX_KIND17 = 17,    // solid for the player only
  ID_TYPE_BOX_KIND18 = 18,    // units pass through
  ID_TYPE_BOX_KIND19 = 19,    // moves with a boss
  ID_TYPE_BOX_KIND20 = 20,    // moves with a boss
  ID_TYPE_BOX_SCENESWITCH = 21,
  ID_TYPE_BOX_ENEMYCALL = 22,
  ID_TYPE_BOX_REGEN = 23,
  ID_TYPE_BOX_CRATEREGEN = 24,
  ID_TYPE_BOX_ENEMYDOOR = 25,
  ID_TYPE_BOX_WEAPON = 26,
  ID_TYPE_BOX_LASERGUN = 27,
  ID_TYPE_BOX_PIN = 28,
  ID_TYPE_BOX_SWITCH = 29,
  ID_TYPE_BOX_SWITCHDOOR = 30,
  ID_TYPE_BOX_GACHA = 31,         // a machine that drops capsules
  ID_TYPE_BOX_DEADLINEPART = 32,  // stops the camera
  ID_TYPE_BOX_ENEMYJUMP = 33,
  ID_TYPE_BOX_KIND34 = 34,  // breakable crate
  ID_TYPE_BOX_ICICLE = 35,
  ID_TYPE_BOX_SIGN = 36,
  ID_TYPE_BOX_WEATHER = 37,
  ID_TYPE_BOX_PLATE = 38,
  ID_TYPE_BOX_VEHICLE = 39,
  ID_TYPE_BOX_DEFENSETOWER = 40,
  ID_TYPE_BOX_DEFENSESHIELD = 41,
  ID_TYPE_BOX_DROPPER = 42,
  ID_TYPE_BOX_OPENBRIDGE = 43,
  ID_TYPE_BOX_FIREHYDRANT = 44,
  ID_TYPE_BOX_DEADLINE = 45,
  ID_TYPE_BOX_KIND46 = 46,
  ID_TYPE_BOX_KIND47 = 47,  // a base on the ground
  ID_TYPE_BOX_THROWCRATE = 48,
  ID_TYPE_BOX_KIND49 = 49,      // drop stop
  ID_TYPE_BOX_CART = 50,        // drop stop
  ID_TYPE_BOX_KIND51 = 51,      // stop line for enemies
  ID_TYPE_BOX_BATTLESHIP = 52,  // a side's base
  ID_TYPE_BOX_MECHANIC = 53,
  kBoxKinds = 54,
};

// On these, and in the two draughts, units walk, strike and jump less well.
constexpr bool IsDraggingFloor(int kind) {
  return kind == ID_TYPE_BOX_KIND05 || kind == ID_TYPE_BOX_KIND10 || kind == ID_TYPE_BOX_KIND11 ||
         kind == ID_TYPE_BOX_KIND13 || kind == ID_TYPE_BOX_BOSSLIFT;
}

// What the structures of a kind do; null: nothing of their own.
struct BoxRules {
  void (*OnSetUp)(CXBox& box) = nullptr;  // once, in the first frame
  void (*OnStep)(CXBox& box) = nullptr;
  void (*OnEnd)(CXBox& box) = nullptr;  // m_pDestroyer: who destroyed it, may be null
};

// The rules of a kind; a kind out of range has none.
const BoxRules& GetBoxRules(int kind);

// base_end.cpp
extern const BoxRules kBaseBox;
// crates.cpp
extern const BoxRules kBreakableCrate, kDropperBox, kFireHydrant, kKind46Box, kThrowCrate;
// gun_boxes.cpp
extern const BoxRules kNormalBox, kLaserGun, kPinBox, kDefenseTower, kDefenseShield;
// mechanic_armour.cpp
extern const BoxRules kMechanicBox;
// platforms.cpp
extern const BoxRules kCrumbleBox, kIceBridge, kConveyor, kConveyorSand, kIceBridgePart, kFloorBox,
    kAirRail, kIceRock, kBossLift, kEnemyJump, kIcicle, kDeadLine, kCartBox;
// spawners.cpp
extern const BoxRules kEnemyCall, kRegenBox, kCrateRegen;
// stage_scripts.cpp
extern const BoxRules kSceneSwitch, kEnemyDoor, kSwitchBox, kSwitchDoor, kGachaBox, kSignBox,
    kWeatherBox, kPlateBox, kOpenBridge;
// vehicle_box.cpp
extern const BoxRules kVehicleBox;
// weapon_crates.cpp
extern const BoxRules kWeaponCrate;
