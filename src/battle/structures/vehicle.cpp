/*
 * Runs a boarded vehicle as a kind of unit. OnTransform sets it up on the first tick, then moves
 * it, handles collisions and runs the checks. The current motion number ties the steps together:
 * movement and jump code set it, and OnAnimationVehicle decides what follows when its frames run
 * out. A jump is two angles in degrees, m_fJumpUp and m_fJumpDown, and an angle of 0 means that
 * half is not running. Weapon charges fill here and are spent by the driving code.
 */
#include "battle/structures/vehicle.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "app/transform.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/child_ids.h"
#include "battle/units/move_states.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kSheet = 726;
// Both weapons start full. With one step per tick, an emptied first weapon is ready again after 30
// ticks, the second after 100.
constexpr XVehicleAttackCoolTime kWeapons[2] = {{30, 30, 1}, {100, 100, 1}};

// The driving code compares against these same numbers as plain literals (2, 3, 4, 5, 38, 115), so
// change both together.
enum Motion {
  kStand = 1,
  kMove = 2,
  kRise = 3,
  kFall = 4,
  kLand = 5,
  kAppear = 21,
  kGetOff = 38,
  kDead = 42,
  kDrive = 115,
};

float SinDegrees(float degrees) { return std::sin(degrees * 0.017453292f); }

// GetOff relies on true meaning that the battle state exists, since it then uses the pointer
// without a test.
bool IsSpecialRunning() {
  const XBattleState* scene = GetBattleState();
  return scene != nullptr && scene->m_bAttackSpecial != 0;
}

// Guards and attacks go on in the air.
bool IsBusy(CXPlayer& vehicle) { return vehicle.IsAnimationGuard() || vehicle.IsAnimationAttack(); }

}  // namespace

void CXVehicle::Initialize() {
  // OnTransform calls this every tick; the test lets the set-up through only while m_iCurTick is
  // 0.
  if (m_iCurTick != 0) return;
  const bool own = m_iGroup == kGroupPlayer;
  // For the player's side type 638 gives state 1, type 639 state 2; other sides use state 1.
  const int state = own ? m_iType - 637 : 1;
  platform::log("iStateID %d \n", state);
  SetParam(CXStateLoader::GetInstPtr()->GetXState(kStatePlayer, state));
  if (own) {
    SetObjSortCountDepthZ(0);
    Create2D(kSheet);
  }
  if (m_pXState != nullptr) {
    // Level and HP are filled in only while still 0, so values given before the first tick
    // survive.
    if (own && m_fLV == 0) m_fLV = m_pXState->fLV;
    if (m_fFullHP == 0) m_fHP = m_fFullHP = m_pXState->fHP;
    m_fCritical = m_fCriticalSaved = m_pXState->fCritical;
    CreateAttackAction();
  }
  m_iTypeCollideSaved = m_iTypeCollide;
  m_vTransform.y += m_fBeginHeight;
  // Taken after m_fBeginHeight is added, so the start position includes that height.
  m_vStartPos = m_vTransform;
  SetMotion(kAppear);
  for (int i = 0; i < 2; ++i) {
    const XVehicleAttackCoolTime& weapon = m_XVehicleAttackCoolTime[i] = kWeapons[i];
    platform::log("m_XVehicleAttackCoolTime[%d] = %d %d %d \n", i + 1, weapon.iCoolTime,
                  weapon.iCoolTimeMax, weapon.iCoolTimeTick);
  }
  m_vSpeedSaved = m_vSpeedBase;
  // Without this flag OnMoveControlAuto returns at once and never hands control to the player.
  m_bControlHero = 1;
}

void CXVehicle::OnTransform() {
  Initialize();
  ResetMoveDelta();
  SetMoveParams();
  OnMove();
  OnAttackCollide();
  OnCollide();
  OnCheck();
}

void CXVehicle::OnRender2D() {
  if (m_bEnable == 0 || m_bVisible == 0) return;
  CXObj::OnRender2D();
  OnDrawDuplicate();
}

void CXVehicle::OnMove() {
  CXPlayer::OnMove();
  CarryRider();
  ChargeWeapons();
  // A special ride ends on exactly tick m_iRidingTickMax, 450 by default. Clearing the movement
  // and both jump angles keeps the vehicle still while the rider gets off.
  if (!IsSpecialRunning() || m_iCurTick != m_iRidingTickMax) return;
  SetMotion(kGetOff);
  m_vDelta = {0, 0, 0};
  m_fJumpUp = m_fJumpDown = 0;
}

void CXVehicle::OnMovePlayer() {
  if (m_fHP == 0 || m_iGroup != kGroupPlayer) return;
  // Has to come first: it settles m_bControl, and OnMoveAIVehicle gives up when that is set.
  OnMoveControl();
  OnMoveAIVehicle();
}

void CXVehicle::OnMoveAnimation() {
  if (m_pXState != nullptr && m_iGroup == kGroupPlayer) SetVehicleAttack01();
}

