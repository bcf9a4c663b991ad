#include "data/play_type.h"
#include "data/unit_families.h"
#include "ui/battle/scene.h"

void CXGameUIScene::OnLoadShopPlayers() {
  for (int family = 0; family < 4; ++family) OnLoadShopPlayer(family, 0);
}

// Loads nothing while the family has any sheet, so that every screen may ask when it opens.
void CXGameUIScene::OnLoadShopPlayer(int family, int count) {
  CXGameUIPlayType& play = *CXGameUIPlayType::GetInstPtr();
  if (family < 0 || family > 3 || play.m_vecShopPlayer[family].size() != 0) return;
  const XUnitFamily& row = kUnitFamilies[family];
  for (int i = 0; i < (count != 0 ? count : row.iCount); ++i)
    play.CreateShopPlayer(family, row.iFirstObject + i);
}

void CXGameUIScene::DrawRenderPlayer(int /*hero*/, XPlayerPartsIO* /*parts*/,
                                     const PVRTVec3& /*pos*/, const PVRTVec3& /*scale*/,
                                     const XRenderDESC& /*desc*/, VXSPRITE* /*sheet*/) {}

void CXGameUIScene::OnDrawGameEquipPlayerIcon(int /*family*/, int /*index*/,
                                              const PVRTVec3& /*pos*/, const PVRTVec3& /*offset*/,
                                              const PVRTVec3& /*scale*/,
                                              const XRenderDESC& /*desc*/) {}
