#include "battle/units/player.h"

void CXPlayer::SetPlayerAttack45() {}

void CXPlayer::SetPlayerAttack46() {}

void CXPlayer::SetPlayerAttack47() {}

void CXPlayer::SetPlayerAttack48() {}

void CXPlayer::SetPlayerAttack49() {}

void CXPlayer::SetPlayerAttack50() {}

void CXPlayer::SetPlayerAttack51() {}

void CXPlayer::SetPlayerAttack52() {}

void CXPlayer::SetPlayerAttack53() {}
