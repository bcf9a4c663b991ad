#include <algorithm>
#include <utility>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/totals.h"
#include "net/network.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/scene.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/modes/missions.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kBattleView = 3;
constexpr int kClearFrames = 90;
constexpr int kDispatchWait = 91;
constexpr int kScreenFrom = 59;  // VS ranking and mission screen take over after this frame
constexpr int kContinueFrame = 72;
constexpr int kCombatHold = 45;
constexpr int kGameOverQuest = 8;

// Windows of a shark battle close before its end goes on.
void CloseBattleWindows(XBattleState& scene) {
  scene.CloseWindows(kWindowBattleMenu | kWindowBattleInfo);
  GetBattleUI()->m_pGameUIShop->Reset();
}

void HoldPlayer(XBattleState& scene) {
  scene.m_XPlayerControllerAction.bMove = 1;
  GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 1;
  GetGameUIJoyPad()->OnResetButtons();
}

void SendShowdown(int id, int field, int64_t value, bool atOnce, bool named) {
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return;
  XGameServerUpdate update;
  update.m_iSelect = field;
  update.m_nInfo = static_cast<uint64_t>(value);
  update.m_iSendMode = atOnce ? 1 : 0;
  if (named) std::copy_n(Params().m_cShowdownEnemyName, 63, update.m_szName);
  network->OnSend(id, &update);
}

// The better one has lost, and they change places.
void SwapShowdownRanks() {
  const int own = Params().m_iShowdownRanking, enemy = Params().m_iShowdownRankingID;
  const auto points = [](int rank) { return std::clamp(1000000 - rank, 0, 1000000); };
  SendShowdown(kDBUpdateUserInfo04, 11, points(enemy), true, false);
  SendShowdown(kDBUpdateUserInfo04, 12, own - enemy, true, false);
  SendShowdown(kDBUpdateOpponentInfo04, 11, points(own), true, true);
  SendShowdown(kDBUpdateOpponentInfo04, 12, enemy - own, true, true);
}

void SendShowdownDefeat() {
  const CXGameUIParams& params = Params();
  const int own = params.m_iShowdownRanking, enemy = params.m_iShowdownRankingID;
  platform::log("Game over, iRankingEnemy, %d, %d", enemy, own);
  if (own < enemy) SwapShowdownRanks();
  SendShowdown(kDBUpdateOpponentInfo04, 13, params.m_iBattleShowdownEnemygold, false, true);
  SendShowdown(kDBUpdateOpponentInfo04, 14, params.m_iBattleShowdownEnemygems, false, true);
}

void OfferEventPack() {
  CXGameUIParams& params = Params();
  if (params.m_iShowEventPackStep == 0 && GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0)
    params.m_iShowEventPack = 1;
  if (++params.m_iShowEventPackStep >= 2) params.m_iShowEventPackStep = 0;
  platform::log("XParams->m_iShowEventPack %d, %d", params.m_iShowEventPack,
                params.m_iShowEventPackStep);
}

}  // namespace

void CXGameUIStage::OnMoveStageClear() {
  if (m_iStageClearTick == 0 || m_bResultShown != 0 || m_bGameOverDone != 0) return;
  if (m_iStageClearTick == 1) {
    CXGameUIPlayType::GetInstPtr()->SetGameSpeedEx(0);
    if (Params().m_iGameMode == MODE_STAGE) m_iClearFrames = GetBattleState()->m_iBattleTick;
  }
  if (++m_iStageClearTick > kClearFrames) OnSetStageClear();
}

