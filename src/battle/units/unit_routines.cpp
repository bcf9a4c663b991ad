#include "battle/units/player.h"

float CXPlayer::GetWeight(float /*value*/) const { return 0; }

float CXPlayer::GetWeightHit(float /*value*/) { return 0; }

float CXPlayer::GetWeightJump(float /*value*/) const { return 0; }

void CXPlayer::ResetDamagedParams() {}

void CXPlayer::SetTargetAnimation(int /*motion*/) {}

void CXPlayer::SetRotateDelta() {}
