/*
 * Decides what a structure does by looking up its m_iBoxType in one table, which gives its rules
 * and the sort of unit it waits for. InitBoxState runs the set-up, OnMoveBox refreshes the awaited
 * unit and then runs the step, and Release runs the end before the base class lets the structure
 * go. The unit found is shared through ID_TARGET_OWNER, where IsTriggerAt also reads it.
 */
#include "battle/structures/box_kinds.h"

#include <cmath>

#include "app/surface.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/box_parts.h"
#include "battle/structures/box_remains.h"
#include "data/object_names.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kTriggerRange = 1080;

// Whom structures of a kind wait for: they keep him in ID_TARGET_OWNER.
enum Trigger {
  kNobody,
  kBoss,
  kHero,
  kGunTarget,    // the bunker's gun: a boss or any enemy nearby
  kCrateTarget,  // the large crates the hero, the others any unit nearby
  kBridgeBoss,   // the barrier of the ice bridge only
};

// A row that names no trigger gets kNobody, and FindTrigger then leaves the owner slot untouched.
struct Kind {
  const BoxRules* pRules;
  Trigger eTrigger = kNobody;
};

// All its functions are null. It serves both the rows without behaviour and kinds out of range, so
// callers of GetBoxRules get a valid reference but must test each function.
const BoxRules kNoRules;

// The row number is the kind, so the order must match BoxKind. A new kind needs its row at its own
// number and a larger kBoxKinds; a row left out at the end would have a null pRules, which
// GetBoxRules dereferences.
const Kind kKinds[kBoxKinds] = {
    {&kNormalBox, kGunTarget},       // 0
    {&kCrumbleBox},                  // 1
    {&kIceBridge, kBoss},            // 2
    {&kNoRules},                     // 3
    {&kNoRules},                     // 4
    {&kNoRules},                     // 5
    {&kConveyor},                    // 6
    {&kConveyorSand},                // 7
    {&kNoRules},                     // 8
    {&kIceBridgePart, kBridgeBoss},  // 9
    {&kNoRules},                     // 10
    {&kFloorBox},                    // 11
    {&kFloorBox},                    // 12
    {&kNoRules},                     // 13
    {&kAirRail},                     // 14
    {&kIceRock},                     // 15
    {&kBossLift, kBoss},             // 16
    {&kNoRules},                     // 17
    {&kNoRules},                     // 18
    {&kBossLift, kBoss},             // 19
    {&kBossLift, kBoss},             // 20
    {&kSceneSwitch, kHero},          // 21
    {&kEnemyCall, kBoss},            // 22
    {&kRegenBox, kBoss},             // 23
    {&kCrateRegen, kHero},           // 24
    {&kEnemyDoor, kHero},            // 25
    {&kWeaponCrate, kCrateTarget},   // 26
    {&kLaserGun, kBoss},             // 27
    {&kPinBox, kBoss},               // 28
    {&kSwitchBox},                   // 29
    {&kSwitchDoor},                  // 30
    {&kGachaBox, kHero},             // 31
    {&kNoRules},                     // 32
    {&kEnemyJump},                   // 33
    {&kBreakableCrate},              // 34
    {&kIcicle, kBoss},               // 35
    {&kSignBox},                     // 36
    {&kWeatherBox},                  // 37
    {&kPlateBox, kHero},             // 38
    {&kVehicleBox},                  // 39
    {&kDefenseTower},                // 40
    {&kDefenseShield},               // 41
    {&kDropperBox},                  // 42
    {&kOpenBridge},                  // 43
    {&kFireHydrant},                 // 44
    {&kDeadLine},                    // 45
    {&kKind46Box},                   // 46
    {&kBaseBox},                     // 47
    {&kThrowCrate},                  // 48
    {&kNoRules},                     // 49
    {&kCartBox},                     // 50
    {&kCartBox},                     // 51
    {&kBaseBox},                     // 52
    {&kMechanicBox},                 // 53
};

bool IsBunkerGun(const CXBox& box) {
  return box.m_iType == 483 && box.GetNameID() == objectName("Box-Ranger-Pink-Bunker-Gun");
}

bool IsNear(const CXBox& box, const CXPlayer& unit) {
  // The distance is taken between the two positions, regardless of size, and a unit at exactly
  // 1080 is still too far.
  return glm::distance(unit.m_vTransform, box.m_vTransform) < kTriggerRange;
}

bool IsTrigger(const CXBox& box, Trigger trigger, const CXPlayer& unit) {
  switch (trigger) {
    case kBoss:
    case kBridgeBoss: return unit.IsStageBoss();
    case kGunTarget: return unit.IsStageBoss() || IsNear(box, unit);
    case kHero: return unit.m_bControlHero != 0;
    default:
      // Crate targets end up here. Carrier crates and type 492 wait for the controlled hero at
      // whatever distance, the others for a unit in range.
      return IsCarrierCrate(box.m_iType) || box.m_iType == 492 ? unit.m_bControlHero != 0
                                                               : IsNear(box, unit);
  }
}

