#include <algorithm>
#include <cmath>
#include <limits>

#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "battle/units/unit_place.h"
#include "data/game_player.h"
#include "platform/log.h"

namespace {

constexpr int kSoundFall = 8;
constexpr int kMotionStand = 1;
constexpr int kMotionLand = 5;
constexpr int kMotionLandLong = 51;

// What happens to a unit that lands in a motion.
enum LandingKind {
  kLandPlain,       // every motion without a row
  kLandStand,       // stood or walked: only the fall ends
  kLandGetUpNext,   // lies down next and gets up
  kLandBounce,      // thrown by a hit: up again, into the row's motion
  kLandBounceMove,  // only while it still moves
  kLandThrown,      // pushed back as it bounces
  kLandBounceOnce,  // the first time; then it lies
  kLandLie,
  kLandLieHeld,  // on the last frame of the row's motion
  kLandKeep,     // nothing changes
  kLandCrash,
  kLandStrike,     // ends a jump attack with the row's motion
  kLandStrikeAlt,  // with another one while m_bLandingAlt is set
  kLandWait,       // the attack goes on
  kLandStruck,     // already ends a jump attack
  kLandFromAir,
  kLandJump,
  kLandGuardCrush,
};

struct LandingRow {
  int iFirst, iLast;  // motions
  LandingKind iKind;
  int iMotion = 0;
};

constexpr LandingRow kLandingRows[] = {
    {1, 2, kLandStand},
    {3, 4, kLandJump},
    {15, 17, kLandBounce, 32},
    {18, 18, kLandThrown, 19},
    {19, 19, kLandBounce, 32},
    {24, 24, kLandBounceOnce},
    {27, 27, kLandBounceOnce},
    {32, 34, kLandLie},
    {35, 35, kLandBounceOnce},
    {36, 36, kLandLie},
    {38, 38, kLandLie},
    {41, 41, kLandStand},
    {42, 42, kLandLie},
    {43, 44, kLandStand},
    {49, 50, kLandJump},
    {61, 61, kLandStrike, 64},
    {62, 62, kLandStrike, 65},
    {64, 65, kLandStruck},
    {94, 94, kLandBounceMove, 32},
    {96, 98, kLandBounce, 32},
    {99, 99, kLandLieHeld, 102},
    {101, 101, kLandLieHeld, 102},
    {104, 106, kLandLie},
    {107, 107, kLandStrike, 110},
    {108, 108, kLandStrikeAlt, 65},
    {110, 111, kLandStruck},
    {115, 115, kLandStand},
    {132, 132, kLandBounce, 32},
    {135, 135, kLandGuardCrush},
    {136, 136, kLandBounce, 32},
    {145, 148, kLandWait},
    {197, 197, kLandWait},
    {199, 199, kLandWait},
    {201, 201, kLandBounce, 32},
    {202, 205, kLandGetUpNext},
    {206, 206, kLandBounce, 42},
    {208, 208, kLandBounce, 32},
    {210, 210, kLandBounce, 32},
    {222, 222, kLandBounce, 32},
    {257, 258, kLandFromAir},
    {273, 274, kLandFromAir},
    {403, 410, kLandFromAir},
    {461, 461, kLandBounce, 32},
    {462, 463, kLandKeep},
    {465, 465, kLandCrash, 466},
    {466, 466, kLandBounce, 32},
};

const LandingRow& FindRow(int motion) {
  static constexpr LandingRow plain{0, 0, kLandPlain};
  for (const LandingRow& row : kLandingRows)
    if (motion >= row.iFirst && motion <= row.iLast) return row;
  return plain;
}

// Hitting the ground like this shakes the view of the steered hero.
bool ShakesCamera(int motion) {
  for (const int heavy : {38, 42, 51, 64, 65, 99, 101, 102, 110, 111, 203, 222})
    if (motion == heavy) return true;
  return false;
}

}  // namespace

// Ends the jump; shots, structures and items use it too.
void CXPlayer::SetLanding() {
  if (m_bAttackMoveDown && m_fJumpDown != 0) m_vDelta.y = m_fJumpDown = 0;
  m_bHitFlying = m_bInAir = m_bAttackMoveDown = 0;
  m_iBooster = 0;
  m_bMoveBlocked = 1;
  m_vJumpStep = {0, 0, 0};
  m_iActionTimer[1] = 0;
}

void CXPlayer::PlayFallSound() {
  if (m_bControlHero || CXSurface::IsRandom(100, 30)) SetPlayWave(kSoundFall, -1, 0, 1);
}

