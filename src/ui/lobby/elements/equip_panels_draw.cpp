#include <algorithm>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/large_figure.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/sheet_button.h"

// Beside the suits and the walkers: the button that puts the selected one on, and the unit that
// would wear it.

namespace {

// The two panels are twins.
struct EquipPanel {
  const XElementRange& items;
  ItemKind eKind;
  int CXGameUIScene::*pOpen;
  float fStand;  // x of the figure
  void (CXGameUIBattleMiniShop::*drawSlots)(PVRTVec3 layout, int family, int unit);
  PVRTVec3 vSlots;
};
const EquipPanel kSuits{kSuitCards,
                        ItemKind::suit,
                        &CXGameUIScene::m_iMenuSuits,
                        890,
                        &CXGameUIBattleMiniShop::DrawPowerUpEquip,
                        {812, 455, 75}};
const EquipPanel kWalkers{kMechanicCards,
                          ItemKind::mechanic,
                          &CXGameUIScene::m_iMenuMechanic,
                          990,
                          &CXGameUIBattleMiniShop::DrawEquipMechanic,
                          {912, 455, 75}};

void DrawFace(const XElementDraw& draw) {
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos,
                            {0, 0, 0}, draw.vScale, &draw.desc);
}

// Glows for a suit that waits for somebody to wear it, and is dark where a press does nothing: only
// heroes board walkers.
void DrawEquipButton(XElementDraw& draw, const XItemProgress& item) {
  constexpr int kWorn = 7, kWear = 8;
  const bool worn = item.IsOwned() && GetWearer(item) != 0;
  const bool fits = item.eKind != ItemKind::mechanic || draw.scene.m_iHeroTab == kHeroes;
  if (!item.IsOwned() || !fits) {
    draw.desc.m_iRenderMode = kRenderTinted;
    draw.desc.m_vColor = {0.7f, 0.7f, 0.7f, 1};
  } else if (!worn) {
    DrawFace(draw);
    if (draw.element.m_iCurTick % 12 <= 5) draw.desc = Glowing(draw.desc);
  }
  DrawFace(draw);
  DrawPanelText(GameText(kTextCaptions, worn ? kWorn : kWear), {draw.vPos.x, draw.vPos.y}, 40,
                {0, 0, 0}, TextHAlignment::center);
}

void DrawTitle(const EquipPanel& panel, int family, int unit) {
  constexpr float kHeight = 130;
  const int level = FindItem(kUnitFamilies[family].iFirstCard + unit, 0).GetLevel();
  DrawPanelText("Lv" + CXSystemFiles::GetComma(std::max(level, 0) + 1),
                {panel.fStand - 50, kHeight}, 28, kPanelBlue, TextHAlignment::right);
  const std::string name = GameText(kTextHeroNames + family, unit);
  DrawPanelText(name, {panel.fStand - 30, kHeight}, name.size() >= 11 ? 36 : 40, kPanelBlue);
}

void DrawUnit(XElementDraw& draw, const EquipPanel& panel) {
  const int family = draw.scene.m_iHeroTab;
  if (family < 0 || family > 3) return;
  const XUnitFamily& units = kUnitFamilies[family];
  const int unit = std::clamp(draw.scene.m_iSelectID[family], units.iFirstCard,
                              units.iFirstCard + units.iCount - 1) -
                   units.iFirstCard;
  const bool open = draw.scene.*panel.pOpen != 0;
  DrawLargeFigure(draw.element, {family,
                                 unit,
                                 {panel.fStand, 360},
                                 true,
                                 GetUnitLevel(family, unit).bBuy == 0,
                                 open ? GetHeldScale(draw.scene.m_pButtons[kPressFigure]) : 1});
  DrawTitle(panel, family, unit);
  (draw.element.*panel.drawSlots)(panel.vSlots, family, unit);
}

}  // namespace

bool DrawEquipPanel(XElementDraw& draw) {
  const EquipPanel& panel = draw.element.m_iID == kSuitPanel ? kSuits : kWalkers;
  const XItemProgress item = FindItem(draw.scene.m_iMiniShopSelectID, 0);
  if (item.eKind != panel.eKind) return true;
  DrawEquipButton(draw, item);
  DrawUnit(draw, panel);
  return true;
}
