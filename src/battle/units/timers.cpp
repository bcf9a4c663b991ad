#include "battle/units/player.h"

void CXPlayer::OnCheckHitCount() {}

void CXPlayer::OnCheckStateUltra() {}

void CXPlayer::OnCheckStateAgilityAutoPlay() {}

void CXPlayer::OnCheckStateAgilitySpeedMove() {}

void CXPlayer::OnCheckMotionDamage() {}

void CXPlayer::OnCheckAttackAction() {}

void CXPlayer::OnCheckAttackDelay() {}

void CXPlayer::OnCheckAttackScale() {}
