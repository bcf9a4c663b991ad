#include "battle/units/player.h"

void CXPlayer::OnRender2D() {}

void CXPlayer::OnDrawPlayerHPBar() {}

void CXPlayer::SetDrawSuitsAlpha(int& /*mode*/) {}

void CXPlayer::OnDrawFxBackgound() {}

void CXPlayer::OnDrawColoredAlpha() {}

void CXPlayer::OnDrawSuitsAlpha() {}

void CXPlayer::OnDrawDuplicate() {}

void CXPlayer::OnDrawGameUIPlayer() {}

void CXPlayer::OnDrawBossHPBar() {}
