#include "battle/units/player.h"

void CXPlayer::SetPlayerHits(CXObj* /*attacker*/, float /*dir*/, int& /*motion*/) {}

void CXPlayer::SetPlayerHitBasic(CXObj* /*attacker*/, float /*dir*/, int& /*motion*/) {}

bool CXPlayer::SetAttackExceptDown(CXObj* /*attacker*/, int /*attack*/, float /*dir*/,
                                   int& /*motion*/) {
  return false;
}

void CXPlayer::OnMotionGuardCrush(CXObj* /*attacker*/, float /*dir*/) {}

void CXPlayer::SetTargetAttackFx(CXObj* /*attacker*/) {}

void CXPlayer::SetPlayerMoveDamaged() {}

void CXPlayer::OnMoveVehicleMotionParts() {}

bool CXPlayer::IsAttackDamagedSliding() { return false; }
