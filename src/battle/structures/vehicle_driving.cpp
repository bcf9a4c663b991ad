#include "battle/structures/vehicle.h"

void CXVehicle::OnAttack() {}

void CXVehicle::OnMoveControl() {}

void CXVehicle::OnMoveController() {}

bool CXVehicle::IsAttackEnable(int /*index*/, int& /*found*/) { return false; }

void CXVehicle::OnMoveAIVehicle() {}

void CXVehicle::OnMoveControlAuto() {}
