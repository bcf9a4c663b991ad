#include "battle/units/player.h"

void CXPlayer::SetEnemyAttack01() {}

void CXPlayer::SetEnemyAttack04() {}

void CXPlayer::SetEnemyAttack06() {}

void CXPlayer::SetEnemyAttack07() {}

void CXPlayer::SetEnemyAttack09() {}

void CXPlayer::SetEnemyAttack10() {}

void CXPlayer::SetEnemyAttack11() {}

void CXPlayer::SetEnemyAttack13() {}

void CXPlayer::SetEnemyAttack14() {}

void CXPlayer::SetEnemyAttack15() {}

void CXPlayer::SetEnemyAttack16() {}

void CXPlayer::SetEnemyAttack17() {}

void CXPlayer::SetEnemyAttack36() {}

void CXPlayer::SetEnemyAttack37() {}

void CXPlayer::SetEnemyAttack38() {}

void CXPlayer::SetEnemyAttack39() {}

void CXPlayer::SetEnemyAttack203() {}

void CXPlayer::SetEnemyAttack204() {}

void CXPlayer::SetEnemyAttack205() {}

void CXPlayer::SetEnemyAttack206() {}

void CXPlayer::SetEnemyAttack208() {}

void CXPlayer::SetEnemyAttack209() {}

void CXPlayer::SetEnemyAttack210() {}

void CXPlayer::SetDroidsAttack09() {}

void CXPlayer::SetDroidsAttack10() {}