void CXGameUIStage::OnMoveGameOver() {
  if (m_iGameOverTick == 0 || m_bGameOverDone != 0) return;
  const int mode = Params().m_iGameMode;
  if (mode == MODE_VS) {
    if (m_iGameOverTick == 1) SetGameClearPVP();
    if (m_iGameOverTick > kScreenFrom) return OnMoveGameClearPVP();
  }
  if (mode == MODE_COMBAT && m_iGameOverTick == kCombatHold && m_iCombatDefeatTick != 0 &&
      ++m_iCombatDefeatTick <= 89)
    return;
  if (IsMissionStage()) {
    if (m_iGameOverTick == 1) {
      m_iNextCountDown = 29;
      GetSystemFiles()->ResetGameUIFileTXT(kTextColonyHints);
    }
    if (m_iGameOverTick > kScreenFrom && GetGameOverContinue() == 0)
      return OnMoveGameOverMissionStage();
  }
  const bool first = m_iGameOverTick == 1;
  const bool sharkLoss = first && BeginGameOver();
  XBattleState& scene = *GetBattleState();
  if (mode == MODE_SHARK && scene.IsOpenBattleMenuWindow() != 0) {
    if (first) {
      ++m_iGameOverTick;
      ++m_iGameOverWaitTick;
    }
    CloseBattleWindows(scene);
    if (sharkLoss) LoseSharkStage();
    return;
  }
  ++m_iGameOverTick;
  ++m_iGameOverWaitTick;
  if (m_bGameOverProceed != 0 && m_iGameOverWaitTick == kDispatchWait) DispatchGameOver();
  MoveGameOverScreen();
  if (sharkLoss) LoseSharkStage();
}

// The first frame of a game over. True when a shark battle costs a stage.
bool CXGameUIStage::BeginGameOver() {
  CXGameUIParams& params = Params();
  CXGameUIPlayType::GetInstPtr()->SetGameSpeedEx(0);
  HoldPlayer(*GetBattleState());
  params.m_iSharkGameOver = 1;
  AddTo(GetSave<CXFileIOGame>()->m_XQuest[kGameOverQuest].iCounter, 1);
  bool loses = false;
  if (params.m_iGameMode == MODE_VS) {
    AddTo(GetSave<CXFileIOOptionsExt>()->m_iPVPLose, 1);
    StoreSave<CXFileIOOptionsExt>();
  }
  if (params.m_iGameMode == MODE_SHARK) {
    const int kind = params.m_iStageKind;
    const bool half = params.m_iBaseMovementShark < params.m_iBaseLengthShark / 2;
    loses = kind == MISSION_TIME || kind == MISSION_BOSSES || kind == MISSION_OTHER_BASE ||
            (kind == MISSION_NONE && params.m_fMissionValue01 == 0 && half);
  }
  CXGameInBuy::GetInstPtr()->IsEnableAdFullReward();
  return loses;
}

// Not while the player may still be revived. The next battle is one that is still open.
void CXGameUIStage::LoseSharkStage() {
  if (GetGameOverContinue() != 0) return;
  int& cleared = GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared;
  cleared = std::max(cleared - 1, 0);
  StoreSave<CXFileIOOptionsExt>();
  int& stage = Params().m_iCurrentShark;
  stage = std::min(stage, GetNewestSharkStage());
}

void CXGameUIStage::DispatchGameOver() {
  CXGameUIParams& params = Params();
  switch (params.m_iGameMode) {
    case MODE_WAVE:
    case MODE_ZOMBIES: OnSetStageClear(); return;  // the wave reached is the result
    case MODE_STAGE: OnSetGameOver(); break;
    case MODE_COMBAT:
      SetRenderBattle();
      params.m_iCombatReturn = params.m_iResetGameMode = 1;
      break;
    case MODE_COLONY:
      SetRenderBattle();
      params.m_iCampaignEnded = params.m_iResetGameMode = 1;
      GetSystemFiles()->ResetGameUIFileTXT(kTextColonyHints);
      break;
    case MODE_SHOWDOWN:
      SetRenderBattle();
      params.m_iBattleEnded = params.m_iResetGameMode = 1;
      SendShowdownDefeat();
      return;
    case MODE_SHARK:
      BookSharkMarch();  // only now: a revived fort marches on from where it fell
      OnSetGameOver();
      params.m_iBattleReady = 1;
      params.m_iResetGameMode = 0;
      return;
    default: return;
  }
  OfferEventPack();
}

