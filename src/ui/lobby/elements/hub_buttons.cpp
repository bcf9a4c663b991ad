#include <memory>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "data/file_io.h"
#include "data/messages.h"
#include "data/play_type.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/popup.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"

namespace {

constexpr int kRetryQuestion = 4;  // popup kind: the battle UI root restarts the stage on yes

void AskRetry() {
  auto popup = std::make_unique<CXGameUIPopUp>();
  popup->m_iKind = kRetryQuestion;
  popup->m_iState = 4;
  popup->SetMessage(g_strAlertRetry, 0);
  GetBattleUI()->AddPopUp(std::move(popup));
  StoreSave<CXFileIOOptionsExt>();
}

void ResumeBattle() {
  CXGameUIScene& scene = *GetGameUIScene();
  scene.ResetBattleCreateButtons();
  scene.ResetUIPause();
  CXMusic::GetInstPtr()->PauseMusic(0);
  CXMusic::OnPlayWave(100);
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

// How the computer plays the player's side: three ways in turn.
void ChangePlayType() {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iPlayType = (options.m_iPlayType + 1) % 3;
  StoreSave<CXFileIOOptionsExt>();
  CXGameUIPlayType::GetInstPtr()->SetPlayType(0, options.m_iPlayType);
  CXMusic::OnPlayWave(102);
}

}  // namespace

bool PressRetry(XElementStep& step) {
  if (step.scene.m_bPause != 0) AskRetry();
  return true;
}

bool PressResume(XElementStep& step) {
  if (step.scene.m_bPause != 0) ResumeBattle();
  return true;
}

bool PressPlayType(XElementStep& step) {
  if (step.scene.m_bPause != 0) ChangePlayType();
  return true;
}

bool PressEventShop(XElementStep&) { return true; }

bool PressEventPack(XElementStep&) { return true; }

bool PressGiftBox(XElementStep&) { return true; }

bool PressUpdate(XElementStep&) { return true; }
