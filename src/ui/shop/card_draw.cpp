#include "ui/shop/shop.h"

void CXGameUIShop::OnDrawGamePack() {}
void CXGameUIShop::OnDrawGameCard(PVRTVec3, int, int, int) {}
void CXGameUIShop::DrawLoadingCard(PVRTVec3) {}
