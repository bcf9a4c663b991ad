#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/free_offers.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

// The free offers of the shop in a window of their own, side by side.

namespace {

constexpr SceneButton kOfferButtons[kFreeOffers] = {kPressFreeGold, kPressFactoryGold,
                                                    kPressFreeGems};
constexpr PVRTVec3 kGrey{0.75f, 0.75f, 0.75f};
constexpr XSheetFrame kClose{ui_shop11, 1, 1, {1057, 230}, 0.55f};

XSheetFrame GetSwitch() {
  const bool off = GetSave<CXFileIOOptionsExt>()->m_iGameVideoSwitch != 0;
  return {ui_battle04, 44, off ? 0 : 1, {985, 205}, 0.5f};
}

PVRTVec2 GetPlace(int offer) { return {325 + 245 * static_cast<float>(offer), 465}; }

XSheetFrame GetButton(int offer) { return {ui_battle01, 29, 4, GetPlace(offer), 0.8f}; }

XSheetFrame GetCoin(int offer, const PVRTVec2& from, float scale) {
  return {ui_battle01, 16, offer == kFreeGemsOffer ? 1 : 0, GetPlace(offer) + from, scale};
}

// Of the factory's offer only the middle takes a finger.
XSheetFrame GetTouched(int offer) {
  return offer == kFactoryGold ? GetCoin(offer, {0, 0}, 0.55f) : GetButton(offer);
}

bool IsShopInReach(const CXGameUIScene& scene) {
  return scene.m_bPause != 0 || scene.m_iBattleTick == 0 || Params().m_iGameMode == MODE_SHARK;
}

void Close(CXGameUIScene& scene) {
  constexpr int kReminded = 300;  // frames after which a battle stops reminding
  scene.m_iGameVideo = 0;
  scene.m_iFreeRewardTick = kReminded;
  GetMouse()->Release();
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

// --- Drawing ---

void DrawSwitch() {
  const XSheetFrame frame = GetSwitch();
  DrawSheetFrame(frame);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextReminders, 16), {960, 206}, 32,
                 frame.iFrame == 1 ? g_vColorWhite : kGrey, TextHAlignment::right);
}

// What it pays now, and above it what it will pay next
void DrawReady(const CXButton& button, int offer) {
  constexpr int kAdvertised = 6, kShining = 13;
  const PVRTVec2 pos = GetPlace(offer);
  XRenderDESC desc;
  if (Params().GetGameADV(kAdvertised) != 0) desc.m_iRenderMode = kShining;
  DrawSheetButton(button, GetButton(offer), desc);
  DrawSheetFrame(GetCoin(offer, {-60, -2}, 0.55f));
  DrawRewardText(ID_FONT_REGULAR, CXSystemFiles::GetComma(GetFreeAmount(offer)),
                 pos + PVRTVec2{60, -2}, 38, g_vColorWhite, TextHAlignment::right);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextCaptions, 34), pos + PVRTVec2{0, -100}, 33, kGrey);
  DrawSheetFrame(GetCoin(offer, {-45, -75}, 0.45f), Shaded(kGrey.x));
  DrawRewardText(ID_FONT_REGULAR, CXSystemFiles::GetComma(GetFreeAmount(offer, 1)),
                 pos + PVRTVec2{55, -75}, 33, kGrey, TextHAlignment::right);
}

void DrawWaiting(int offer, int seconds) {
  const PVRTVec2 pos = GetPlace(offer);
  DrawSheetFrame(GetButton(offer), Shaded(kGrey.x));
  DrawSheetFrame(GetCoin(offer, {-60, -2}, 0.55f), Shaded(kGrey.x));
  DrawRewardText(ID_FONT_REGULAR, CXSystemFiles::GetComma(GetFreeAmount(offer)),
                 pos + PVRTVec2{60, -2}, 38, kGrey, TextHAlignment::right);
  DrawRewardText(ID_FONT_REGULAR, GetFreeWaitText(seconds), pos + PVRTVec2{0, -85}, 33);
}

}  // namespace

void CXGameUIScene::OnMoveGameVideo() {
  if (m_iGameVideo == 0 || GetView()->IsNextView() != 0) return;
  if (AdsAreOff()) return Close(*this);
  // An ad that was asked for before is still to be paid.
  if (m_iGameVideo == 1 && m_iGameVideoReward == 0) GetGameUIStage()->ResetVisibleAdFullReward();
  ++m_iGameVideo;
  if (IsWindowClosed(*this, kClose)) return Close(*this);
  if (IsClicked(m_pButtons[kPressFreeReminders], GetSwitch())) SwitchFreeReminders();
  EndFactoryGoldWait();
  for (int offer = 0; offer < kFreeOffers; ++offer)
    if (IsFreeOffered(*this, offer) && GetFreeWait(offer) == 0 &&
        IsClicked(m_pButtons[kOfferButtons[offer]], GetTouched(offer)))
      AskFreeAd(offer);
  PayFreeAd(*this);
  if (IsShopInReach(*this)) GetBattleUI()->m_pGameUIShop->OnMoveEventButtonSmall();
}

void CXGameUIScene::OnDrawGameVideo() {
  if (m_iGameVideo == 0 || GetView()->IsNextView() != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame({ui_shop11, 24, 0, {568, 350}, 0.9f});
  DrawSheetButton(m_pButtons[kPressClose], kClose);
  DrawSwitch();
  for (int offer = 0; offer < kFreeOffers; ++offer) {
    if (!IsFreeOffered(*this, offer)) continue;
    const int wait = GetFreeWait(offer);
    wait == 0 ? DrawReady(m_pButtons[kOfferButtons[offer]], offer) : DrawWaiting(offer, wait);
  }
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextCaptions, 32), {568, 157}, 35);
  if (IsShopInReach(*this)) GetBattleUI()->m_pGameUIShop->OnDrawEventButtonSmall();
}
