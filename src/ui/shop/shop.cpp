#include "ui/shop/shop.h"

#include <algorithm>
#include <cmath>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/shop/shop_buttons.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/sheet_button.h"

namespace {

// A tab, and where the strip stands when it is open
struct ShopTab {
  CXGameUIShop::Tab eTab;
  const char* szName;
  float fX;
  int iButton;
  float fStripX;
};
constexpr ShopTab kTabs[] = {
    {CXGameUIShop::kGold, "GOLD PACK", 710, kShopGold, 568},
    {CXGameUIShop::kGems, "GEMS PACK", 994, kShopGems, 170},
    {CXGameUIShop::kGamePacks, "GAME PACK", 426, kShopPacks, 1353},
    {CXGameUIShop::kFreeGems, "FREE GEMS", 142, kShopFree, 1918},
};

// Gems for ads are no offer where ads are off.
bool IsOffered(const ShopTab& tab) { return tab.eTab != CXGameUIShop::kFreeGems || !AdsAreOff(); }

XSheetFrame TabFrame(const ShopTab& tab, int frame) { return {ui_shop14, 0, frame, {tab.fX, 134}}; }

}  // namespace

CXGameUIShop::CXGameUIShop() : m_pXButton(std::make_unique<CXButton[]>(kButtons)) {}
CXGameUIShop::~CXGameUIShop() { FreeOwnSheet(m_pXSprite); }

// --- Opening and closing ---

void CXGameUIShop::Set(int tab) {
  Registry().ResetAcknowledged();
  ResetButtons();
  m_iShopTab = tab;
  for (const ShopTab& row : kTabs)
    if (row.eTab == tab) m_vTargetPos.x = row.fStripX;
  if (tab == kGems || tab == kGold || tab == kFreeGems) ResetGamePackSelected();
  if (tab == kGamePacks)
    platform::log(
        "m_pvShopPlayer[CXGameUIScene::ID_SHOPSELECT_HEROES].size(), = %d",
        static_cast<int>(CXGameUIPlayType::GetInstPtr()->m_vecShopPlayer[kHeroes].size()));
  // An ad that was watched on another tab is still to be paid here.
  if (tab == kFreeGems && GetGameUIScene()->m_iGameVideoReward == 0)
    GetGameUIStage()->ResetVisibleAdFullReward();
  if (tab != kGems) m_iShopPlayerLoadStep = 1;

  GetSystemFiles()->ResetGameUIFileTXT(kTextShop);
  GetSystemFiles()->LoadFileTXT("context_shop01", kTextShop);
  if (Params().m_iGameParams[PARAM_SHOP_SHEET] != 0 && m_pXSprite == nullptr)
    m_pXSprite = LoadOwnSheet("ui_shop11_01", "ui_shop11_01", 0);
}

void CXGameUIShop::Reset() {
  m_iShopTab = kClosed;
  m_iEventPackOpen = 0;
  ResetButtons();
  ResetCashScroll();
  GetGameUIScene()->ResetGetColonyBonus();
  CXGameInBuy::GetInstPtr()->OnVisibleSetOfferwallBalance();
  GetSystemFiles()->ResetGameUIFileTXT(kTextShop);
  FreeOwnSheet(m_pXSprite);
  m_pXSprite = nullptr;
}

// The close button and the back key lead to where the player came from.
void CXGameUIShop::Leave() {
  CXMusic::OnPlayWave(kWaveBack);
  ResetGamePackSelected();
  const int left = m_iShopTab;
  if (left == kClosed) return;
  Reset();
  if (left == kFreeGems || left == kSpeed3X) return;

  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const bool toMoney = left == kGamePacks && (m_iNextTab == kGems || m_iNextTab == kGold);
  const bool toSpeed = m_iNextTab == kSpeed3X && !OwnsDoubleSpeed();
  if (toMoney || toSpeed) Set(m_iNextTab);
  if (toMoney || m_iNextTab == kSpeed3X) m_iNextTab = kClosed;
  if (left == kGamePacks && options.m_iGamePackVisited == 0) {
    options.m_iGamePackVisited = 1;
    StoreSave<CXFileIOOptionsExt>();
  }
}

void CXGameUIShop::ResetGamePackSelected() { m_iGamePackSelectedID = m_iGamePackSelected = 0; }

