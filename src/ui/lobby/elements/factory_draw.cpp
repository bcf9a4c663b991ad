#include <algorithm>

#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/item_ids.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/sheet_button.h"

namespace {

// --- Card ---

// What is switched off lies under a veil.
void DrawVeil(const XElementDraw& draw) {
  constexpr int kCover = 22;
  constexpr float kSize = 0.92f;  // of the card
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iCurMotion = kCover;
  desc.iAniCurFrame = 0;
  for (int layer = 0; layer < 2; ++layer)
    CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle20), draw.vPos, {0, 0, 0},
                              draw.vScale * kSize, &desc);
}

void DrawCount(const XElementDraw& draw) {
  constexpr int kMostShown = 999;
  const std::string count =
      CXSystemFiles::GetComma(std::clamp(draw.element.m_iItemCount, 0, kMostShown));
  CXRender2D::DrawString(ID_FONT_BOLD, count, {draw.vPos.x + 32, draw.vPos.y + 22}, 50, {1, 1, 1},
                         TextHAlignment::right, TextVAlignment::center);
}

// The guide of the first stages leads to this item.
bool IsGuided(const XElementDraw& draw) {
  constexpr int kStep = 2;
  return draw.element.m_iID == kFactoryRadar &&
         GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress == kStep;
}

// --- Details ---

const char* KindOf(int item) {
  struct Row {
    int iFirst, iLast;
    const char* szKind;
  };
  constexpr Row kKinds[] = {
      {kFactoryLife, kFactorySkill, "BATTLE"},
      {kFactoryMinerals, kFactoryRevival, "ENGINE"},
      {kFactoryShieldBreaker, kFactoryThaw, "ITEMS"},
      {kFactoryMeteor, kFactoryMeteor, "WEAPON"},
      {kFactoryLightning, kFactoryLightning, "DEFENDER"},
      {kFactoryTraining, kFactoryTraining, "ENGINE"},
      {kFactoryZombieBomb, kFactoryZombieBomb, "WEAPON"},
      {kFactoryStimpack, kFactoryStimpack, "ENGINE"},
      {kFactoryRadar, kFactoryRadar, "RADAR"},
  };
  for (const Row& row : kKinds)
    if (item >= row.iFirst && item <= row.iLast) return row.szKind;
  return "COMMON";
}

void DrawPrice(int gems) {
  CXRender2D::DrawString(ID_FONT_BOLD, CXSystemFiles::GetComma(gems), {964, 560}, 45, {1, 1, 1},
                         TextHAlignment::left, TextVAlignment::center);
  DrawSheetFrame({ui_battle01, 16, 1, {942, 560}, 0.5f});
}

void DrawLocked() {
  CXRender2D::DrawString(ID_FONT_REGULAR, GameText(kTextCaptions, 7), {742, 445}, 45,
                         {1, 0.85098f, 0}, TextHAlignment::center, TextVAlignment::center);
}

}  // namespace

bool DrawFactoryPlate(XElementDraw& draw) {
  DrawClippedFace(draw, kItemListArea);
  return true;
}

bool DrawFactoryCard(XElementDraw& draw) {
  if (draw.element.m_bEnabled == 0) return true;
  DrawClippedPicture(draw, kItemListArea, draw.scene.m_pXWindowSprite[kSheetFactory]);
  CXSurface::OnBeginClip(kItemListArea);
  if (GetSave<CXFileIOOptionsExt>()->m_iFactoryOff != 0) DrawVeil(draw);
  DrawCount(draw);
  if (IsGuided(draw))
    draw.element.DrawAlertIcon(draw.vPos + PVRTVec3{25.2f, -26.4f, 0}, {0.6f, 0.6f, 0.6f}, 1);
  CXSurface::OnEndClip({1, 1, 1, 1});
  return true;
}

bool DrawFactoryDetails(XElementDraw& draw) {
  if (draw.scene.m_pMiniShopSelect == nullptr) return true;
  const int id = draw.element.m_iID, line = id - kFactoryCards.iFirst;
  const bool usable = draw.element.m_bEnabled != 0;
  XSheetFrame picture{0, draw.element.m_XRenderBaseDESC.iCurMotion, 0, {770, 150}, 1.2f};
  picture.pWindow = draw.scene.m_pXWindowSprite[kSheetFactory];
  DrawItemHead(picture, ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextItems, line), KindOf(id));
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, "Equipment Component.", {730, 210}, 30,
                         kPanelBlue, TextHAlignment::left, TextVAlignment::center);
  if (!usable) {
    DrawLocked();
    return true;
  }
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextItemUses, line), {730, 460}, 30,
                         kPanelBlue, TextHAlignment::left, TextVAlignment::bottom);
  if (const int gems = GetItemOffer(FindItem(id, 0)).iGems; gems != 0) DrawPrice(gems);
  return true;
}
