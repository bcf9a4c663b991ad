#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/units/unit_kinds.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/level_caps.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_button.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/large_figure.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/power_up_rules.h"
#include "ui/lobby/elements/special_units.h"
#include "ui/lobby/elements/unit_stats.h"
#include "ui/widgets/sheet_button.h"

// What stands beside the list of the heroes screen: the selected unit with all that it can do. The
// places of the rows and buttons are also those of their taps (unit_card_panel.cpp).

namespace {

constexpr TextHAlignment kCentre = TextHAlignment::center;

struct PanelUnit {
  XElementDraw& draw;
  int iFamily;
  int iUnit;
  XItemProgress item;
  XPowerUps powerUps;
  XUnitFigures stats;
  int iAttacks;
  bool bSkillOpen;

  int GetCard() const { return draw.element.m_iID; }
  bool IsOwned() const { return item.IsOwned(); }
  bool IsInDeck() const { return draw.scene.m_bSelectInDeck[iFamily] != 0; }
};

// More days than a power-up of half the cost lasts come from damaged saves.
void MendHalfCost(const XItemProgress& item) {
  constexpr float kDays = 3;
  float& days = *FindPowerUp(item, kHalfCostPage);
  if (!(days < kDays + 1)) days = kDays;
}

PanelUnit GetPanelUnit(XElementDraw& draw) {
  const int family = std::clamp(draw.scene.m_iHeroTab, 0, 3);
  const XItemProgress item = FindItem(draw.element.m_iID, 0);
  MendHalfCost(item);
  const XPowerUps powerUps = GetPowerUps(item);
  const XStatePlayer* state = GetUnitState(family, item.iIndex);
  return {draw,
          family,
          item.iIndex,
          item,
          powerUps,
          GetUnitStats(item, powerUps),
          state != nullptr ? state->iAttackMax : 0,
          IsSkillOpen(family, item.iIndex)};
}

// --- The figure and what is written on it ---

void DrawHeadings(const PanelUnit& unit) {
  constexpr int kBuy = 1, kOff = 10;
  if (!unit.IsOwned()) {
    DrawPanelText(GameText(kTextCaptions, kBuy), {700, 270}, 55, g_vColorWhite, kCentre);
    DrawPanelText(GetSpecialText(unit.GetCard()), {700, 160}, 30, g_vColorWhite, kCentre);
  } else if (!unit.IsInDeck()) {
    DrawPanelText(GameText(kTextCaptions, kOff), {700, 270}, 55, g_vColorWhite, kCentre);
  }
  if (unit.iAttacks < 2 || unit.bSkillOpen) return;
  const int level = GetSkillLevel(unit.iFamily, unit.iUnit);
  DrawPanelText(GameText(kTextCostumes, 16) + "\n" + GameText(kTextCostumes, 12) +
                    CXSystemFiles::ToString(level),
                {700, 365}, 30, g_vColorWhite, kCentre);
}

void DrawName(const PanelUnit& unit) {
  const std::string name = GameText(kTextHeroNames + unit.iFamily, unit.iUnit);
  DrawPanelText(name, {308, 153}, name.size() >= 11 ? 47 * 0.9f : 47);
  const bool flies = CanFly(kUnitFamilies[unit.iFamily].iFirstObject + unit.iUnit);
  DrawPanelText(GameText(kTextMenus, flies ? 20 : 19), {308, 178}, 30, kPanelGreen);
  DrawLevelBar({{426, 225}, -100, 3}, unit.item.GetLevel(), unit.item.GetLevelCap());
  DrawSheetFrame({ui_battle09, 0, 5, {411, 273}});
}

// --- Its values ---

struct StatRow {
  int iCaption;
  int iPage;     // of its power-up, 0: none
  int iAttacks;  // that the unit needs
  float (*value)(const XUnitFigures& stats);
};
constexpr StatRow kRows[] = {
    {13, 1, 0, [](const XUnitFigures& s) { return s.fHP; }},
    {14, 2, 0, [](const XUnitFigures& s) { return s.fAttack[0]; }},
    {15, 3, 2, [](const XUnitFigures& s) { return s.fAttack[1]; }},
    {15, 5, 3, [](const XUnitFigures& s) { return s.fAttack[2]; }},
    {16, kHalfCostPage, 0, [](const XUnitFigures& s) { return s.fCost; }},
    {17, 0, 0, [](const XUnitFigures& s) { return s.fCritical * 100; }},
    {18, 0, 0, [](const XUnitFigures& s) { return s.fAG * 100; }},
    {19, 0, 0, [](const XUnitFigures& s) { return s.fUT * 100; }},
};

enum Plate { kPlain = 0, kRaisable = 1, kLocked = 3, kTooDear = 4 };

Plate GetPlate(const PanelUnit& unit, const StatRow& row) {
  if (row.iAttacks > 0 && !unit.bSkillOpen) return kLocked;
  if (row.iPage != kHalfCostPage) return row.iPage != 0 ? kRaisable : kPlain;
  const bool canHalve = HasHalfCost(unit.iFamily, unit.iUnit);
  const bool tooDear = static_cast<int>(unit.stats.fCost) > GetMineralLimit(unit.iFamily);
  if (tooDear && unit.IsOwned() && (!canHalve || unit.powerUps[kHalfCostPage] != 0))
    return kTooDear;
  return canHalve ? kRaisable : kPlain;
}

std::string GetCaption(const PanelUnit& unit, const StatRow& row) {
  const bool second = row.iAttacks == 3 || (row.iAttacks == 2 && unit.iFamily == kDevils);
  const int line = row.iAttacks == 2 && unit.iFamily == kDevils ? row.iCaption - 1 : row.iCaption;
  return GameText(kTextCaptions, line) + (second ? "2" : "");
}

// How often the power-up was bought, from 1; of half the cost the days that are left.
int GetMark(const PanelUnit& unit, const StatRow& row, Plate plate) {
  if (!unit.IsOwned() || row.iPage == 0 || plate == kLocked) return 0;
  if (row.iPage != kHalfCostPage) return unit.powerUps[row.iPage] + 1;
  return HasHalfCost(unit.iFamily, unit.iUnit) ? unit.powerUps[kHalfCostPage] : 0;
}

void DrawRow(const PanelUnit& unit, const StatRow& row, float y) {
  const Plate plate = GetPlate(unit, row);
  const bool red = row.iPage == kHalfCostPage && unit.IsOwned() &&
                   static_cast<int>(unit.stats.fCost) > GetMineralLimit(unit.iFamily);
  DrawStatRow({{1010, y},
               plate,
               static_cast<int>(&row - kRows),
               GetMark(unit, row, plate),
               GetStatText(row.value(unit.stats)),
               GetCaption(unit, row),
               red ? PVRTVec3{1, 0, 0} : g_vColorWhite});
  if (plate == kLocked)
    DrawPanelText("Lv" + CXSystemFiles::ToString(GetSkillLevel(unit.iFamily, unit.iUnit)),
                  {1087, y + 13}, 28, kPanelBlue, kCentre);
}

void DrawRows(const PanelUnit& unit) {
  float y = unit.iAttacks >= 3 ? 100 : 135;
  for (const StatRow& row : kRows) {
    if (unit.iAttacks < row.iAttacks) continue;
    DrawRow(unit, row, y);
    y += kStatRowHeight;
  }
}

// --- Buttons ---

void DrawPanelButton(const PanelUnit& unit, int button, const XSheetFrame& frame,
                     const std::string& caption, float size, const PVRTVec3& colour) {
  DrawSheetButton(unit.draw.element.m_pButton[button], frame);
  DrawPanelText(caption, frame.vPos, size, colour, kCentre);
}

void DrawDeckButton(const PanelUnit& unit) {
  constexpr int kButton = 1, kDeck = 20;
  constexpr PVRTVec3 kGrey{0.5f, 0.5f, 0.5f};
  const XUnitFamily& family = kUnitFamilies[unit.iFamily];
  if (unit.draw.bPause && unit.IsOwned() && !BeganBattle(family.iFirstSlot + unit.iUnit)) return;
  const bool inDeck = unit.IsOwned() && unit.IsInDeck();
  DrawPanelButton(unit, kButton, {ui_battle01, 19, inDeck ? 0 : 1, {334, 120}},
                  GameText(kTextCaptions, kDeck), 30,
                  unit.IsOwned() && !inDeck ? kGrey : g_vColorWhite);
}

void DrawCostumeButton(const PanelUnit& unit) {
  constexpr int kButton = 9;
  if (unit.draw.element.m_bCostume == 0 || (unit.IsOwned() && unit.draw.bPause)) return;
  const float size = Params().GetLanguageCode() == LANGUAGE_KOREAN ? 30 : 25;
  DrawPanelButton(unit, kButton, {ui_battle01, 42, unit.IsOwned() ? 0 : 1, {413, 120}},
                  GameText(kTextCostumes, 11), size, g_vColorWhite);
}

void DrawButtons(const PanelUnit& unit) {
  const bool newPlayer = GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress == 0;
  if (unit.IsOwned() ? newPlayer : unit.iFamily != kHeroes) return;
  DrawDeckButton(unit);
  if (unit.iFamily == kHeroes) DrawCostumeButton(unit);
}

}  // namespace

bool DrawUnitExtras(XElementDraw& draw) {
  CXGameUIBattleMiniShop& card = draw.element;
  if (card.m_bHideSelect != 0) return true;
  const PanelUnit unit = GetPanelUnit(draw);
  card.m_fStatValue = unit.stats.fCost;  // a dear unit's tap leads to the mineral store
  DrawLargeFigure(
      card, {unit.iFamily, unit.iUnit, {700, 360}, false, !unit.IsOwned() || !unit.IsInDeck()});
  if (unit.iFamily == kHeroes) card.DrawEquipPilot();
  DrawHeadings(unit);
  DrawName(unit);
  card.DrawPowerUpEquip({329, 350, 72}, unit.iFamily, unit.iUnit);
  if (unit.iFamily == kHeroes) card.DrawEquipMechanic({329, 460, 72}, kHeroes, unit.iUnit);
  DrawRows(unit);
  DrawButtons(unit);
  return true;
}
