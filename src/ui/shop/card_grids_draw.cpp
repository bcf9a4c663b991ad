#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/shop/card_painter.h"
#include "ui/shop/card_texts.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/sheet_button.h"

// Cards that are a panel with a grid of small buttons.

namespace {

std::string Text(int line) { return GameText(kTextShop, line); }

// One of the small buttons, larger while it is held.
XCardPainter DrawButton(const XCardPainter& card, const XCardButton& button, bool greyed) {
  XCardPainter place = card;
  const CXButton& state = card.shop.m_pXButton[button.iButton];
  place.vMiddle = button.frame.vPos;
  place.fHeld = GetHeldScale(state);
  DrawSheetButton(state, button.frame, greyed ? GetGreyedDesc() : XRenderDESC());
  return place;
}

std::vector<XCardButton> ButtonsOf(const XCardPainter& card) {
  return GetCardButtons(card.iCard, card.iSlot, {card.vMiddle.x, card.vMiddle.y}, card.vMiddle.y);
}

// Panel and title stand where those of the money pages do.
void DrawPanel(const XCardPainter& card, int frame, float x, const std::string& title) {
  card.Icon(0, frame, x, 75, 1);
  card.Write(title, x, -136, 30, kCardTitle);
}

// --- Game speed ---

bool IsAdAsleep(const XSpeedAds& ads) {
  const bool untilPlayed = &ads == &kSpeed2XAds;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  return AdsAreOff() || GetSpeedAdWait(ads) != 0 || (untilPlayed && options.*ads.pSeconds != 0);
}

void DrawAdButton(const XCardPainter& place, const XSpeedAds& ads) {
  place.Icon(8, 0, -62, 69, 0.5f);
  const int left = GetSave<CXFileIOOptionsExt>()->*ads.pAdsLeft;
  if (left != 0) place.Write(GetAdsLeftText(left), 0, -70, 30);
  place.Write("+" + Text(3), 0, 30, 35);
  if (!AdsAreOff()) place.Write(Text(7), 10, 69, 40);
}

void DrawGems(const XCardPainter& place) {
  const auto gems = static_cast<std::uint64_t>(g_vGamePackGemsGold[kCardSpeed].x);
  place.Icon(7, 1, -50, 30, 0.5f);
  place.Write("+" + CXSystemFiles::GetComma(gems), -30, 30, 35, g_vColorWhite, ID_FONT_BOLD,
              TextHAlignment::left);
}

std::string GetSpeedTitle(bool triple) {
  const int left = GetSave<CXFileIOOptionsExt>()->m_iGameSpeed3XSeconds;
  if (!triple) return "2X SPEED PACK";
  return left != 0 ? Text(9) + " " + GetTimeText(left) : "3X SPEED PACK";
}

}  // namespace

void DrawSpeedCard(const XCardPainter& card, CardKind kind) {
  const bool triple = kind == CardKind::speed3X;
  const XSpeedAds& ads = triple ? kSpeed3XAds : kSpeed2XAds;
  DrawPanel(card, triple ? 5 : 6, triple ? 120 : 0, GetSpeedTitle(triple));
  const bool owned = !triple && OwnsDoubleSpeed();
  const auto buttons = ButtonsOf(card);
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i) {
    const bool asleep = owned || (i == 0 && IsAdAsleep(ads));
    const XCardPainter place = DrawButton(card, buttons[i], asleep);
    place.Picture(ui_shop06, 0, triple ? 2 : 1, 0, -25, 0.5f);
    if (i == 0) {
      DrawAdButton(place, ads);
      continue;
    }
    if (triple)
      place.Write("+" + Text(3 + i), 0, 30, 40);
    else
      DrawGems(place);
    place.Write(GetProductPrice(buttons[i].iProduct), 0, 69, 40);
  }
  if (triple && card.shop.m_iShopTab == CXGameUIShop::kGamePacks)
    DrawPanelText(Text(10), {807, 627}, 28, g_vColorWhite, TextHAlignment::center);
}

void DrawOffersCard(const XCardPainter& card, CardKind kind) {
  const bool forMonth = kind == CardKind::monthOffers;
  DrawPanel(card, 5, 120, Text(forMonth ? 19 : 18));
  const auto buttons = ButtonsOf(card);
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i) {
    const XCardPainter place = DrawButton(card, buttons[i], IsOfferTaken(forMonth, i));
    const std::string name = Text((forMonth ? 24 : 20) + i);
    const bool isLong = CXSystemFiles::GetConvertStringLength(name) > 50;
    place.Write(name, 0, -20, isLong ? 33 * 0.95f : 33);
    place.Write(GetProductPrice(buttons[i].iProduct), 0, 69, 40);
    const bool chosen = card.shop.m_iGamePackSelected != 0 && card.shop.m_iGameCardFocus - 1 == i &&
                        card.shop.m_iGamePackSelectedID == kCardOffers;
    if (chosen) DrawSheetFrame({ui_shop14, 5, 4, place.vMiddle, 0.86f, 0.45f});
  }
}
