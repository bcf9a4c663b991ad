#include "ui/modes/missions.h"

#include <algorithm>
#include <utility>

#include "app/engine.h"
#include "app/view_entry.h"
#include "battle/objects/create_obj.h"
#include "battle/random.h"
#include "battle/units/player.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

void SetMissionObject(int object, int param, int level) {
  Params().m_iMissionParams[0] = object;
  Params().m_iMissionParams[1] = param;
  Params().m_iMissionParams[2] = level;
}

// Answers what the balance has still to get, below 0 what it has got too early: hundreds of
// millions grow by larger steps than a foe's gold.
float Credit(float& balance, float amount) {
  const float before = std::exchange(balance, balance + amount);
  return amount - (balance - before);
}

int ItemChance(int mission) {
  switch (mission) {
    case MISSION_NONE: return 75;
    case MISSION_BOSSES:
    case MISSION_OTHER_BASE: return 40;
    default: return 100;
  }
}

}  // namespace

void SetSharkMarch(int stage) {
  CXGameUIParams& params = Params();
  const auto lengthOf = [](int from) { return from / 20 * 27 + 300; };
  int length = stage <= 999 ? std::min(lengthOf(stage), 690) : lengthOf(stage - 1000);
  if (stage <= 198) length = std::min(length, 600);
  params.m_iBaseLengthShark = std::min(length, 900);
  params.m_iBaseMovementShark = 0;
  params.m_iBaseAdvanceShark = 0;
  const int distance = stage <= 198 ? 2500 + stage / 10 * 162 : 5020;
  params.m_iBaseDistanceShark = std::clamp(distance, 2500, 5020);
}

bool IsMissionStage() {
  return Params().m_iGameMode == MODE_STAGE && Params().m_iStageKind != MISSION_NONE;
}

void EndMission() {
  CXGameUIParams& params = Params();
  params.ResetBattleGameParams();
  params.m_iBattleTeamMode = 0;
  params.m_iMissionStage = params.m_iMissionResult = 0;
  params.m_iBaseMovementShark = 0;
}

bool LeavesMission() {
  if (std::exchange(GetBattleUI()->m_iInfoAnswer, 0) != 1) return false;
  GetGameUIStage()->SetRenderBattle();
  Params().m_iBattleReady = 1;
  Params().m_iResetGameMode = 0;
  EndMission();
  return true;
}

int GetPlayedStage() {
  const CXGameUIParams& params = Params();
  return params.m_iGameMode == MODE_SHARK ? params.m_iCurrentShark : params.GetCurrentStage();
}

int GetNewestSharkStage() {
  constexpr int kMost = 1000000000;  // saves can hold any number
  return static_cast<int>(Params().m_fGamePlayParams[0]) +
         std::min(GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared, kMost);
}

std::uint64_t GetSharkWay() {
  return GetSave<CXFileIOGameParamsUint64>()->m_uTotalShark +
         static_cast<std::uint64_t>(std::max(Params().m_iBaseMovementShark, 0));
}

void BookSharkMarch() {
  GetSave<CXFileIOGameParamsUint64>()->m_uTotalShark = GetSharkWay();
  Params().m_iBaseMovementShark = 0;
  StoreSave<CXFileIOGameParamsUint64>();
}

void PayMarch() {
  const CXViewEntry* view = GetView();
  if (GetFileIO() == nullptr || (view != nullptr && view->IsNextView() != 0)) return;
  XGameResult& result = GetGameUIStage()->m_XGameResult;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  result.fGetGold = Credit(game.m_fGold, result.fGetGold);
  result.iGems = static_cast<int>(Credit(game.m_fGems, static_cast<float>(result.iGems)));
}

// Arms the mission of the stage that comes next; only an armed one is played.
void XBattleState::SetBattleMissionStage(int stage) {
  CXGameUIParams& params = Params();
  if (params.m_iGameParams[PARAM_MISSIONS] == 0 || params.m_iGameMode != MODE_STAGE) return;
  params.m_iMissionStage = 0;
  if (Params().GetClearedStages() > stage) return;
  if (const auto mission = FindStageMission(stage))
    params.m_iMissionStage = params.m_iMissionResult = mission->iMission;
}

