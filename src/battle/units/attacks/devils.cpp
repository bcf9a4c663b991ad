#include "battle/units/player.h"

void CXPlayer::SetEnemyAttack301() {}
