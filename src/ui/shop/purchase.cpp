#include <algorithm>
#include <string>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/view_battle.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "platform/device.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

// Products that are announced together.
struct Announcement {
  int iFirst, iLast;
  XMessageTable& szMessage;
  int iFirstWithStones;
};
const Announcement kAnnouncements[] = {
    {0, 5, g_strAlertGems, 2},
    {6, 11, g_strAlertGold, 8},
    {12, 49, g_strAlertPackage, 50},
};
constexpr int kUniform = 51;

// The new looks are there as soon as the view is built anew: at once, unless a battle runs.
void RebuildView(CXRenderBattleUI& root) {
  static_cast<CXViewBattle*>(GetView())->m_bResetSprite = 1;
  GetFontManager()->OnLoadSprite();
  GetFontManager()->m_bKeepLoadingSprite = 1;
  if (GetBattleState()->IsBattleOn()) {
    root.AddNotice(g_strAlertPackage);
    return;
  }
  platform::messageBox(GetAlertText(g_strAlertPackage, 1), "NOW LOADING");
  GetBattleState()->ResetViewBattle();
}

void Announce(int product) {
  CXRenderBattleUI& root = *GetBattleUI();
  for (const Announcement& row : kAnnouncements) {
    if (product < row.iFirst || product > row.iLast) continue;
    if (product >= row.iFirstWithStones) root.AddNotice(g_strAlertBlackStone);
    CXGameUIPopUp& notice = root.AddNotice(row.szMessage);
    if (product >= 12 && GetView()->IsSavedNextView() != 0) {
      notice.m_iKind = kPopUpPurchaseDone;
      // Its answer ends the view: the others are read first.
      std::rotate(root.m_vecPopUp.begin(), root.m_vecPopUp.end() - 1, root.m_vecPopUp.end());
    }
    CXMusic::OnPlayWave(kWaveClick);
  }
  if (product == kUniform) RebuildView(root);
}

}  // namespace

void CXGameUIShop::ChooseCard(int card) {
  ResetGamePackSelected();
  m_iEventPackID = card;
}

void CXGameUIShop::BuyFromCard(int product) {
  m_iSendInAppIndex = product;
  m_iSendInAppTab = kGamePacks;
}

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
  m_iSendInAppTab = kClosed;
}

void CXGameUIShop::OnSetCompleteInApps() {
  CXGameUIParams& params = Params();
  const int product = params.m_iInAppProductIndex;
  if (product < 0) return;
  params.OnCompleteInApps();
  Announce(product);
  params.OnResetInApps();
  params.m_iStoreMessage = 0;
}
