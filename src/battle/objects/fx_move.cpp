#include <algorithm>
#include <cmath>
#include <limits>

#include "app/surface.h"
#include "battle/objects/fx.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/units/follow_rule.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "render/sprite_sheet.h"

namespace {

constexpr float kKnockBackMax = 30;

bool IsMechanic(const CXObj& obj) { return obj.m_iType >= 578 && obj.m_iType <= 580; }

bool IsAttacking(const CXObj& obj) {
  return obj.m_XRenderDESC.iCurMotion >= 6 && obj.m_XRenderDESC.iCurMotion <= 8;
}

}  // namespace

void Toss(CXFx& piece, int index, int count, const XToss& toss) {
  piece.m_vDelta.x = toss.fFan * static_cast<float>(2 * index - count + 1) +
                     static_cast<float>(RandomBelow(6) - 3) + toss.fCarried;
  piece.m_fJumpUp = static_cast<float>(RandomBelow(10) + 2) * toss.fForce;
  piece.m_vJumpStep.y = static_cast<float>(RandomBelow(toss.iArcSpread) + toss.iArc) * toss.fForce;
  piece.m_vSpeed.y = static_cast<float>(RandomBelow(toss.iSpeedSpread) + toss.iSpeed) * toss.fForce;
  piece.m_bDamageEnable = 1;  // it lands
  piece.m_iDeleteTick = 0;
  piece.m_bHoldLastFrame = 1;
  piece.m_bDeleteAnimationEnd = 0;
  piece.m_bJumpCountEnable = 1;
  piece.m_iJumpCountMax = toss.iBounces;
  PVRTVec3& spin = piece.m_vRotateSpeed;
  float& axis = RandomBelow(100) < 30 ? spin.z : RandomBelow(100) < 50 ? spin.x : spin.y;
  axis = static_cast<float>(RandomBelow(50));
}

void CXFx::OnMove() {
  OnSlide();
  if (OnMoveTarget(); IsDeactive()) return;
  if (IsJumping()) m_vRotateSpeed = m_vRotateSpeedSaved;
  m_vRotate += m_vRotateSpeed;
  if (m_bMoveEnable && m_vDelta.x != 0) m_XRenderDESC.m_iFlip = m_vDelta.x < 0;
  OnCurve();
  OnKnockBack();
  AddMoveDelta();
  OnVector();
  if (CXPlayer* owner = m_ppTarget[ID_TARGET_LINK]) OnFollow(*owner);
}

// After its last bounce the effect slides to a stop.
void CXFx::OnSlide() {
  bool stop = false;
  if (m_vSlide.x != 0) {
    m_vSlide.x *= 0.8f;
    stop = m_vSlide.x <= 0.01f;
    m_vDelta.x = m_vSlide.x * GetRotateY() * (m_bMoveEnable ? 1.0f : -1.0f);
  } else {
    stop = m_bJumpCountEnable && !m_bJumpCountLeft;
  }
  if (!stop) return;
  m_vSlide.x = 0;
  m_iJumpCount = 0;
  m_vDelta = {0, 0, 0};
  if (m_bStampTick && m_iStampTick == 0) m_iStampTick = m_iCurTick;
}

void CXFx::OnKnockBack() {
  XMotionDamage& push = m_XMotionDamage;
  if (push.vDelta == PVRTVec3{0, 0, 0}) return;
  for (int axis = 0; axis < 2; ++axis) {
    float& speed = push.vDelta[axis];
    speed += push.vAccel[axis];
    if (std::fabs(speed) <= kKnockBackMax) continue;
    speed = std::copysign(kKnockBackMax, speed);
    push.vAccel[axis] = 0;
  }
  m_vDelta = push.vDelta;
}

void CXFx::OnFollow(CXPlayer& owner) {
  float direction = 1;
  if (m_vLinkAxis.x != 0) {
    if (m_vLinkFlip.x != 0) m_XRenderDESC.m_iFlip = owner.m_XRenderDESC.m_iFlip;
    if (!m_bLinkNoTurn) direction = GetRotateY();
  }
  const PVRTVec3& pos = owner.m_vTransform;
  if (m_vLinkAxis.z != 0) m_vTransform.z = pos.z + m_vLinkOffset.z;
  if (m_vLinkAxis.x != 0) m_vTransform.x = pos.x + m_vLinkOffset.x * direction;
  if (m_vLinkAxis.y != 0) m_vTransform.y = pos.y + m_vLinkOffset.y;

  if (m_iTargetDeltaTick != 0 && m_iCurTick > m_iTargetDeltaTick) {
    m_vDelta = m_vTargetDelta;
    m_iTargetDeltaTick = 0;
  }
  if (m_iTargetSlowTick != 0 && m_iCurTick > m_iTargetSlowTick) {
    m_vDelta = m_vTargetDelta * 0.1f;
    m_iTargetSlowTick = 0;
  }
  if (m_iType == 605) OnFollowShadow(owner);
  if (GetNameID() == objectName("Fx-ID_SPRITE_FX_PARTICLE12")) OnFollowShield(owner);
}

