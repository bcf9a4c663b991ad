#include "ui/shop/shop.h"

#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "data/game_params.h"
#include "platform/clock.h"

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

CXGameUIShop::CXGameUIShop() : m_pXButton(std::make_unique<CXButton[]>(kButtons)) {}
CXGameUIShop::~CXGameUIShop() = default;

// The shop has no pages yet: it closes at once, so that nothing waits behind it.
void CXGameUIShop::OnTransform() { m_iShopTab = m_iOptionOpen = kClosed; }
void CXGameUIShop::OnRender2D() {}
void CXGameUIShop::Set(int tab) { m_iShopTab = tab; }
void CXGameUIShop::Reset() { m_iShopTab = kClosed; }

void CXGameUIShop::ResetCashScroll() {
  for (XCashScroll& scroll : m_XCashScroll) scroll = {};
}

void CXGameUIShop::OnSetCompleteInApps() {}
void CXGameUIShop::SetBuyPlayer(int) {}
void CXGameUIShop::SetBuySuits(int) {}
void CXGameUIShop::GamePackMineral(int, int) {}
void CXGameUIShop::GamePackGold(float, float, float, int) {}
void CXGameUIShop::GamePackFactory(int, int) {}

int CXGameUIShop::GetGameEventIndexID(int product) {
  const int card = std::max(product - 12, 0);
  const auto* first = std::begin(c_iGameEventPackIndex);
  const auto* last = std::end(c_iGameEventPackIndex);
  const auto* found = std::find(first, last, card);
  return found == last ? ID_GAME_EVENT_PACKS - 1 : static_cast<int>(found - first);
}

void CXGameUIShop::ShowGamePack(int product) {
  constexpr int kPacksOnPage = 4;
  m_iEventPackIndex = GetGameEventIndexID(product);
  m_iEventPackID = c_iGameEventPackIndex[m_iEventPackIndex];
  Set(kGamePacks);
  m_iEventPackOpen = 1;
  SetEventCashEnable();
  ResetCashScroll();
  m_iGamePackPage = m_iEventPackIndex / kPacksOnPage;
  m_iGamePackSelectedID = m_iEventPackID;
  m_iGamePackSelected = 1;
}

void CXGameUIShop::SetShowEventPackBasic() {}
void CXGameUIShop::SetEventCashEnable() {}
void CXGameUIShop::SetShopEventPremiumPack() {}
void CXGameUIShop::SetShopEventHeroesPack() {}

int CXGameUIShop::IsPlayGameVersion() {
  return CXGameUIParams::GetInstPtr()->m_iGameCodeAOS > 1171 ? 1 : 0;
}

int CXGameUIShop::IsNewGameVersion() {
  return CXGameUIParams::GetInstPtr()->m_iGameCodeAOS > 1172 ? 1 : 0;
}

void CXGameUIShop::GetSystemMDay(int* month, int* day, int* year) {
  const std::tm time = platform::localTime();
  if (month) *month = time.tm_mon;
  if (day) *day = time.tm_mday;
  if (year) *year = time.tm_year;
}
