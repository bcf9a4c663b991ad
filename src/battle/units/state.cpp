#include "battle/units/player.h"

void CXPlayer::CreateAttackType() {}

void CXPlayer::CreateDefenseType() {}

void CXPlayer::SetAttackType(int /*index*/, float /*value*/) {}

void CXPlayer::SetDefenseType(int /*index*/, float /*value*/) {}

void CXPlayer::CreateParts(int /*id*/) {}

bool CXPlayer::IsAttackSkillUsePartsLV(int /*slot*/) const { return false; }

void CXPlayer::SetPlayerSkillUp() {}

void CXPlayer::DeleteDisplayFxFont() {}

void CXPlayer::SetGameMode(float& /*value*/) {}

CXPlayer* CXPlayer::SetPlayerMissileTarget() { return nullptr; }

void CXPlayer::SetAttackMoveStop(int /*stop*/) {}
