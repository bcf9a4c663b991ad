#include "battle/units/player.h"

void CXPlayer::OnCreateFxAnimationPlayer() {}

void CXPlayer::SetCollideRider() {}
