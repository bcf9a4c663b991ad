#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/shop/card_texts.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/sheet_button.h"

// A window that sells 3X time, over a battle. Only the back key reopens it. The page of the speed
// pack shows the same buttons, or the one for 2X time.

namespace {

constexpr int kButtonCount = 4;
constexpr int kProducts[kButtonCount] = {-1, 14, 15, 13};

PVRTVec2 GetPlace(int button) { return {297 + 180 * static_cast<float>(button), 465}; }
XSheetFrame GetButton(int button) {
  return {ui_battle01, 29, button == 0 ? 4 : 0, GetPlace(button), 0.8f};
}

std::string Text(int line) { return GameText(kTextShop, line); }

void Write(const std::string& text, const PVRTVec2& pos, float size,
           const PVRTVec3& tint = g_vColorWhite) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, pos, size, tint, TextHAlignment::center,
                         TextVAlignment::center);
}

void LogSpeed(const XSpeedAds& ads) {
  CXMusic::OnPlayWave(kWaveSelect);
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  platform::log("Speed3x, %d, %d", options.*ads.pAdTime, options.*ads.pSeconds);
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
  LogSpeed(kSpeed3XAds);
}

// The first button: time for a watched ad.
void DrawAdButton(const CXGameUIShop& shop, const XSpeedAds& ads, bool asleep) {
  const int wait = GetSpeedAdWait(ads);
  const PVRTVec2 pos = GetPlace(0);
  DrawSheetButton(shop.m_pXButton[kShopSpeed], GetButton(0),
                  asleep || wait != 0 ? GetGreyedDesc() : XRenderDESC());
  Write(Text(7), {pos.x + 10, 463}, 38);
  Write(wait != 0 ? GetTimeText(wait) : "+" + Text(3), {pos.x, 385}, 38);
  const int left = GetSave<CXFileIOOptionsExt>()->*ads.pAdsLeft;
  if (left != 0) Write(GetAdsLeftText(left), {pos.x, 358}, 33);
}

void DrawOffer(const CXGameUIShop& shop, int button) {
  const PVRTVec2 pos = GetPlace(button);
  DrawSheetButton(shop.m_pXButton[kShopSpeed + button], GetButton(button),
                  OwnsDoubleSpeed() ? XRenderDESC() : GetGreyedDesc());
  Write(GetProductPrice(kProducts[button]), {pos.x, 463}, 38);
  Write("+" + Text(3 + button), {pos.x, 385}, 38);
}

}  // namespace

void CXGameUIShop::MoveGameSpeed2XButtons() {
  if (AdsAreOff()) return;
  RefillSpeedAds(kSpeed2XAds);
  if (IsClicked(m_pXButton[kShopSpeed], GetButton(0))) {
    if (GetSave<CXFileIOOptionsExt>()->m_iGameSpeed2XSeconds != 0)
      LogSpeed(kSpeed2XAds);
    else if (GetSpeedAdWait(kSpeed2XAds) == 0)
      StartSpeedAd();
  }
  TakeSpeedAd(kSpeed2XAds);
}

void CXGameUIShop::MoveGameSpeed3XButtons() {
  if (AdsAreOff()) return;
  RefillSpeedAds(kSpeed3XAds);
  for (int button = 0; button < kButtonCount; ++button) {
    if (!IsClicked(m_pXButton[kShopSpeed + button], GetButton(button))) continue;
    Press(*this, button);
    break;
  }
  if (TakeSpeedAd(kSpeed3XAds)) {
    GetSave<CXFileIOOptionsExt>()->m_iGameSpeed2XBought = 1;
    StoreSave<CXFileIOOptionsExt>();
  }
}

void CXGameUIShop::DrawGameSpeed2XButtons() {
  if (AdsAreOff()) return;
  DrawAdButton(*this, kSpeed2XAds, GetSave<CXFileIOOptionsExt>()->m_iGameSpeed2XSeconds != 0);
}

void CXGameUIShop::DrawGameSpeed3XButtons() {
  if (AdsAreOff()) return;
  DrawSheetFrame({m_iSpriteIDShop, 23, m_iShopTab == kGamePacks ? 2 : 0, {568, 350}, 0.9f});
  DrawAdButton(*this, kSpeed3XAds, !OwnsDoubleSpeed());
  for (int button = 1; button < kButtonCount; ++button) DrawOffer(*this, button);
}

void CXGameUIShop::DrawGameSpeed3XTitle() {
  if (AdsAreOff()) return;
  Write(Text(11), {568, 157}, 55);
  const int left = GetSave<CXFileIOOptionsExt>()->m_iGameSpeed3XSeconds;
  if (left != 0)
    Write(Text(9) + " " + GetTimeText(left), {568, 580}, 35);
  else
    Write(Text(10), {568, 610}, 35, {0.85f, 0.85f, 0.85f});
}

void CXGameUIShop::OnMoveGameSpeed3X() {
  if (m_iShopTab == kSpeed3X) MoveGameSpeed3XButtons();
}

void CXGameUIShop::OnDrawGameSpeed3X() {
  if (m_iShopTab != kSpeed3X) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pXButton[kShopClose], {m_iSpriteIDShop, 1, 1, {1090, 40}, 0.55f});
  DrawGameSpeed3XButtons();
  DrawGameSpeed3XTitle();
}
