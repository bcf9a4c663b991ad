/*
 * Holds checks and switches of a running battle: the countdown of timed stages, automatic control,
 * the count of fighting objects and the companions' rest. They work on the battle's own counters
 * and pass results on through the stage, the save and other managers.
 */
#include "app/game_in_buy.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/panels/npc.h"

// Holding out until the time is up wins a stage; the shark gets away.
void XBattleState::OnCheckGameTimeOver() {
  CXGameUIStage& stage = *GetGameUIStage();
  if (!m_iBattleTick || stage.IsGameStageEnd() || Params().m_iStageKind != MISSION_TIME) return;
  const int mode = Params().m_iGameMode;
  // Ticks per step of the countdown; a mode with 0 never runs out of time.
  const int period = mode == MODE_STAGE    ? 60
                     : mode == MODE_COLONY ? 90
                     : mode == MODE_SHARK  ? 5
                                           : 0;
  // The decrement stands last, so it happens only on full periods; tick 0 is excluded because it
  // divides evenly by any period. In a stage with m_iGameTimeOver at 2, ticks 60 and 120 bring it
  // to 0 and tick 180 ends the battle.
  if (!period || !m_iCurTick || m_iCurTick % period || --m_iGameTimeOver >= 0) return;
  m_iGameTimeOver = 0;
  (mode == MODE_SHARK ? stage.m_iGameOverTick : stage.m_iStageClearTick) = 1;
}

void XBattleState::SetControlAuto(int on) {
  m_iControlAuto = on;
  if (!on) ResetControlAuto();
}

void XBattleState::ResetControlAuto() {
  m_iControlAutoTime = 0;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

// Counts what fights; 0 while the field isn't crowded.
int XBattleState::IsNotDrawStatus() {
  // Exactly 140 still returns 0, while 141 returns 141. m_iBattleUnitTotal holds the real count in
  // both cases.
  constexpr int kCrowd = 140;
  const CXObjManager* manager = GetObjManager();
  if (!manager) return 0;
  m_iBattleUnitTotal = 0;
  for (const int group :
       {kGroupBox, kGroupEnemy, kGroupPlayer, kGroupEnemyShoot, kGroupPlayerShoot, kGroupFx})
    m_iBattleUnitTotal += static_cast<int>(manager->m_listType[group].size());
  return m_iBattleUnitTotal > kCrowd ? m_iBattleUnitTotal : 0;
}

int XBattleState::GetBattleUnitTotal() { return IsNotDrawStatus(); }

// The heroes' companions begin their rest when the player leaves the battle for the shop.
void XBattleState::SetBegineNPCTimer() {
  constexpr int kHeroCount = kUnitFamilies[kHeroes].iCount;
  const int now = static_cast<int>(platform::now());
  const auto start = [now](XNPCLevelIO& companion) {
    // Clearing bBuy also keeps a second call from starting the rest again.
    if (!companion.XLevel.bBuy) return;
    companion.XLevel.bBuy = 0;
    companion.iRestTime = now;
  };
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  // The first list has one companion for each hero; of the second only the first entry is used.
  for (int hero = 0; hero < kHeroCount; ++hero) start(game.m_XNPCList[0].XNPC[hero]);
  start(game.m_XNPCList[1].XNPC[0]);
  CXGameUINPCManager::SetComputer();  // stores both saves
}
