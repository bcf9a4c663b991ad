#include <algorithm>
#include <cstdio>
#include <iterator>

#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/item_ids.h"
#include "data/level_caps.h"
#include "render/font_manager.h"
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

// --- What the next level adds ---

float MineralIncome(int family) {
  constexpr float kIncome[4] = {0.2f, 0.2f, 0.24f, 0.17f};
  return kIncome[std::clamp(family, 0, 3)];
}

// A tool's rate at a level. Most grow by a share of the rate at level 0.
using Rate = float (*)(float level, int family);
constexpr Rate kGold = [](float level, int) { return 100 + 50 * level; };
constexpr Rate kIncome = [](float level, int family) {
  return MineralIncome(family) * (1 + 0.35f * level);
};
constexpr Rate kCoolingTime = [](float level, int) { return 1 + 2 * level; };
constexpr Rate kSkills = [](float level, int) { return 1 + 0.3f * level; };
constexpr Rate kAttacks = [](float level, int) { return 200 + 0.025f * level; };
constexpr Rate kItems = [](float level, int) { return 10 + level; };

std::string Gain(Rate rate, int level, int family, const char* sign, float factor) {
  const float now = std::max(rate(static_cast<float>(level), family), 0.001f);
  const float next = rate(static_cast<float>(level + 1), family);
  char text[32];
  std::snprintf(text, sizeof text, "%s%.1f%%", sign, (next - now) * 100 / now * factor);
  return text;
}

// --- Pictures beside some tools ---

void DrawMineralStore(const XElementDraw& draw, int level) {
  constexpr int kBlink = 59;
  const int flash = draw.scene.m_bToolsResumeSelect;  // a card has just sent the player here
  const bool dark = flash >= 1 && flash <= kBlink && draw.element.m_iCurTick % 20 <= 9;
  const int store = GetMineralStore(draw.scene.m_iHeroTab, level);
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE,
                         "MAX: " + (dark ? "" : CXSystemFiles::GetComma(store)), {730, 400}, 35,
                         {1, 1, 1}, TextHAlignment::left, TextVAlignment::center);
}

// A production button that charges again and again.
void DrawCharge(const XElementDraw& draw, int) {
  constexpr int kCycle = 120, kFull = 100;
  constexpr XSheetFrame kCover{ui_battle30, 0, 0, {774, 419}, 0.9f};  // as in a battle
  DrawSheetFrame({ui_battle10, 7, 0, {775, 425}, 0.9f});
  const int tick = draw.element.m_iCurTick % kCycle;
  if (tick >= kFull) return;
  PVRTVec4 rest = GetTouchBox(kCover);
  const float charged = rest.w * static_cast<float>(tick) / kFull;
  rest.y += charged;
  rest.w -= charged;
  CXSurface::OnBeginClip(rest);
  DrawSheetFrame(kCover);
  CXSurface::OnEndClip(rest);
}

// The power-up items that may drop.
void DrawItems(const XElementDraw&, int) {
  constexpr int kItemSheets[8] = {677, 679, 676, 681, 680, 684, 678, 683};
  constexpr int kGlowSheet = 528, kGlow = 42, kFlat = 7;
  const VXSPRITE* glowSheet = GetGameUIScene()->SetLoadSpriteBattleShip(kGlowSheet);
  XRenderDESC glow;
  glow.m_iRenderMode = 3;
  for (int i = 0; i < 8; ++i) {
    const PVRTVec2 pos{795 + 55 * static_cast<float>(i % 4), 380 + 55 * static_cast<float>(i / 4)};
    if (glowSheet != nullptr) DrawSheetFrame({0, kGlow, 0, pos, 0.26f, 0, glowSheet}, glow);
    DrawSheetFrame({kItemSheets[i], 0, 0, pos, i == kFlat ? 0.6f : 0.55f, i == kFlat ? 0.45f : 0});
  }
}

// --- The tools ---

struct Tool {
  int iID;
  const char* szTitle;
  const char* szKind;
  int iBox;  // picture beside the gain
  const char* szLabel;
  Rate rate;  // null: the mineral store, whose gain is no share
  const char* szSign = "+";
  float fFactor = 1;
  void (*extra)(const XElementDraw& draw, int level) = nullptr;
};
const Tool kTools[] = {
    {kToolGold, "Gold Earned", "COMMON", 8, "Next Rate", kGold},
    {kToolMinerals, "Mineral Max", "ENGINE", 4, "Add", nullptr, "+", 1, DrawMineralStore},
    {kToolIncome, "Mineral Speed Up", "ENGINE", 4, "Next Rate", kIncome},
    {kToolProduction, "Cooling Time Reduction", "ENGINE", 6, "Sub Rate", kCoolingTime, "-", 1,
     DrawCharge},
    {kToolSkills, "Skill Speed Up", "BATTLE", 2, "Next Rate", kSkills},
    {kToolAttacks, "Attack Speed Up", "BATTLE", 1, "Next Rate", kAttacks, "+", 1000},
    {kToolItems, "Item Rate Increase", "ITEMS", 3, "Next Rate", kItems, "+", 1, DrawItems},
    {kToolUnitCards, "Power Item Rate Increase", "ITEMS", 3, "Next Rate", kItems},
};

std::string GainOf(const Tool& tool, int level, int family) {
  if (tool.rate != nullptr) return Gain(tool.rate, level, family, tool.szSign, tool.fFactor);
  const int more = GetMineralStore(family, level + 1) - GetMineralStore(family, level);
  return "+" + CXSystemFiles::GetComma(more);
}

void DrawGain(const Tool& tool, const std::string& gain) {
  constexpr size_t kLong = 16;
  DrawSheetFrame({ui_battle09, 4, tool.iBox, {765, 310}, 0.9f});
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, tool.szLabel, {790, 290}, 25, kPanelBlue,
                         TextHAlignment::left, TextVAlignment::center);
  CXRender2D::DrawString(ID_FONT_BOLD, gain, {790, 310}, gain.size() >= kLong ? 45 * 0.9f : 45,
                         {1, 1, 1}, TextHAlignment::left, TextVAlignment::center);
}

}  // namespace

bool DrawToolPlate(XElementDraw& draw) {
  DrawClippedFace(draw, kItemListArea);
  return true;
}

bool DrawToolCard(XElementDraw& draw) {
  if (draw.element.m_bEnabled != 0)
    DrawClippedPicture(draw, kItemListArea, CXGameUIScene::GetSheet(ui_battle23));
  return true;
}

void DrawToolDetails(XElementDraw& draw) {
  const int id = draw.element.m_iID;
  const auto* tool = std::find_if(std::begin(kTools), std::end(kTools),
                                  [id](const Tool& row) { return row.iID == id; });
  if (tool == std::end(kTools)) return;
  const int level = std::clamp(draw.iLevel, 0, std::max(draw.iLevelCap - 1, 0));
  if (tool->extra != nullptr) tool->extra(draw, level);
  DrawItemHead({ui_battle23, draw.element.m_XRenderBaseDESC.iCurMotion, 0, {770, 150}, 0.85f},
               ID_FONT_BOLD, tool->szTitle, tool->szKind);
  DrawSheetFrame({ui_battle06, 30, 2, {790, 168}, 1});
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE,
                         GameText(kTextTools, 2 * (id - kToolCards.iFirst) + 1), {730, 206}, 30,
                         kPanelBlue, TextHAlignment::left, TextVAlignment::top);
  DrawGain(*tool, GainOf(*tool, level, draw.scene.m_iHeroTab));
}
