#include "battle/units/player.h"

void CXPlayer::SetPlayerAttack01() {}

void CXPlayer::SetPlayerAttack02() {}

void CXPlayer::SetPlayerAttack03() {}

void CXPlayer::SetPlayerAttack04() {}

void CXPlayer::SetPlayerAttack05() {}

void CXPlayer::SetPlayerAttack06() {}

void CXPlayer::SetPlayerAttack07() {}

void CXPlayer::SetPlayerAttack08() {}

void CXPlayer::SetPlayerAttack09() {}

void CXPlayer::SetPlayerAttack10() {}

void CXPlayer::SetPlayerAttack11() {}

void CXPlayer::SetPlayerAttack12() {}

void CXPlayer::SetPlayerAttack13() {}

void CXPlayer::SetPlayerAttack14() {}

void CXPlayer::SetPlayerAttack15() {}

void CXPlayer::SetPlayerAttack16() {}
