#include "app/mouse.h"
#include "app/music.h"
#include "app/sharing.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/battle_ready.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/match_build.h"
#include "ui/modes/missions.h"

// The battle button. The newest stage begins at once: the hub stands on its field, with everything
// loaded. An older stage, a mission or a VS match gets a view of its own.

namespace {

// A press that comes too late, or while a colony battle is about to start.
bool IsOutOfTime(XElementStep& step) {
  if (step.scene.m_bPause != 0) return true;
  step.scene.m_bUITutorialShort = 0;
  return step.scene.m_iBattleTick != 0 || Params().m_iCampaignPlay != 0;
}

// Players who have never raised a hero's level are shown where, whichever family fights.
bool VisitHeroes(XElementStep& step) {
  constexpr int kGuideStages = 3;
  CXGameUIScene& scene = step.scene;
  if (scene.m_iUpgradeGuideStep != 0 || Options().m_iLobbyProgress == 0 ||
      Options().m_iUpgradeGuide != 0 || Params().m_iSharkGameOver != 0 ||
      step.iClearedStages >= kGuideStages || Params().m_iCurrentStage < 1)
    return false;
  scene.m_iUpgradeGuideStep = 1;
  scene.m_iMenuHero = 1;
  scene.m_iHeroTab = kHeroes;
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[kHeroes];
  scene.m_iPreviewReload = 1;
  return true;
}

// The guide shows the factory to everyone, later only those see it who can buy something.
bool VisitFactoryByGuide(XElementStep& step) {
  constexpr int kOwnStep = 1;
  if (Options().m_iLobbyProgress == 0 || step.scene.m_iMenuHero != 0 ||
      Params().m_iCurrentStage == 0)
    return false;
  const bool guided = step.iClearedStages >= 3 && step.iClearedStages <= 5;
  if (!(guided ? OpenFactory(step, kOwnStep) : VisitFactory(step, kOwnStep))) return false;
  CXMusic::OnPlayWave(56);
  return true;
}

// A mission that the player has left waits for his return to the same stage.
bool ResumeMission(bool newest) {
  CXGameUIParams& params = Params();
  params.m_iMissionStage =
      newest && FindStageMission(params.m_iCurrentStage) ? params.m_iMissionResult : 0;
  params.m_iMissionResult = 0;
  return params.m_iMissionStage != 0;
}

// The first stage begins with the whole training, the second with its last steps.
void SetTraining(XElementStep& step) {
  const int stage = Params().m_iCurrentStage;
  Registry().m_iTutorial = 0;
  if (stage == 0) step.scene.StartTraining();
  if (stage == 1 && step.iClearedStages == 1 && Registry().m_iBattleReserved == 0)
    step.scene.StartShortTraining();
}

void BeginHere(CXGameUIScene& scene) {
  scene.m_iBattleTick = 1;
  GetMouse()->Release();  // a second finger could still open something above the battle
  if (Params().m_iCurrentStage == 0) return;
  scene.m_iImageTick = 1;
  scene.LoadWindowSheet(kSheetNewestStage, "ui_battle08_02", "ui_battle08_02");
}

void StartStage(XElementStep& step) {
  Params().m_iGameMode = MODE_STAGE;
  ForgetLastBattle();
  const bool newest = Params().m_iCurrentStage == step.iClearedStages;
  const bool mission = ResumeMission(newest);
  SetTraining(step);
  const bool loaded = step.scene.m_iFieldPlayLevel == GetSave<CXFileIOGame>()->m_iPlayLevel;
  if (newest && !mission && loaded)
    BeginHere(step.scene);
  else
    LeaveForBattle(step);
}

void StartVS(XElementStep& step) {
  Params().m_iGameMode = MODE_VS;
  Params().m_iBattleTeamMode = step.scene.m_iBattleVSmodeTeam;
  LeaveForBattle(step);
  SplitMatchReward();  // the factory, which lies on the way, can change it
}

}  // namespace

bool PressBattle(XElementStep& step) {
  if (IsOutOfTime(step) || VisitHeroes(step) || VisitFactoryByGuide(step)) return false;
  int& progress = Options().m_iLobbyProgress;
  if (progress != 0 && CXGameUIBattleMiniShop::IsBattleStartReady() == 0) return false;
  ResetDecks(step);
  CXGameUIPlayType::GetInstPtr()->ReleaseShopPlayer();
  if (step.scene.m_iBattleVSmodeTeam != 0)
    StartVS(step);
  else
    StartStage(step);
  if (step.scene.m_iBattleTick == 0) XGameUISharing::SetGameStartTick(0);
  if (progress == 0) progress = 1;
  step.scene.OnSetFactoryLV();
  CXMusic::OnPlayWave(69);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptionsExt>();
  return false;
}