// Only newest stages are armed. A pack that is bought meanwhile may open later ones: whoever tries
// the mission again still gets all of it.
void XBattleState::SetGameModeMissionStage() {
  CXGameUIParams& params = Params();
  const int stage = params.m_iCurrentStage;
  if (params.m_iGameMode != MODE_STAGE || params.m_iMissionStage == 0) return;
  const auto mission = FindStageMission(stage);
  if (!mission) return;
  params.ResetBattleGameParams();
  params.m_iStageKind = mission->iMission;
  if (mission->fRate != 0) params.m_fMissionValue01 = mission->fRate;
  if (mission->iValue != 0) params.m_iStageValue = mission->iValue;
  if (mission->iTime != 0) params.m_iMissionSelect = mission->iTime;
  const int kind = mission->iMission;
  if (kind == MISSION_TIME || kind == MISSION_BOSSES || kind == MISSION_OTHER_BASE) {
    SetMissionObject(mission->iObject, mission->iParam, mission->iLevel);
    params.m_fMissionValue02 = mission->fFactor;
    params.m_iMissionParams[3] = mission->iItem;
    params.m_iMissionParams[4] = mission->iItemCount;
  }
  // Extra teams of the enemy count like a team battle.
  const int extra = kind == MISSION_BOSSES ? 0 : GetExtraTeams();
  params.m_iBattleTeamMode = extra != 0 ? extra + 1 : 0;
  if (kind == MISSION_MARCH) SetSharkMarch(stage / 5);
  m_iImageTick = 1;
  LoadWindowSheet(kSheetNewestStage, "ui_battle08_02", "ui_battle08_02");
}

void XBattleState::SetGameModeMissionShark() {
  CXGameUIParams& params = Params();
  if (params.m_iGameMode != MODE_SHARK) return;
  params.ResetBattleGameParams();
  params.m_iBattleTeamMode = 0;
  int& enemyItem = params.m_XBattleFactoryItem[1][kFactoryTraining - kFirstFactoryItem].iLV;
  enemyItem = 0;  // he may have had it in the stage before
  const auto mission = FindSharkMission(params.m_iCurrentShark);
  if (!mission) return;
  const auto scale = [](int& value, float factor) {
    if (factor != 0) value = static_cast<int>(static_cast<float>(value) * factor);
  };
  params.m_iStageKind = mission->iMission;
  scale(params.m_iBaseDistanceShark, mission->fDistance);
  scale(params.m_iBaseLengthShark, mission->fLength);
  SetMissionObject(mission->iObject, mission->iParam, static_cast<int>(mission->fValue));
  if (mission->iMission == MISSION_NONE) {
    if (mission->iParam == 7) enemyItem = 1;
    if (mission->fValue != 0) params.m_fMissionValue01 = mission->fValue;
  }
  if (mission->iMission == MISSION_TIME) {
    const auto length = static_cast<float>(params.m_iBaseLengthShark);
    m_iGameTimeOver = static_cast<int>(length + length * 0.11f);
  }
}

// A chest on the way of the march; not after a defeat.
void XBattleState::SetGameModeObjectShark() {
  CXGameUIParams& params = Params();
  if (params.m_iGameMode != MODE_SHARK || CXGameUISingletons::GetInstPtr()->m_iTutorial != 0)
    return;
  if (std::exchange(params.m_iSharkGameOver, 0) != 0) return;
  LoadWindowSheet(kSheetChest, "item13", "item13");
  if (RandomBelow(100) >= ItemChance(params.m_iStageKind) || m_pXBase[0] == nullptr) return;
  CXObj* made = CXCreateObj::Set(631);
  CXPlayer* chest = made != nullptr ? made->AsPlayer() : nullptr;
  if (chest == nullptr) return;
  const float way = static_cast<float>(params.m_iBaseLengthShark) * 20 * 0.7f;
  chest->m_vTransform = {m_pXBase[0]->m_vTransform.x + way, 1728, 650};
  chest->Create2D(m_pXWindowSprite[kSheetChest]);
  chest->SetMotion(0);
  chest->m_vScale = {1.5f, 1.2f, 0};
  chest->m_vCollide = {70, 140, 0};
  chest->SetAttack();
  chest->SetCollide();
  chest->m_fHP = static_cast<float>(std::min(params.m_iCurrentShark / 10 * 20 + 20, 10000));
}
