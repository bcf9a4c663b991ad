#include <algorithm>
#include <cmath>
#include <iterator>

#include "app/mouse.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "ui/battle/battle_ui.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

// The pages of gem and gold packs: six cards each, the last one makes the player a V.I.P.

namespace {

constexpr int kVIPCard = kCashPacks - 1;

struct MoneyPage {
  const char* szTitle;
  PVRTVec2 vPanel, vTitle, vCards, vBadge;  // from the strip's place
  int iMotion;                              // of the cards' pictures
  int iButton, iProduct;                    // of the first card
  int XCashPack::*pAmount;
  PVRTVec3 vColor;  // of the amounts
};
constexpr MoneyPage kGemsPage{
    "GEMS PACK", {635, 75},     {635, -136}, {438, -23},        {782, 217},
    2,           kShopGemsCard, 0,           &XCashPack::iGems, {1, 0.682353f, 0.972549f}};
constexpr MoneyPage kGoldPage{
    "GOLD PACK", {0, 75},       {0, -136}, {-196, -23},       {148, 217},
    1,           kShopGoldCard, 6,         &XCashPack::iGold, {0.992157f, 0.960784f, 0.745098f}};

constexpr const char* kDailyGold[] = {
    "Receive 500,000 Gold daily.",      "하루 500,000 골드가 지급됩니다.",
    "получать 500,000 Gold суточных.",  "receba 500,000 Gold diariamente.",
    "nhận 500,000 Gold hàng ngày.",     "รับ 500,000 Gold ครั้งต่อวัน.",
    "recibe 500,000 Gold diariamente.", "Erhalten 500,000 Gold täglich.",
    "recevoir 500,000 Gold par jour.",
};
constexpr const char* kDailyGems[] = {
    "Receive 300 Gems daily.",      "하루 300 젬이 지급됩니다.",  "получать 300 Gems суточных.",
    "receba 300 Gems diariamente.", "nhận 300 Gems hàng ngày.",   "รับ 300 Gems ครั้งต่อวัน.",
    "recibe 300 Gems diariamente.", "Erhalten 300 Gems täglich.", "recevoir 300 Gems par jour.",
};
static_assert(std::size(kDailyGold) == LANGUAGE_COUNT && std::size(kDailyGems) == LANGUAGE_COUNT);

XSheetFrame CardOf(const MoneyPage& page, int card, const PVRTVec3& strip) {
  return {ui_shop14,
          page.iMotion,
          card,
          {strip.x + page.vCards.x + 200 * static_cast<float>(card % 3),
           strip.y + page.vCards.y + 205 * static_cast<float>(card / 3)}};
}

// The purchase begins when the player has closed this message.
void TellVIP(bool gems) {
  const CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  const int language = Params().GetLanguageCode();
  CXGameUIPopUp& notice =
      GetBattleUI()->AddNotice(gems ? kDailyGems[language] : kDailyGold[language]);
  notice.m_strTitle = "V.I.P";
  notice.m_strMessage2 =
      language == LANGUAGE_KOREAN ? "+광고 제거 (선택 광고 제외)" : "+Remove ADS";
  if (gems && options.m_iInAppsGemsTotal > kVIPGemsAbove) notice.m_iKind = kPopUpVIPGems;
  if (!gems && options.m_iInAppsGoldTotal > kVIPGoldAbove) notice.m_iKind = kPopUpVIPGold;
}

void MovePage(CXGameUIShop& shop, const MoneyPage& page) {
  for (int card = 0; card < kCashPacks; ++card) {
    if (!IsClicked(shop.m_pXButton[page.iButton + card], CardOf(page, card, shop.m_vPos))) continue;
    shop.m_iSendInAppIndex = page.iProduct + card;
    if (card == kVIPCard) TellVIP(&page == &kGemsPage);
    return;
  }
}

// Small plates promise the bonus of a first purchase.
bool HasFirstBonus(int card) {
  if (GetSave<CXFileIOOptions>()->m_iAdsFree != 0) return false;
  return card != 0 || Params().m_iPremiumPack != 0;
}

void DrawCard(CXGameUIShop& shop, const MoneyPage& page, int card) {
  const XSheetFrame frame = CardOf(page, card, shop.m_vPos);
  const PVRTVec2 at = frame.vPos;
  DrawSheetButton(shop.m_pXButton[page.iButton + card], frame);
  if (HasFirstBonus(card)) DrawSheetFrame({ui_shop14, 8, 4, at + PVRTVec2{60, -10}, 0.5f});

  const XCashPack& pack = g_XCashPack[card];
  const int multiple = std::max(Params().m_iCashMultiple, 1);
  const int amount = pack.*page.pAmount * multiple;
  DrawPanelText(CXSystemFiles::GetComma(amount), at + PVRTVec2{0, -69}, amount >= 1000000 ? 40 : 50,
                page.vColor, TextHAlignment::center, ID_FONT_BOLD);
  if (pack.iBlackStones != 0) {
    const PVRTVec2 stone = at + PVRTVec2{card == kVIPCard ? 10.0f : -30.0f, 25};
    DrawSheetFrame({ui_shop14, 7, 2, stone, 0.42f});
    DrawPanelText(CXSystemFiles::GetComma(pack.iBlackStones * multiple), stone + PVRTVec2{15, 0},
                  30, g_vColorWhite, TextHAlignment::left, ID_FONT_BOLD);
  }
  std::string price;
  shop.SetCountryCost(page.iProduct + card, price);
  DrawPanelText(price, at + PVRTVec2{0, 69}, 40, g_vColorWhite, TextHAlignment::center,
                ID_FONT_REGULAR);
}

void DrawPage(CXGameUIShop& shop, const MoneyPage& page) {
  constexpr PVRTVec3 kTitle{0.764706f, 0.843137f, 0.937255f};
  if (shop.m_iShopTab == CXGameUIShop::kGamePacks && !shop.IsSliding()) return;
  const PVRTVec2 strip{shop.m_vPos.x, shop.m_vPos.y};
  DrawSheetFrame({ui_shop14, 0, 2, strip + page.vPanel});
  DrawPanelText(page.szTitle, strip + page.vTitle, 30, kTitle, TextHAlignment::center,
                ID_FONT_BOLD);
  for (int card = 0; card < kCashPacks; ++card) DrawCard(shop, page, card);

  const float held = GetHeldScale(shop.m_pXButton[page.iButton + kVIPCard]);
  DrawSheetFrame({ui_shop14, 4, 0, strip + page.vBadge, 0.9f * held});
  DrawPanelText("V. I. P.", strip + page.vBadge, 35, g_vColorWhite, TextHAlignment::center,
                ID_FONT_BOLD);
}

// The tab that a swipe leads to from here; the strip follows the finger.
int SwipeTo(int tab, bool right) {
  if (tab == CXGameUIShop::kGems) return right ? CXGameUIShop::kGold : tab;
  if (tab == CXGameUIShop::kGold) return right ? CXGameUIShop::kGamePacks : CXGameUIShop::kGems;
  return right ? tab : CXGameUIShop::kGamePacks;
}

}  // namespace

