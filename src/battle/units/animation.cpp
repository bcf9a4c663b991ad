#include "battle/units/player.h"

void CXPlayer::OnAnimation() {}

void CXPlayer::OnAnimationPlayer() {}

void CXPlayer::SetMotion(int /*motion*/) {}

void CXPlayer::SetMotionObject(int& /*motion*/) {}

bool CXPlayer::IsAttackJumpDownStopReAttack(int /*motion*/) { return false; }

void CXPlayer::SetMotionDead(int& /*motion*/) {}

void CXPlayer::OnCheckStateAgilitySpeedAttack(int /*motion*/) {}

void CXPlayer::OnResetParam() {}

void CXPlayer::SetAniFrameDelay() {}

void CXPlayer::SetAnimationEndFrame() {}

bool CXPlayer::IsAttackJumpDownCount() { return false; }

void CXPlayer::SetAttackMoveDown() {}
