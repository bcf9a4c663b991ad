#include "battle/units/player.h"

void CXPlayer::SetPlayerAttack37() {}

void CXPlayer::SetPlayerAttack38() {}

void CXPlayer::SetPlayerAttack39() {}

void CXPlayer::SetPlayerAttack40() {}

void CXPlayer::SetPlayerAttack41() {}

void CXPlayer::SetPlayerAttack42() {}

void CXPlayer::SetPlayerAttack43() {}

void CXPlayer::SetPlayerAttack44() {}
