/*
 * Applies what a structure does to a unit that touches it. CXPlayer::SetBoxType looks up a handler
 * by the structure's kind and returns its answer: true lets the unit pass through, false keeps the
 * structure solid. Handlers write movement, jump and damage fields on the unit and mostly record
 * the structure in m_ppTarget[ID_TARGET_BOX], which later calls read back. Damage leaves through
 * OnSendMessage, with a sender taken from the object manager. Y grows downwards, so a smaller y is
 * higher.
 */
#include <algorithm>
#include <cmath>

#include "app/systems.h"
#include "app/transform.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr size_t kAbilityFloor = 19;  // no floor hurts or slows the unit
constexpr int kSoundSpring = 10;
constexpr int kSoundSlide = 42;
constexpr int kSoundSpikes = 41;
constexpr int kSoundSkull = 45;
constexpr float kTurnDistance = 162;  // three tiles
constexpr int kDeadLineWithSkull = 490;

// Having the ability is enough; its value is not read. The ice, burning and soft floors ask this,
// while draughts, conveyors and spikes do not.
bool IsImmune(const CXPlayer& unit) { return unit.GetAbility(kAbilityFloor) != nullptr; }

bool WalksLevel(const CXPlayer& unit) { return unit.m_vDelta.x != 0 && unit.m_vDelta.y == 0; }

// The result can still be null when the unit has neither, so callers test it.
const CXPlayer* TargetOrFollowed(const CXPlayer& unit) {
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  return target ? target : unit.GetFollowed();
}

// Floors hurt enemies only in VS and colony battles, and nobody whose side has decided the battle.
bool IsFloorHurting(const CXPlayer& unit) {
  // Without a stage the battle counts as undecided. The two sides end on different flags:
  // m_bResultShown for the player's side, m_bGameOverDone for enemies.
  const CXGameUIStage* stage = GetGameUIStage();
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (unit.m_iGroup == kGroupPlayer) return !stage || !stage->m_bResultShown;
  if (unit.m_iGroup != kGroupEnemy || !params) return false;
  return (params->m_iGameMode == MODE_VS || params->m_iGameMode == MODE_COLONY) &&
         (!stage || !stage->m_bGameOverDone);
}

// Slows a walking unit.
void Drag(CXPlayer& unit, int kind) {
  // SetFrameDelay reads m_iBoxEffect through IsDraggingFloor to slow the animation to match.
  unit.m_iBoxEffect = kind;
  // The acceleration opposes the step: a step of 10 gives -4, or only -1 during a hit animation,
  // so knockback is hardly braked.
  const float factor = unit.IsAnimationHit() ? 0.1f : 0.4f;
  unit.m_vAccel.x = -unit.m_vDelta.x * factor;
}

// Hurts by a share of the full HP, as a field effect.
void HurtByField(CXPlayer& unit, float share) {
  // With 1000 full HP a share of 0.04 gives 40. The share is of the full HP, so the amount does
  // not shrink as the unit weakens.
  const float ap = unit.m_fFullHP * share;
  unit.m_fSavedAP = ap;
  // A value that is already non-zero is kept; OnSpikes uses the flag to play its sound just on
  // first contact.
  if (unit.m_bFieldHit == 0) unit.m_bFieldHit = 1;
  CXPlayer& sender = unit.m_pXObjManager->GetFieldSender(unit.GetOpponentGroup(), ap);
  unit.OnSendMessage(kMessageField, &sender);
}

void HurtByFloor(CXPlayer& unit) {
  // Damage falls on ticks 0, 15, 30 and so on of the unit's own counter, however often the floor
  // is touched in between.
  if (unit.m_iCurTick % 15 != 0 || !IsFloorHurting(unit)) return;
  HurtByField(unit, 0.04f);
  unit.m_bFieldDamaged = 1;
}

