// Messages about ads, which any part of the game may ask for.

#include "data/game_singletons.h"
#include "ui/battle/battle_ui.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int WAITING = 2;  // state of a popup that waits

}  // namespace

void CXGameUISingletons::CreateAcknowledged(const std::string& text) {
  CXRenderBattleUI* ui = GetBattleUI();
  if (ui == nullptr) return;
  for (const auto& popup : ui->m_vecPopUp) {
    if (popup->m_iState != WAITING || popup->m_strDisappear != "Waiting for Ad...") continue;
    if (text == "Ad Loading.") popup->m_bAutoClose = 1;
    break;
  }
  auto popup = std::make_unique<CXGameUIPopUp>();
  popup->m_iState = WAITING;
  popup->m_strDisappear = text;
  popup->m_bAutoClose = 0;
  popup->m_iTickMax = 90;
  ui->AddPopUp(std::move(popup));
}

void CXGameUISingletons::ResetAcknowledged() {
  CXRenderBattleUI* ui = GetBattleUI();
  if (ui == nullptr) return;
  for (const auto& popup : ui->m_vecPopUp) {
    if (popup->m_iState == WAITING) popup->m_bRelease = 1;
  }
}
