#include "ui/battle/scene.h"

void CXGameUIScene::OnLoadShopPlayers() {}

void CXGameUIScene::OnLoadShopPlayer(int /*family*/, int /*count*/) {}

void CXGameUIScene::DrawRenderPlayer(int /*hero*/, XPlayerPartsIO* /*parts*/,
                                     const PVRTVec3& /*pos*/, const PVRTVec3& /*scale*/,
                                     const XRenderDESC& /*desc*/, VXSPRITE* /*sheet*/) {}

void CXGameUIScene::OnDrawGameEquipPlayerIcon(int /*family*/, int /*index*/,
                                              const PVRTVec3& /*pos*/, const PVRTVec3& /*offset*/,
                                              const PVRTVec3& /*scale*/,
                                              const XRenderDESC& /*desc*/) {}
