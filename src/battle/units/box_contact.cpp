#include "battle/units/player.h"

void CXPlayer::OnCollideBox() {}

void CXPlayer::ResetBoxParam(CXObj* /*box*/) {}

void CXPlayer::SetBodyOutTile(int /*index*/, int /*onStep*/, int /*edgeJump*/, int /*overLeft*/,
                              int /*overRight*/, int /*boxesUnder*/) {}