// Starts the movement of a hit anew. `limit` keeps the unit where it is.
void CXPlayer::StartMotionDamage(const PVRTVec3& delta, const PVRTVec3& accel, float ticks,
                                 bool limit) {
  m_XMotionDamage.vDelta = delta;
  m_XMotionDamage.vAccel = accel;
  m_XMotionDamage.vLimit = {0, 0, limit ? 1.0f : 0.0f};
  m_XMotionDamage.iTick = 1;
  if (!m_XMotionDamage.bKnockAway) m_XMotionDamage.iTickMax = static_cast<int>(GetWeightHit(ticks));
}

void CXPlayer::StartHop(float step, float speed) {
  m_fJumpDown = 0;
  m_fJumpUp = 1;
  m_vJumpStep.y = GetWeightJump(step);
  m_vSpeed.y = GetWeight(speed);
}

// What a bounce leaves of the push: a fifth, but not less than 2.
float CXPlayer::GetBouncePush() const {
  const float push = m_XMotionDamage.vDelta.x * 0.2f;
  if (push == 0) return 0;
  return GetWeight(std::copysign(std::max(std::abs(push), 2.0f), push));
}

void CXPlayer::BounceFromLanding() {
  m_bDoubleJump = 0;
  m_iAttackID = 0;
  m_vDelta = {0, 0, 0};
  StartMotionDamage({GetBouncePush(), 0, 0}, {0, 0, 0}, 20, false);
  StartHop(50, 10);
}

void CXPlayer::BounceFromWall(float push, float accel) {
  m_XMotionDamage.Start({push, 0, 0}, {accel, 0, 0}, {0, 0, 0}, static_cast<int>(GetWeightHit(30)));
}

void CXPlayer::LieDown() {
  OnResetParam();
  StartMotionDamage({0, 0, 0}, {0, 0, 0}, 20, true);
  m_fJumpDown = 0;
}

// The unit reached the floor (null) or the top of a structure.
void CXPlayer::OnCollideLanding(CXObj* surface) {
  SetLanding();
  if (m_vLandingPos == PVRTVec3{0, 0, 0}) m_vLandingPos = m_vTransform;
  m_vWallBounce = {0, 0, 0};
  m_fWallBounce = 0;
  if (m_bJumpCount) {
    SetJumpCount();
    return;
  }
  if (ReactToLanding(surface)) FinishLanding();
}

// Answers whether the landing goes on to what all landings end with.
bool CXPlayer::ReactToLanding(CXObj* surface) {
  const int motion = m_XRenderDESC.iCurMotion;
  const LandingRow& row = FindRow(motion);
  const bool atRest = std::abs(m_vDelta.y) < std::numeric_limits<float>::epsilon();
  switch (row.iKind) {
    case kLandStand: m_fJumpDown = 0; return false;
    case kLandGetUpNext: m_bGetUpAfterLanding = 1; return true;
    case kLandBounceMove:
      if (atRest) return true;
      [[fallthrough]];
    case kLandBounce:
      PlayFallSound();
      BounceFromLanding();
      SetMotion(row.iMotion);
      return true;
    case kLandThrown: {
      PlayFallSound();
      const bool devil = GetDevilNumber(m_iType) >= 0;  // too heavy to be pushed back
      if (!devil) m_XMotionDamage.vDelta.x = -35 * GetRotateY();
      BounceFromLanding();
      SetMotion(devil ? 32 : row.iMotion);
      return true;
    }
    case kLandBounceOnce:
      PlayFallSound();
      if (m_bBounced) {
        LieDown();
      } else {
        BounceFromLanding();
        m_bBounced = 1;
      }
      return true;
    case kLandLie:
      PlayFallSound();
      LieDown();
      return true;
    case kLandLieHeld:
      PlayFallSound();
      SetMotion(row.iMotion);
      m_XRenderDESC.iAniCurFrame = std::max(m_iFrameCount - 1, 0);
      LieDown();
      return true;
    case kLandKeep: return true;
    case kLandCrash:
      m_bTurnLock = 1;
      StartHop(20, 15);
      StartMotionDamage({-20 * GetRotateY(), 0, 0}, m_XMotionDamage.vAccel, 20, true);
      SetMotion(row.iMotion);
      OnCreateID(kChildBurst);
      PlayFallSound();
      return true;
    case kLandStrike:
    case kLandStrikeAlt:
      SetMotion(row.iKind == kLandStrikeAlt && m_bLandingAlt ? 111 : row.iMotion);
      m_XMotionDamage = {};
      return false;
    case kLandWait: return false;
    case kLandStruck: m_XMotionDamage = {}; return true;
    case kLandFromAir: SetMotion(kMotionLandLong); return true;
    case kLandJump: LandFromJump(surface, atRest); return true;
    case kLandGuardCrush: SetMotion(kMotionStand); return true;
    case kLandPlain: LandPlainly(atRest); return true;
  }
  return true;
}