void FindTrigger(CXBox& box, Trigger trigger) {
  constexpr int kBarrier = 207;
  // This refers to the slot itself, so assigning to it stores the target in the structure.
  CXPlayer*& found = box.m_ppTarget[ID_TARGET_OWNER];
  if (trigger == kNobody || (trigger == kGunTarget && !IsBunkerGun(box)) ||
      (trigger == kBridgeBoss && box.m_iBaseIndex != kBarrier)) {
    return;
  }
  // Other crates forget their unit at each step, so one that walks out of range no longer counts.
  // The remaining triggers keep the unit they found and search again only when the slot is empty.
  if (trigger == kCrateTarget && !IsCarrierCrate(box.m_iType)) found = nullptr;
  if (found != nullptr || box.m_pXObjManager == nullptr) return;
  // Crates and hero triggers search the player's group, the rest the enemy's, so a unit near a
  // crate means one on the player's side.
  const int group = trigger == kHero || trigger == kCrateTarget ? kGroupPlayer : kGroupEnemy;
  for (CXObj* obj : box.m_pXObjManager->m_listType[group]) {
    CXPlayer* unit = obj->AsPlayer();
    if (unit != nullptr && !unit->IsDeactive() && unit->m_fHP != 0 &&
        IsTrigger(box, trigger, *unit)) {
      found = unit;  // the last one counts
    }
  }
}

void PlayEndSound(CXBox& box) {
  // Without a destroyer there is no sound, so a structure that is simply removed goes quietly.
  // Otherwise a random draw decides.
  if (box.m_pDestroyer == nullptr || !CXSurface::IsRandom(100, 30)) return;
  int sound = 54;
  switch (box.m_iType) {
    case 452: sound = 53; break;
    case 493:
    case 494:
    case 495:
    case 498: sound = 48; break;
    case 496: sound = 17; break;
    default: break;
  }
  box.SetPlayWave(sound);
}

void LeaveBunker(const CXBox& box) {
  if (box.m_iReleaseWord2 == 0 || box.GetNameID() != objectName("Box-Ranger-Pink-Bunker")) return;
  // OnGetMsgHit sets the hit points to zero before the release, so anything left means the bunker
  // was removed, not destroyed, and it gets the other effect and name.
  const bool whole = box.m_fHP != 0;
  CXFx* fx = LeaveFx(box, whole ? 160 : 157);
  if (fx == nullptr) return;
  fx->m_bHoldLastFrame = 1;
  if (whole) fx->SetName("Fx-Ranger-Pink-Bunker-Disappear");
}

// These carry units, which fall when they go.
bool LetsUnitsFall(const CXBox& box) {
  switch (box.m_iBoxType) {
    case ID_TYPE_BOX_NORMAL:
    case ID_TYPE_BOX_CRUMBLE:
    case ID_TYPE_BOX_ICEBRIDGE:
    case ID_TYPE_BOX_KIND03:
    case ID_TYPE_BOX_DROPPER:
    case ID_TYPE_BOX_KIND46: return true;
    // A rail with index 0 is left out, so InitBoxState does not touch its release word.
    case ID_TYPE_AIRRAIL: return box.m_iBaseIndex != 0;
    default: return false;
  }
}

}  // namespace

const BoxRules& GetBoxRules(int kind) {
  // The range is checked before the table is read, since the kind word can hold values that are
  // not in it.
  return kind >= 0 && kind < kBoxKinds ? *kKinds[kind].pRules : kNoRules;
}

void CXBox::InitBoxState() {
  if (const auto setUp = GetBoxRules(m_iBoxType).OnSetUp) setUp(*this);
  // A zero here makes Release call ResetBoxParamObjects, which frees the units tied to the
  // structure. The check follows the set-up because that may change m_iBoxType.
  if (LetsUnitsFall(*this)) m_iReleaseWord1 = 0;  // its kind may be another one now
}

void CXBox::OnMoveBox() {
  // The table is indexed directly below, so the range must be checked here as well.
  if (m_bDeadStop != 0 || m_iBoxType < 0 || m_iBoxType >= kBoxKinds) return;
  // The search comes before the step, so the step sees the unit found in the same call.
  FindTrigger(*this, kKinds[m_iBoxType].eTrigger);
  if (const auto step = GetBoxRules(m_iBoxType).OnStep) step(*this);
}

void CXBox::Release() {
  // The sound, the kind's end and the bunker's effect come before the base class release, while
  // the type, name and hit points they read are still in place.
  PlayEndSound(*this);
  if (const auto end = GetBoxRules(m_iBoxType).OnEnd) end(*this);
  LeaveBunker(*this);
  CXPlayer::Release();
  CXGameUIStage* stage = GetGameUIStage();
  // A weapon crate adds 30 however it goes, as no destroyer is asked for.
  if (m_iBoxType == ID_TYPE_BOX_WEAPON && stage != nullptr) stage->m_XGameResult.fKillScore += 30;
  if (m_iReleaseWord1 == 0) ResetBoxParamObjects();
}
