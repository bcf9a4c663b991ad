#include "ui/battle/damage_display.h"

void CXGameUIDamageDisplay::OnTransform() {}

void CXGameUIDamageDisplay::OnRender2D() {}

void CXGameUIDamageDisplay::SetHP(CXObj* /*object*/) {}

void CXGameUIDamageDisplay::SetHP(float /*hp*/, float /*maxHp*/) {}

void CXGameUIDamageDisplay::OnDeactive() {}

void CXGameUIDamageDisplay::OnDraw() {}

void CXGameUIDamageDisplay::DrawObject() {}

void CXGameUIDamageDisplay::DrawBoss() {}

void CXGameUIDamageDisplay::DrawHP(int /*backSheet*/, int /*barSheet*/, float /*value*/, float /*maximum*/, float /*scaleX*/, float /*scaleY*/, const PVRTVec3& /*pos*/) {}
