/*
 * Turns the pad's buttons, or the vehicle's own decisions, into movement, jumps and attacks.
 * OnMoveControl reads touches into the shared pad, lets OnMoveControlAuto settle who drives, then
 * acts on the buttons; OnMoveAIVehicle works only while m_bControl is 0. Starting a weapon's
 * motion empties its charge, which ChargeWeapons refills. Attacks begun by the base class are
 * noticed by comparing the motion before and after, so they cost charge as well.
 */
#include <algorithm>
#include <cmath>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/vehicle.h"
#include "battle/units/move_states.h"
#include "data/game_params.h"
#include "data/state_global.h"
#include "data/state_loader.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/script.h"

namespace {

// Buttons of the pad
enum { kLeft = 0, kRight = 1, kWeapon1 = 2, kWeapon2 = 3, kJump = 4, kGetOff = 11, kMenu = 13 };

bool IsGroundMotion(int motion) {
  return motion == 1 || motion == 43 || motion == 44 || motion == 115;
}
bool IsDriving(int motion) { return motion == 2 || IsGroundMotion(motion); }

bool IsAirMotion(int motion) {
  // From 230 on, motions come in blocks of six, and the first two of each count: 230, 231, 236,
  // 237, up to 254 and 255.
  return motion == 3 || motion == 4 || motion == 49 || motion == 50 ||
         (motion >= 230 && motion <= 255 && (motion - 230) % 6 <= 1);
}

bool IsPlayerHeld() {
  const CXGameUIScript* script = GetGameUIScript();
  return script != nullptr && script->m_XEnemyRegenState.bPlayerStop != 0;
}

// The two directions lie side by side, the others are circles; one also jumps above its button.
bool IsHit(CXMouse& mouse, const XJoyStick& layout, int button, XTouchControl& touch) {
  // Both directions share entry 0, whose z is the width of one of them. With x 10 and width 100,
  // left starts at 10 and right at 110.
  const PVRTVec4& area = layout.vArea[button <= kRight ? 0 : button];
  const PVRTVec2 pos{area.x, area.y};
  if (button <= kRight) {
    const PVRTVec2 place = pos + PVRTVec2(area.z * static_cast<float>(button), 0);
    // Directions also accept moving touches, so a finger can slide from one to the other; the
    // round buttons need a new touch.
    return mouse.IsTouched(ID_TOUCH_BEGAN, place, {area.z, area.w}, &touch) == 1 ||
           mouse.IsTouched(ID_TOUCH_MOVED, place, {area.z, area.w}, &touch) == 1;
  }
  const float radius = area.z;
  if (mouse.IsTouchedEx(ID_TOUCH_BEGAN, pos, radius, &touch) == 1) return true;
  // The extra square sits right on top of the circle: with radius 40 it spans 120 to 40 above the
  // centre.
  return button == kJump && mouse.IsTouched(ID_TOUCH_BEGAN, pos - PVRTVec2(radius, 3 * radius),
                                            PVRTVec2(2 * radius), &touch) == 1;
}

void LetGo(CXButton& button) {
  button.m_iPress = 0;
  button.m_vPressPos = {0, 0};
}

void ReadPad(CXGameUIJoyPad& pad, CXMouse& mouse, const XJoyStick& layout) {
  for (int i = 0; i <= kJump; ++i) {
    CXButton& button = pad.m_pXButton[i];
    XTouchControl touch;
    // A free button looks for a touch. A pressed one follows its own finger by number, wherever it
    // moves, and is let go when that finger is gone.
    if (button.m_iPress == 0) {
      if (!IsHit(mouse, layout, i, touch)) continue;
      // m_iPress lasts as long as the finger does, while m_iTouch is set here only at the start of
      // a press.
      button.m_iPress = button.m_iTouch = 1;
      button.m_vPressPos = touch.m_vPos;
      button.m_iFinger = touch.m_iFinger;
      // kRight - i is the opposite direction, so pressing one releases the other.
      if (i <= kRight) LetGo(pad.m_pXButton[kRight - i]);
    } else if (const PVRTVec2* finger = mouse.FindFinger(button.m_iFinger)) {
      button.m_vPressPos = *finger;
    } else {
      button.m_iRelease = 1;
      LetGo(button);
    }
  }
}

bool IsPadHeld(const CXGameUIJoyPad& pad) {
  for (int i = 0; i < CXGameUIJoyPad::kButtons; ++i) {
    // Getting off and the menu do not count, so pressing them does not end automatic driving.
    if (i != kGetOff && i != kMenu && pad.m_pXButton[i].m_iPress != 0) return true;
  }
  return false;
}

// Motions 6 and 61 belong to the first weapon, 7 and 107 to the second; -1: none.
int GetWeapon(int motion) {
  return motion == 6 || motion == 61 ? 0 : motion == 7 || motion == 107 ? 1 : -1;
}

}  // namespace