void CXVehicle::CarryRider() {
  CXPlayer* rider = m_ppTarget[ID_TARGET_RIDER];
  if (rider == nullptr || rider->m_bDamageEnable != 0) return;
  rider->m_vTransform = m_vTransform;
  rider->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
  const int motion = m_XRenderDESC.iCurMotion;
  // The rider copies motions 2 and 115 only; during attacks, jumps and everything else it stands.
  const int same = motion == kMove || motion == kDrive ? motion : kStand;
  if (rider->m_XRenderDESC.iCurMotion != same) rider->SetMotion(same);
}

void CXVehicle::ChargeWeapons() {
  for (XVehicleAttackCoolTime& weapon : m_XVehicleAttackCoolTime) {
    // The test for 0 also guards the modulo against division by zero.
    if (weapon.iCoolTimeTick != 0 && m_iCurTick % weapon.iCoolTimeTick == 0) ++weapon.iCoolTime;
    weapon.iCoolTime = std::min(weapon.iCoolTime, weapon.iCoolTimeMax);
  }
}

// ---- Jumps

void CXVehicle::StartFall() {
  m_fJumpDirect = static_cast<float>(GetDeltaX());
  SetMotion(kFall);
  m_fJumpUp = 0;
  // OnFall takes exactly 180 as the first step of a fall and resets the vertical speed there.
  m_fJumpDown = 180;
  m_vJumpStep.y = 0;
}

void CXVehicle::OnMoveJump() {
  const CXPlayer* view = GetFollowed();
  if (m_bJumpEnable == 0 ||
      (m_pXObjManager != nullptr &&
       m_pXObjManager->IsClipping(this, view, m_pXObjManager->m_vClip[1], false))) {
    return;
  }
  constexpr int kLedgeTicks = 45;
  const int motion = m_XRenderDESC.iCurMotion;
  // Driving off an edge becomes a fall only once m_iBooster has passed 45 with m_bInAir set; until
  // then the motion is kept.
  if ((motion == kStand || motion == kDrive) && m_bInAir != 0 && m_iBooster > kLedgeTicks) {
    StartFall();
  }
  // A nonzero z step wins over y, and both win over the defaults. With 15 the rise gains 1.2 * 15
  // = 18 degrees a tick: 1, 19, 37 and so on up to 181, where it tips into the fall.
  const float step = m_vJumpStep.z != 0   ? m_vJumpStep.z
                     : m_vJumpStep.y != 0 ? m_vJumpStep.y
                     : m_bDoubleJump != 0 ? 22.0f
                                          : 15.0f;
  // The rise goes first because at its top it sets m_fJumpDown, and OnFall then takes over within
  // the same tick.
  if (m_fJumpUp != 0 && !OnRise(step)) return;
  if (m_fJumpDown != 0) OnFall(step);
  if (m_iMoveState != kMovesLaunched || !IsGroupPlayer()) return;
  if (m_fJumpDown != 0) m_iMoveState = kMovesFree;
  const bool follows = m_fJumpDown != 0 || m_fJumpUp > 90;
  if (follows && m_bControl != 0 && m_pXCamera != nullptr) m_pXCamera->m_vFollowAxis.y = 1;
}

// False: the jump is over for this frame.
bool CXVehicle::OnRise(float step) {
  constexpr float kPower = 10, kMaxPower = 45;
  SetEllapseRotate(0, nullptr);
  // OnMoveController starts a jump by setting the angle to 1, so a value near 1 marks the first
  // tick.
  const bool starts = CXTransform::IsEpsilonCompare(m_fJumpUp, 1) != 0;
  const int motion = m_XRenderDESC.iCurMotion;
  // Up is negative. The sine changes sign past 180 degrees, which makes the movement positive and
  // starts the fall below.
  m_vDelta.y = -SinDegrees(m_fJumpUp);
  if (m_vDelta.y > 0) {
    m_fJumpDown = 180;
  } else if (motion == kRise && m_iBooster != 0) {
    StartFall();
    return false;
  } else if (motion == kRise || !IsBusy(*this)) {
    if (starts) m_vSpeed.y = kPower;
    if (motion != kRise && m_bDoubleJump == 0) SetMotion(kRise);
  }
  // The speed builds up to 90 degrees and drops afterwards, never above kMaxPower.
  m_vSpeed.y += m_fJumpUp < 90 ? m_fJumpAccelUp : -m_fJumpAccelDown;
  m_vSpeed.y = std::min(m_vSpeed.y, kMaxPower);
  if (starts && m_XRenderDESC.iCurMotion == kRise) OnCreateID(kChildJumpDust);
  m_vDelta.y *= m_vSpeed.y;
  m_fJumpUp += 1.2f * step;
  return true;
}

void CXVehicle::OnFall(float step) {
  if (m_fJumpDown == 180) m_vSpeed.y = 0;
  m_fJumpUp = 0;
  if (m_XRenderDESC.iCurMotion != kFall && !IsBusy(*this) && m_bDoubleJump == 0) SetMotion(kFall);
  RunFall(step);
}

