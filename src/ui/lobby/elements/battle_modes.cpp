#include <algorithm>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/sharing.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "net/network.h"
#include "net/requests.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/battle_ready.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/hub_buttons.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/widgets/popup.h"

// The buttons of the other modes. Combat, colony and showdown open their lobby first: its START
// leaves a request in the shared state, which presses the button again.

namespace {

struct ModeButton {
  XMessageTable& closed;  // told to those who have cleared too few stages
  int iFactoryCode;       // see VisitFactory
};
constexpr ModeButton kWave{g_strAlertWave, 6};
constexpr ModeButton kCombat{g_strAlertCombat, 4};
constexpr ModeButton kColony{g_strAlertColony, 1};
constexpr ModeButton kZombies{g_strAlertZombies, 8};
constexpr ModeButton kShark{g_strAlertShark, 10};
constexpr int kShowdownStages = 19;  // its button looks open before, too

bool IsAwake(const XElementStep& step) {
  return step.scene.m_bPause == 0 && step.scene.m_iBattleTick == 0 &&
         Options().m_iLobbyProgress != 0;
}

bool IsOpen(const XElementStep& step, const ModeButton& button) {
  if (!IsAwake(step)) return false;
  if (step.iClearedStages >= GetOpeningStage(step.element.m_iID)) return true;
  GetBattleUI()->AddNotice(button.closed);
  return false;
}

void Leave(XElementStep& step, GameMode mode, int team) {
  CXGameUIParams& params = Params();
  params.m_iShowEventPack = params.m_iCombatFactory = params.m_iCampaignPlay =
      params.m_iShowdownState = params.m_iZombiesStart = 0;
  params.m_iGameMode = mode;
  params.m_iBattleTeamMode = team;
  LeaveForBattle(step);
}

void StoreGame() {
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
}

// A start without a lobby of its own.
void Start(XElementStep& step, GameMode mode, int team = 0) {
  ResetDecks(step);
  Leave(step, mode, team);
  XGameUISharing::SetGameStartTick(0);
  CXMusic::OnPlayWave(69);
  StoreGame();
}

// Once in a run of the game.
bool AskForWave() {
  if (Registry().m_iSeasonWave != 0 || Registry().m_iPopUpDone != 0) return false;
  GetBattleUI()->AddNotice(GameText(kTextWaves, 3)).m_iKind = kPopUpWave;
  return true;
}

void OpenCombatLobby(XElementStep& step) {
  step.scene.m_iBattleCombatmode = 1;
  step.scene.m_iBattleVSmodeTeam = 0;
  Params().m_iCombatStep = 0;  // the last match's reward
  CXMusic::OnPlayWave(69);
  CXFileIOOptionsExt& options = Options();
  if (options.m_iCombatTeamSize == 0) options.m_iCombatTeamSize = 1;
  if (options.m_iLobbyHintCount >= 1 && options.m_iLobbyHintCount <= 4) {
    ++options.m_iLobbyHintCount;
    StoreSave<CXFileIOOptionsExt>();
  }
  StoreGame();
}

void OpenColonyMap(XElementStep& step) {
  step.scene.m_iUIBattleCampaign = 1;
  step.scene.ResetGetColonyBonus();
  step.scene.CreateCampaignVxSprite();
  CXMusic::OnPlayWave(69);
  CXFileIOOptionsExt& options = Options();
  if (options.m_iColonyHintTick != 0 && options.m_iLobbyHintCount != 0) return;
  options.m_iColonyHintTick = std::max(options.m_iColonyHintTick, 1);
  options.m_iLobbyHintCount = std::max(options.m_iLobbyHintCount, 1);
  StoreSave<CXFileIOOptionsExt>();
}

void OpenShowdownLobby(XElementStep& step) {
  constexpr int kHelpVisits = 3, kCountedVisits = 10;
  step.scene.m_iUIBattleShowdownMode = 1;
  step.scene.m_iShowdownLoading = 0;
  CXMusic::OnPlayWave(69);
  int& visits = Options().m_iShowdownOpenCount;
  if (visits < kHelpVisits) step.scene.m_iShowdownStepInfo = 1;
  if (visits >= kCountedVisits) return;
  ++visits;
  StoreSave<CXFileIOOptionsExt>();
}

}  // namespace

