#include "battle/units/player.h"

void CXPlayer::SetShadowSuitsEnable(CXObj* /*attacker*/, float& /*damage*/) {}

void CXPlayer::SetInvincibleSuitsEnable(CXObj* /*attacker*/, float& /*damage*/) {}

void CXPlayer::SetBusterSuitsEnable(CXObj* /*attacker*/, float& /*damage*/) {}

void CXPlayer::SetAttackMotionEnable(CXObj* /*attacker*/, float& /*damage*/) {}

void CXPlayer::SetAttackCriticalIncrease(CXObj* /*attacker*/, float& /*ap*/) {}

void CXPlayer::SetAttackCriticalEnable(CXObj* /*attacker*/, XAttackDamage& /*record*/) {}

bool CXPlayer::IsActivatedUltraPower() { return false; }

void CXPlayer::SetInvinciblePlayer(int /*level*/) {}

void CXPlayer::SetInvincibleMaxSaved(int /*time*/) {}
