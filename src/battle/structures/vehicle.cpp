#include "battle/structures/vehicle.h"

void CXVehicle::OnTransform() {}

void CXVehicle::OnRender2D() {}

void CXVehicle::Initialize() {}

void CXVehicle::OnMove() {}

void CXVehicle::OnCollideLanding(CXObj* /*surface*/) {}

void CXVehicle::OnMoveJump() {}

void CXVehicle::OnMoveAnimation() {}

void CXVehicle::OnMovePlayer() {}

void CXVehicle::OnAnimationPlayer() {}

void CXVehicle::OnMotionDead(CXObj* /*killer*/, int /*message*/) {}

void CXVehicle::OnAnimationVehicle() {}
