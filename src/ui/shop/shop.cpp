#include "ui/shop/shop.h"

#include "app/mouse.h"
#include "data/game_params.h"
#include "platform/clock.h"

CXGameUIShop::CXGameUIShop() : m_pXButton(std::make_unique<CXButton[]>(kButtons)) {}
CXGameUIShop::~CXGameUIShop() = default;

// The shop has no pages yet: it closes at once, so that nothing waits behind it.
void CXGameUIShop::OnTransform() { m_iShopTab = m_iOptionOpen = kClosed; }
void CXGameUIShop::OnRender2D() {}
void CXGameUIShop::Set(int tab) { m_iShopTab = tab; }
void CXGameUIShop::Reset() { m_iShopTab = kClosed; }
void CXGameUIShop::ResetGamePackSelected() {}
void CXGameUIShop::Initialize() {}
void CXGameUIShop::OnMove() {}
void CXGameUIShop::OnCheck() {}
void CXGameUIShop::OnDraw() {}
void CXGameUIShop::OnMoveCashTab() {}
void CXGameUIShop::OnDrawCashTab() {}
void CXGameUIShop::OnDrawShop() {}

void CXGameUIShop::ResetCashScroll() {
  for (XCashScroll& scroll : m_XCashScroll) scroll = {};
}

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
