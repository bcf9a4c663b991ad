#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/transform.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/shop/catalogue.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/widgets/sheet_button.h"

// Game packs that are brought forward, and the sales of the day.

const int c_iGameEventPackIndex[ID_GAME_EVENT_PACKS] = {
    16, 0,  0,  0,   //
    25, 25, 24, 24,  //
    33, 33, 34, 34,  //
    22, 23, 18, 17,  //
    9,  15, 5,  11,  //
    13, 16, 14, 12,  //
    6,  7,  8,  4,   //
    10, 1,  3,  2,   //
    19, 19, 19, 19,
};

namespace {

constexpr XSheetFrame kSmallButton{ui_battle01, 22, 0, {55, 70}, 0.8f};

// 0 Sunday to 6 Saturday; a day that can't be read counts as Sunday.
int GetWeekday() {
  int day = 0;
  CXSystemTime::GetWeek(&day);
  return day;
}

// Modes of a sale: every day, on working days, at the weekend. The mode ends with its day.
bool IsOnSale(int& mode) {
  const int day = GetWeekday();
  const bool weekend = day == 0 || day == 6;
  if (mode != 1 && !(mode == 2 && !weekend) && !(mode == 3 && weekend)) mode = 0;
  return mode != 0;
}

// What a player may miss most: with luck a large pack, else one that he lacks.
int ChooseGamePack() {
  const auto& heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  const auto& ships = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO;
  const CXFileIOGameParamsUint64& offers = *GetSave<CXFileIOGameParamsUint64>();
  if (platform::random() % 100 >= 50) {
    if (Params().GetCurrentStage() < 9) return 37;
  } else if (platform::random() % 100 < 60) {
    if (GetSave<CXFileIOOptionsExt>()->m_iAllHeroesPackCount == 0) return 36;
    if (offers.m_uPackDaily[3] == 0 || offers.m_uPackMonthly[3] != 0) return 31;
  } else if (heroes[36].bBuy == 0) {
    return 17;
  }
  if (heroes[45].bBuy == 0) return 35;
  return ships[2].bBuy != 0 && ships[1].bBuy == 0 ? 25 : 13;
}

}  // namespace

int CXGameUIShop::GetGameEventIndexID(int product) {
  const int card = std::max(product - kFirstPackProduct, 0);
  const auto* first = std::begin(c_iGameEventPackIndex);
  const auto* last = std::end(c_iGameEventPackIndex);
  const auto* found = std::find(first, last, card);
  return found == last ? ID_GAME_EVENT_PACKS - 1 : static_cast<int>(found - first);
}

void CXGameUIShop::SelectGamePack(int product) {
  m_iEventPackIndex = GetGameEventIndexID(product);
  m_iEventPackID = c_iGameEventPackIndex[m_iEventPackIndex];
  m_iGamePackPage = m_iEventPackIndex / kCardsOnPage;
  m_iGamePackSelectedID = m_iEventPackID;
  m_iGamePackSelected = 1;
  BeginEventPack();
}

void CXGameUIShop::ShowGamePack(int product) {
  Set(kGamePacks);
  SelectGamePack(product);
}

void CXGameUIShop::SetShowEventPackBasic() { SelectGamePack(ChooseGamePack()); }

void CXGameUIShop::BeginEventPack() {
  m_iEventPackOpen = 1;
  SetEventCashEnable();
  ResetCashScroll();
  GetGameUIScene()->ResetGetColonyBonus();
}

// --- Sales of the day, by the modes that the server names ---

void CXGameUIShop::SetEventCashEnable() {
  const int day = GetWeekday();
  platform::log("CXSystemTime::GetWeek %d \n", day);
  const int mode = Params().m_iGameParams[PARAM_CASH_EVENT];
  if (mode == 1) Params().m_iEventCash = day == 0 || day >= 5;
  if (mode == 2) Params().m_iEventCash = 1;
}

void CXGameUIShop::SetShopEventPremiumPack() {
  CXGameUIParams& params = Params();
  if (!IsOnSale(params.m_iGameParams[PARAM_PREMIUM_SALE])) return;
  params.m_iPremiumPack = 1;
  // The window belongs to the hub, and a new player sees it when he has come to know that.
  CXGameUIScene* scene = GetGameUIScene();
  if (GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress == 0 || scene == nullptr ||
      scene->IsBattleOn())
    params.m_iPremiumPackPopUp = 1;
  else
    scene->m_iGameEventPremiumPack = 1;
}

void CXGameUIShop::SetShopEventHeroesPack() { IsOnSale(Params().m_iGameParams[PARAM_HEROES_PACK]); }

void CXGameUIShop::OnDrawEventText() {
  constexpr int kCashEvent = 3, kPremiumSale = 37;
  const CXGameUIParams& params = Params();
  if (params.m_iCashMultiple == 1 || params.m_iEventCash == 0) return;
  const bool money = m_iShopTab == kGems || m_iShopTab == kGold;
  if (!money && params.m_iPremiumPack == 0) return;
  DrawPanelText(GameText(kTextHeadings, money ? kCashEvent : kPremiumSale), {350, 40}, 30,
                g_vColorWhite, TextHAlignment::center);
}

// --- The button beside the offer of a video ---

void CXGameUIShop::OnMoveEventButtonSmall() {
  if (!IsClicked(m_pXButton[kShopEvent], kSmallButton)) return;
  if (m_iShopTab == kGems || m_iShopTab == kGold) m_iNextTab = m_iShopTab;
  CXMusic::OnPlayWave(kWaveSelect);
  Set(kGamePacks);
  BeginEventPack();
}

void CXGameUIShop::OnDrawEventButtonSmall() {
  DrawSheetFrame(kSmallButton);
  DrawPanelText(GameText(kTextHeadings, 10), {55, 96}, 25, g_vColorWhite, TextHAlignment::center,
                ID_FONT_REGULAR);
}
