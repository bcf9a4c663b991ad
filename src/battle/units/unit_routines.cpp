#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "battle/units/player.h"
#include "data/state_loader.h"

// A light unit is thrown faster, a heavy one takes larger steps in its jump.
float CXPlayer::GetWeight(float value) const { return value != 0 ? value * 90 / m_fWeight : 0; }

float CXPlayer::GetWeightJump(float value) const {
  return value != 0 ? value * m_fWeight / 110 : 0;
}

float CXPlayer::GetWeightHit(float value) {
  if (value == 0) return 0;
  const float weighted = value * 100 / m_fWeight;
  if (!m_pXState || m_bStun || IsJumping() || m_pXState->fHitMaxRate == 0) return weighted;
  if (!CXSurface::IsRandom(100, m_pXState->fHitGetBack)) return weighted;
  return std::max(weighted * m_pXState->fHitMaxRate, 1.0f);
}

void CXPlayer::ResetDamagedParams() {
  m_fJumpUp = m_fJumpDown = 0;
  m_vJumpStep.y = m_vSpeed.y = 0;
}

void CXPlayer::SetTargetAnimation(int motion) {
  m_iTargetAnimation = motion;
  m_bAnimation = motion == 0;
  if (motion == 0) return;
  if (IsAnimationDamage()) {
    m_XMotionDamage.iTick = 1;
    m_XMotionDamage.iTickMax = 60;
  }
  m_fJumpUp = m_fJumpDown = 0;
}

void CXPlayer::SetRotateDelta() {
  if (!m_bRotateDelta) return;
  m_vRotate.z = std::atan2(m_vDelta.y, m_vDelta.x * GetRotateY()) * 57.29578f;
}
