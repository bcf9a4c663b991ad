#include <algorithm>

#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

namespace {

constexpr std::uint64_t kMostShown = 9999999999u;

int CounterOf(int id) {
  switch (id) {
    case kGemsBar: return GIFT_GEMS;
    case kMoneyBar: return GIFT_GOLD;
    default: return GIFT_BLACKSTONE;
  }
}

float SavedAmount(int counter) {
  switch (counter) {
    case GIFT_GEMS: return GetSave<CXFileIOGame>()->m_fGems;
    case GIFT_GOLD: return GetSave<CXFileIOGame>()->m_fGold;
    default: return GetSave<CXFileIOGameEquip>()->m_fBlackStone;
  }
}

// After a grant the bar counts up to the saved amount.
float CountUp(int counter, float saved) {
  CXGameUIScene& scene = *GetGameUIScene();
  if (scene.m_iGetColonyBonusTick[counter] == 0) return saved;
  float(&bonus)[3] = scene.m_fGetColonyBonus[counter];  // shown, step
  bonus[0] = std::min(bonus[0] + bonus[1], saved);
  return bonus[0];
}

std::uint64_t Whole(float amount) {
  return amount > 0 ? static_cast<std::uint64_t>(std::min(amount, 1e18f)) : 0;
}

}  // namespace

bool DrawMoneyBar(XElementDraw& draw) {
  const int counter = CounterOf(draw.element.m_iID);
  std::uint64_t amount = Whole(CountUp(counter, SavedAmount(counter)));
  if (counter != GIFT_BLACKSTONE) amount = std::min(amount, kMostShown);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos,
                            {0, 0, 0}, draw.vScale, &draw.desc);
  const bool whole = GetBattleUI()->m_pGameUIShop->m_iShopTab != 0 ||
                     draw.scene.m_iGetColonyBonusTick[counter] != 0;
  const std::string text =
      whole ? CXSystemFiles::GetComma(amount) : CXSystemFiles::GetMKFont(amount);
  const float size = draw.vScale.x * 58.18f * (text.size() >= 10 ? 0.8f : 1);
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, text, {draw.vPos.x + 2, draw.vPos.y}, size,
                         {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
  return true;
}