void CXGameUIStage::SendShowdownResult() {
  const int own = Params().m_iShowdownRanking, enemy = Params().m_iShowdownRankingID;
  platform::log("iRankingEnemy, %d, %d", enemy, own);
  if (enemy >= own || GetNetwork() == nullptr) return;
  platform::log(".iRankingEnemy, %d, %d", enemy, own);
  SwapShowdownRanks();
}

// Either a revival is left, or the screen waits for its time.
void CXGameUIStage::MoveGameOverScreen() {
  const int mode = Params().m_iGameMode;
  if (mode == MODE_VS || mode == MODE_COMBAT || mode == MODE_SHOWDOWN) m_iReviveCount = 0;
  if (GetGameOverContinue() != 0) {
    if (m_iGameOverTick == 2 && GetSave<CXFileIOOptions>()->m_iAdsFree == 0)
      CXGameInBuy::GetInstPtr()->OnVisibleAdView(1);
    if (m_iGameOverTick == kContinueFrame) SetGameOverContinue();
    // Without the item nothing revives the player: the game over goes on.
    if (m_iGameOverTick >= kDispatchWait && m_bContinueOpen != 0) m_bGameOverProceed = 1;
    return;
  }
  if (m_iGameOverTick >= kDispatchWait) m_bGameOverProceed = 1;
}

// Who touches the defeat goes to the hub, where he can arm himself; else the stage begins again.
void CXGameUIStage::OnMoveDefeat() {
  if (m_iGameOverTick == 0 || GetGameOverContinue() != 0) {
    m_iTouchPause = m_bTitleTouched = 0;
    return;
  }
  if (IsDefeatTouched() && m_iGameOverTick > kDefeatFrom) m_bGameOverTouched = 1;
  if (m_bGameOverTouched != 0 && m_bGameOverDone != 0) LeadToHub();
}

// Whoever is still fighting taps on for a while. He means the defeat when he has paused before, or
// when his finger comes to its title.
bool CXGameUIStage::IsDefeatTouched() {
  constexpr int kPause = 45;
  constexpr PVRTVec2 kTitle{368, 170}, kTitleSize{400, 180};
  constexpr float kAboveButtons = 450;  // of a lost mission
  CXMouse& mouse = *GetMouse();
  ++m_iTouchPause;
  XTouchControl touch;
  if (mouse.IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize(), &touch) != 1) return false;
  const int onTitle = mouse.IsTouched(ID_TOUCH_BEGAN, kTitle, kTitleSize) == 1;
  const bool comes = std::exchange(m_bTitleTouched, onTitle) < onTitle;
  const bool paused = std::exchange(m_iTouchPause, 0) >= kPause;
  return (paused || comes) && (!IsMissionStage() || touch.m_vPos.y < kAboveButtons);
}

void CXGameUIStage::LeadToHub() {
  Params().m_iBattleReady = 0;
  Params().m_iResetGameMode = 1;
}

void CXGameUIStage::OnSetGameOver() {
  if (m_bGameOverDone != 0) return;
  CXGameUIParams& params = Params();
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  params.m_iBattleResult = 0;
  if (params.m_iGameMode == MODE_STAGE) {
    params.m_iBattleReady = 1;
    params.m_iResetGameMode = 0;
  } else {
    params.m_iResetGameMode = 1;
  }
  // Marches have paid already; a mission waits to be tried again, and pays when it is won.
  if (params.m_iGameMode == MODE_SHARK || m_iMissionKind != 0) {
    m_XGameResult.fGetGold = 0;
    m_XGameResult.iGems = 0;
  }
  params.ResetBattleGameParams();
  GetView()->SetNextViewID(kBattleView);
  m_bGameOverDone = 1;
  HoldPlayer(*GetBattleState());
  if (m_bResultShown != 0) return;  // the clear has paid
  if (params.m_iGameMode == MODE_WAVE || params.m_iGameMode == MODE_ZOMBIES) {
    GetBattleState()->SetWaveModeSaved();  // the next view pays a run that was left
    StoreSave<CXFileIOGame>();             // with the items that it has used
    return;
  }

  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  platform::log("m_XGameResult.fGetGold (%.2f) %.2f, %.2f", m_XGameResult.fGetGold, game.m_fGold,
                game.m_fGold + 0.5f * m_XGameResult.fGetGold);
  game.m_fGold += 0.5f * m_XGameResult.fGetGold;
  game.m_fGems += 0.5f * static_cast<float>(m_XGameResult.iGems);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptionsExt>();
}