// An effect that shows what the floor is made of.
CXPlayer* MakeDust(CXPlayer& unit, const CXBox& box, float y, float scale) {
  // Creation can fail, so callers must test the result before they change it further. x is not set
  // here.
  CXPlayer* dust = unit.OnCreateID(kChildPlainFx);
  if (!dust) return nullptr;
  dust->SetXSprite(box.m_pXSprite, nullptr);
  dust->SetMotion(1);
  dust->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
  dust->m_vTransform.y = y;
  dust->m_vScale = PVRTVec3{scale, scale, 1};
  return dust;
}

// Sends the unit off the way it faces and drops its current attack. Callers that want a second
// leap set m_bDoubleJump themselves.
void StartJump(CXPlayer& unit) {
  unit.m_fJumpUp = 1;
  unit.m_fJumpDirect = 1.5f * unit.GetRotateY();
  if (unit.m_XObjectState.iID >= 0) unit.m_bJumpWithObject = 1;
  unit.m_iAttackID = 0;
  unit.SetMotion(3);
  unit.m_iBooster = 0;
}

bool JumpsHigh(const CXPlayer& unit) { return unit.m_pXState && unit.m_pXState->fJumpSpeed > 0.7f; }

// The effects of the kinds. Each answers whether the unit passes through the structure.

bool OnStep(CXPlayer& unit, CXBox& box) {
  unit.m_ppTarget[ID_TARGET_BOX] = &box;
  // Only a player unit under control counts, and only standing on top: not jumping, not moving
  // vertically, and with its y at or above the box's.
  if (unit.m_iGroup == kGroupPlayer && unit.m_bControl && !unit.IsJumping() &&
      unit.m_vDelta.y == 0 && unit.m_vTransform.y <= box.m_vTransform.y) {
    box.m_bStepped = 1;
    ++box.m_iStepCount;
    unit.SetPlayWave(kSoundSpring);
  }
  return false;
}

// Starts a slide and leaves its upkeep to TurnSlide. Dead and immune units pass through.
bool OnIce(CXPlayer& unit, CXBox& box) {
  unit.m_ppTarget[ID_TARGET_BOX] = &box;
  if (unit.m_fHP == 0 || IsImmune(unit)) return true;
  const bool moves = unit.m_vDelta != PVRTVec3{0, 0, 0} || unit.m_bMoveBlocked;
  if (moves) {
    // Dust appears when a slide begins or when TurnSlide has just reported a turn. This must be
    // tested before m_fSlideSpeed is filled in below, or the start would be missed.
    if (unit.IsGroupPlayer() && (unit.m_fSlideSpeed == 0 || unit.m_bSlideEffect)) {
      unit.OnCreateID(kChildSlideDust);
      if (unit.m_bSlideEffect && unit.m_bControl) unit.SetPlayWave(kSoundSlide);
    }
    // A step of 5 starts a slide of 4. A running slide keeps its speed, and a blocked unit with no
    // horizontal step stays at 0.
    if (unit.m_fSlideSpeed == 0) unit.m_fSlideSpeed = unit.m_vDelta.x * 0.8f;
  }
  return box.m_iBoxType == ID_TYPE_BOX_ICEBRIDGEPART;
}

// While a unit is on an air rail, draughts and pads below it do nothing.
bool IsOnAirRail(const CXPlayer& unit) {
  // This reads the structure recorded by an earlier contact, so handlers must ask before they
  // overwrite ID_TARGET_BOX.
  CXPlayer* under = unit.m_ppTarget[ID_TARGET_BOX];
  const CXBox* box = under ? under->AsBox() : nullptr;
  if (!box || box->m_iBoxType != ID_TYPE_AIRRAIL) return false;
  platform::log("CXBox::ID_TYPE_AIRRAIL \n");
  return true;
}

