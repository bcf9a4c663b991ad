#include <algorithm>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/item_ids.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

// What a kind of item adds to the panel: above the common texts, and below them.
struct XDetailsOf {
  ItemKind eKind;
  void (*heading)(XElementDraw& draw);
  void (*own)(XElementDraw& draw);
};
constexpr XDetailsOf kDetails[] = {
    {ItemKind::suit, DrawSuitHeading, nullptr},
    {ItemKind::mechanic, DrawMechanicHeading, nullptr},
    {ItemKind::tool, nullptr, DrawToolDetails},
    {ItemKind::ship, nullptr, DrawShipDetails},
    {ItemKind::weapon, nullptr, DrawWeaponDetails},
};

void Run(XElementDraw& draw, void (*XDetailsOf::*part)(XElementDraw&)) {
  for (const XDetailsOf& row : kDetails)
    if (row.eKind == draw.item.eKind && row.*part != nullptr) (row.*part)(draw);
}

// --- Common texts ---

// Nothing is left to buy. Where the store sells more, its price stands here.
void DrawTopLevel(const XElementDraw& draw) {
  constexpr int kLevel = 11;
  if (draw.offer.eStep == OfferStep::storeLevels) return;
  const std::string text = GameText(kTextCaptions, kLevel) + ": MAX";
  if (draw.scene.m_iMenuPowerUp != 0)
    return DrawPanelText(text, {470, 280}, 45, g_vColorWhite, TextHAlignment::left,
                         ID_FONT_REGULAR);
  PVRTVec2 pos{700, 462};
  switch (draw.item.eKind) {
    case ItemKind::ship: pos = {700, 542}; break;
    case ItemKind::tool: pos = {880, 557}; break;
    case ItemKind::weapon: pos = {570, 483}; break;
    case ItemKind::suit:
    case ItemKind::mechanic: pos = {680, 577}; break;
    default: break;
  }
  DrawPanelText(text, pos, 45, g_vColorWhite, TextHAlignment::center, ID_FONT_REGULAR);
}

// How long half the cost lasts, or would.
void DrawHalfCostDays(const XElementDraw& draw) {
  constexpr int kOffered = 0, kRunning = 7, kDays = 3;
  const int left = std::min(GetPowerUpCount(draw.item, kHalfCostPage), kDays);
  const int days = left > 0 ? left : kDays;
  const std::string text = GameText(kTextReminders, left > 0 ? kRunning : kOffered) + ": " +
                           CXSystemFiles::ToString(days) + (days >= 2 ? " days" : " day");
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, text, {568, 330}, 35, kPanelBlue,
                         TextHAlignment::center, TextVAlignment::top);
}

// What a suit does, or how to get one that comes with a pack.
std::string GetSuitText(const XElementDraw& draw) {
  constexpr int kHeroesOnly = 13;
  const int suit = draw.item.iIndex;
  if (draw.item.pPrice->iPack == 0)
    return suit == kHeroesOnly && draw.scene.m_iHeroTab != 0
               ? GameText(kTextOrders, 11)
               : GameText(kTextSuitGoals, 2 * suit + 1);
  const XGameEquipItems& saved = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit];
  const bool waits = !draw.bMaxLevel && !draw.item.IsOwned() && saved.iQuest == 0;
  return waits ? GameText(kTextSuitGoals, 2 * suit) : "";
}

void DrawSuitText(const XElementDraw& draw) {
  const float y = draw.element.m_iID == kShootingSuit ? 415 : 370;
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GetSuitText(draw), {446, y}, 30, kPanelBlue,
                         TextHAlignment::left, TextVAlignment::top);
}

// The stage at which a hero can be had.
void DrawStage(const XElementDraw& draw) {
  DrawPanelText(CXSystemFiles::ToString(draw.offer.iStage + 1), {683, 463}, 60, g_vColorWhite,
                TextHAlignment::left, ID_FONT_BOLD);
}

void DrawTexts(const XElementDraw& draw) {
  if (draw.bMaxLevel)
    DrawTopLevel(draw);
  else if (IsStageLocked(draw))
    DrawStage(draw);
  else if (draw.item.IsUnit() && draw.scene.m_iMenuPowerUp == kHalfCostPage)
    DrawHalfCostDays(draw);
  if (draw.item.eKind == ItemKind::suit) DrawSuitText(draw);
}

}  // namespace

bool IsStageLocked(const XElementDraw& draw) { return draw.iClearedStages < draw.offer.iStage; }

bool IsOfClosedFamily(const XItemProgress& item) {
  const int family = static_cast<int>(item.eKind) - static_cast<int>(ItemKind::hero);
  return item.IsUnit() && !IsFamilyOpen(*GetGameUIScene(), family);
}

// The panel of the selected element, piece by piece.
bool DrawDetails(XElementDraw& draw) {
  if (!draw.bDetails || draw.item.eKind == ItemKind::none) return true;
  Run(draw, &XDetailsOf::heading);
  DrawTexts(draw);
  Run(draw, &XDetailsOf::own);
  DrawItemStats(draw);
  DrawItemPrices(draw);
  DrawPowerUpGain(draw);
  return true;
}
