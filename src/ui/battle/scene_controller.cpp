#include <algorithm>

#include "app/music.h"
#include "app/sharing.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "platform/clock.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/scene.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

constexpr float kSlideStep = 50;

int ChooseMusic() {
  const CXGameUIParams& params = Params();
  if (params.m_iGameMode != MODE_STAGE) return 1 + platform::random() % 4;
  return params.m_iStageKind == MISSION_BOSSES ? 3 : 1 + params.m_iCurrentStage % 4;
}

void AdvanceGauge(int& value, int limit, int& full, int& ready) {
  if (full != 0 || limit == 0 || value <= limit) return;
  value = limit;
  full = 1;
  ready = 1;
}

}  // namespace

void CXGameUIScene::OnMoveUIController(int active) {
  if (m_iBattleTick == 0) {
    OnMoveUIMiniShop();
    return;
  }
  if (m_iBattleTick == 1) StartBattle();
  ++m_iBattleTick;
  XGameUISharing::SetGameStartTick(m_iBattleTick);
  SlideHUD();

  const XEnemyRegenState& stop = GetGameUIScript()->m_XEnemyRegenState;
  if (stop.iBossTick != 0) return;
  if (stop.bPlayerStop != 0) {
    if (GetGameUIStage()->m_iGameOverTick != 0) OnMoveUIMapCamera(active);
    return;
  }
  AdvanceGauges();
  OnMoveUIMapCamera(active);
  OnMoveUICreateButton(active);
  m_pXGameUIItemManager->m_bEnable = active;
  m_pXGameUIItemManager->OnTransform();
  m_pXGameUIItemCoolTimeManager->OnTransform();
}

// Both sides hold until the HUD has slid in.
void CXGameUIScene::StartBattle() {
  CXGameUIStage& stage = *GetGameUIStage();
  std::ranges::fill(Registry().m_iKillCount, 0);
  CXMusic::OnPlayMusic(ChooseMusic());
  CXGameUIPlayType::GetInstPtr()->SetGameSpeed(GetSave<CXFileIOOptionsExt>()->m_iGameSpeed);
  stage.ResetVisibleAdFullReward();
  m_XGetReadyFight.iStep = 1;
  GetGameUIScript()->m_XEnemyRegenState.bEnemyStop = 1;
  GetGameUIScript()->m_XEnemyRegenState.bPlayerStop = 1;
  SetSides();
  m_pvListScroll[0].x = 0;
  m_pvListMotion[0].x = 0;

  ResetBattleCreateButtons();
  ResetNewDeckBattleCreateButtons();
  for (int deck = 0; deck < 3; ++deck) SetNewDeckBattleCreateButtons(deck);
  ResetNewDeckPosition();
  CreateColonyItemAttack();
  CXGameUIPlayType::GetInstPtr()->ReleaseBattlePlayer(0);
  OnLoadBattlePlayer();
  OnLoadPlayers(0);
  OnLoadBattleEnemies();
  OnLoadWeapons();
  OnSetFactoryLV();
  UseFactoryMineralBooster();
  stage.SetUseFactoryItems();
  stage.SetUseSuitsItems();
  stage.SetUseMechanicItems();
  KeepBattleDecks();
}

void CXGameUIScene::SetSides() {
  CXGameUIPlayType& playType = *CXGameUIPlayType::GetInstPtr();
  const CXGameUIParams& params = Params();
  const bool mission = IsMissionStage();
  playType.SetPlayType(0, GetSave<CXFileIOOptionsExt>()->m_iPlayType);
  if (params.m_iBattleTeamMode == 0) {
    for (int side = 1; side < kBattleSides; ++side) playType.SetPlayType(side, 0);
    SetFamilyStart(m_XBattleGAS[0], params.m_XGameVSPlayer[0][0].iType);
    if (params.m_iGameMode == MODE_STAGE && params.m_iCurrentStage < 26)
      m_XBattleGAS[0].fGASRate *= 2;
    if (params.m_iGameMode == MODE_ZOMBIES && params.m_iZombiesModeType != 0)
      m_XBattleGAS[0].iUnitTotal *= 2;
    return;
  }
  for (int side = 0; side < kBattleSides; ++side) {
    const XGameVSPlayer& leader = params.m_XGameVSPlayer[side][0];
    const bool ofStage = mission && side % 2 == 1;
    if (side != 0) playType.SetPlayType(side, ofStage ? 0 : leader.iPlayType);
    if (!ofStage) SetFamilyStart(m_XBattleGAS[side], leader.iType);
  }
}

// The decks as they were at the start: the battle's own deck, then both new ones.
void CXGameUIScene::KeepBattleDecks() {
  const CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  const int groups[3] = {GetBattleSlotFileIOGroup(), 4, 5};
  int* kept = &Params().m_iBattleSlotOpen[0][0];
  for (const int group : groups)
    for (const XBattleSlot& slot : save.m_XBattleSlot[group]) {
      *kept++ = slot.bOpen;
      *kept++ = slot.iDeckID;
    }
}

void CXGameUIScene::SlideHUD() {
  XPlayerControllerAction& hud = m_XPlayerControllerAction;
  if (hud.bMove != 0) {
    hud.vLeft.x -= kSlideStep * hud.fDirection;
    hud.vRight.x += kSlideStep * hud.fDirection;
  }
  if (hud.bReturn == 0) return;
  hud.fDirection = -1;
  if (hud.vLeft.x < 0 && hud.vRight.x > 0) return;
  hud.Reset();
  XEnemyRegenState& stop = GetGameUIScript()->m_XEnemyRegenState;
  stop.bEnemyStop = 0;
  stop.bPlayerStop = 0;
  stop.vTarget = {0, 0, 0};
}

void CXGameUIScene::AdvanceGauges() {
  const XPlayerControllerAction& hud = m_XPlayerControllerAction;
  if (hud.vLeft.x != 0 || hud.vRight.x != 0) return;
  XChargeGauge& charge = m_XChargeGauge;
  if (charge.bReady != 0) ++charge.bReady;
  if (charge.bRunning != 0) ++charge.bRunning;
  AdvanceGauge(charge.iValue, charge.iLimit, charge.bFull, charge.bReady);
  if (GetSave<CXFileIOGame>()->m_iPotions == 0) return;
  XPotionGauge& potion = m_XPotionGauge;
  if (potion.bReady != 0) ++potion.bReady;
  if (potion.bFull == 0 && potion.iLimit != 0) ++potion.iValue;
  AdvanceGauge(potion.iValue, potion.iLimit, potion.bFull, potion.bReady);
}

void CXGameUIScene::OnDrawUIController() {
  OnDrawUIPlayer();
  OnDrawUICreateButton();
  OnDrawUIFactoryFX();
  OnDrawUIButtonTutorial();
  if (m_iBattleTick == 0) OnDrawUIMiniShop();
}
