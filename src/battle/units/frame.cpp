#include "battle/units/player.h"

void CXPlayer::OnTransform() {}

void CXPlayer::SetMoveParams() {}
