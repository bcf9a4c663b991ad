#include "battle/units/player.h"

void CXPlayer::SetEnemyAttack102() {}

void CXPlayer::SetEnemyAttack103() {}

void CXPlayer::SetEnemyAttack104() {}
