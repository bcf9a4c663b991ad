#include "battle/units/player.h"

void CXPlayer::SetJumpCount() {}

void CXPlayer::SetAttackMaxDistForScale(float& /*dist*/) {}

bool CXPlayer::GetAttackContinueFrameEnd() { return false; }

bool CXPlayer::IsAttackCollideRect() const { return false; }

void CXPlayer::SetAttackComboRate(int /*motion*/) {}

void CXPlayer::SetHPBarPosFromTools(PVRTVec3& /*pos*/, int& /*show*/) {}
