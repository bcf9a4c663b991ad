#include "battle/units/player.h"

void CXPlayer::OnTouch() {}

void CXPlayer::SetTargetBase() {}

bool CXPlayer::OnSetGameStageClear() { return false; }

void CXPlayer::OnSetDeathMotionFx() {}

void CXPlayer::OnSetDeathMotionShoot() {}

bool CXPlayer::GetRebirth() { return false; }

bool CXPlayer::SetGetObject(CXObj* /*object*/) { return false; }
