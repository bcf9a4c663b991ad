#include "ui/lobby/elements/mini_shop.h"

void CXGameUIBattleMiniShop::DrawPowerUpEquip(PVRTVec3, int, int) {}

void CXGameUIBattleMiniShop::DrawEquipMechanic(PVRTVec3, int, int) {}

void CXGameUIBattleMiniShop::DrawEquipPilot() {}
