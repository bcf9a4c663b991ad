#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/walker_pilot.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

namespace {

const VXSPRITE* GetWalkers() { return GetGameUIScene()->m_pXWindowSprite[kSheetMechanicIcons]; }

bool IsReleased() { return GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0; }

// Over a paused battle of another family no hero is loaded.
int FindPilot(const XElementDraw& draw) {
  if (!draw.item.IsOwned() || (draw.bPause && draw.scene.m_iHeroTab != 0)) return -1;
  return GetWearer(draw.item) - kUnitFamilies[kHeroes].iFirstCard;
}

// --- The panel's picture ---

struct WalkerPlace {
  PVRTVec2 vPos;
  float fScale;
};
constexpr WalkerPlace kPanelPlaces[] = {
    {{420, 380}, 0.7f}, {{430, 380}, 0.75f}, {{430, 400}, 0.65f}};

void DrawLargeWalker(const XElementDraw& draw) {
  const VXSPRITE* walkers = GetWalkers();
  const int walker = draw.item.iIndex;
  if (walkers == nullptr || walker >= static_cast<int>(std::size(kPanelPlaces))) return;
  XRenderDESC desc;
  if (!draw.item.IsOwned()) {
    const float grey = IsReleased() ? 0.75f : 0.4f;
    desc.m_iRenderMode = desc.m_iModuleMode = kRenderTinted;
    desc.m_vColor = {grey, grey, grey, 1};
  }
  SeatPilot(desc, walker, FindPilot(draw));
  const WalkerPlace& place = kPanelPlaces[walker];
  DrawSheetFrame({0, walker, GetLoopFrame(walkers, walker, draw.element.m_iCurTick), place.vPos,
                  place.fScale, 0, walkers},
                 desc);
  desc.Release();
}

// --- The card ---

void DrawShade(const XElementDraw& draw, const PVRTVec4& window) {
  constexpr int kDark = 17;
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.m_iRenderMode = kDark;
  const float scale = 0.9f * GetHeldScale(draw.element.m_pButton[0]);
  const auto cover = [&] {
    DrawSheetFrame({ui_battle20, 22, 0, {draw.vPos.x, draw.vPos.y}, scale}, desc);
  };
  CXSurface::OnBeginClip(window);
  cover();
  if (!IsReleased()) {
    desc.m_iRenderMode = desc.m_iModuleMode = kRenderTinted;
    desc.m_vColor = g_vTintDark;
  }
  cover();
  CXSurface::OnEndClip({1, 1, 1, 1});
}

}  // namespace

void DrawWalkerIcon(int walker, const PVRTVec3& pos, float scale, int tick) {
  constexpr int kTall = 2;
  const VXSPRITE* walkers = GetWalkers();
  if (walkers == nullptr) return;
  XRenderDESC desc;
  SeatPilot(desc, walker, -1);
  DrawSheetFrame({0,
                  walker,
                  GetLoopFrame(walkers, walker, tick),
                  {pos.x, pos.y + (walker == kTall ? 23.0f : 15.0f)},
                  scale,
                  0,
                  walkers},
                 desc);
  desc.Release();
}

bool DrawMechanicPlate(XElementDraw& draw) {
  constexpr int kWornFrame = 7;
  const XItemProgress walker = FindItem(draw.element.m_iID, 0);
  if (walker.IsOwned() && GetWearer(walker) != 0) draw.desc.iAniCurFrame = kWornFrame;
  DrawClippedFace(draw, kUnitListArea);
  return true;
}

bool DrawMechanicCard(XElementDraw& draw) {
  constexpr float kScales[] = {0.15f, 0.2f, 0.18f};
  if (draw.element.m_bEnabled == 0) return true;
  const XItemProgress walker = FindItem(draw.element.m_iID, 0);
  const PVRTVec4 window = GetCardWindow(draw, kUnitListArea);
  const float scale = kScales[std::min(walker.iIndex, 2)];
  CXSurface::OnBeginClip(window);
  DrawWalkerIcon(walker.iIndex, draw.vPos, scale * GetHeldScale(draw.element.m_pButton[0]),
                 draw.element.m_iCurTick);
  CXSurface::OnEndClip({1, 1, 1, 1});
  if (!walker.IsOwned() || GetWalkers() == nullptr) DrawShade(draw, kUnitListArea);
  return true;
}

void DrawMechanicHeading(XElementDraw& draw) {
  if (draw.element.m_bEnabled == 0) return;
  const int walker = draw.item.iIndex;
  const std::string name = GameText(kTextWalkers, 2 * walker);
  const int length = CXSystemFiles::GetConvertStringLength(name);
  DrawPanelText(name, {320, 115}, 47 * (length >= 7 ? 0.9f : 1) * (length >= 13 ? 0.85f : 1));
  DrawPanelText(GameText(kTextWalkers, 2 * walker + 1), {320, 140}, 30, kPanelGreen);
  DrawSheetFrame({ui_battle09, 0, 5, {425, 235}});
  DrawLevelBar({{435, 187}, -97, 6}, std::min(draw.iLevel, draw.iLevelCap - 1), draw.iLevelCap);
  DrawLargeWalker(draw);
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextWalkerHints, walker + 2),
                         {310, 415}, 30, g_vColorWhite, TextHAlignment::left, TextVAlignment::top);
}
