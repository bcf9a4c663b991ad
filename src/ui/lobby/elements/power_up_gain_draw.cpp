#include <algorithm>
#include <cstdint>

#include "app/system_files.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/unit_stats.h"

namespace {

// The value that a page raises, when its power-up was bought so often and no other.
float GetValue(const XItemProgress& unit, int page, int count) {
  XPowerUps powerUps{};
  powerUps[page] = count;
  const XUnitFigures stats = GetUnitStats(unit, powerUps);
  switch (page) {
    case 1: return stats.fHP;
    case 2: return stats.fAttack[0];
    case 3: return stats.fAttack[1];
    case kHalfCostPage: return stats.fCost;
    default: return stats.fAttack[2];
  }
}

}  // namespace

void DrawGainLevel(int level) {
  DrawPanelText(CXSystemFiles::GetComma(level), {326, 204}, 35, g_vColorWhite,
                TextHAlignment::center, ID_FONT_BOLD_NO_OUTLINE);
}

void DrawGain(const std::string& text, int font) {
  DrawPanelText(text, {470, 280}, text.size() >= 10 ? 55 * 0.9f : 55, g_vColorWhite,
                TextHAlignment::left, font);
}

std::string GetGainText(float gain) {
  constexpr float kMost = 1e15f;  // damaged saves know no limit
  const float shown = gain > 0 ? std::min(gain, kMost) : 0;
  return CXSystemFiles::GetComma(static_cast<std::uint64_t>(shown));
}

void DrawPowerUpGain(const XElementDraw& draw) {
  const int page = draw.scene.m_iMenuPowerUp;
  if (page < 1 || page > 5 || !draw.item.IsUnit()) return;
  const bool halfCost = page == kHalfCostPage;
  if (!halfCost) DrawGainLevel(draw.iLevel + 1);
  if (draw.bMaxLevel) return;
  const float now = GetValue(draw.item, page, draw.iLevel);
  const float next = GetValue(draw.item, page, draw.iLevel + 1);
  DrawGain(halfCost ? "-" + GetGainText(now - next) : "+" + GetGainText(next - now));
}