// Lifts a unit in bands of height above the box, measured in tiles of 54.
bool OnUpDraught(CXPlayer& unit, CXBox& box) {
  if (IsOnAirRail(unit)) return true;
  unit.m_ppTarget[ID_TARGET_BOX] = &box;
  if (unit.m_fHP == 0) return true;
  Drag(unit, box.m_iBoxType);
  unit.m_bBoxEffectAttack = 1;
  if (unit.m_fJumpDown != 0) unit.m_vSpeed.y = 10;
  // For a box at y 500 this is the band below y 446. The rise is restarted there unless a first
  // plain jump is still going up.
  if (unit.m_vTransform.y > box.m_vTransform.y - 54) {
    if (unit.m_fJumpUp == 0 || unit.m_bDoubleJump || unit.m_bDoubleJumpDone) {
      unit.m_fJumpDown = 0;
      unit.m_fJumpUp = 90;
      unit.m_vSpeed.y = 15;
    }
    unit.m_vJumpStep.z = 5;
  }
  // Above y 392 in the same example the step is 10. Between 392 and 446 the unit keeps the step it
  // had.
  if (unit.m_vTransform.y < box.m_vTransform.y - 108) unit.m_vJumpStep.z = 10;
  return true;
}

bool OnConveyor(CXPlayer& unit, CXBox& box) {
  unit.m_ppTarget[ID_TARGET_BOX] = &box;
  if (unit.m_fHP == 0) return true;
  const int motion = box.m_XRenderDESC.iCurMotion;
  const float way = unit.m_vDelta.x;
  // The belt's motion number tells its direction: walking left is fast on motions 0 and 2, walking
  // right on 1 and 3. A unit standing still takes the fast rate on all four.
  const bool fast = way == 0  ? motion >= 0 && motion <= 3
                    : way < 0 ? motion == 0 || motion == 2
                              : motion == 1 || motion == 3;
  // With a base speed of 2 and a box factor of 1, the push is 1.68 on the fast side and 0.84
  // otherwise.
  unit.m_vAccel.x = unit.m_vSpeedBase.x * box.m_vJumpStep.x * (fast ? 0.84f : 0.42f);
  return true;
}

bool OnSandConveyor(CXPlayer& unit, CXBox& box) {
  // Sand pushes at the slow rate whatever the direction, and the box is not recorded as the unit's
  // floor.
  if (unit.m_fHP != 0) unit.m_vAccel.x = unit.m_vSpeedBase.x * box.m_vJumpStep.x * 0.42f;
  return true;
}

// Throws the unit up from a pad. Clearing both double jump flags lets it leap a second time from
// this launch.
void Launch(CXPlayer& unit, CXBox& box) {
  unit.m_vRotate.z = 0;
  const int way = unit.GetDeltaX();
  // A moving unit keeps its direction at half strength; one without horizontal movement goes where
  // it faces.
  unit.m_fJumpDirect = 0.5f * (way != 0 ? static_cast<float>(way) : unit.GetRotateY());
  // A unit that is not under control and has hit a wall is thrown back the other way, so it does
  // not climb the same wall again.
  if (!unit.m_bControl && unit.m_bWallHit) unit.m_fJumpDirect = -unit.m_fJumpDirect;
  unit.m_fJumpDown = 0;
  unit.m_fJumpUp = 5;
  unit.m_vSpeed.y = 30;
  unit.m_bDoubleJump = unit.m_bDoubleJumpDone = 0;
  if (unit.IsGroupPlayer()) {
    unit.OnResetParam();
    unit.m_iAttackID = 0;
    unit.SetMotion(3);
    unit.m_XTargetDamageCheck = {};
    unit.m_iBooster = 0;
  }
  box.SetMotion(1);
  unit.SetPlayWave(kSoundSpring);
  unit.m_fJumpAccelUp = 3.5f;
  unit.m_fJumpAccelDown = 2;
  unit.m_vJumpStep.z = 12;
}

