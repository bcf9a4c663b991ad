#include "battle/units/player.h"

void CXPlayer::OnCheck() {}

void CXPlayer::OnCheckRelease() {}

void CXPlayer::OnCheckCreateAppear() {}

void CXPlayer::OnCheckReleaseDisappear() {}

void CXPlayer::OnCheckBaseHeight() {}

void CXPlayer::OnCheckAnimation() {}

void CXPlayer::OnCheckMove() {}

void CXPlayer::OnCheckInside() {}

void CXPlayer::OnCheckInside(const PVRTVec4& /*rect*/, int /*block*/) {}
