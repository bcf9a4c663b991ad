#include "battle/units/player.h"

void CXPlayer::OnMoveControl() {}

void CXPlayer::OnMoveController() {}

void CXPlayer::SetMovingAirDelta() {}

void CXPlayer::OnMoveAIController() {}

void CXPlayer::OnMoveControlAuto() {}

void CXPlayer::OnMoveControlButtons() {}

void CXPlayer::OnMoveControlSkillCombo() {}

bool CXPlayer::IsAttackEnableSkillCoolTime(int /*slot*/) { return false; }

int CXPlayer::GetAttackID(int /*motion*/) { return 0; }

void CXPlayer::SetExAttackParams(int& /*a*/, int& /*b*/, int& /*c*/, int& /*d*/, float& /*chance*/,
                                 int& /*e*/) {}

bool CXPlayer::IsAttackSkillUseLV(int /*index*/) { return false; }
