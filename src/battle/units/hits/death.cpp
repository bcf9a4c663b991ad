#include "battle/units/player.h"

void CXPlayer::OnMotionDead(CXObj* /*killer*/, int /*message*/) {}
