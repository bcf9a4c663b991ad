#include "battle/units/player.h"

void CXPlayer::SetEnemyHit(CXObj* /*attacker*/, float /*dir*/, int& /*motion*/) {}