void CXVehicle::OnCollideLanding(CXObj* surface) {
  if (!IsCollideLanding(surface)) return;
  // Read before SetLanding, so the choice of motion rests on the fall as it was at contact.
  const bool falls = m_vDelta.y > std::numeric_limits<float>::epsilon();
  SetLanding();
  SetPlayWave(13);
  SetMotion(falls || m_bLandingMotion != 0 ? kLand : kStand);
  // A zero vector stands for "not landed yet", so later landings leave the first position alone.
  if (m_vLandingPos == PVRTVec3(0, 0, 0)) m_vLandingPos = m_vTransform;
}

// ---- Ends of motions

void CXVehicle::OnAnimationPlayer() { OnAnimationVehicle(); }

void CXVehicle::OnAnimationVehicle() {
  int& frame = m_XRenderDESC.iAniCurFrame;
  const int motion = m_XRenderDESC.iCurMotion;
  const bool ends = frame >= m_iFrameCount;
  const bool holds =
      motion == kRise || motion == kFall || motion == kLand || motion == kAppear || motion == kDead;
  // Held motions stay on their last frame until something changes them, the rest start over. The
  // max keeps an empty motion from giving frame -1.
  if (ends) frame = holds ? std::max(m_iFrameCount - 1, 0) : 0;
  switch (motion) {
    case kStand:
      OnResetParam();
      if (m_vDelta.x != 0 || m_vDelta.z != 0) SetMotion(kDrive);
      return;
    case kMove:
    case kDrive:
      if (m_vDelta.x == 0 && m_vDelta.z == 0) SetMotion(kStand);
      return;
    case kRise:
      SetPlayWave(35, 0);
      // FireInAir queues this attack during the rise. It starts past 120 degrees, and the exchange
      // clears it so that it starts once.
      if (m_iComboMotion != 0 && m_fJumpUp > 120) SetMotion(std::exchange(m_iComboMotion, 0));
      m_vAccel = {0, 0, 0};
      return;
    case kLand:
      if (m_bControl != 0) SetPlayWave(19, 0);
      OnResetParam();
      if (!ends || m_bLandingMotion != 0) return;
      SetMotion(kStand);
      m_vDelta.x = 0;
      if (m_fHP != 0) return;
      // A vehicle killed in the air gets its death motion here: OnMotionDead shows it only on the
      // ground, so the jump has to be cleared before the call.
      m_fJumpUp = m_fJumpDown = m_vDelta.y = 0;
      OnMotionDead(m_ppTarget[ID_TARGET_TARGET], 0);
      return;
    case 6:
    case 7:
    case 8:
    case 61:
    case 62:
    case 107:
    case 108:
      if (ends) EndAttack();
      return;
    case kAppear:
      if (!ends) return;
      SetMotion(kStand);
      m_fJumpDown = 180;
      return;
    case kGetOff:
      if (ends && !IsDeactive()) GetOff();
      return;
    case kDead:
      if (ends) OnSendMessage(kMessageRelease, this);
      return;
    default: return;
  }
}

// An attack from the air ends on the ground.
void CXVehicle::EndAttack() {
  // While the vehicle still moves vertically, the last attack frame is held and the attack goes
  // on.
  if (IsJumping() || m_vDelta.y != 0) {
    m_XRenderDESC.iAniCurFrame = std::max(m_iFrameCount - 1, 0);
    if (m_vDelta.y != 0) return;
  }
  if (m_iAttackAfterTick == 0) m_iAttackAfterTick = 1;
  if (m_iComboMotion != 0) {
    SetMotion(std::exchange(m_iComboMotion, 0));
    return;
  }
  SetMotion(kStand);
  m_fJumpDown = 180;
}

// The vehicle waits for its next rider; that of a special attack fades.
void CXVehicle::GetOff() {
  if (IsSpecialRunning()) {
    // Must be cleared, or the battle state would still report a special attack after the vehicle
    // has gone.
    GetBattleState()->m_bAttackSpecial = 0;
    if (CXFx* fx = CreateLike(*this, m_pXSprite, 23)) {
      fx->m_iDeleteTick = 10;
      fx->m_bHoldLastFrame = 1;
      fx->m_bDeleteAnimationEnd = 0;
      fx->SetDeleteAlpha(19);
    }
  } else {
    OnCreateID(kChildRider);
  }
  // Sent last, because the steps above still use this vehicle and its sprite.
  OnSendMessage(kMessageRelease, this);
}

void CXVehicle::OnMotionDead(CXObj* /*killer*/, int /*message*/) {
  SetPlayWave(m_iMoveState == kMovesLaunched ? 13 : 38);
  m_fHP = 0;
  // In the air only the HP drops to 0; the end of the landing motion calls this again.
  if (!IsJumping() && m_vDelta.y == 0) SetMotion(kDead);
}