void CXGameUIStage::OnMoveGameContinue() {
  const int mode = Params().m_iGameMode;
  const bool revives =
      mode == MODE_STAGE || mode == MODE_WAVE || mode == MODE_ZOMBIES || mode == MODE_SHARK;
  if (m_bContinueOpen == 0 || !revives) return;
  if (Params().m_XBattleFactoryItem[0][kFactoryRevival - kFirstFactoryItem].iLV == 0) return;
  ResetFactoryItemsResult(kFactoryRevival);
  SetRebirthPlayer();
  m_bRevivedByItem = 1;
  CXMusic::OnPlayWave(52);
  GetBattleUI()->AddToast(GameText(kTextButtons, 29)).m_iDrawType = 1;
}

// The shown values run up to what the battle earned.
void CXGameUIStage::OnMoveGameResult() {
  if (m_iResultTick == 0) return;
  // The last foes, who fall behind the result, bring points, too. The view that goes has stored its
  // saves: what comes now waits for the hub.
  if (Params().m_iGameMode == MODE_COMBAT && GetView()->IsNextView() == 0)
    m_XGameResult.fScore += static_cast<float>(TakeCombatScore());
  const XGameResult& result = m_XGameResult;
  const float targets[8] = {result.fScore,
                            result.fGoldTotal,
                            result.fClearGold,
                            result.fKillScore,
                            result.fExp,
                            result.fGetGold,
                            static_cast<float>(result.iGems),
                            result.fExtraScore};
  for (int i = 0; i < 8; ++i) {
    float& shown = m_XGameResult.fShown[i];
    if (m_iResultCountTick == 0) {
      shown += std::max(std::trunc(targets[i] * 0.01f), 1.0f);
      if (shown <= targets[i]) continue;
      if (i == 0) m_iResultCountTick = 1;
    }
    shown = targets[i];
  }
}

void CXGameUIStage::OnMoveButtonGameResult() {
  if (m_iResultTick == 0 || GetView()->IsNextView() != 0) return;
  CXGameUIParams& params = Params();
  CXGameUIScene& scene = *GetGameUIScene();
  if (params.m_iGameMode == MODE_VS) return OnMoveGameClearPVP();
  if (params.m_iGameMode == MODE_SHARK) {
    if (scene.m_iUISharkRankings != 0) return;  // opened by the trophy of this victory
    // A victory that was booked in the background comes before its last gold.
    if (m_iStageClearTick <= kClearFrames) {
      ++m_iStageClearTick;
      return;
    }
    if (scene.IsOpenBattleMenuWindow() != 0) return CloseBattleWindows(scene);
    if (SetDrawGameReview() != 0) return;
    SetRenderBattle();
    params.m_iBattleReady = 1;
    return;
  }
  if (IsResultLookedAt()) return;
  if (m_bStageGift != 0) return OpenStageGift();
  if (m_iResultButtonTick == 0) {
    m_iResultButtonTick = 1;
    CXGameInBuy::GetInstPtr()->IsEnableAdFullReward();
  }
  if (SetDrawGameReview() != 0) return;
  const int mode = params.m_iGameMode;
  if (HasRetry() && IsClicked(m_pXButton[1], kRightButton)) RestartRun();
  if (IsClicked(m_pXButton[2], GetOKButton())) {
    SetRenderBattle();
    if (mode == MODE_STAGE) params.m_iVSReturn = params.m_iMissionStage = 0;
    if (mode == MODE_COMBAT) params.m_iCombatLobby = 1;
  }
  MoveFullReward();
  MoveNextStage();
}

// A gift and a question wait until the player has seen what he has earned. A tap ends the counting.
bool CXGameUIStage::IsResultLookedAt() {
  constexpr int kTapFrom = 30, kSeen = 30;
  if (m_bStageGift == 0 && GetReviewQuestion() == 0) return false;
  const bool tapped = GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize()) == 1;
  if (tapped && m_iResultTick > kTapFrom && m_iResultCountTick == 0) m_iResultCountTick = 1;
  return m_iResultCountTick < kSeen;
}

