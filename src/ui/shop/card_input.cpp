#include "ui/shop/shop.h"

void CXGameUIShop::OnMoveGamePack() {}
void CXGameUIShop::OnMoveGameCard(PVRTVec3, int, int, int) {}