// True when a swipe or a touch beside the page keeps the frame.
bool CXGameUIShop::MoveSwipe() {
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, {1136, 640}, &touch) == 1 &&
      ((m_iShopTab == kGems && touch.m_vPos.x < 75) ||
       (m_iShopTab == kGold && touch.m_vPos.x > 1105)))
    return true;
  if (GetMouse()->IsTouched(ID_TOUCH_MOVED, {0, 165}, {1136, 450}, &touch) != 1) return false;
  const float way = 1.65f * (touch.m_vPos.x - touch.m_vPrevPos.x);
  if (std::abs(way) <= 10) return false;
  const bool clicked = std::any_of(m_pXButton.get(), m_pXButton.get() + kButtons,
                                   [](const CXButton& button) { return button.m_iClick != 0; });
  if (clicked) return true;
  if (const int tab = SwipeTo(m_iShopTab, way > 0); tab != m_iShopTab) Set(tab);
  ResetButtons();
  return true;
}

void CXGameUIShop::OnMoveBuyMoney() {
  if (IsSliding()) return;
  const bool money = m_iShopTab == kGems || m_iShopTab == kGold;
  if ((money || m_iShopTab == kFreeGems) && MoveSwipe()) return;
  if (money) {
    MovePage(*this, kGemsPage);
    MovePage(*this, kGoldPage);
  }
  if (!IsOnStrip()) return;
  OnMoveGamePack();
  OnMoveFreeGems();
}

void CXGameUIShop::OnDrawGems() { DrawPage(*this, kGemsPage); }
void CXGameUIShop::OnDrawGold() { DrawPage(*this, kGoldPage); }