bool CXVehicle::IsWeaponFull(int motion) const {
  const int weapon = GetWeapon(motion);
  // A motion that belongs to neither weapon counts as full, so charge never blocks it.
  return weapon < 0 || m_XVehicleAttackCoolTime[weapon].iCoolTime >=
                           m_XVehicleAttackCoolTime[weapon].iCoolTimeMax;
}

void CXVehicle::SetWeaponMotion(int motion) {
  SetMotion(motion);
  const int weapon = GetWeapon(motion);
  if (weapon >= 0) m_XVehicleAttackCoolTime[weapon].iCoolTime = 0;
}

// ---- The player drives

void CXVehicle::OnMoveControl() {
  CXGameUIJoyPad* pad = GetGameUIJoyPad();
  const CXStateGlobalLoader* settings = GetStateGlobal();
  CXMouse* mouse = GetMouse();
  if (pad == nullptr || IsPlayerHeld() || (m_bControl == 0 && m_bControlHero == 0) ||
      m_bHold != 0) {
    return;
  }
  // Touches are read before control is settled, so a new press can take over from automatic
  // driving and take effect in the same tick.
  if (mouse != nullptr && settings != nullptr) ReadPad(*pad, *mouse, *settings->m_pXJoyStick);
  OnMoveControlAuto();
  OnMoveController();
}

void CXVehicle::OnMoveControlAuto() {
  XBattleState* scene = GetBattleState();
  const CXGameUIJoyPad* pad = GetGameUIJoyPad();
  if (m_bControlHero == 0 || pad == nullptr) return;
  m_bControl = 1;
  if (scene == nullptr || scene->m_iControlAuto == 0) return;
  // Under automatic control the vehicle drives itself until a pad button is held; that press
  // returns control to the player and switches the automatic mode off.
  m_bControl = 0;
  if (!IsPadHeld(*pad)) return;
  m_bControl = 1;
  m_iMoveState = kMovesFree;
  scene->SetControlAuto(0);
}

void CXVehicle::FireOnGround(int button, int motion) {
  const bool onGround = m_vDelta.y == 0 && !IsJumping();
  // A fresh press is needed here, whereas FireInAir accepts a held button. The pad is not tested
  // because OnMoveController has done so.
  if (GetGameUIJoyPad()->m_pXButton[button].m_iTouch != 0 &&
      IsGroundMotion(m_XRenderDESC.iCurMotion) && onGround && IsWeaponFull(motion)) {
    SetWeaponMotion(motion);
  }
}

// While the vehicle rises, the attack waits for the top of the jump.
void CXVehicle::FireInAir(int button, int motion) {
  if (GetGameUIJoyPad()->m_pXButton[button].m_iPress == 0 || !IsWeaponFull(motion)) return;
  if (m_XRenderDESC.iCurMotion == 3) {
    m_iComboMotion = motion;
    // Spent when queued, not when fired, so a held button cannot queue the attack again. The index
    // is valid because callers pass only 61 and 107.
    m_XVehicleAttackCoolTime[GetWeapon(motion)].iCoolTime = 0;
  } else if (m_XRenderDESC.iCurMotion == 4 && m_fJumpDown < 300) {
    SetWeaponMotion(motion);
  }
}

void CXVehicle::OnMoveController() {
  CXGameUIJoyPad* pad = GetGameUIJoyPad();
  if (pad == nullptr || m_bHold != 0) return;
  const CXButton* buttons = pad->m_pXButton.get();
  // A reference, so the tests below see a motion that FireOnGround has just set. Once attack 6 or
  // 7 starts, the vehicle can no longer get off, jump or drive in this tick.
  const int& motion = m_XRenderDESC.iCurMotion;
  const bool onGround = m_vDelta.y == 0 && !IsJumping();
  FireOnGround(kWeapon1, 6);
  FireOnGround(kWeapon2, 7);
  const XBattleState* scene = GetBattleState();
  // A special ride cannot be left by button; OnMove ends it by its tick count.
  if (buttons[kGetOff].m_iTouch != 0 && IsGroundMotion(motion) && scene != nullptr &&
      scene->m_bAttackSpecial == 0) {
    SetMotion(38);
  }
  FireInAir(kWeapon1, 61);
  FireInAir(kWeapon2, 107);

  if (buttons[kJump].m_iTouch != 0 && m_fJumpDown == 0) {
    if ((motion == 5 || IsGroundMotion(motion)) && m_iBooster == 0 && onGround) {
      m_vSpeed.y = 0;
      // The value 1 starts the rise and is what OnRise recognises as its first tick.
      m_fJumpUp = 1;
    }
    if (m_fJumpDirect == 0) m_fJumpDirect = static_cast<float>(GetDeltaX());
  }
  // Left gives -1, right 1, and neither or both 0.
  const int way = buttons[kRight].m_iPress - buttons[kLeft].m_iPress;
  if (IsGroundMotion(motion)) {
    pad->m_XButtonCombo[3].m_iTick = pad->m_XButtonCombo[4].m_iTick = 0;
    if (onGround && way != 0) m_vDelta.x = m_vSpeed.x * static_cast<float>(way);
  }
  // In the air the pad changes only the direction of the jump, not the movement itself.
  if (IsAirMotion(motion) && way != 0) m_fJumpDirect = static_cast<float>(way);
}

