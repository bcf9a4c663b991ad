#include <algorithm>
#include <cstdint>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/shop/card_painter.h"
#include "ui/shop/card_texts.h"
#include "ui/shop/catalogue.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/sheet_button.h"

// One game pack in large, with arrows to the next. No window shows this page yet. One that does
// calls OnMoveEventPack and OnDrawEventPack in place of the game-pack tab's own page.

namespace {

constexpr PVRTVec2 kCard{568, 335};
constexpr float kLarge = 1.2f;
constexpr float kPriceLine = 191;  // of a card in its own size
constexpr PVRTVec2 kPrice{kCard.x, kCard.y + kLarge* kPriceLine};
constexpr XSheetFrame kBuy{ui_battle02, 6, 0, kPrice, 0.7f};
constexpr XSheetFrame kWatch{ui_battle01, 29, 4, kPrice};

XSheetFrame GetArrow(int side) {
  return {ui_battle01, 14, side, {110 + 915 * static_cast<float>(side), 335}, 2};
}

// Of the places that a wide card fills, it is laid out for one.
int GetSlot(const CXGameUIShop& shop) {
  int slot = shop.m_iEventPackIndex % kCardsOnPage;
  while (slot > 0 && GetCardKind(shop.m_iEventPackID, slot) == CardKind::none) --slot;
  return slot;
}

bool IsGift(int card) { return card == kCardFactory && IsFactoryGiftLeft(); }

// What the player has already isn't sold again.
bool IsOwned(int card) {
  if (card == kCardSpeed) return OwnsDoubleSpeed();
  return IsPackOwned(card) || (card == kCardOffers && IsOfferTaken(true, 0));
}

void DrawBuyButton(const CXGameUIShop& shop) {
  const int card = shop.m_iEventPackID, product = card + kFirstPackProduct;
  const CXButton& button = shop.m_pXButton[kShopEventBuy];
  DrawSheetButton(button, IsGift(card) ? kWatch : kBuy,
                  IsOwned(card) ? GetGreyedDesc() : XRenderDESC());
  const std::string price = IsGift(card) ? GameText(kTextShop, 7) : GetProductPrice(product);
  DrawPanelText(price, kPrice, 45 * GetHeldScale(button), g_vColorWhite, TextHAlignment::center,
                ID_FONT_REGULAR);
  const CardKind kind = GetCardKind(card, GetSlot(shop));
  if (kind == CardKind::doublePack) DrawCardRegularPrice(product, {kPrice.x - 150, kPrice.y});
}

void DrawCard(const XCardPainter& card) {
  const CardKind kind = GetCardKind(card.iCard, card.iSlot);
  const bool pack = kind == CardKind::pack || kind == CardKind::doublePack;
  const int wide = kind == CardKind::doublePack ? 5 : 2;
  card.Picture(ui_shop14, 5, wide, 0, 0, 1);
  if (pack) return DrawCardContents(card);
  constexpr int kSpeedOffer = 24;
  if (card.iCard == kCardOffers)
    card.Write(GameText(kTextShop, kSpeedOffer), 0, -20, 40);
  else
    card.Picture(ui_shop06, 0, OwnsDoubleSpeed() ? 2 : 1, 0, -20, 1);
}

void DrawPosition(int index) {
  const auto number = [](int value) { return CXSystemFiles::GetComma(value); };
  DrawPanelText(number(index + 1) + "/" + number(ID_GAME_EVENT_PACKS), {1025, 205}, 40,
                g_vColorWhite, TextHAlignment::center, ID_FONT_REGULAR);
}

// The amount of a currency, counted up to what is saved.
struct XCounter {
  float CXFileIOGame::*pSaved;
  int iFrames;
  float fX;
};
constexpr XCounter kCounters[] = {{&CXFileIOGame::m_fGold, 61, 660},
                                  {&CXFileIOGame::m_fGems, 51, 290}};

void DrawCounter(const XCounter& counter, XCashScroll& scroll) {
  constexpr double kMost = 9999999999.0;
  const float saved = GetSave<CXFileIOGame>()->*counter.pSaved;
  float shown = saved;
  if (scroll.fStep != 0) {
    shown = scroll.fShown = std::min(scroll.fShown + scroll.fStep, saved);
    if (++scroll.iFrames >= counter.iFrames) scroll = {scroll.fShown, 0, 0};
  }
  const double amount = std::clamp<double>(shown, 0, kMost);
  DrawPanelText(CXSystemFiles::GetComma(static_cast<std::uint64_t>(amount)), {counter.fX, 136}, 50,
                g_vColorWhite, TextHAlignment::right, ID_FONT_REGULAR);
}

}  // namespace

