#include <algorithm>
#include <iterator>

#include "app/music.h"
#include "app/sharing.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "net/upload_datas.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/hub_buttons.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kRankingPage = 5;

// --- VS lobby ---

// A new season starts the score anew.
void PostSeasonScore() {
  std::uint64_t& score = Registry().m_tGamePVPSavedID[0].uiPVPScore;
  if (Options().m_iWeekFlag != 1) return PostScore(static_cast<float>(score));
  score = 0;
  Options().m_iWeekFlag = 2;
  StoreSave<CXFileIOOptionsExt>();  // each view reads the file again
  PostScore(0.1f);
}

void LoadLobbyTexts() {
  GetSystemFiles()->LoadFileTXT("context_tutorial04", kTextRankings);
  GetSystemFiles()->LoadFileTXT("context_pvp01", kTextDistances);
  GetSystemFiles()->LoadFileTXT("context_findfriend01", kTextFriends);
}

// Who comes from a victory is told of that.
void ShowHint() {
  if (Options().m_iVSHintCount >= 3 || Registry().m_iPVPCleared != 0) return;
  CXGameUIPopUp& toast = GetBattleUI()->AddToast(GameText(kTextRankings, 1));
  toast.m_iTickMax = 330;
  toast.m_bPassThrough = 2;  // the lobby already looks for opponents
  toast.m_vDisappearScale = toast.m_vDisappearScale * 1.2f;
  ++Options().m_iVSHintCount;
  StoreSave<CXFileIOOptionsExt>();
}

// The opponents of the last match sit in their slots again, as soon as their teams have come.
void FetchOpponents() {
  LoadSave<CXFileIOGamePVPFriendList>();
  LoadSave<CXFileIOGamePVPNameList>();
  const CXFileIOGamePVPNameList& names = *GetSave<CXFileIOGamePVPNameList>();
  for (int slot = 1; slot <= 5; ++slot) {
    const std::string code = names.m_XNameList[slot].strUserID;
    if (code.empty() || !Registry().m_tGamePVPSavedID[slot].strUserID.empty()) continue;
    AskForFile(kGetVSPlayer, code + ".txt", 1);
  }
}

void AskPendingLevelUp(CXGameUIScene& scene) {
  if (Registry().m_iPVPCleared == 0) return;
  scene.m_iConfirmLevelUp = kVSButton;
  Registry().m_iPVPCleared = 0;
}

void TellVSStage() { GetBattleUI()->AddNotice(g_strAlertPVP); }

}  // namespace

bool PressSettings(XElementStep& step) {
  step.scene.m_iGameSettings = 1;
  CXMusic::OnPlayWave(kWaveSelect);
  return false;
}

bool PressGuide(XElementStep& step) {
  if (Options().m_iLobbyProgress == 0 || GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() == 0)
    return false;
  step.scene.m_iGameTutorial = 1;
  CXMusic::OnPlayWave(kWaveSelect);
  if (Options().m_iHubHintStep == 0) {
    Options().m_iHubHintStep = 1;
    StoreSave<CXFileIOOptionsExt>();
  }
  return false;
}

bool PressRankings(XElementStep& step) {
  if (Options().m_iLobbyProgress == 0) return false;
  XGameUISharing::PlayGameGoogleSignIn();
  step.scene.m_iUIRanking = kRankingPage;
  return false;
}

bool PressVS(XElementStep& step) {
  CXGameUIScene& scene = step.scene;
  if (scene.m_bPause != 0 || Options().m_iLobbyProgress == 0) return false;
  if (step.iClearedStages < GetOpeningStage(kVSButton)) {
    TellVSStage();
    return false;
  }
  scene.m_iGameModePVPStep = 1;
  if (Options().m_iVSTeamSize == 0) Options().m_iVSTeamSize = 1;
  scene.SetBattleVSmodeSwitch(1);
  SendNow(kGetVSGift);
  PostSeasonScore();
  LoadLobbyTexts();
  ShowHint();
  FetchOpponents();
  AskPendingLevelUp(scene);
  CXMusic::OnPlayWave(69);
  return false;
}
