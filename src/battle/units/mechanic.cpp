#include "battle/units/player.h"

void CXPlayer::SetCreateMechanicID() {}

void CXPlayer::SetMechanicModeEnable(CXObj* /*attacker*/, float& /*damage*/) {}
