#include <algorithm>
#include <cstdlib>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/game_params.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/shop/card_painter.h"
#include "ui/shop/card_texts.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/widgets/sheet_button.h"

void XCardPainter::Write(const std::string& text, float x, float y, float size,
                         const PVRTVec3& tint, int font, TextHAlignment align) const {
  CXRender2D::DrawString(font, text, At(x, y), size * fHeld, tint, align, TextVAlignment::center);
}

void XCardPainter::Picture(int sheet, int motion, int frame, float x, float y, float scale) const {
  DrawSheetFrame({sheet, motion, frame, At(x, y), scale * fHeld});
}

void XCardPainter::Icon(int motion, int frame, float x, float y, float scale) const {
  Picture(ui_shop14, motion, frame, x, y, scale);
}

void DrawCardRegularPrice(int product, const PVRTVec2& pos) {
  std::string name, price;
  CXGameUIParams::SetNameOrderID(product, name, price);
  DrawRegularPrice(std::strtof(price.c_str() + 2, nullptr), pos);
}

namespace {

constexpr int kCardMotion = 5, kHighlight = 4;

std::string Text(int line) { return GameText(kTextShop, line); }

// A card that was brought forward shines for a second.
bool IsHighlighted(const CXGameUIShop& shop, int card, int slot) {
  const bool twice = card == kCardDroids || card == kCardBugs;
  return shop.m_iGamePackSelected != 0 && shop.m_iGamePackSelectedID == card &&
         (!twice || shop.m_iGameCardIndex == slot);
}

bool IsOnOffer(int card) {
  return GetCardKind(card, 0) == CardKind::doublePack ||
         GetCardKind(card, 2) == CardKind::doublePack;
}

void DrawPrice(const XCardPainter& card, int product, bool free) {
  if (free) {
    card.Icon(8, 0, -55, 191, 0.6f);
    card.Write(Text(7), 25, 191, 50);
    return;
  }
  constexpr float kSize = 50;
  const std::string price = GetProductPrice(product);
  card.Write(price, 0, 191, kSize);
  if (!IsOnOffer(card.iCard)) return;
  // Prices of some countries have many digits: the regular one makes room.
  const float half = GetFontManager()->GetWidth(ID_FONT_REGULAR, price, kSize) / 2;
  DrawCardRegularPrice(product, card.At(std::min(-120.0f, -half - 60), 191));
}

void DrawRibbon(const XCardPainter& card) {
  constexpr int kRookie = 23;
  if (card.iCard == kRookie || card.iCard == kCardAllHeroes || card.iCard == kCardDroids)
    card.Icon(8, 1, IsOnOffer(card.iCard) ? 175 : 74, -215, 1);
}

void DrawPack(XCardPainter card, const XCardButton& button) {
  const bool free = card.iCard == kCardFactory && IsFactoryGiftLeft();
  card.fHeld = GetHeldScale(card.shop.m_pXButton[button.iButton]);
  card.vMiddle = button.frame.vPos;
  DrawSheetButton(card.shop.m_pXButton[button.iButton], button.frame,
                  IsPackOwned(card.iCard) ? GetGreyedDesc() : XRenderDESC());
  if (IsHighlighted(card.shop, card.iCard, card.iSlot))
    DrawSheetFrame({ui_shop14, kCardMotion, kHighlight, card.vMiddle,
                    IsOnOffer(card.iCard) ? 2 * card.fHeld : card.fHeld, card.fHeld});
  DrawCardContents(card);
  DrawRibbon(card);
  DrawPrice(card, button.iProduct, free);
  card.Write(free ? GameText(kTextReminders, 12) : Text(17), 0, -205, 30, kCardTitle,
             ID_FONT_REGULAR_NO_OUTLINE);
  if (card.iCard == kCardAllHeroes) {
    const std::string text = Text(30);
    const float size = CXSystemFiles::GetConvertStringLength(text) > 65 ? 28 * 0.9f : 28;
    CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, text, {card.vMiddle.x, 627}, size,
                           g_vColorWhite, TextHAlignment::center, TextVAlignment::center);
  }
}

}  // namespace

void CXGameUIShop::OnDrawGamePack() {
  for (int slot = 0; slot < kCardsOnPage; ++slot)
    OnDrawGameCard(GetCardPlace(m_vPos, slot), 2 - slot % 2, slot,
                   c_iGameEventPackIndex[kCardsOnPage * m_iGamePackPage + slot]);
  if (m_iShopTab == kGamePacks && !IsSliding() && m_iTick != 0)
    for (int side = 0; side < 2; ++side)
      DrawSheetButton(m_pXButton[kShopPage + side], GetPageArrow(side));
  constexpr int kHighlightFrames = 60;
  if (m_iGamePackSelected != 0 && ++m_iGamePackSelected > kHighlightFrames) m_iGamePackSelected = 0;
}

void CXGameUIShop::OnDrawGameCard(PVRTVec3 pos, int, int slot, int card) {
  const CardKind kind = GetCardKind(card, slot);
  if (kind == CardKind::none) return;
  const XCardPainter painter{*this, card, slot, {pos.x, m_vPos.y}};
  switch (kind) {
    case CardKind::speed2X:
    case CardKind::speed3X: return DrawSpeedCard(painter, kind);
    case CardKind::dayOffers:
    case CardKind::monthOffers: return DrawOffersCard(painter, kind);
    default: return DrawPack(painter, GetCardButtons(card, slot, {pos.x, pos.y}, m_vPos.y).front());
  }
}

void CXGameUIShop::DrawLoadingCard(PVRTVec3 pos) {
  CXRender2D::DrawString(ID_FONT_BOLD, "Loading", {pos.x, pos.y}, 30, g_vColorWhite,
                         TextHAlignment::center, TextVAlignment::center);
}
