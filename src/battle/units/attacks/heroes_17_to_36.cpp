#include "battle/units/player.h"

void CXPlayer::SetPlayerAttack17() {}

void CXPlayer::SetPlayerAttack18() {}

void CXPlayer::SetPlayerAttack19() {}

void CXPlayer::SetPlayerAttack20() {}

void CXPlayer::SetPlayerAttack21() {}

void CXPlayer::SetPlayerAttack22() {}

void CXPlayer::SetPlayerAttack23() {}

void CXPlayer::SetPlayerAttack24() {}

void CXPlayer::SetPlayerAttack25() {}

void CXPlayer::SetPlayerAttack26() {}

void CXPlayer::SetPlayerAttack27() {}

void CXPlayer::SetPlayerAttack28() {}

void CXPlayer::SetPlayerAttack29() {}

void CXPlayer::SetPlayerAttack30() {}

void CXPlayer::SetPlayerAttack31() {}

void CXPlayer::SetPlayerAttack32() {}

void CXPlayer::SetPlayerAttack33() {}

void CXPlayer::SetPlayerAttack34() {}

void CXPlayer::SetPlayerAttack35() {}

void CXPlayer::SetPlayerAttack36() {}
