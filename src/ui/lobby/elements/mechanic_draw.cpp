#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/units/cockpit.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sheet_button.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

// Walkers show their pilot's head, or the whole pilot, cut from the hero's own texture.

namespace {

constexpr int kTint = 2;  // render mode

const VXSPRITE* GetWalkers() { return GetGameUIScene()->m_pXWindowSprite[kSheetMechanicIcons]; }

bool IsReleased() { return GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0; }

// --- What can be replaced: pieces by their place in the texture ---

constexpr PVRTVec2 kHead{8, 6}, kSeat{14, 508};
// Of the first walker, whose cockpit changes with the pilot
constexpr PVRTVec2 kSeatParts[] = {{17, 713},  {238, 518}, {336, 527},
                                   {276, 626}, {139, 628}, {150, 518}};
constexpr PVRTVec2 kCockpitParts[] = {{330, 11}, {231, 7}};

void Hide(XRenderDESC& desc, const PVRTVec2& piece) { desc.AppendModule(piece, nullptr); }

template <class Pieces>
void Hide(XRenderDESC& desc, const Pieces& pieces) {
  for (const PVRTVec2& piece : pieces) Hide(desc, piece);
}

void HidePilot(XRenderDESC& desc, int walker) {
  Hide(desc, kHead);
  if (walker != 0) return;
  Hide(desc, kSeat);
  Hide(desc, kSeatParts);
  Hide(desc, kCockpitParts);
}

// --- The pilot ---

_MyBitmap* FindHeroTexture(int hero) {
  const CXGameUIPlayType& sheets = *CXGameUIPlayType::GetInstPtr();
  const int type = kUnitFamilies[kHeroes].iFirstObject + hero;
  XRenderDESC look;
  VXSPRITE* sheet = nullptr;
  const float worn = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[5].fLV;
  sheets.GetBattleCostume(look, 0, hero, worn >= 1 ? 1 : 0, sheet);
  if (look.m_pBitmap != nullptr) return look.m_pBitmap;
  sheet = sheets.m_vecBattlePlayer[0].Find(type);
  if (sheet == nullptr) sheet = sheets.m_vecShopPlayer[kHeroes].Find(type);
  return sheet != nullptr ? sheet->pBitmap : nullptr;
}

void SeatPilot(XRenderDESC& desc, const PVRTVec2& piece, int hero, _MyBitmap* texture) {
  desc.AppendModule(piece, texture);
  desc.m_pPartsModule[desc.m_iPartsModuleCount - 1].m_vTexelRect =
      GetMechanicCockpit(kUnitFamilies[kHeroes].iFirstObject + hero).vRect;
}

// Over a paused battle of another family no hero is loaded.
bool CanShowPilot(const XElementDraw& draw) { return !draw.bPause || draw.scene.m_iHeroTab == 0; }

void ShowPilot(const XElementDraw& draw, XRenderDESC& desc) {
  const int walker = draw.item.iIndex;
  const int hero = GetWearer(draw.item) - kUnitFamilies[kHeroes].iFirstCard;
  const bool isHero = hero >= 0 && hero < kUnitFamilies[kHeroes].iCount;
  _MyBitmap* texture =
      draw.item.IsOwned() && isHero && CanShowPilot(draw) ? FindHeroTexture(hero) : nullptr;
  if (texture == nullptr) {
    HidePilot(desc, walker);
  } else if (walker == 0 && GetMechanicCockpit(hero + 1).bOpen) {
    Hide(desc, kHead);
    Hide(desc, kCockpitParts);
    SeatPilot(desc, kSeat, hero, texture);
  } else {
    SeatPilot(desc, kHead, hero, texture);
    if (walker != 0) return;
    Hide(desc, kSeat);
    Hide(desc, kSeatParts);
  }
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
    desc.m_iRenderMode = desc.m_iModuleMode = kTint;
    desc.m_vColor = {grey, grey, grey, 1};
  }
  ShowPilot(draw, desc);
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
  const auto cover = [&] { DrawSheetFrame({755, 22, 0, {draw.vPos.x, draw.vPos.y}, scale}, desc); };
  CXSurface::OnBeginClip(window);
  cover();
  if (!IsReleased()) {
    desc.m_iRenderMode = desc.m_iModuleMode = kTint;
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
  HidePilot(desc, walker);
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
  if (!walker.IsOwned() || GetWalkers() == nullptr) DrawShade(draw, window);
  return true;
}

void DrawMechanicHeading(XElementDraw& draw) {
  if (draw.element.m_bEnabled == 0) return;
  constexpr int kTexts = 35, kNotes = 18;
  const int walker = draw.item.iIndex;
  const std::string name = GameText(kTexts, 2 * walker);
  const int length = CXSystemFiles::GetConvertStringLength(name);
  DrawPanelText(name, {320, 115}, 47 * (length >= 7 ? 0.9f : 1) * (length >= 13 ? 0.85f : 1));
  DrawPanelText(GameText(kTexts, 2 * walker + 1), {320, 140}, 30, kPanelGreen);
  DrawSheetFrame({744, 0, 5, {425, 235}});
  DrawLevelBar({{435, 187}, -97, 6}, std::min(draw.iLevel, draw.iLevelCap - 1), draw.iLevelCap);
  DrawLargeWalker(draw);
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kNotes, walker + 2), {310, 415}, 30,
                         g_vColorWhite, TextHAlignment::left, TextVAlignment::top);
}
