// Motions and their filters. What happens at the end of a motion stands in motion_end.cpp.

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "battle/objects/render_camera.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/state_loader.h"
#include "render/sprite_sheet.h"

namespace {

// Units that carry something have blocks of six motions, one block for six kinds of objects.
constexpr int kCarryStand = 227;
constexpr int kCarryWalk = 229;
constexpr int kCarryRise = 230;
constexpr int kCarryFall = 231;
constexpr int kCarryJumpAttack = 232;

bool IsOneOf(int motion, std::initializer_list<int> motions) {
  return std::find(motions.begin(), motions.end(), motion) != motions.end();
}

// A hit makes the unit drop what it carries in these blocks.
bool DropsObject(const CXPlayer& unit) {
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (motion >= 227 && motion <= 238) return true;
  return motion >= 251 && motion <= 256 && unit.m_ppTarget[ID_TARGET_GRAP] == nullptr;
}

}  // namespace

void CXPlayer::SetMotion(int motion) {
  const bool unit = IsGroupPlayer();
  if (unit) {
    if (SetMotionObject(motion)) return;
    if (IsAttackSpecial(motion)) return;
    if (IsAttackJumpDownStopReAttack(motion)) return;
  }
  CXObj::SetMotion(motion);
  if (unit) {
    SetMotionDead(motion);
    OnCheckStateAgilitySpeedAttack(motion);
  }
  m_iMotionEndFrame = 0;
}

bool CXPlayer::SetMotionObject(int& motion) {
  if (m_XObjectState.iID < 0) return false;
  const int block = m_XObjectState.iID / 6 * 6;
  const bool jumpAttack = IsAnimationAttackObjectJump();
  if ((jumpAttack || IsAnimationObjectJump()) && IsOneOf(motion, {1, 5, 51})) {
    motion = kCarryStand + block;
  }
  if (IsAnimationObjectsStand(motion) || IsAnimationObjectsWalk(motion) ||
      IsAnimationAttackObjectJump(motion)) {
    return false;
  }
  if (IsAnimationJump(motion)) {
    const bool rises = motion == 3 || motion == 49;
    motion = block + (jumpAttack ? kCarryJumpAttack : rises ? kCarryRise : kCarryFall);
    m_vJumpStep.y = 14;
    return false;
  }
  if (motion == 138) return false;

  if (IsAnimationObjects()) {
    if (!IsAnimationDamage(motion)) return !IsAnimationObjects(motion);
    if (DropsObject(*this)) {
      XAttackDamage record;
      record.m_fAP = 0.2f * m_XObjectState.fHP;
      record.m_iParam = motion;
      OnCreateID(kChildCarriedObject, &record);
    }
    return false;
  }
  if (motion == 6 || motion == 365) motion = kCarryWalk + block;
  if ((motion == 2 || motion == 115) && !IsJumping() && m_vDelta.y == 0) {
    motion = kCarryStand + block;
  }
  return false;
}

// With a booster on, the first attack is the one from the air.
bool CXPlayer::IsAttackSpecial(int motion) {
  if (m_iBooster != 0 && motion == 6) {
    motion = 62;
  } else if (m_iBooster != 0 && motion == 365) {
    motion = 108;
  } else if (!IsAnimationAttackSpecial(motion)) {
    return false;
  }
  CXObj::SetMotion(motion);
  return true;
}

bool CXPlayer::IsAttackJumpDownStopReAttack(int motion) {
  return m_bJumpDownStop != 0 && IsAnimationAttackJump(motion) &&
         !IsOneOf(motion, {63, 64, 65, 110, 111});
}

// A dead unit does not go back to standing: it freezes and fades.
void CXPlayer::SetMotionDead(int& motion) {
  if (m_iCurTick == 0 || m_fHP != 0) return;
  const bool idle =
      motion == 1 || (motion >= 43 && motion <= 47) || IsAnimationObjectsStand(motion);
  if (!idle || m_iStampTick != 0) return;
  m_iStampTick = m_iCurTick;
  m_bAnimationEnable = 0;
}

void CXPlayer::OnCheckStateAgilitySpeedAttack(int motion) {
  if (m_fAG == 0 || !IsAnimationAttack(motion)) return;
  m_fFrameDelay = std::max(m_fFrameDelay - m_fAG * 0.01f, 1.0f);
}

// The sheet is shared: this holds for all units that use it.
void CXPlayer::SetAniFrameDelay() {
  if (m_pXState == nullptr || m_pXSprite == nullptr || m_pXSprite->pVxAni == nullptr) return;
  for (int i = 0; i < m_pXState->iAniFrameDelayMax; ++i) {
    const XAniFrameDelay& entry = *m_pXState->GetFrameDelay(i);
    const int animation = entry.iID - 1;
    if (entry.fDelay == 0 || animation < 0 || animation >= m_pXSprite->nSprCount) continue;
    m_pXSprite->pVxAni[animation].fDelay = entry.fDelay / 100;
  }
}

void CXPlayer::OnAnimation() {
  if (m_bDeadStop != 0) return;
  if (IsAnimationAttack()) m_iFrameStep = 1;
  CXObj::OnAnimation();
  OnCreateFxAnimationPlayer();
  OnAnimationPlayer();
}

void CXPlayer::OnResetParam() {
  if (IsGroupPlayer()) {
    m_bAnimation = 1;
    m_vRotate.z = 0;
    m_bTurnEnable = 1;
  }
  static_cast<XUnitMotionWords&>(*this) = {};
  m_bJumpDownCount = 1;
  m_iActionTimer[0] = 0;

  if (m_XMotionDamage.pDamageMotionObj == nullptr) {
    m_bTurnLock = 0;
    if (!IsAnimationDown() || m_fHP <= 0) m_XMotionDamage = {};
  }
  CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (target != nullptr && target->m_ppTarget[ID_TARGET_GRAP] == this) {
    target->m_ppTarget[ID_TARGET_GRAP] = nullptr;
  }
  if (CXPlayer* held = std::exchange(m_ppTarget[ID_TARGET_GRAP], nullptr)) {
    if (held->m_iTargetAnimation != 0) {
      held->ComeFree();
    }
    held->m_bAnimation = 1;
  }
  m_ppTarget[ID_TARGET_HITSHOOT] = nullptr;
  if (m_bControlHero != 0 && m_pXCamera != nullptr) m_pXCamera->ResetCamZoom();
  if (m_vDrawOffset != PVRTVec3(0, 0, 0)) m_vWallBounce.z = -1;
  OnCreateID(kChildSkillReset);
}

void CXPlayer::SetAnimationEndFrame() {
  m_bAttackContinuous = 0;
  m_bAttackDashMove = 0;
  m_bAttackExcept = m_bAttackMark = m_bAttackChance = 0;  // the next blow has a force of its own
}

// True once an attack has waited long enough in the air for the ground.
bool CXPlayer::IsAttackJumpDownCount() {
  if (m_bLandingReAttack != 0) {
    m_XRenderDESC.iAniCurFrame = 0;
    m_bLandingReAttack = 0;
  }
  if (m_bJumpDownCount == 0) return false;
  return ++m_iJumpDownCount >= 3;
}

void CXPlayer::SetAttackMoveDown() {
  if (m_vDelta.y == 0) {
    m_fJumpDown = 180;
  } else {
    m_fJumpDown = 270;
    m_vSpeed.y = 0;
  }
  if (!IsAnimationAttack()) return;
  m_bAttackMoveDown = 1;
  if (m_bFly != 0) m_fJumpUp = m_fJumpDown = 0;
}