bool OnJumpPad(CXPlayer& unit, CXBox& box) {
  if (IsOnAirRail(unit)) return true;
  unit.m_ppTarget[ID_TARGET_BOX] = &box;
  if (unit.m_fHP == 0 || unit.IsAnimationGrap()) return true;
  // Only a falling unit is launched, so one that jumps up through the pad is left alone. For a pad
  // at y 300 it must also be below y 246.
  const bool falls = unit.m_fJumpDown != 0 || unit.m_vDelta.y > 0;
  if (unit.m_vTransform.y > box.m_vTransform.y - 54 && falls) Launch(unit, box);

  // Read after Launch, which may just have changed the motion to 3. Launch also clears
  // m_bDoubleJump, so planning the second leap has to come after it.
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (unit.IsGroupPlayer() && !unit.m_bControl && motion == 3) {
    unit.m_bDoubleJump = 1;
    if (const CXPlayer* aim = TargetOrFollowed(unit)) {
      const float way = aim->m_vTransform.x - unit.m_vTransform.x;
      // The jump is steered only towards an aim more than 162 away sideways; nearer than that the
      // direction from before stays.
      if (std::abs(way) > kTurnDistance) unit.m_fJumpDirect = std::copysign(0.5f, way);
    }
  }
  // The second leap itself: it fires when the first rise has run down to 1. Swapping the flags and
  // setting m_fJumpUp to 2 keep it from firing again at once.
  if (unit.IsGroupPlayer() && motion == 49 && unit.m_bDoubleJump &&
      CXTransform::IsEpsilonCompare(unit.m_fJumpUp, 1)) {
    unit.m_bDoubleJump = 0;
    unit.m_bDoubleJumpDone = 1;
    unit.m_vSpeed.y = 30;
    unit.m_fJumpUp = 2;
    unit.m_fJumpDown = 0;
  }
  unit.ResetSpeedReduce();
  return true;
}

bool OnBurningFloor(CXPlayer& unit, CXBox& box) {
  // A dead unit gives up its floor, so nothing later treats it as standing on this box.
  unit.m_ppTarget[ID_TARGET_BOX] = unit.m_fHP != 0 ? &box : nullptr;
  if (unit.m_fHP == 0 || IsImmune(unit) || !box.m_bEnable) return true;
  Drag(unit, box.m_iBoxType);
  if (unit.m_iCurTick % 10 == 0 && WalksLevel(unit)) {
    const bool structure = unit.m_iGroup == kGroupBox;
    // Structures get larger dust, placed lower by a fifth of their height: 20 for a height of 100.
    MakeDust(unit, box, box.m_vTransform.y + (structure ? unit.m_vCollide.y / 5 : 0),
             structure ? 2.25f : 1.5f);
  }
  HurtByFloor(unit);
  unit.m_bBoxEffectAttack = 1;
  return true;
}

// Soft and hot floors; the hot one also burns.
bool OnSoftFloor(CXPlayer& unit, CXBox& box) {
  const bool hot = box.m_iBoxType == ID_TYPE_BOX_BOSSLIFT;
  unit.m_ppTarget[ID_TARGET_BOX] = unit.m_fHP != 0 ? &box : nullptr;
  if (unit.m_fHP == 0 || IsImmune(unit) || !box.m_bEnable) return true;
  Drag(unit, box.m_iBoxType);
  if (unit.m_vDelta.y != 0 && unit.m_iCurTick % 2 == 0)
    MakeDust(unit, box, box.m_vTransform.y - box.m_vCollide.y, hot ? 1.0f : 1.5f);
  unit.m_bBoxEffectAttack = 1;
  // There is no tick test here, unlike HurtByFloor, so 5% of the full HP is sent on each call.
  // Enemies are slowed but not burned.
  if (hot && unit.m_iGroup == kGroupPlayer) HurtByField(unit, 0.05f);
  return true;
}

bool OnDustFloor(CXPlayer& unit, CXBox& box) {
  // This floor is only for show: it neither slows nor hurts, and it does not record itself as the
  // unit's floor.
  if (!box.m_bEnable || !box.m_pXSprite || unit.m_iCurTick % 5 != 0 || !WalksLevel(unit))
    return true;
  if (CXPlayer* dust = MakeDust(unit, box, box.m_vTransform.y - 10, 1.2f)) {
    // Appear mode 11 makes OnCheckCreateAppear stop the fade at render mode 11 instead of ending
    // it at plain drawing.
    dust->m_bAppear = 1;
    dust->m_iAppearMode = 11;
  }
  return true;
}

