#include "ui/modes/event_windows.h"

#include <algorithm>
#include <string>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/transform.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "data/save_together.h"
#include "net/open_url.h"
#include "platform/label.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"
#include "ui/widgets/window_parts.h"

namespace {

// --- The premium pack ---

XSheetFrame PackFrame(const CXGameUIScene& scene, int motion, int frame, const PVRTVec2& pos) {
  XSheetFrame shown{-1, motion, frame, pos};
  shown.pWindow = scene.m_pXWindowSprite[kSheetPremiumPack];
  return shown;
}
XSheetFrame PackCloseFrame(const CXGameUIScene& scene) {
  return PackFrame(scene, 1, 1, {915, 103});
}
XSheetFrame PackGoFrame(const CXGameUIScene& scene) { return PackFrame(scene, 1, 0, {720, 487}); }

bool IsPackShown(const CXGameUIScene& scene) {
  return scene.m_iGameEventPremiumPack != 0 && scene.m_iBattleTick == 0 &&
         GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress != 0;
}

void ClosePack(CXGameUIScene& scene) {
  scene.m_iGameEventPremiumPack = 0;
  scene.ReleaseWindowSheet(kSheetPremiumPack);
}

// Nobody is sent to the same page every day.
void ShowOffers(CXGameUIScene& scene) {
  constexpr int kHeroesPack = 36;
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  if (CXSurface::IsRandom(100, 40)) {
    shop.ShowGamePack(kHeroesPack);
  } else {
    shop.Set(CXSurface::IsRandom(100, 50) ? CXGameUIShop::kGold : CXGameUIShop::kGems);
    shop.SetEventCashEnable();
    shop.ResetCashScroll();
  }
  scene.ResetGetColonyBonus();
  CXMusic::OnPlayWave(kWaveSelect);
}

void DrawPackTitle() {
  platform::Label* label = GetFontManager()->GetLabel(ID_FONT_REGULAR);
  if (label != nullptr) label->shadow(true);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextHeadings, 29), {568, 98}, 50);
  if (label != nullptr) label->shadow(false);
}

void DrawFeature(int row, int line) {
  constexpr PVRTVec3 kPink = colour(255, 137, 255);
  constexpr float kMarkerWidth = 40 * 0.55f;
  const float y = 217 + 55 * static_cast<float>(row);
  const std::string marker = GameText(kTextHeadings, 36);
  const int length = CXSystemFiles::GetConvertStringLength(marker);
  DrawRewardText(ID_FONT_REGULAR, marker, {628, y}, 40, kPink, TextHAlignment::left);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextHeadings, line),
                 {628 + static_cast<float>(length + 1) * kMarkerWidth, y}, 36, g_vColorWhite,
                 TextHAlignment::left);
}

// --- The sale of two heroes ---

struct SaleCard {
  int iHero, iPrice;
};
constexpr SaleCard kSale[2] = {{33, 9300}, {34, 9600}};

int GetDaysLeft() {
  int day = 0, year = 0;
  CXSystemTime::GetYDay(&day, &year);
  const int end = Params().m_iGameMiniShopPaidDay[CXGameUIParams::ID_PAID_DAY_01];
  return end == 0 ? 0 : end - ((1900 + year) * 1000 + day);
}

// Once in a run, when the hub has settled
void LookForSale(CXGameUIScene& scene) {
  constexpr int kSettled = 6;
  if (scene.m_iBattleTick != 0 || scene.m_iCurTick < kSettled ||
      Params().m_iGameEventPaidShown != 0)
    return;
  Params().m_iGameEventPaidShown = 1;
  const int days = GetDaysLeft();
  if (days < 1) return;
  scene.m_iGameEventPaidDays = days;
  scene.m_iGameEventPaid = 1;
  constexpr int kFirstHeroes = 0;  // the sheet that shows both
  LoadLobbySheet(kFirstHeroes);
}

void DrawSaleCard(const CXGameUIScene& scene, int card) {
  const float x = 468 + 200 * static_cast<float>(card);
  const SaleCard& sale = kSale[card];
  DrawSheetFrame({ui_shop11, 18, 0, {x, 320}, 0.8f});
  const XIconPlace place = GetIconPlace(0, sale.iHero);
  const PVRTVec3 pos = PVRTVec3(x, 320, 0) + place.vOffset;
  XUnitIcon icon;
  icon.iUnit = sale.iHero;
  icon.iTick = scene.m_iCurTick;
  icon.bKeepColour = true;  // nobody sells what he hides
  icon.vClip = {pos.x - 60, pos.y - 155, 120, 155};
  XRenderDESC desc;
  desc.iCurMotion = 1;
  const float scale = 0.75f * DressPortrait(icon, desc);
  DrawUnitIcon(icon, pos, {scale, scale, scale}, desc);
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(sale.iPrice), {x, 390}, 35, g_vColorPink);
  DrawSheetFrame({ui_battle20, 64, 1, {x - 43, 390}, 0.5f});
}

// --- The picture of an advertiser ---

