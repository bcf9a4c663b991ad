#include "app/mouse.h"
#include "app/surface.h"
#include "data/file_io.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr PVRTVec3 Uniform(float scale) { return {scale, scale, scale}; }

int ShipOf(const XElementDraw& draw) { return draw.element.m_iID - kShipCards.iFirst; }

bool IsOwned(int ship) { return GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[ship].bBuy != 0; }

bool IsInUse(int ship) {
  return IsOwned(ship) && GetSave<CXFileIOBattleShip>()->m_iShipIndex == ship;
}

// --- Card ---

struct CardPlace {
  float fScale;
  PVRTVec3 vOffset;
  float fShadow;  // times the ship's scale
  float fShadowY;
};
constexpr CardPlace kCardPlaces[6] = {
    {0.2f, {0, 20, 0}, 3.6f, 0},
    {0.24f, {-10, 15, 0}, 0.72f, 7.2f},
    {0.264f, {-10, 15, 0}, 0.792f, 7.92f},
    {0.2f, {0, 30, 0}, 2.8f, 0},
    {0.2f, {0, 20, 0}, 4, 0},
    {0.1904f, {-5, 30, 0}, 3.0464f, 0},
};

// Ships that are not owned lie in the dark, those that are neither in use nor looked at in the
// shade.
void DrawShade(const XElementDraw& draw, int ship, float held) {
  constexpr int kCover = 22, kShade = 17;
  const int modes[] = {kShade, kShade, 0};
  const bool lookedAt = draw.scene.m_iLastSelectID[kSelectBattleShip] == draw.element.m_iID;
  const int layers = !IsOwned(ship) ? 3 : lookedAt || IsInUse(ship) ? 0 : 1;
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iCurMotion = kCover;
  desc.iAniCurFrame = 0;
  for (int layer = 0; layer < layers; ++layer) {
    desc.m_iRenderMode = modes[layer];
    CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle20), draw.vPos, {0, 0, 0},
                              Uniform(0.9f * held), &desc);
  }
}

// --- Details ---

struct PanelPlace {
  PVRTVec3 vPos;
  float fScale;
  float fShadow;  // 0: none
};
constexpr PanelPlace kPanelPlaces[6] = {
    {{700, 390, 0}, 1, 3},    {{720, 370, 0}, 0.6f, 0},    {{720, 370, 0}, 0.6f, 0},
    {{700, 420, 0}, 1, 2.5f}, {{700, 390, 0}, 0.9f, 2.5f}, {{700, 420, 0}, 0.9f, 2.5f},
};

}  // namespace

bool DrawShipPlate(XElementDraw& draw) {
  constexpr int kInUse = 7;
  if (IsInUse(ShipOf(draw))) draw.desc.iAniCurFrame = kInUse;
  DrawClippedFace(draw, kUnitListArea);
  return true;
}

bool DrawShipCard(XElementDraw& draw) {
  const int ship = ShipOf(draw);
  if (draw.element.m_bEnabled == 0 || draw.scene.m_pXWindowSprite[kSheetBattleShip] == nullptr)
    return true;
  const CardPlace& place = kCardPlaces[ship];
  const float held = GetHeldScale(draw.element.m_pButton[0]), scale = place.fScale * held;
  const PVRTVec3 pos = draw.vPos + place.vOffset;
  CXSurface::OnBeginClip(GetCardWindow(draw, kUnitListArea));
  GetGameUIScene()->DrawShadowIcon(pos + PVRTVec3{0, place.fShadowY, 0},
                                   Uniform(scale * place.fShadow));
  DrawShip(draw, ship, pos, scale);
  CXSurface::OnEndClip({1, 1, 1, 1});
  CXSurface::OnBeginClip(kUnitListArea);
  DrawShade(draw, ship, held);
  CXSurface::OnEndClip({1, 1, 1, 1});
  return true;
}

void DrawShipDetails(XElementDraw& draw) {
  const int ship = ShipOf(draw);
  const PanelPlace& place = kPanelPlaces[ship];
  if (place.fShadow != 0)
    DrawSheetFrame({fx_particle02, 0, 0, {place.vPos.x, place.vPos.y}, place.fShadow});
  DrawShip(draw, ship, place.vPos, place.fScale);
}
