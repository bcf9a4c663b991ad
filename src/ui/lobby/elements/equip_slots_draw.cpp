#include <algorithm>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "data/equipment.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

// The places for suits, walker and pilot beside a unit.

namespace {

using Scene = CXGameUIScene;

enum PlaceFrame { kFilled, kEmpty, kLocked };

// How suits and walkers differ.
struct PlaceRow {
  const XEquipmentKind& kind;
  int iHubButton;
  SelectKind eSelect;
  int iMenuList;
  int Scene::*pBlink;  // runs after an item found no place
};
const PlaceRow kSuitRow{kSuitKind, kSuitsButton, kSelectSuits, kSuitsList,
                        &Scene::m_iSuitsEquipState};
const PlaceRow kMechanicRow{kMechanicKind, kMechanicButton, kSelectMechanic, kMechanicsList,
                            &Scene::m_iMechanicEquipState};

// One row of places while it is drawn.
struct DrawnPlaces {
  const PlaceRow& row;
  const Scene& scene;
  XWornPlaces places;
  bool bOwned;  // the unit
  bool bItems;  // their sheet is loaded
  int iTick;
};

bool IsOwned(int family, int unit) { return GetUnitLevel(family, unit).bBuy != 0; }

void DrawHighlight(const PVRTVec2& at) { DrawSheetFrame({ui_battle02, 19, 0, at, 0.33f}); }

void DrawLabel(int font, const std::string& text, const PVRTVec2& at) {
  constexpr PVRTVec3 kLightBlue{118 / 255.0f, 199 / 255.0f, 1};
  CXRender2D::DrawString(font, text, at, 28, kLightBlue, TextHAlignment::center,
                         TextVAlignment::center);
}

void DrawSuit(const DrawnPlaces&, int suit, const PVRTVec2& at) {
  DrawSheetFrame({ui_battle25, suit - kSuitKind.iFirst, 0, {at.x, at.y + 2}, 0.8f});
}

void DrawWalker(const DrawnPlaces& drawn, int walker, const PVRTVec2& at) {
  constexpr float kScales[] = {0.17f, 0.2f, 0.18f, 0.2f};  // the last for all others
  const int index = std::min(walker - kMechanicKind.iFirst, 3);
  CXSurface::OnBeginClip({at.x - 28, at.y - 30, 56, 60});
  DrawWalkerIcon(walker - kMechanicKind.iFirst, {at.x, at.y, 0}, kScales[index], drawn.iTick);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

// One place. `drawItem` shows what is worn there.
template <class DrawItem>
void DrawPlace(const DrawnPlaces& drawn, int place, const PVRTVec2& at, DrawItem drawItem) {
  const PlaceRow& row = drawn.row;
  const int item = drawn.places.pItems[place];
  const bool filled = IsOfKind(row.kind, item), locked = place >= drawn.places.iOpen;
  const int frame = locked ? kLocked : filled && drawn.bOwned && drawn.bItems ? kFilled : kEmpty;
  DrawSheetFrame({ui_battle09, 2, frame, at});
  const int blink = drawn.scene.*row.pBlink;
  if (filled && drawn.bItems) {
    drawItem(drawn, item, at);
    if (blink == 0 && drawn.scene.m_iMiniShopSelectID == item &&
        drawn.scene.m_iLastSelectID[row.eSelect] == item)
      DrawHighlight(at);
  } else if (!filled && locked) {
    DrawLabel(ID_FONT_BOLD_NO_OUTLINE, "Lv" + std::to_string(drawn.places.iLastLevel),
              {at.x, at.y + 16});
  } else if (!filled) {
    DrawLabel(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextCaptions, 8), at);
  }
  const bool blinks = blink != 0 && drawn.bOwned && !locked &&
                      drawn.scene.m_iMenuList == row.iMenuList &&
                      IsOfKind(row.kind, drawn.scene.m_iMiniShopSelectID);
  if (blinks && drawn.iTick % 15 <= 7) DrawHighlight(at);
}

template <class DrawItem>
void DrawPlaces(const PlaceRow& row, const XOwnUnit& unit, const PVRTVec3& layout, int tick,
                DrawItem drawItem) {
  Scene& scene = *GetGameUIScene();
  if (scene.IsMainMenuUnlocked(row.iHubButton) == 0) return;
  const bool walker = &row == &kMechanicRow;
  const XWornPlaces places = GetWornPlaces(row.kind, unit);
  if (places.iCount == 0) return;
  const DrawnPlaces drawn{row,
                          scene,
                          places,
                          IsOwned(unit.iFamily, unit.iUnit),
                          !walker || scene.m_pXWindowSprite[kSheetMechanicIcons] != nullptr,
                          tick};
  for (int place = 0; place < places.iCount; ++place)
    DrawPlace(drawn, place, {layout.x + static_cast<float>(place) * layout.z, layout.y}, drawItem);
}

}  // namespace

void CXGameUIBattleMiniShop::DrawPowerUpEquip(PVRTVec3 layout, int family, int index) {
  DrawPlaces(kSuitRow, {family, index}, layout, m_iCurTick, DrawSuit);
}

void CXGameUIBattleMiniShop::DrawEquipMechanic(PVRTVec3 layout, int family, int index) {
  DrawPlaces(kMechanicRow, {family, index}, layout, m_iCurTick, DrawWalker);
}

// One hero is a machine that another one steers.
void CXGameUIBattleMiniShop::DrawEquipPilot() {
  if (m_iID != kUnitFamilies[kHeroes].iFirstCard + kMachineHero) return;
  const XSheetFrame button{ui_battle02, 3, 4, {820, 355}, 0.5f};
  DrawSheetButton(m_pButton[8], button);

  XUnitIcon icon;
  icon.iUnit = kPilotHero;
  icon.iTick = m_iCurTick;
  icon.vClip = {792.5f, 327.5f, 55, 54};
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_fAlpha = 255;
  desc.iCurMotion = 1;
  DressIcon(icon, desc);
  if (icon.pSprite == nullptr) {
    icon.pSprite = GetGameUIStage()->GetSpritePlayerBodyID(kPilotHero + 1);
    if (icon.pSprite != nullptr) desc.iCurMotion = kPilotHero + 1;
  }
  DrawUnitIcon(icon, {815, 400, -20}, {0.55f, 0.55f, 0.55f}, desc);

  if (!IsOwned(0, kMachineHero) || !IsOwned(0, kPilotHero)) {
    XRenderDESC shade;
    shade.m_iRenderMode = kRenderShade;
    shade.m_vColor = {0, 0, 0, 0.5f};
    DrawSheetFrame(button, shade);
  }
  CXRender2D::DrawString(ID_FONT_REGULAR, GameText(kTextCaptions, 26), {820, 319}, 35, {1, 1, 1},
                         TextHAlignment::center, TextVAlignment::center);
}
