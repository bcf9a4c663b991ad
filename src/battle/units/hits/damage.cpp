#include "battle/units/player.h"

bool CXPlayer::IsDamaged(CXObj* /*attacker*/, XAttackDamage& /*record*/) { return false; }

bool CXPlayer::IsAttackInvincible() { return false; }

bool CXPlayer::IsAttackPercentage() { return false; }

float CXPlayer::GetAttackPercentage(CXPlayer* /*target*/) { return 0; }

bool CXPlayer::IsAttackEnableGroupUnit(CXPlayer* /*target*/) { return false; }

bool CXPlayer::IsStateGrapMotion(CXObj* /*attacker*/) { return false; }

bool CXPlayer::IsResetAPRate(int& /*word*/) { return false; }