constexpr XSheetFrame kPicture{811, 0, 0, {568, 320}, 1.5f};

// Following it is paid once.
void PayVisit() {
  constexpr float kGold = 7000;
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  if (options.m_iAdsPictureShown != 0) return;
  const XSaveTogether together;
  options.m_iAdsPictureShown = 1;
  GetSave<CXFileIOGame>()->m_fGold += kGold;
  StoreSave<CXFileIOOptions>();
  StoreSave<CXFileIOGame>();
  auto popup = std::make_unique<CXGameUIPopUp>();
  popup->m_iState = 3;
  popup->SetMessage(g_strAlertCompleted, 1);
  popup->SetVisibleTick();
  GetBattleUI()->AddPopUp(std::move(popup));
}

}  // namespace

// Answers whether the window keeps the frame.
int CXGameUIScene::OnMoveGameEventPremiumPack() {
  if (!IsPackShown(*this)) return 0;
  if (m_iGameEventPremiumPack++ == 1 && m_pXWindowSprite[kSheetPremiumPack] == nullptr)
    LoadWindowSheet(kSheetPremiumPack, "ui_shop08", "ui_shop08");
  if (m_pXWindowSprite[kSheetPremiumPack] == nullptr) return 0;
  if (IsClickedOrBack(m_pButtons[kPressPackClose], PackCloseFrame(*this))) {
    ClosePack(*this);
  } else if (IsClicked(m_pButtons[kPressPackGo], PackGoFrame(*this))) {
    ClosePack(*this);
    ShowOffers(*this);
  }
  return 1;
}

void CXGameUIScene::OnDrawGameEventPremiumPack() {
  if (!IsPackShown(*this) || m_pXWindowSprite[kSheetPremiumPack] == nullptr) return;
  constexpr PVRTVec3 kGreen = colour(106, 235, 63);
  const CXButton& go = m_pButtons[kPressPackGo];
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  DrawSheetFrame(PackFrame(*this, 0, 0, {568, 320}));
  DrawSheetButton(m_pButtons[kPressPackClose], PackCloseFrame(*this));
  DrawSheetButton(go, PackGoFrame(*this));
  DrawRewardLabel(go, GameText(kTextHeadings, 35), {720, 485}, 38);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextHeadings, 33), {720, 402}, 40, kGreen);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextHeadings, 34), {720, 432}, 36);
  DrawPackTitle();
  DrawFeature(0, 30);
  DrawFeature(1, 31);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextHeadings, 32), {628, 327}, 36, g_vColorWhite,
                 TextHAlignment::left);
}

void CXGameUIScene::OnMoveGameEventPaid() {
  if (GetView()->IsNextView() != 0) return;
  LookForSale(*this);
  if (m_iGameEventPaid == 0 || !IsWindowClosed(*this)) return;
  m_iGameEventPaid = 0;
  GetMouse()->Release();
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

void CXGameUIScene::OnDrawGameEventPaid() {
  if (m_iGameEventPaid == 0 || GetView()->IsNextView() != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pButtons[kPressClose], kWindowCross);
  DrawSheetFrame({ui_popup01, 4, 0, {568, 320}});
  DrawSaleCard(*this, 0);
  DrawSaleCard(*this, 1);
  DrawRewardText(1, "SPECIAL SAIL!!", {568, 160}, 37);
  const int days = std::abs(m_iGameEventPaidDays);
  DrawRewardText(ID_FONT_REGULAR,
                 GameText(kTextOffers, 0) + " " + CXSystemFiles::GetComma(days) +
                     GameText(kTextOffers, days >= 2 ? 4 : 5) + ", " + GameText(kTextOffers, 1) +
                     "\n" + GameText(kTextOffers, 2),
                 {568, 445}, 35);
}

void CXGameUIScene::OnMoveADS_FullScreen() {
  if (m_iADSFullScreen == 0 || GetView()->IsNextView() != 0) return;
  ++m_iADSFullScreen;
  if (IsWindowClosed(*this)) {
    m_iADSFullScreen = m_bADSFullScreenReady = 0;
    GetMouse()->Release();
    return;
  }
  if (m_bADSFullScreenReady == 0 || !IsClicked(m_pButtons[kPressNews], kPicture)) return;
  Params().m_pXGameUINetWork->SetOpenUrl(0);
  PayVisit();
}

void CXGameUIScene::OnDrawADS_FullScreen() {
  if (m_iADSFullScreen == 0 || GetView()->IsNextView() != 0) return;
  const float y = 640 - 30 * static_cast<float>(m_iADSFullScreen);
  if (y < 320) m_bADSFullScreenReady = 1;
  XSheetFrame picture = kPicture;
  picture.vPos.y = std::max(y, 320.0f);
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pButtons[kPressClose], kWindowCross);
  DrawSheetFrame(picture);
  DrawRewardText(1, "GET FREE", picture.vPos + PVRTVec2(350, 150), 100, g_vColorWhite,
                 TextHAlignment::right);
}