void CXGameUIShop::ResetCashScroll() {
  for (XCashScroll& scroll : m_XCashScroll) scroll = {};
}

// A finger that is lifted elsewhere must not buy what it once touched.
void CXGameUIShop::ResetButtons() {
  std::for_each_n(m_pXButton.get(), kButtons, [](CXButton& button) { button.Reset(); });
}

// --- The frame ---

void CXGameUIShop::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXGameUIShop::Initialize() {
  if (m_iTick != 0) return;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  m_iEventPackID = c_iGameEventPackIndex[m_iEventPackIndex];
}

void CXGameUIShop::OnMove() {
  CXGameUIScene& scene = *GetGameUIScene();
  scene.OnMoveGameRewardType();
  if (scene.m_iGameRewardOpen != 0) return;
  scene.OnMoveGameServerGift();
  if (scene.m_iGameServerGift != 0) return;

  if (m_iOptionOpen != 0) return OnMoveOption();
  if (IsClickedOrBack(m_pXButton[kShopClose], kBackButton)) Leave();
  OnMoveCashTab();
  OnMoveMiniShop();
  OnMoveBuyMoney();
  OnMoveGameSpeed3X();
}

// The strip halves its way to the open tab in every frame.
void CXGameUIShop::OnCheck() {
  ++m_iTick;
  if (!IsOnStrip()) return;
  m_vDelta = {0.5f * (m_vTargetPos.x - m_vPos.x), 0, 0};
  m_vPos.x += m_vDelta.x;
}

bool CXGameUIShop::IsOnStrip() const { return m_iShopTab >= kGems && m_iShopTab <= kFreeGems; }

bool CXGameUIShop::IsSliding() const { return std::abs(m_vDelta.x) > 5; }

void CXGameUIShop::OnRender2D() { OnDraw(); }

void CXGameUIShop::OnDraw() {
  OnDrawShop();
  OnDrawGameSpeed3X();
  OnDrawEventText();
  if (m_iOptionOpen != 0) OnDrawOption();
  GetGameUIScene()->OnDrawGameServerGift();
  GetGameUIScene()->OnDrawGameRewardType();
}

void CXGameUIShop::OnDrawShop() {
  if (IsOnStrip()) {
    OnDrawCashTab();
    OnDrawGems();
    OnDrawGold();
    OnDrawFreeGems();
    OnDrawGamePack();
    OnDrawMiniShop();
  }
  DrawSheetButton(m_pXButton[kShopClose], kBackButton);
}

// --- The tabs ---

void CXGameUIShop::OnMoveCashTab() {
  if (!IsOnStrip()) return;
  for (const ShopTab& tab : kTabs)
    if (IsOffered(tab) && IsClicked(m_pXButton[tab.iButton], TabFrame(tab, 3))) Set(tab.eTab);
}

void CXGameUIShop::OnDrawCashTab() {
  constexpr int kShop = 10;
  constexpr PVRTVec3 kResting{0.290196f, 0.67451f, 0.968627f};
  DrawSheetFrame({ui_shop14, 0, 0, {568, 320}, 1.03f});
  DrawPanelText(GameText(kTextHeadings, kShop), {115, 40}, 55, g_vColorWhite, TextHAlignment::left,
                ID_FONT_REGULAR);
  DrawSheetFrame({ui_shop14, 0, 1, {568, 390}});
  for (const ShopTab& tab : kTabs) {
    if (!IsOffered(tab)) continue;
    const bool open = tab.eTab == m_iShopTab;
    DrawPanelText(tab.szName, {tab.fX, 110}, 45, open ? g_vColorWhite : kResting,
                  TextHAlignment::center, ID_FONT_BOLD);
    if (open) DrawSheetFrame(TabFrame(tab, 3));
    DrawSheetFrame(TabFrame(tab, 4));
  }
}

// --- What others ask ---

int CXGameUIShop::IsPlayGameVersion() { return Params().m_iGameCodeAOS > 1171 ? 1 : 0; }
int CXGameUIShop::IsNewGameVersion() { return Params().m_iGameCodeAOS > 1172 ? 1 : 0; }

void CXGameUIShop::GetSystemMDay(int* month, int* day, int* year) {
  const std::tm time = platform::localTime();
  if (month) *month = time.tm_mon;
  if (day) *day = time.tm_mday;
  if (year) *year = time.tm_year;
}
