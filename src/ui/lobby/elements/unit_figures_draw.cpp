#include "ui/lobby/elements/mini_shop.h"

void CXGameUIBattleMiniShop::DrawRenderPlayer(int, PVRTVec3, PVRTVec3, XRenderDESC, VXSPRITE*) {}

void CXGameUIBattleMiniShop::DrawRenderPlayerDroids(int, PVRTVec3, PVRTVec3, XRenderDESC,
                                                    VXSPRITE*) {}

void CXGameUIBattleMiniShop::DrawRenderPlayerBugs(int, PVRTVec3, PVRTVec3, XRenderDESC, VXSPRITE*) {
}

void CXGameUIBattleMiniShop::DrawRenderPlayerDevils(int, PVRTVec3, PVRTVec3, XRenderDESC,
                                                    VXSPRITE*) {}
