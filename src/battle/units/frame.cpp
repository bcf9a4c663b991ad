#include "battle/units/player.h"

void CXPlayer::OnTransform() {
  Initialize();
  ResetMoveDelta();
  SetMoveParams();
  OnMove();
  OnAttackCollide();
  OnCollide();
  OnArmsPlayer();
  OnRotate();
  OnCheck();
}

void CXPlayer::SetMoveParams() {
  constexpr int kCollideLying = 4;
  m_vTransformPrev = m_vTransform;
  m_XRenderDESCPrev = m_XRenderDESC;
  if (IsGroupPlayer()) m_iTypeCollide = IsAnimationLieDown() ? kCollideLying : m_iTypeCollideSaved;
  m_iFrameStep = 1;
  m_iInsideBlock = 0;
  m_bMoveBlocked = 0;
  m_bWallHit = 0;
}
