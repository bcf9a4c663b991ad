#include "battle/units/player.h"

void CXPlayer::Release() {}
