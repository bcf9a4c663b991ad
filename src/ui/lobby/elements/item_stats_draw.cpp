#include <algorithm>
#include <iterator>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/structures/base.h"
#include "data/equipment.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "render/render2d.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/unit_stats.h"
#include "ui/widgets/sheet_button.h"

namespace {

// --- Walkers: their own values, and half of the pilot's ---

void AddPilot(XUnitFigures& stats, const XItemProgress& pilot) {
  const XUnitFigures own = GetPlainStats(pilot, GetPowerUps(pilot));
  stats.fHP += own.fHP * kPilotHPShare;
  for (int attack = 0; attack < 3; ++attack)
    stats.fAttack[attack] += own.fAttack[attack] * kPilotAPShare;
}

XUnitFigures GetWalkerStats(const XItemProgress& walker) {
  XUnitFigures stats = GetPlainStats(walker, {});
  const XItemProgress pilot = FindItem(GetWearer(walker), 0);
  if (pilot.eKind == ItemKind::hero) AddPilot(stats, pilot);
  const float cost = pilot.IsUnit() ? GetUnitStats(pilot, GetPowerUps(pilot)).fCost : 0;
  const XProductionRow* row = FindSpecialUnitRow(kMechanicCards.iFirst + walker.iIndex);
  if (row != nullptr) stats.fCost = GetSpecialUnitCost(*row, cost);
  return stats;
}

void DrawWalkerStats(const XElementDraw& draw) {
  const XUnitFigures stats = GetWalkerStats(draw.item);
  const struct {
    int iCaption;
    const char* szNumber;
    int iAttacks;  // that the walker needs
    float fValue;
  } rows[] = {
      {13, "", 0, stats.fHP},         {14, "", 0, stats.fAttack[0]},
      {14, "2", 2, stats.fAttack[1]}, {14, "3", 3, stats.fAttack[2]},
      {16, "", 0, stats.fCost},       {17, "", 0, stats.fCritical * 100},
      {18, "", 0, stats.fAG * 100},   {19, "", 0, stats.fUT * 100},
  };
  PVRTVec2 pos{707, stats.iAttacks >= 3 ? 100.0f : 135.0f};
  for (const auto& row : rows) {
    if (stats.iAttacks < row.iAttacks) continue;
    DrawStatRow({pos, 0, static_cast<int>(&row - rows), 0, GetStatText(row.fValue),
                 GameText(kTextCaptions, row.iCaption) + row.szNumber});
    pos.y += kStatRowHeight;
  }
}

// --- Battle ships and their weapons ---

constexpr int kAdvance = 4, kWalls = 5;  // weapons by their place

// What each weapon raises, as a part of the base; 0: nothing that has a number
constexpr int kWeaponParts[] = {kPartWeapon01, kPartWeapon02, kPartWeapon03, kPartWeapon04, 0,
                                kPartLife};

int GetWeaponLevel(int ship, int weapon) {
  return FindItem(kWeaponCards.iFirst + weapon, ship).GetLevel();
}

// Levels above the highest that gems bring count more.
float GetGrownLevel(int ship, int weapon, int level) {
  auto grown = static_cast<float>(level);
  CXGameUIPlayer::SetWeaponsLevelUpMax(grown, weapon, ship);
  return grown;
}

float GetShipLife(int ship, int walls) {
  auto level = static_cast<float>(FindItem(kShipCards.iFirst + ship, 0).GetLevel());
  CXGameUIPlayer::SetBattleShipLevelUpMax(level, ship);
  float life = (level + 1) * kBaseStrengths[ship].fHP;
  CXGameUIPlayer::SetBattleShipLV(life, kPartLife, ship);
  CXGameUIPlayer::SetBattleShipLVEX(life, kPartWalls, ship, GetGrownLevel(ship, kWalls, walls));
  return life;
}

}  // namespace

float GetWeaponValue(int ship, int weapon, int level) {
  if (weapon == kWalls) return GetShipLife(ship, level);
  const XBaseStrength& strength = kBaseStrengths[ship];
  float value = strength.fAP * (1 + strength.fAPRate * GetGrownLevel(ship, weapon, level));
  CXGameUIPlayer::SetBattleShipLV(value, kWeaponParts[weapon], ship);
  return value;
}

