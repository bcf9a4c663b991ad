#include "ui/lobby/elements/mini_shop.h"

void CXGameUIBattleMiniShop::DrawSelectedRect() {}

void CXGameUIBattleMiniShop::DrawSelectedDeck() {}

void CXGameUIBattleMiniShop::DrawAlertIcon(PVRTVec3, PVRTVec3, int) {}
