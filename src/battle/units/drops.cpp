#include "battle/units/player.h"

void CXPlayer::SetItemCoolTimeCreate(int /*list*/, float /*chance*/, float /*x*/) {}

void CXPlayer::OnObjectItemHit(CXObj* /*obj*/) {}