void CXGameUIShop::OnMoveEventPack() {
  if (m_iShopTab != kGamePacks) return;
  LoadUnits();
  CXButton& buy = m_pXButton[kShopEventBuy];
  if (IsGift(m_iEventPackID)) {
    if (IsClicked(buy, kWatch)) AskFactoryGift();
  } else if (!IsOwned(m_iEventPackID) && IsClicked(buy, kBuy)) {
    CXMusic::OnPlayWave(kWaveSelect);
    BuyFromCard(m_iEventPackID + kFirstPackProduct);
  }
  if (m_iEventPackID == kCardFactory) PayFactoryGift();
  if (m_iShopTab != kGamePacks) return;  // the gift leads to the factory
  if (m_iEventPackID == kCardSpeed)
    OwnsDoubleSpeed() ? MoveGameSpeed3XButtons() : MoveGameSpeed2XButtons();

  constexpr int kRest = 9;  // frames: the touch that opened the page doesn't turn it
  if (++m_iEventPackOpen <= kRest) return;
  for (int side = 0; side < 2; ++side) {
    if (!IsClicked(m_pXButton[kShopPage + side], GetArrow(side))) continue;
    CXMusic::OnPlayWave(kWaveSelect);
    const int by = side == 0 ? ID_GAME_EVENT_PACKS - 1 : 1;
    m_iEventPackIndex = (m_iEventPackIndex + by) % ID_GAME_EVENT_PACKS;
    m_iEventPackID = c_iGameEventPackIndex[m_iEventPackIndex];
    m_iGamePackPage = m_iEventPackIndex / kCardsOnPage;
  }
}

void CXGameUIShop::OnDrawEventPack() {
  if (m_iShopTab != kGamePacks) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  const XCardPainter card{*this, m_iEventPackID, GetSlot(*this), kCard, kLarge};
  const bool offers3X = m_iEventPackID == kCardSpeed && OwnsDoubleSpeed();
  if (offers3X) {
    DrawGameSpeed3XButtons();
    DrawGameSpeed3XTitle();
  } else {
    DrawCard(card);
    DrawBuyButton(*this);
    if (m_iEventPackID == kCardSpeed) DrawGameSpeed2XButtons();
  }
  DrawPosition(m_iEventPackIndex);
  for (int side = 0; side < 2; ++side)
    DrawSheetButton(m_pXButton[kShopPage + side], GetArrow(side));
}

void CXGameUIShop::OnDrawButton() {
  DrawSheetButton(m_pXButton[kShopClose], {m_iSpriteIDShop, 1, 1, {1090, 40}});
  if (m_iShopTab != kGems && m_iShopTab != kGold) return;
  for (int money = 0; money < 2; ++money) DrawCounter(kCounters[money], m_XCashScroll[money]);
}

void CXGameUIShop::OnDrawShopBack() {
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  if (m_iShopTab != kGems && m_iShopTab != kGold) return;
  const XRenderDESC resting = Shaded(0.85f);
  for (const auto& [frame, greyOn] : {std::pair{4, +kGold}, {5, +kGems}, {6, +kClosed}})
    DrawSheetFrame({ui_shop14, 0, frame, {568, 320}, 0.9f},
                   m_iShopTab == greyOn ? resting : XRenderDESC());
}