// Sparks fly past a unit that walks in the draught.
void MakeSpark(CXPlayer& unit, const CXBox& box) {
  const bool structure = unit.m_iGroup == kGroupBox;
  const PVRTVec3& size = unit.m_vCollide;
  CXPlayer* spark = MakeDust(unit, box, unit.m_vTransform.y - size.y / 2, 1);
  if (!spark) return;
  // For a width of 100 the spark starts 105 ahead of the unit, or 90 ahead of a structure.
  const float ahead = size.x + 5 - (structure ? size.x * 0.15f : 0);
  spark->m_vTransform.x = unit.m_vTransform.x + ahead * unit.GetRotateY();
  if (structure) spark->m_vTransform.y += size.y / 5;
  spark->m_vScale = unit.m_vScaleBase * (structure ? 1.1f : 0.55f);
  spark->m_vDelta.x = -5 * unit.GetRotateY();
  // FaceMovement leaves units without m_bMoveEnable alone, so the spark keeps the unit's flip
  // although it flies backwards.
  spark->m_bMoveEnable = 0;
}

bool OnDamagingDraught(CXPlayer& unit, CXBox& box) {
  unit.m_ppTarget[ID_TARGET_BOX] = unit.m_fHP != 0 ? &box : nullptr;
  if (unit.m_fHP == 0) return true;
  Drag(unit, box.m_iBoxType);
  if (unit.m_iCurTick % 15 == 0 && unit.m_vDelta.x != 0) MakeSpark(unit, box);
  HurtByFloor(unit);
  unit.m_bBoxEffectAttack = 1;
  return true;
}

void HurtByRock(CXPlayer& unit, const CXBox& rock) {
  const float ap = unit.m_fFullHP * 0.05f;
  unit.m_fSavedAP = ap;
  // The damage goes out as an ordinary hit from a projectile, not as a field effect. The sender
  // must carry the rock's drawing data before the message is sent.
  CXShoot& sender = unit.m_pXObjManager->GetRockSender(ap);
  sender.m_XRenderDESC = rock.m_XRenderDESC;  // its name decides the reaction
  unit.OnSendMessage(kMessageHit, &sender);
}

bool OnSpikes(CXPlayer& unit, CXBox& box) {
  const bool rock = box.GetNameID() == objectName("Shoot-IceRock-Down");
  // For structures only the falling ice rock is solid; other spikes let them through.
  if (unit.m_iGroup == kGroupBox) {
    if (rock) unit.ResetSpeedReduce();
    return !rock;
  }
  if (unit.m_fHP == 0 || !unit.IsGroupPlayer()) return true;
  const bool enemy = unit.m_iGroup == kGroupEnemy;
  // Tested before the damage below, because HurtByField sets m_bFieldHit and would silence the
  // sound.
  if (!enemy && unit.m_bFieldHit == 0) unit.SetPlayWave(kSoundSpikes);
  // The rock costs player units 5% of their full HP; enemies, and anyone on other spikes, lose
  // 30%.
  if (rock && !enemy)
    HurtByRock(unit, box);
  else
    HurtByField(unit, 0.3f);
  // Needed for the rock's branch, since HurtByRock does not set the flag itself.
  if (unit.m_bFieldHit == 0) unit.m_bFieldHit = 1;

  // Units that are not under control hop off by themselves. Player units and strong jumpers may do
  // so even while falling and get a second leap; a weak enemy has to be on its feet.
  const bool jumps = unit.m_fJumpUp == 0 && !unit.m_bControl;
  const bool high = !enemy || JumpsHigh(unit);
  if (jumps && (high || unit.m_fJumpDown == 0)) {
    if (high) unit.m_bDoubleJump = 1;
    StartJump(unit);
  }
  unit.ResetSpeedReduce();
  return true;
}

// Solid for the player's side only; enemies, items and projectiles go through.
bool OnPlayerWall(CXPlayer& unit, CXBox&) { return unit.m_iGroup != kGroupPlayer; }

bool OnPassThrough(CXPlayer&, CXBox&) { return true; }

