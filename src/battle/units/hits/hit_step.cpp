#include "battle/units/player.h"

void CXPlayer::OnMotionHit(CXObj* /*attacker*/, XAttackDamage& /*record*/, int /*guardCrush*/) {}
