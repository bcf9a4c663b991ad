#include "battle/units/player.h"

void CXPlayer::OnCollideLanding(CXObj* /*surface*/) {}

void CXPlayer::OnCollideWall(CXObj* /*wall*/) {}

void CXPlayer::SetLanding() {}

bool CXPlayer::IsCollideLanding(CXObj* /*obj*/) { return false; }

bool CXPlayer::IsCollideWall(CXObj* /*obj*/, float* /*angle*/) { return false; }

void CXPlayer::SetTargetAPSave(CXPlayer* /*attacker*/) {}