bool OnCameraStop(CXPlayer& unit, CXBox&) {
  CXRenderCamera* camera = GetCamera();
  if (unit.m_iGroup == kGroupPlayer && unit.m_bControlHero && camera) camera->m_vFollowAxis.y = 0;
  return true;
}

// The motions a unit may leave for a jump. Motion 3 is the jump itself, but the caller has already
// refused units that are still rising.
bool JumpsFromHere(const CXPlayer& unit) {
  switch (unit.m_XRenderDESC.iCurMotion) {
    case 1:
    case 2:
    case 3:
    case 4:
    case 43:
    case 44:
    case 49:
    case 50:
    case 115: return true;
    default: return false;
  }
}

bool OnEnemyJump(CXPlayer& unit, CXBox& box) {
  if (!unit.IsGroupPlayer() || unit.m_bControl || unit.m_fHP == 0 ||
      unit.m_XMotionDamage.iTick != 0 || unit.m_fJumpUp != 0 || !JumpsFromHere(unit))
    return true;
  const bool high = unit.m_iGroup == kGroupPlayer || JumpsHigh(unit);
  // A weak jumper cannot start in mid-air; others can, and get the second leap as well.
  if (!high && unit.m_fJumpDown != 0) return true;
  if (high) unit.m_bDoubleJump = 1;
  const CXPlayer* aim = TargetOrFollowed(unit);
  const int direction = box.m_iBaseIndex;  // -1 left, 1 right
  // The marker turns the unit only if its aim is at most 162 lower: from y 300, down to y 462.
  // Otherwise it jumps the way it already faces. A set flip means left.
  if (aim && aim->m_vTransform.y <= unit.m_vTransform.y + kTurnDistance && direction != 0)
    unit.m_XRenderDESC.m_iFlip = direction < 0;
  platform::log("ID_TYPE_BOX_ENEMYJUMP: %d", direction);
  StartJump(unit);
  return true;
}

void LeaveSkull(const CXPlayer& unit, const CXBox& line) {
  CXFx* skull = CXCreateObj::SetFx();
  if (!skull) return;
  skull->SetXSprite(line.m_pXSprite, nullptr);
  skull->SetMotion(1);
  skull->m_vScale = unit.m_vScale;
  skull->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
  skull->m_vTransform = line.m_vTransform;
  // The skull stays within one tile of the line's centre: for a line at x 500, between 446 and
  // 554.
  skull->m_vTransform.x =
      std::clamp(unit.m_vTransform.x, line.m_vTransform.x - 54, line.m_vTransform.x + 54);
  skull->m_vTransform.z -= 0.15f;
  skull->m_bHoldLastFrame = 1;
  skull->m_bDeleteAnimationEnd = 0;
  skull->SetName("Fx-Dead-Skull");
  skull->SetPlayWave(kSoundSkull);
}

bool OnDeadLine(CXPlayer& unit, CXBox& box) {
  // SetStateDeadLine clears both flags, and the hero is not released there, so this keeps a fallen
  // hero from being handled again on every contact.
  const bool off = !unit.m_bEnable && !unit.m_bDamageEnable;
  if (unit.m_iGroup == kGroupPlayer && unit.m_bControlHero && off) return false;
  // The skull must come first, because SetStateDeadLine moves the unit onto the line and its own x
  // is lost.
  if (unit.IsGroupPlayer() && box.m_iType == kDeadLineWithSkull) LeaveSkull(unit, box);
  unit.SetStateDeadLine(&box);
  return false;
}

// Enemies wait at the line until the view's hero has passed it.
bool OnStopLine(CXPlayer& unit, CXBox& box) {
  if (unit.m_iGroup != kGroupEnemy) return false;
  // Counts standing enemies per contact, before any of the tests that let them go on.
  if (unit.IsAnimationStand()) ++box.m_iWaitCount;
  const CXPlayer* hero = unit.GetFollowed();
  if (!hero) return false;
  const float x = hero->m_vTransform.x;
  // The hero frees an enemy by passing either the line's right edge or the enemy's own. A line at
  // x 500 with width 100 is passed beyond 550.
  if (x > box.m_vTransform.x + box.m_vCollide.x / 2 ||
      x > unit.m_vTransform.x + unit.m_vCollide.x / 2)
    return false;
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  // An enemy close to its target keeps advancing: with widths of 40 and 60, closer than 300.
  const bool near = target && std::abs(target->m_vTransform.x - unit.m_vTransform.x) <
                                  3 * (target->m_vCollide.x + unit.m_vCollide.x);
  if (!near) unit.m_bAdvance = 0;
  return false;
}