// Waves and zombies start again from where a run begins.
void CXGameUIStage::RestartRun() {
  CXGameUIParams& params = Params();
  SetRenderRetry();
  params.m_iBattleReady = 1;
  params.m_iResetGameMode = 0;
  params.m_iShowEventPack = 0;
  if (params.m_iGameMode == MODE_WAVE) {
    const bool season = CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1;
    params.m_iCurrentWave = params.m_iGameParams[season ? PARAM_SEASON_WAVE : PARAM_WAVE_START];
    params.m_iDamagedWave = 0;
    platform::log("2. m_iCurrentWave, %d", params.m_iCurrentWave);
  } else {
    params.m_iCurrentZombies = params.m_iGameParams[PARAM_ZOMBIES_START];
    params.m_iDamagedZombies = 0;
  }
}

void CXGameUIStage::MoveFullReward() {
  if (!HasFullReward(*this)) return;
  if (!AdsAreOff() && IsClicked(m_pXButton[4], GetFullRewardButton())) {
    CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
    SetVisibleAdFullReward();
    m_iNextCountDown = 9;
  }
  int done = 0;
  SetEnableAdFullReward(done);
  if (done == 0) return;
  m_bFullRewardTaken = 1;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  game.m_fGems += static_cast<float>(m_iFullRewardGems);
  game.m_fGold += static_cast<float>(m_iFullRewardGold);
  StoreSave<CXFileIOGame>();
  GetBattleUI()->AddNotice(GameText(kTextButtons, 20));
}

// The next stage starts by itself when its countdown has run out.
void CXGameUIStage::MoveNextStage() {
  CXGameUIParams& params = Params();
  if (!HasNextStage() || GetView()->IsNextView() != 0) return;
  bool pressed = false;
  if (++m_iNextCountTick % 60 == 0 && --m_iNextCountDown < 0) {
    m_iNextCountDown = 0;
    pressed = true;
  }
  if (!IsClicked(m_pXButton[5], kRightButton) && !pressed) return;
  SetRenderBattle();
  params.m_iBattleReady = 1;
  params.m_iResetGameMode = 0;
}

// Leaves the battle; the next stage is chosen when it is open.
void CXGameUIStage::SetRenderBattle() {
  CXGameUIParams& params = Params();
  LeaveBattle();
  const bool shark = params.m_iGameMode == MODE_SHARK;
  const int cleared =
      shark ? GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared : params.GetClearedStages();
  int& stage = shark ? params.m_iCurrentShark : params.m_iCurrentStage;
  if ((shark || params.m_iGameMode == MODE_STAGE) && stage < cleared) ++stage;
  params.m_iBattleResult = 0;
  StoreSave<CXFileIOGame>();
}

void CXGameUIStage::SetRenderRetry() { LeaveBattle(); }

void CXGameUIStage::LeaveBattle() {
  BookLateMoney();
  if (Params().m_iGameMode == MODE_COMBAT) TakeCombatScore();  // of a lost match
  StoreSave<CXFileIOOptionsExt>();  // with the fast time that it has used
  CXMusic::OnPlayWave(kWaveSelect);
  GetMouse()->Release();
  GetView()->SetNextViewID(kBattleView);
  GetBattleState()->m_bPause = 0;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

void CXGameUIStage::ResetVisibleAdFullReward() {
  if (CXGameInBuy* bridge = CXGameInBuy::GetInstPtr()) bridge->ResetVideoParams();
}

void CXGameUIStage::SetVisibleAdFullReward() {
  CXGameInBilling::m_bFullRewardCompleted = 0;
  CXGameInBilling::m_bFullRewardUse = 1;
  CXGameInBuy::GetInstPtr()->OnVisibleAdFullReward();
}

void CXGameUIStage::SetEnableAdFullReward(int& done) {
  if (CXGameInBilling::TakeFullReward() != 0) done = 1;
}
