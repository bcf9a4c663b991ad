#include "battle/objects/fx.h"

void CXFx::OnSlide() {}

void CXFx::OnCurve() {}

void CXFx::OnKnockBack() {}

void CXFx::OnFollow(CXPlayer& /*owner*/) {}

void CXFx::SetShadowPosFromTools(const PVRTVec2& /*offset*/) {}

void CXFx::SetShieldPosFromTools(const PVRTVec2& /*offset*/, CXPlayer* /*source*/) {}