using BoxEffect = bool (*)(CXPlayer& unit, CXBox& box);

// Kinds without an entry are plain and solid.
BoxEffect FindEffect(int kind) {
  switch (kind) {
    case ID_TYPE_BOX_CRUMBLE: return OnStep;
    // Kinds that share a handler, here and at OnSoftFloor, are told apart inside it by m_iBoxType.
    case ID_TYPE_BOX_KIND03:
    case ID_TYPE_BOX_ICEBRIDGEPART: return OnIce;
    case ID_TYPE_BOX_KIND05: return OnUpDraught;
    case ID_TYPE_CONVEYOR: return OnConveyor;
    case ID_TYPE_CONVEYORSAND: return OnSandConveyor;
    case ID_TYPE_BOX_KIND08: return OnJumpPad;
    case ID_TYPE_BOX_KIND10: return OnBurningFloor;
    case ID_TYPE_BOX_KIND11:
    case ID_TYPE_BOX_BOSSLIFT: return OnSoftFloor;
    case ID_TYPE_BOX_KIND12: return OnDustFloor;
    case ID_TYPE_BOX_KIND13: return OnDamagingDraught;
    case ID_TYPE_BOX_ICEROCK: return OnSpikes;
    case ID_TYPE_BOX_KIND17: return OnPlayerWall;
    case ID_TYPE_BOX_KIND18: return OnPassThrough;
    case ID_TYPE_BOX_DEADLINEPART: return OnCameraStop;
    case ID_TYPE_BOX_ENEMYJUMP: return OnEnemyJump;
    case ID_TYPE_BOX_DEADLINE: return OnDeadLine;
    case ID_TYPE_BOX_KIND51: return OnStopLine;
    default: return nullptr;
  }
}

}  // namespace

bool CXPlayer::SetBoxType(CXObj* obj) {
  // Projectiles that do not collide with structures pass before the kind is looked up, so they
  // trigger no effect.
  if (IsGroupShoot() && !m_bBoxCollideShot) return true;
  CXBox* box = obj->AsBox();
  const BoxEffect effect = box ? FindEffect(box->m_iBoxType) : nullptr;
  // An object that is no box, or a kind without a handler, gives false and so stops the unit.
  return effect && effect(*this, *box);
}

// Whatever falls onto the line below the stage is lost.
void CXPlayer::SetStateDeadLine(CXObj* line) {
  // Structures and items are not moved or released here. Setting m_iStampTick starts the fade in
  // OnCheckReleaseDisappear, which releases them 15 ticks later; a stamp already set is kept.
  if (m_iGroup == kGroupBox || m_iGroup == kGroupItem) {
    const CXBox* box = AsBox();
    if (m_iGroup == kGroupBox && box && box->m_iBoxType == ID_TYPE_BOX_DEADLINE)
      platform::log("return CXBox::ID_TYPE_BOX_DEADLINE)");
    else if (m_bStampTick && m_iStampTick == 0)
      m_iStampTick = m_iCurTick;
    return;
  }
  m_vTransform = line->m_vTransform;
  if (m_iGroup == kGroupPlayer) {
    // Switching both flags off is what OnDeadLine recognises on the next contact.
    m_bEnable = m_bDamageEnable = 0;
    m_fJumpUp = m_fJumpDown = 0;
    m_vDelta = {0, 0, 0};
    // The hero under control stays on the line, disabled but not released.
    if (m_bControlHero) return;
  }
  OnSendMessage(kMessageRelease, this);
}