void CXFx::OnFollowShadow(CXPlayer& owner) {
  m_vTransform.y = m_vLinkOffset.y + kFloorLine;
  m_fShadowHeight = 0;
  if (owner.m_iGroup == kGroupBox) {
    SetShadowSize(owner);
    if (IsMechanic(owner) && IsAttacking(owner)) SetShadowPosFromTools({0, 0});
  } else if (owner.IsGroupPlayer()) {
    for (FollowAction action : GetFollowActions(kFollowShadow, owner)) {
      if (action == kFollowPlace) SetShadowPosFromTools({0, 0});
      if (action == kFollowPlaceAhead) SetShadowPosFromTools({86, 0});
      if (action == kFollowShow) m_bEnable = 1;
      if (action == kFollowHide) m_bEnable = 0;
    }
  } else if (owner.IsGroupShoot() && owner.m_XRenderDESC.iCurMotion == 2 &&
             (owner.GetNameID() == objectName("Shoot-ID_SPRITE_ZOMBIEBOMB") ||
              owner.GetNameID() == objectName("eShoot-ID_SPRITE_ZOMBIEBOMB"))) {
    m_bEnable = 0;
  }
}

// The shadow of a base takes the size of its ship once the ship's sheet is there.
void CXFx::SetShadowSize(const CXPlayer& base) {
  const bool isBase = IsSideBase(base.m_iType) && base.m_iType != 530;
  if (!isBase || m_iPartsSprite != 0 || !base.m_pXSprite) return;
  if (base.m_pXSprite->iIndex == 529) m_vScale = m_vScaleBase = {3, 3, 3};
  m_iPartsSprite = 1;
}

void CXFx::OnFollowShield(CXPlayer& owner) {
  for (FollowAction action : GetFollowActions(kFollowShield, owner)) {
    if (action == kFollowPlace) SetShieldPosFromTools({0, 0}, &owner);
    if (action == kFollowShow) m_bEnable = 1;
    if (action == kFollowHide) m_bEnable = 0;
  }
  CXPlayer* ridden = owner.m_ppTarget[ID_TARGET_BOX_VEHICLE];
  if (ridden && IsMechanic(*ridden) && IsAttacking(*ridden)) SetShieldPosFromTools({0, 0}, ridden);
}

void CXFx::SetShadowPosFromTools(const PVRTVec2& offset) {
  const CXPlayer* owner = m_ppTarget[ID_TARGET_LINK];
  SheetAnchor anchor;
  if (!owner || !GetSheetAnchor(*owner, anchor)) return;
  const PVRTVec2 move = anchor.vMove + offset;
  m_vTransform.x += move.x * GetLinkDirection() * anchor.fFlip * owner->m_vScale.x;
  m_fShadowHeight = move.y * owner->m_vScale.y;
  m_bEnable = anchor.bVisible;
}

void CXFx::SetShieldPosFromTools(const PVRTVec2& offset, CXPlayer* source) {
  SheetAnchor anchor;
  if (!source || !GetSheetAnchor(*source, anchor)) return;
  const PVRTVec2 move = anchor.vMove + offset;
  m_vTransform.x += move.x * GetLinkDirection() * anchor.fFlip * source->m_vScale.x;
  m_vTransform.y += move.y * source->m_vScale.y;
  const bool turned = anchor.fRotate != 0;
  m_XRenderDESC.m_bUsePivot = turned;
  m_XRenderDESC.m_vPivot = {0, turned ? source->m_vCollide.y / 2 : 0};
  m_vRotate.z = anchor.fRotate * anchor.fFlip;
  m_bEnable = anchor.bVisible;
}

float CXFx::GetLinkDirection() const {
  return m_vLinkAxis.x != 0 && !m_bLinkNoTurn ? GetRotateY() : 1.0f;
}

void CXFx::OnCollide() {
  if (m_vDelta.y < 0 || m_fJumpUp != 0) m_bPassPlatform = 0;
  if (!m_bDamageEnable) return;  // here the switch of the collision
  OnCollideTile();
  OnCollideBox();
}

// Leaves an effect of debris in the place of this one.
CXFx* CXFx::LeaveDebris(int motion) {
  CXFx* fx = CreateLike(*this, fx_particle16 + m_iFxVariant, motion);
  if (fx) fx->m_vTransform.z -= 0.15f;
  return fx;
}

