#include "battle/units/player.h"

void CXPlayer::OnCollide() {}

void CXPlayer::OnRotate() {}

void CXPlayer::OnVector() {}

void CXPlayer::OnCollideTile() {}

void CXPlayer::GetVector() {}

void CXPlayer::OnMoveCollide() {}