bool PressWave(XElementStep& step) {
  if (!IsOpen(step, kWave) || AskForWave() || VisitFactory(step, kWave.iFactoryCode) ||
      CXGameUIBattleMiniShop::IsBattleStartReady() == 0)
    return false;
  ForgetLastBattle();
  CXGameUIParams& params = Params();
  const bool season = Registry().m_iSeasonWave == 1;
  params.m_iCurrentWave = params.m_iGameParams[season ? PARAM_SEASON_WAVE : PARAM_WAVE_START];
  params.m_iDamagedWave = 0;
  platform::log("1. m_iCurrentWave, %d", params.m_iCurrentWave);
  Start(step, MODE_WAVE);
  return false;
}

bool PressCombat(XElementStep& step) {
  if (!IsOpen(step, kCombat)) return false;
  CXGameUIParams& params = Params();
  if (params.m_iCombatFactory == 0) {
    OpenCombatLobby(step);
    return false;
  }
  if (VisitFactory(step, kCombat.iFactoryCode)) return false;
  if (CXGameUIBattleMiniShop::IsBattleStartReady() == 0) {
    params.m_iCombatFactory = 0;
    return false;
  }
  params.m_iVSValue01 = params.m_iVSValue02 = 0;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  Leave(step, MODE_COMBAT, params.m_iBattleTeamMode);
  StoreGame();
  return false;
}

bool PressColony(XElementStep& step) {
  if (!IsOpen(step, kColony)) return false;
  CXGameUIParams& params = Params();
  if (params.m_iCampaignPlay == 0) {
    OpenColonyMap(step);
    return false;
  }
  if (VisitFactory(step, kColony.iFactoryCode)) return false;
  if (CXGameUIBattleMiniShop::IsBattleStartReady() == 0) {
    params.m_iCampaignPlay = 0;
    params.ResetBattleGameParams();  // or the next stage would be fought by the building's rules
    return false;
  }
  params.m_iVSValue01 = params.m_iVSValue02 = 0;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  Leave(step, MODE_COLONY, GetColonyTeam());
  GetView()->m_iBlackCount = 1;
  return false;
}

bool PressZombies(XElementStep& step) {
  if (!IsOpen(step, kZombies) || VisitFactory(step, kZombies.iFactoryCode) ||
      CXGameUIBattleMiniShop::IsBattleStartReady() == 0)
    return false;
  ForgetLastBattle();
  CXGameUIParams& params = Params();
  params.m_iCurrentZombies = params.m_iGameParams[PARAM_ZOMBIES_START];
  params.m_iDamagedZombies = 0;
  Start(step, MODE_ZOMBIES);
  return false;
}

bool PressShowdown(XElementStep& step) {
  if (!IsAwake(step) || step.iClearedStages < kShowdownStages) return false;
  if (Params().m_iShowdownState == 0) {
    OpenShowdownLobby(step);
    return false;
  }
  if (CXGameUIBattleMiniShop::IsBattleStartReady() == 0) {
    Params().m_iShowdownState = 0;
    return false;
  }
  Start(step, MODE_SHOWDOWN, Options().m_iShowdownTeam == 1 ? 2 : 1);
  return false;
}

// The march asks for no deck: the base itself fights.
bool PressShark(XElementStep& step) {
  if (!IsOpen(step, kShark)) return false;
  if (step.scene.m_iMenuHero == 0 && Params().m_iCurrentShark != 0 &&
      VisitFactory(step, kShark.iFactoryCode))
    return false;
  ForgetLastBattle();
  Registry().m_iTutorial = 0;
  if (Options().m_iSharkStagesCleared == 0) step.scene.StartTraining();
  if (CCNetwork* network = GetNetwork()) network->OnSend(kGetPlayParams);
  platform::log("1. m_iCurrentShark, %d", Params().m_iCurrentShark);
  Start(step, MODE_SHARK);
  return false;
}
