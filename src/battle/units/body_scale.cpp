/*
 * Changes a unit's size for a while: RunEnlarged makes it bigger, RunShrunk smaller. Both wait for
 * their state to become kChanging, step the scale while the unit blinks, hold it, and step back.
 * Time is measured as m_iCurTick minus a stored tick, so they have to be called regularly. State,
 * stamp and blink field are separate for the two, but both write m_vScale and m_vScaleBase.
 */
#include <algorithm>

#include "battle/random.h"
#include "battle/units/player.h"
#include "data/state_loader.h"

namespace {

enum ScaleState { kNone, kChanging, kHolding, kChangingBack };

constexpr int kEnlargeTicks = 60;
constexpr int kShrinkTicks = 15;
constexpr int kShrunkTicks = 210;

// The size without either change. It reads m_pXState without a check, so the unit must have one.
float GetOwnScale(const CXPlayer& unit) { return unit.m_pXState->fScale + unit.m_fAIScale; }

void SetScale(CXPlayer& unit, float scale) { unit.m_vScale = unit.m_vScaleBase = PVRTVec3(scale); }

// Each axis goes one step towards a scale and stops there.
void StepScale(CXPlayer& unit, float step, float target) {
  for (int axis = 0; axis < 3; ++axis) {
    float& scale = unit.m_vScale[axis];
    // Stopping at the target prevents overshoot: 0.98 with a step of 0.05 towards 1 gives 1, not
    // 1.03.
    scale = scale < target ? std::min(scale + step, target) : std::max(scale - step, target);
  }
}

void Blink(CXPlayer& unit) {
  unit.m_XRenderDESC.m_iRenderMode = unit.m_iCurTick % 2 != 0 ? 3 : 0;
  unit.m_XRenderDESC.m_fAlpha = 255;
}

void BlinkDuplicate(CXPlayer& unit) {
  // Uses a field of its own and leaves the render mode to Blink.
  unit.m_iDuplicateMotion02 = unit.m_iCurTick % 2 != 0 ? 3 : 0;
  unit.m_XRenderDESC.m_fAlpha = 255;
}

bool IsStanding(const CXPlayer& unit) {
  return unit.m_XRenderDESC.iCurMotion == 1 || unit.m_XRenderDESC.iCurMotion == 115;
}

}  // namespace

void CXPlayer::RunEnlarged() {
  if (m_iHulkState == kChanging && m_bMechanicMode == 0) {
    // A stamp of 0 means the change has not begun. The first pass sets it, and gives an AP rate of
    // 2 unless one is already set.
    if (m_iHulkTick == 0) {
      m_iHulkTick = m_iCurTick;
      if (m_fAPRate == 0) m_fAPRate = 2;
    }
    const float scale = GetOwnScale(*this) * m_fScaleMax;
    if (m_iCurTick - m_iHulkTick < kEnlargeTicks) {
      m_iInvincible = 1;
      Blink(*this);
      StepScale(*this, 0.005f * m_iCurTick, scale);
      m_vScaleBase = m_vScale;
      return;
    }
    m_iInvincible = 0;
    m_XRenderDESC.m_iRenderMode = 0;
    // Sets the exact size, even if the steps have not reached it on all axes.
    SetScale(*this, scale);
    m_iHulkState = kHolding;
    m_iHulkTick = m_iCurTick;
  } else if (m_iHulkState == kHolding) {
    // The time alone does not end it: the unit must also stand, so no other motion is interrupted.
    // Without HP the change back starts at once.
    const bool over = m_iCurTick - m_iHulkTick > m_iSuitsHulkModeID && IsStanding(*this);
    if (!over && m_fHP > 0) return;
    m_iSuitsHulkModeID = m_iHulkTick = m_iCurTick;
    m_iHulkState = kChangingBack;
  } else if (m_iHulkState == kChangingBack) {
    const int ticks = m_iCurTick - m_iHulkTick;
    if (ticks < kEnlargeTicks) {
      m_iInvincible = 1;
      if (m_fHP > 0) Blink(*this);
      // The step grows with time, 0.005 in tick 1 and 0.1 in tick 20, so the change starts gently.
      StepScale(*this, 0.005f * ticks, GetOwnScale(*this));
      return;
    }
    m_iInvincible = 0;
    if (m_fHP > 0) m_XRenderDESC.m_iRenderMode = 0;
    SetScale(*this, GetOwnScale(*this));
    m_iHulkState = m_iSuitsHulkModeID = m_iHulkTick = 0;
    ResetAPRate(m_iHulkState);
  }
}

void CXPlayer::RunShrunk() {
  // The start is not stamped here: m_iSmallerTick has to be set along with kChanging, or the steps
  // are skipped.
  const int ticks = m_iCurTick - m_iSmallerTick;
  if (m_iSmallerState == kChanging && m_bMechanicMode == 0) {
    // The random size is drawn once and kept; drawing it in each tick would move the target. With
    // an own scale of 1, fScaleRand 10 and a draw of 0, it is (1 - 0.1) * 0.5 = 0.45.
    if (m_fSmallerScale == 0) {
      const float spread = (RandomBelow(200) - 100) * m_pXState->fScaleRand * 0.0001f;
      m_fSmallerScale = (GetOwnScale(*this) + spread) * 0.5f;
    }
    if (ticks < kShrinkTicks) {
      BlinkDuplicate(*this);
      StepScale(*this, 0.01f * m_iCurTick, m_fSmallerScale);
      return;
    }
    m_iDuplicateMotion02 = 0;
    SetScale(*this, m_fSmallerScale);
    m_iSmallerState = kHolding;
    m_iSmallerTick = m_iCurTick;
  } else if (m_iSmallerState == kHolding) {
    m_iDuplicateMotion02 = 0;
    if ((ticks <= kShrunkTicks || !IsStanding(*this)) && m_fHP > 0) return;
    m_iSmallerTick = m_iCurTick;
    m_iSmallerState = kChangingBack;
  } else if (m_iSmallerState == kChangingBack) {
    if (ticks < kShrinkTicks) {
      // A unit without HP shrinks back without blinking.
      if (m_fHP > 0) BlinkDuplicate(*this);
      StepScale(*this, 0.01f * ticks, GetOwnScale(*this));
      return;
    }
    m_iDuplicateMotion02 = 0;
    SetScale(*this, GetOwnScale(*this));
    m_iSmallerState = m_iSmallerTick = 0;
    m_fSmallerScale = 0;
    ResetAPRate(m_iSmallerState);
  }
}
