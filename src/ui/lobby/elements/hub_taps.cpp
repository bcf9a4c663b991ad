#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/messages.h"
#include "data/play_type.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

// A hint of the hub that has done its work.
void AdvanceHint(int& step, int expected) {
  if (step != expected) return;
  ++step;
  StoreSave<CXFileIOOptionsExt>();
}

// No screen comes along that another finger opens in the same frame.
void ResumeBattle() {
  CXGameUIScene& scene = *GetGameUIScene();
  scene.CloseWindows(kWindowHidesHub);
  GetMouse()->Release();
  scene.ResetBattleCreateButtons();
  scene.ResetUIPause();
  CXMusic::GetInstPtr()->PauseMusic(0);
  CXMusic::OnPlayWave(kWaveSelect);
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

// How the computer plays the player's side: three ways in turn.
void ChangePlayType() {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iPlayType = (options.m_iPlayType + 1) % 3;
  StoreSave<CXFileIOOptionsExt>();
  CXGameUIPlayType::GetInstPtr()->SetPlayType(0, options.m_iPlayType);
  CXMusic::OnPlayWave(kWaveConfirm);
}

}  // namespace

bool PressHome(XElementStep& step) {
  if (step.scene.m_bPause == 0) return false;
  GetBattleUI()->Ask(kPopUpLeaveBattle, g_strAlertRetry);
  StoreSave<CXFileIOOptionsExt>();
  return false;
}

bool PressResume(XElementStep& step) {
  if (step.scene.m_bPause != 0) ResumeBattle();
  return false;
}

bool PressPlayType(XElementStep& step) {
  if (step.scene.m_bPause != 0) ChangePlayType();
  return false;
}

// The first press chooses the pack on offer.
bool PressEventShop(XElementStep& step) {
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  if (step.element.m_bOnce == 0) {
    shop.SetShowEventPackBasic();
    step.element.m_bOnce = 1;
  }
  shop.Set(CXGameUIShop::kGamePacks);
  shop.m_iEventPackOpen = 1;
  shop.SetEventCashEnable();
  shop.ResetCashScroll();
  step.scene.ResetGetColonyBonus();
  AdvanceHint(GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress, 4);
  return false;
}

bool PressEventPack(XElementStep& step) {
  constexpr int kEventPack = 12;
  if (step.scene.m_bPause == 0) return false;
  CXMusic::OnPlayWave(kWaveConfirm);
  GetBattleUI()->m_pGameUIShop->ShowGamePack(kEventPack);
  step.scene.ResetGetColonyBonus();
  AdvanceHint(GetSave<CXFileIOOptionsExt>()->m_iHubHintStep, 1);
  return false;
}

bool PressGiftBox(XElementStep& step) {
  if (GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress == 0) return false;
  step.scene.m_iGameServerGift = 1;
  CXMusic::OnPlayWave(kWaveSelect);
  return false;
}

bool PressUpdate(XElementStep&) {
  if (GetBattleUI()->m_pGameUIShop->IsNewGameVersion() == 0) return false;
  GetBattleUI()->Ask(kPopUpRate, g_strAlertUpdate);
  CXMusic::OnPlayWave(kWaveSelect);
  return false;
}
