#include "battle/units/player.h"

void CXPlayer::OnAttack() {}

bool CXPlayer::IsAttackEnable(int /*index*/, int& /*inRange*/) { return false; }

bool CXPlayer::IsAttackBossExcept(int /*motion*/) { return false; }
