#include "battle/units/player.h"

CXPlayer* CXPlayer::OnCreateID(int /*id*/, XAttackDamage* /*record*/) { return nullptr; }