namespace {

std::string GetAdvanceText(int level) { return GameText(kTextCaptions, level == 0 ? 10 : 39); }

struct ShipRow {
  int iWeapon;
  int iTable, iCaption;
  const char* szNumber;
  int iIcon;
  bool bGuns;  // only ships with guns of their own
};
constexpr ShipRow kShipRows[] = {
    {kWalls, kTextCaptions, 13, "", 7, false}, {0, kTextCaptions, 15, "", 2, false},
    {1, kTextCaptions, 15, "2", 3, false},     {2, kTextWeapons, 5, "", 1, true},
    {3, kTextWeapons, 7, "", 5, true},         {kAdvance, kTextWeapons, 9, "", 6, false},
};

void DrawShipRow(const XElementDraw& draw, const ShipRow& row, const PVRTVec2& pos) {
  const int ship = draw.item.iIndex, level = GetWeaponLevel(ship, row.iWeapon);
  const bool advance = row.iWeapon == kAdvance;
  const std::string caption = GameText(row.iTable, row.iCaption) + row.szNumber;
  const float size = CXSystemFiles::GetConvertStringLength(caption) >= 10 ? 26 * 0.95f : 26;
  DrawStatRow(
      {pos, 1, row.iIcon, draw.item.IsOwned() && !advance ? level + 1 : 0,
       advance ? GetAdvanceText(level) : GetStatText(GetWeaponValue(ship, row.iWeapon, level)),
       caption, g_vColorWhite, size,
       advance ? ID_FONT_REGULAR_NO_OUTLINE : ID_FONT_BOLD_NO_OUTLINE});
  if (advance && level == 0 && Registry().m_bAlertBattleShipHint != 0)
    draw.element.DrawAlertIcon({pos.x + 77, pos.y, 0}, {0.7f, 0.7f, 0.7f}, 1);
}

void DrawShipStats(const XElementDraw& draw) {
  constexpr int kFirstWithoutGuns = 3;
  const int ship = draw.item.iIndex;
  const std::string name = GameText(kTextForts, ship);
  DrawPanelText(name, {308, 153}, name.size() >= 11 ? 47 * 0.9f : 47);
  DrawLevelBar({{426, 225}, -100, 3}, std::min(draw.iLevel, draw.iLevelCap - 1), draw.iLevelCap);
  DrawSheetFrame({ui_battle09, 0, 5, {411, 273}});
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextFortNotes, ship), {301, 278}, 30,
                         kPanelBlue, TextHAlignment::left, TextVAlignment::top);
  PVRTVec2 pos{1010, 135};
  for (const ShipRow& row : kShipRows) {
    if (row.bGuns && ship >= kFirstWithoutGuns) continue;
    DrawShipRow(draw, row, pos);
    pos.y += kStatRowHeight;
  }
}

void DrawWeaponGain(const XElementDraw& draw) {
  const int weapon = draw.item.iIndex, level = draw.iLevel;
  if (weapon == kAdvance) return DrawGain(GetAdvanceText(level), ID_FONT_REGULAR);
  const int ship = std::clamp(draw.scene.m_iLastSelectID[kSelectBattleShip] - kShipCards.iFirst, 0,
                              static_cast<int>(std::size(kBaseStrengths)) - 1);
  DrawGainLevel(level + 1);
  DrawGain("+" + GetGainText(GetWeaponValue(ship, weapon, level + 1) -
                             GetWeaponValue(ship, weapon, level)));
}

void DrawToolLevel(const XElementDraw& draw) {
  DrawPanelText(CXSystemFiles::ToString(draw.iLevel + 1), {790, 168}, 35, g_vColorWhite,
                TextHAlignment::center, ID_FONT_BOLD_NO_OUTLINE);
}

}  // namespace

void DrawItemStats(const XElementDraw& draw) {
  if (draw.item.pPrice == nullptr || draw.item.pPrice->iLevels == 0) return;
  switch (draw.item.eKind) {
    case ItemKind::mechanic: return DrawWalkerStats(draw);
    case ItemKind::ship: return DrawShipStats(draw);
    case ItemKind::weapon: return DrawWeaponGain(draw);
    case ItemKind::tool: return DrawToolLevel(draw);
    default: return;
  }
}