void CXFx::OnCollideLanding(CXObj* surface) {
  if (!IsCollideLanding(surface)) return;
  const int ground = m_XCollideLanding.iKind;
  SetLanding();
  m_XMotionDamage = {};
  m_vRotateSpeed.z = 0;
  if (m_bJumpCountEnable) SetJumpCount();
  if (m_pXSprite && m_pXSprite->iID == fx_particle23 && CXSurface::IsRandom(100, 30))
    SetPlayWave(47);

  switch (GetNameID()) {
    case objectName("Fx-ID_CREATE_FX_PARTICLE16-04"):
      OnSendMessage(kMessageRelease, nullptr);
      LandPiece(surface, ground);
      break;
    case objectName("Fx-ID_BOX66"):
      if (CXSurface::IsRandom(100, 30)) SetPlayWave(21);
      if (m_iShake == 0) m_iShake = 1;
      break;
    case objectName("ID_CREATE_FX_PARTS01-HEAD"): LandHead(); break;
    case objectName("ID_TYPE_BOX_WEATHER-ID_FX_WEATHER01"):
      OnSendMessage(kMessageRelease, nullptr);
      break;
    case objectName("ID_CREATE_FX_PARTS01-ARMS"):
      if (m_iDeleteTick == 0) LieStill();
      break;
  }
}

void CXFx::LandPiece(const CXObj* surface, int ground) {
  const bool slope = ground >= 3 && ground <= 6;
  CXFx* fx = LeaveDebris(slope ? 6 : 4);
  if (!fx || !surface) return;
  fx->m_vTransform.y = surface->m_vTransform.y;
  if (!slope) return;
  fx->m_vTransform.y += surface->m_vCollide.y * 2 / 3;
  fx->m_XRenderDESC.m_iFlip = ground <= 4;
}

void CXFx::LandHead() {
  if (CXSurface::IsRandom(100, 30)) SetPlayWave(m_iJumpCount == 1 ? 21 : 16);
  if (m_iDeleteTick == 0) {
    LieStill();
    if (m_iPartsSprite != 0) m_bDeleteAlpha = 0;  // it turns into a body part
  } else if (m_iPartsSprite == 0 && m_XRenderDESC.m_iRenderMode != 0) {
    m_vRotateSpeed.z = 0;
    m_vRotate.z = 0;
    m_vSlide = {0, 0, 0};
    m_vDelta = {0, 0, 0};
  }
}

// A body part that has come down lies for a moment and fades.
void CXFx::LieStill() {
  m_iDeleteTick = m_iCurTick + 20;
  SetDeleteAlpha(19);
  m_vRotateSpeed.z = 0;
  m_vRotate.z = 0;
  m_bDeactive = 1;
}

void CXFx::OnCollideWall(CXObj* wall) {
  if (!IsCollideWall(wall)) return;
  if (GetNameID() == objectName("Fx-ID_CREATE_FX_PARTICLE16-04") && wall) {
    const PVRTVec3 d = m_vTransform - wall->m_vTransform;
    const bool right = std::atan2(d.y, d.x) > 0;
    OnSendMessage(kMessageRelease, nullptr);
    if (CXFx* fx = LeaveDebris(5)) {
      fx->m_vTransform.x = wall->m_vTransform.x + (right ? wall->m_vCollide.x : 0);
      fx->m_XRenderDESC.m_iFlip = !right;
    }
  } else if (GetNameID() == objectName("ID_TYPE_BOX_WEATHER-ID_FX_WEATHER01")) {
    OnSendMessage(kMessageRelease, nullptr);
  }
  if (m_bJumpCountEnable) m_vRotateSpeed = {0, 0, 0};
}

void CXFx::SetJumpCount() {
  if (std::fabs(m_vDelta.y) < std::numeric_limits<float>::epsilon()) m_vDelta.y = 0;
  if (!m_bJumpCountLeft) return;
  m_vRotateSpeed = {0, 0, 0};
  if (++m_iJumpCount > m_iJumpCountMax) {
    m_bJumpCountLeft = 0;
    m_iJumpCount = 0;
    m_vSlide.x = std::fabs(m_vJumpCountSpeed.x);
    m_vDelta = {0, 0, 0};
    return;
  }
  const float n = static_cast<float>(m_iJumpCount);
  const float strength = m_vJumpCountScale.y != 0 ? m_vJumpCountScale.y : 1;
  m_fJumpDirect = GetRotateY() * (m_bMoveEnable ? 1.0f : -1.0f);
  m_fJumpUp = 1;
  m_vJumpStep.y = 20 / strength * n;
  m_vSpeed.y = strength * 5 / n;
  m_vDelta.x = m_vSpeed.x * m_fJumpDirect / (0.5f * n + 0.5f);
  if (m_fWeight > 100) {
    m_vDelta.x /= m_fWeight / 100;
    if (std::fabs(m_vDelta.x) < 0.01f) m_vDelta.x = 0;
  }
  m_vJumpCountSpeed.x = std::fabs(m_vDelta.x);
  m_fAP *= 0.5f;
}
