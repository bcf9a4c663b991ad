#include "battle/units/player.h"

bool CXPlayer::SetBoxType(CXObj* /*box*/) { return false; }

void CXPlayer::SetStateDeadLine(CXObj* /*line*/) {}
