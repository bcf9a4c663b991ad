#include "battle/objects/back_gnd.h"

void CXBackGnd::OnTransform() {}

void CXBackGnd::OnRender2D() {}

void CXBackGnd::OnAnimation() {}

void CXBackGnd::OnCheck() {}

void CXBackGnd::SetSpriteBackGnd() {}

void CXBackGnd::SetCollideBox() {}

void CXBackGnd::ScrollVertically(const PVRTVec3& /*centre*/, const PVRTVec3& /*ref*/) {}

void CXBackGnd::MoveAhead() {}

void CXBackGnd::WrapRow(float /*centreY*/) {}