void CXPlayer::LandFromJump(CXObj* surface, bool atRest) {
  const int motion = m_XRenderDESC.iCurMotion;
  const CXBox* box = surface ? surface->AsBox() : nullptr;
  if (atRest && m_bLandingMotion)
    SetMotion(box && box->m_iBoxType == ID_TYPE_BOX_CRUMBLE ? kMotionStand : kMotionLand);
  else
    SetMotion(motion == 49 || motion == 50 ? kMotionLandLong : kMotionLand);
}

void CXPlayer::LandPlainly(bool atRest) {
  const int motion = m_XRenderDESC.iCurMotion;
  if (IsAnimationGuardAir() || IsAnimationAttack() || IsAnimationRiding()) return;
  if (IsAnimationGuard()) m_XMotionDamage = {};
  if (motion == 37 && atRest) return;
  PlayFallSound();
  SetMotion(atRest && !m_bLandingMotion ? kMotionStand : kMotionLand);
  m_fJumpDown = 0;
}

// What every landing ends with: attacks end or go on, the ground shakes.
void CXPlayer::FinishLanding() {
  bool finished = false;
  if (IsAnimationAttack() && !IsAnimationAttackJump()) {
    const bool again = m_bLandingReAttack && m_iComboMotion != 0;
    m_bLandingReAttack = 0;
    if (again) {
      const int motion = m_iComboMotion;
      m_iComboMotion = 0;
      SetMotion(motion);
      return;
    }
    m_XMotionDamage = {};
    finished = !IsAnimationAttackBase() && !IsAnimationAttackAir() &&
               m_XRenderDESC.iAniCurFrame >= m_iFrameCount - 1;
  }
  if (finished || IsAnimationGuardAir()) {
    SetMotion(IsAnimationAttackBase() ? kMotionLand : kMotionLandLong);
    m_XMotionDamage = {};
  }
  CXRenderCamera* camera = m_iTypeTutorial ? m_pXCamera : GetCamera();
  if (m_bControl && m_bControlHero && camera && ShakesCamera(m_XRenderDESC.iCurMotion))
    camera->SetCamShake(10, {30, 15, 0});
}

bool CXPlayer::IsCollideLanding(CXObj*) { return true; }

// True unless the object's upper left side is met; the angle from it to the unit is in degrees.
bool CXPlayer::IsCollideWall(CXObj* obj, float* angle) {
  const PVRTVec3 way = m_vTransform - obj->m_vTransform;
  const float degrees = std::atan2(way.y, way.x) * 57.29578f;
  if (angle) *angle = degrees;
  return degrees >= -20;
}

void CXPlayer::SetTargetAPSave(CXPlayer* attacker) {
  if (!attacker) return;
  if (!attacker->IsGroupPlayer()) {
    m_fSavedAP = attacker->m_fAP;
  } else if (attacker->m_pXState) {
    m_fSavedAP = CXGameUIPlayer::GetAbilitiesAP(attacker, -1);
    if (m_fSavedAP == 0) m_fSavedAP = CXGameUIPlayer::GetAbilitiesAP(attacker, 6);
  }
}

// The unit ran, or was thrown, into the side of a structure.
void CXPlayer::OnCollideWall(CXObj* wall) {
  float angle = 0;
  if (!IsCollideWall(wall, &angle) || !m_bJumpEnable) return;
  m_bWallHit = 1;
  ResetSpeedReduce();
  m_vWallBounce = {0, 0, 0};
  m_fWallBounce = 0;
  if (!IsGroupPlayer()) return;

  CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  const bool holds = target && target->m_ppTarget[ID_TARGET_GRAP] == this && IsAnimationGrap() &&
                     !IsAnimationHitObject();
  if (holds) {
    ComeFree();
    target->m_ppTarget[ID_TARGET_GRAP] = nullptr;
    platform::log("OnCollideWall, m_ppTarget[ID_TARGET_GRAP]");
  } else if (m_XRenderDESC.iCurMotion == 132 && angle <= 0) {
    SetMotion(38);
    m_vDelta = {0, 0, 0};
    BounceFromWall(GetBouncePush(), 0);
    StartHop(50, 10);
    SetTargetAPSave(target);
    OnSendMessage(kMessageField, target);
  } else if (m_iWallMotion != 0) {
    SetMotion(m_iWallMotion);
    const float back = -GetRotateY();
    BounceFromWall(GetWeight(1) * back, GetWeight(2) * back);
    StartHop(20, 1);
    m_bTurnLock = 1;
    m_iWallMotion = 0;
    m_bHitFlying = 0;
  }
}
