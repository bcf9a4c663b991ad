/*
 * Collects small, independent parts of a unit's behaviour: the hops of a bounce series, questions
 * about its target and attack frame, the choice of a follow-up attack and the place of the HP bar.
 * They do not call one another. What they share is the state of the unit, mainly its current
 * motion and frame, its facing and its target.
 */
#include <cmath>
#include <limits>

#include "app/surface.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/state_loader.h"
#include "render/sprite_sheet.h"

// Another hop of a bounce series, each in bigger steps and lower than the one before.
void CXPlayer::SetJumpCount() {
  // Turns rounding remains into an exact 0, so that comparisons with 0 work.
  if (std::abs(m_vDelta.y) < std::numeric_limits<float>::epsilon()) m_vDelta.y = 0;
  if (!m_bUnitJumpCountLeft) return;
  // Counted before the test: with a maximum of 2 there are two hops, and the third call ends the
  // series. The slide has to be taken from the speed before that is cleared.
  if (++m_iUnitJumpCount > m_iUnitJumpCountMax) {
    m_bUnitJumpCountLeft = m_bJumpCount = 0;
    m_iUnitJumpCount = 0;
    m_vJumpCountSlide.x = std::abs(m_vJumpCountSpeed.x);
    m_vDelta = m_vJumpCountSpeed = {0, 0, 0};
    return;
  }
  const int motion = m_XRenderDESC.iCurMotion;
  const bool thrown = IsGroupPlayer() && motion >= 28 && motion <= 30;
  const auto count = static_cast<float>(m_iUnitJumpCount);
  m_fJumpDirect = m_bMoveEnable ? -GetRotateY() : GetRotateY();
  m_fJumpUp = 1;
  // Count 1 gives a step of 20 and a speed of 2.5, count 2 gives 40 and 1.25. A thrown unit gets
  // 55 and 5, then 110 and 2.5.
  m_vJumpStep.y = (thrown ? 55.0f : 20.0f) * count;
  m_vSpeed.y = (thrown ? 5.0f : 2.5f) / count;
  m_vDelta.x = 5 * m_fJumpDirect;
  m_vJumpCountSpeed.x = std::abs(m_vDelta.x);
}

void CXPlayer::SetAttackMaxDistForScale(float& dist) { dist *= 1 + m_fAIScale; }

bool CXPlayer::GetAttackContinueFrameEnd() {
  // True means there is nothing to go on attacking: no target, or a battleship box.
  CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (!target) return true;
  const CXBox* box = target->AsBox();
  return target->m_iGroup == kGroupBox && box && box->m_iBoxType == ID_TYPE_BOX_BATTLESHIP;
}

// Asked before the frame's rectangles are filled, so it looks at the sheet.
bool CXPlayer::IsAttackCollideRect() const {
  const VXSPRITEFRAME* frame = GetCurFrame();
  if (frame == nullptr || m_bAttackRect == 0) return false;
  // One of the two boxes is enough, but it needs both a width and a height.
  return (frame->iBox0Right != frame->iBox0Left && frame->iBox0Bottom != frame->iBox0Top) ||
         (frame->iBox1Right != frame->iBox1Left && frame->iBox1Bottom != frame->iBox1Top);
}

// In the first tick of an attack a boss may decide to add another one.
void CXPlayer::SetAttackComboRate(int motion) {
  if (m_bControl || m_iMoveState != kMovesAsLastBoss || !m_pXState) return;
  // A negative motion stands for the one after the current motion.
  if (motion < 0) motion = m_XRenderDESC.iCurMotion + 1;
  if (m_XRenderDESC.iAniCurFrame != 0 || m_iFrameTick != 0) return;
  const int index = GetAttackID(motion);
  const XStateAttack& attack = *m_pXState->GetAttack(index);
  if (m_fLV < static_cast<float>(attack.iLV) || !IsAnimationAttackSkillUse(index)) return;
  // No follow-up against a target behind the unit: facing 1, unit at 200 and target at 100 give
  // -100. Without a target this test is skipped.
  if (const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET])
    if ((target->m_vTransform.x - m_vTransform.x) * GetRotateY() < 0) return;
  // Only notes the motion; nothing is started here.
  if (CXSurface::IsRandom(100, GetAttackChance(attack))) m_iComboMotion = motion;
}

// Moves the HP bar with the figure in the sheet.
void CXPlayer::SetHPBarPosFromTools(PVRTVec3& pos, int& show) {
  const VXSPRITEFRAME* frame = GetCurFrame();
  const VXSPRITEFRAME* first =
      m_pXSprite ? m_pXSprite->GetFrame(m_XRenderDESC.iCurMotion, 0) : nullptr;
  // Without a frame, position and show keep the caller's values.
  if (!frame || !first) return;
  const float side = GetRotateY() * (frame->iFlip != 0 ? -1.0f : 1.0f);
  // Measured against the first frame of the motion, so the bar starts without an offset and then
  // follows the figure.
  pos.x += static_cast<float>(frame->iShiftX - first->iShiftX) * side * m_vScale.x;
  pos.y += static_cast<float>(frame->iShiftY - first->iShiftY) * m_vScale.y;
  show = frame->nModuleCount > 4;
}
