#include "battle/units/player.h"

void CXPlayer::SetVehicleAttack01() {}
