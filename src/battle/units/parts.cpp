#include "battle/units/player.h"

void CXPlayer::SetCreatePilotID() {}

void CXPlayer::SetXParts() {}

void CXPlayer::SetSmallerMode() {}

void CXPlayer::SetPlayerCostumeExp() {}
