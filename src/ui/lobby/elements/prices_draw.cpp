#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/sheet_ids.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

// The price beside the header of an upgrade screen is the offer that a press of it takes.

namespace {

constexpr int kMillion = 1000000;

enum Money { kGoldIcon, kGemsIcon, kStonesIcon };

// Each screen has its header at another place.
PVRTVec2 GetPricePlace(const XElementDraw& draw) {
  const XItemOffer& offer = draw.offer;
  switch (draw.item.eKind) {
    case ItemKind::tool: return {858, 557};
    case ItemKind::ship: return {678, 542};
    case ItemKind::weapon: return {offer.fDollars != 0 ? 533.0f : 548.0f, 486};
    case ItemKind::suit:
    case ItemKind::mechanic:
      if (offer.fDollars != 0) return {658, 577};
      return {648, offer.iStones != 0 ? 565.0f : 577.0f};
    default: return draw.scene.m_iMenuPowerUp != 0 ? PVRTVec2{568, 486} : PVRTVec2{678, 462};
  }
}

void DrawIcon(Money money, const PVRTVec2& pos, float scale) {
  DrawSheetFrame({ui_battle01, 16, money, pos, scale});
}

void DrawAmount(const XItemOffer& offer, PVRTVec2 pos) {
  const bool gems = offer.iGems != 0;
  const std::string text = CXSystemFiles::GetComma(gems ? offer.iGems : offer.iGold);
  if (text.size() >= 8) pos.x -= 10;
  if (text.size() <= 3) pos.x += 15;  // a few gems, too, stand in the middle
  DrawPanelText(text, pos, offer.iGold >= kMillion ? 45 * 0.8f : 45, g_vColorWhite,
                TextHAlignment::left, ID_FONT_BOLD);
  DrawIcon(gems ? kGemsIcon : kGoldIcon, {pos.x - 22, pos.y}, 0.5f);
}

void DrawStones(int price) {
  constexpr PVRTVec2 kPlace{663, 589};
  DrawPanelText(CXSystemFiles::GetComma(price), kPlace, price >= kMillion ? 30 * 0.8f : 30,
                g_vColorPale, TextHAlignment::left, ID_FONT_BOLD);
  DrawIcon(kStonesIcon, {kPlace.x - 12, kPlace.y}, 0.3f);
}

// In place of a price
void DrawNote(int line, const PVRTVec2& pos) {
  DrawPanelText(GameText(kTextCaptions, line), pos, 40, g_vColorWhite, TextHAlignment::center,
                ID_FONT_REGULAR);
}

}  // namespace

std::string GetDollarText(float price) {
  std::string text = "$ " + CXSystemFiles::ToString(price);
  GetBattleUI()->m_pGameUIShop->SetCountryCost(text);
  return text;
}

void DrawRegularPrice(float offer, const PVRTVec2& pos) {
  constexpr PVRTVec3 kGrey{0.9f, 0.9f, 0.9f};
  const std::string text = GetDollarText(GetBattleUI()->m_pGameUIShop->SetBuyCashDiscount(offer));
  DrawPanelText(text, pos, text.size() >= 8 ? 30 * 0.85f : 30, kGrey, TextHAlignment::center,
                ID_FONT_REGULAR);
  CXRender2D::DrawLine(pos.x - 40, pos.y, pos.x + 40, pos.y, {1, 0, 0, 1});
}

void DrawItemPrices(const XElementDraw& draw) {
  constexpr int kBuy = 1, kFree = 5;
  const XItemOffer& offer = draw.offer;
  if (offer.iGold == 0 && offer.iGems == 0 && offer.fDollars == 0) return;
  if (IsStageLocked(draw) || IsOfClosedFamily(draw.item)) return;
  const PVRTVec2 pos = GetPricePlace(draw);
  if (draw.scene.m_iUpgradeGuideStep == 1) return DrawNote(kFree, {700, pos.y});
  if (draw.scene.m_iMenuPowerUp != 0 && !draw.item.IsOwned()) return DrawNote(kBuy, pos);
  if (offer.fDollars != 0) {
    const std::string text = GetDollarText(offer.fDollars);
    DrawPanelText(text, {pos.x + 20, pos.y}, text.size() >= 8 ? 45 * 0.75f : 45, g_vColorWhite,
                  TextHAlignment::left, ID_FONT_REGULAR);
    DrawRegularPrice(offer.fDollars, {pos.x - 33, pos.y});
  } else {
    DrawAmount(offer, pos);
  }
  if (offer.iStones != 0) DrawStones(offer.iStones);
}