// ---- The vehicle drives itself

void CXVehicle::DriveByOrder() {
  const int kind = m_XMoveState.iKind;  // 0 forward, 1 back, 2 stop
  // m_pXState is used without a test here; OnMoveAIVehicle has already returned if it is null.
  float speed = m_XRenderDESC.iCurMotion == 2 ? m_fMoveSpeed : m_pXState->fSpeed;
  if (kind == 2) {
    speed = 0;
  } else {
    m_bMoveEnable = kind == 0;
    m_iFrameStep = kind == 0 ? 1 : -1;
    // Backing up runs at half speed: 10 becomes -5.
    if (kind == 1) speed *= -0.5f;
  }
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (m_XRenderDESC.iCurMotion == 115 && m_fMoveSpeed != 0 && target != nullptr &&
      (target->m_vTransform.x - m_vTransform.x) * GetRotateY() > m_pXState->fRunDist) {
    SetMotion(2);
  }
  m_vDelta.x = speed * m_XMoveState.vFactor.x;
  if (m_pXState->fHeight != 0) m_vDelta.y = speed * m_XMoveState.vFactor.y * 0.7f;
}

void CXVehicle::OnMoveAIVehicle() {
  if (m_bControl != 0 || m_bHold != 0 || m_bDeadStop != 0 || m_pXState == nullptr ||
      IsAnimationAttack() || IsAnimationRiding() || IsPlayerHeld()) {
    return;
  }
  const CXPlayer* view = GetFollowed();
  if (m_pXObjManager != nullptr &&
      m_pXObjManager->IsClipping(this, view, m_pXObjManager->m_vClip[1], false)) {
    return;
  }
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  const bool drives = IsDriving(m_XRenderDESC.iCurMotion);
  if (drives && target == nullptr) m_XMoveState = {};
  // A new order is rolled only when the last one has run out, and in the air only for a state with
  // a nonzero fHeight.
  if (drives && target != nullptr && m_XMoveState.iCount == 0 &&
      (!IsJumping() || m_pXState->fHeight != 0)) {
    RollMove(*target, target->GetRotateY());
  }
  // Past 120 degrees of the rise, a chosen air attack may start if the random test allows it.
  if (m_XRenderDESC.iCurMotion == 3 && (m_iAttackID == 61 || m_iAttackID == 107) &&
      m_fJumpUp >= 120 && m_bDoubleJump == 0 && CXSurface::IsRandom(100, GetJumpChance())) {
    SetWeaponMotion(m_iAttackID);
  }
  if (drives) DriveByOrder();
  if (m_iMoveState != kMovesHeld && target != nullptr) ClimbOrDrop(*target);

  const XBattleState* scene = GetBattleState();
  // Comes after DriveByOrder on purpose, as it replaces that speed: with no target the vehicle
  // drives on at m_vSpeed.x, or the other way when the battle is mirrored.
  if (drives && target == nullptr && !IsJumping() && m_vDelta.y == 0 &&
      CXGameUIParams::GetInstPtr()->m_iBattle == 0) {
    m_vDelta.x = scene != nullptr && scene->m_bMirrored != 0 ? -m_vSpeed.x : m_vSpeed.x;
  }
}

void CXVehicle::OnAttack() {
  // Under the player's control the pad starts the attacks instead.
  if (m_bControl != 0) return;
  const int before = m_XRenderDESC.iCurMotion;
  CXPlayer::OnAttack();
  if (m_iAttackReadyTick != 0) m_vDelta = {0, 0, 0};
  const int weapon = GetWeapon(m_XRenderDESC.iCurMotion);
  if (m_XRenderDESC.iCurMotion != before && weapon >= 0) {
    m_XVehicleAttackCoolTime[weapon].iCoolTime = 0;
  }
}

bool CXVehicle::IsAttackEnable(int index, int& found) {
  const XStateAttack* attack = m_pXState != nullptr ? m_pXState->GetAttack(index) : nullptr;
  const float percent = GetHPPercent();
  const bool used =
      index < static_cast<int>(m_pXAttackAction.size()) && m_pXAttackAction[index].iTick != 0;
  // An attack of level 3 is open from level 2. The lower HP bound is excluded and the upper
  // included, so bands of 0 to 50 and 50 to 100 do not overlap: exactly 50 belongs to the first.
  if (attack != nullptr && m_fLV >= static_cast<float>(attack->iLV - 1) &&
      percent > attack->fMinHP && percent <= attack->fMaxHP && !used &&
      IsWeaponFull(attack->iMotion - 1)) {
    return true;
  }
  // Failure clears the caller's choice and the stored attack; success leaves both as they were.
  found = m_iAttackID = 0;
  return false;
}
