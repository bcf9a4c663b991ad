#include "ui/lobby/elements/mini_shop.h"

void CXGameUIBattleMiniShop::MovePowerUpEquip(PVRTVec3, int, int, int) {}

void CXGameUIBattleMiniShop::MoveEquipMechanic(PVRTVec3, int, int) {}

void CXGameUIBattleMiniShop::MoveEquipPilot() {}
