#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/sheet_button.h"
#include "ui/shop/card_texts.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"

// A window that sells 3X time, over a battle. Only the back key reopens it.

namespace {

constexpr int kFirstButton = 8, kButtonCount = 4;  // of the shop
constexpr int kProducts[kButtonCount] = {-1, 14, 15, 13};

PVRTVec2 GetPlace(int button) { return {297 + 180 * static_cast<float>(button), 465}; }
XSheetFrame GetButton(int button) {
  return {ui_battle01, 29, button == 0 ? 4 : 0, GetPlace(button), 0.8f};
}

bool OwnsDoubleSpeed() { return GetSave<CXFileIOOptionsExt>()->m_iGameSpeed2XBought != 0; }

void Write(const std::string& text, const PVRTVec2& pos, float size,
           const PVRTVec3& tint = g_vColorWhite) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, pos, size, tint, TextHAlignment::center,
                         TextVAlignment::center);
}

void Press(CXGameUIShop& shop, int button) {
  if (!OwnsDoubleSpeed()) {
    shop.m_iNextTab = shop.m_iShopTab;
    shop.ShowGamePack(12);
    return;
  }
  if (button == 0) {
    if (GetSpeedAdWait(kSpeed3XAds) == 0) StartSpeedAd();
    return;
  }
  shop.m_iSendInAppIndex = kProducts[button];
  CXMusic::OnPlayWave(100);
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  platform::log("Speed3x, %d, %d", options.m_iGameSpeed3XAdTime, options.m_iGameSpeed3XSeconds);
}

void DrawButton(const CXGameUIShop& shop, int button) {
  const int wait = button == 0 ? GetSpeedAdWait(kSpeed3XAds) : 0;
  XRenderDESC desc;
  if (!OwnsDoubleSpeed() || wait != 0) desc = GetGreyedDesc();
  DrawSheetButton(shop.m_pXButton[kFirstButton + button], GetButton(button), desc);
  const PVRTVec2 pos = GetPlace(button);
  const std::string price =
      button == 0 ? GameText(CXGameUIShop::kTexts, 7) : GetProductPrice(kProducts[button]);
  Write(price, {pos.x + (button == 0 ? 10.0f : 0.0f), 463}, 38);
  Write(wait != 0 ? GetTimeText(wait) : "+" + GameText(CXGameUIShop::kTexts, 3 + button),
        {pos.x, 385}, 38);
  const int left = GetSave<CXFileIOOptionsExt>()->m_iGameSpeed3XAdsLeft;
  if (button == 0 && left != 0) Write(GetAdsLeftText(left), {pos.x, 358}, 33);
}

void DrawTitle() {
  Write(GameText(CXGameUIShop::kTexts, 11), {568, 157}, 55);
  const int left = GetSave<CXFileIOOptionsExt>()->m_iGameSpeed3XSeconds;
  if (left != 0)
    Write(GameText(CXGameUIShop::kTexts, 9) + " " + GetTimeText(left), {568, 580}, 35);
  else
    Write(GameText(CXGameUIShop::kTexts, 10), {568, 610}, 35, {0.85f, 0.85f, 0.85f});
}

}  // namespace

void CXGameUIShop::OnMoveGameSpeed3X() {
  if (m_iShopTab != kSpeed3X || CXGameInBuy::GetInstPtr()->m_iDisableAds != 0) return;
  RefillSpeedAds(kSpeed3XAds);
  for (int button = 0; button < kButtonCount; ++button) {
    if (!IsClicked(m_pXButton[kFirstButton + button], GetButton(button))) continue;
    Press(*this, button);
    break;
  }
  if (TakeSpeedAd(kSpeed3XAds)) {
    GetSave<CXFileIOOptionsExt>()->m_iGameSpeed2XBought = 1;
    StoreSave<CXFileIOOptionsExt>();
  }
}

void CXGameUIShop::OnDrawGameSpeed3X() {
  if (m_iShopTab != kSpeed3X) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pXButton[0], {ui_shop11, 1, 1, {1090, 40}, 0.55f});
  if (CXGameInBuy::GetInstPtr()->m_iDisableAds != 0) return;
  DrawSheetFrame({ui_shop11, 23, 0, {568, 350}, 0.9f});
  for (int button = 0; button < kButtonCount; ++button) DrawButton(*this, button);
  DrawTitle();
}
