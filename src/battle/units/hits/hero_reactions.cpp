#include "battle/units/player.h"

void CXPlayer::SetPlayerHit(CXObj* /*attacker*/, float /*dir*/, int& /*motion*/) {}
