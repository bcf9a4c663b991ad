#include "app/game_in_buy.h"
#include "platform/log.h"
#include "ui/shop/shop.h"

// A purchase that can't be started is forgotten: the player presses again.
void CXGameUIShop::OnSetSendInApps() {
  if (m_iSendInAppIndex < 0) return;
  if (CXGameInBuy::GetInstPtr()->OnRequest(m_iSendInAppIndex) != 0)
    platform::log("GetStatic(CXGameInBuy)->OnRequest (%d) \n", m_iSendInAppIndex);
  OnResetInApps();
}

void CXGameUIShop::OnResetInApps() {
  m_iSendInAppIndex = -1;
  m_iWaitInAppIndex = -1;
}

void CXGameUIShop::OnSetCompleteInApps() {}
