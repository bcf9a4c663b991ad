/*
 * Prepares the scene for the hub or for the battle that the shared parameters ask for.
 * SetModeStageArea uses up the request flags and fills in the bounds, then runs SetHubStage or,
 * outside the colony, SetModeStart, and ends with SetModeWorld in both cases. That order matters:
 * the later steps add to the right bound set earlier, and SetMissionWorld overrides parts of the
 * projection and limits that SetModeWorld has just written.
 */
#include <utility>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "platform/log.h"
#include "render/geometry.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/battle_ready.h"
#include "ui/modes/missions.h"

namespace {

constexpr float kLeft = 400, kRight = 5020;
constexpr float kTile = 54;
constexpr int kTrainingStage = 1;  // until it is cleared

void SetWorld(float y, float z, float x, float offsetY) {
  CXGeometry::m_fWorldProjectionY = y;
  CXGeometry::m_fWorldProjectionZ = z;
  CXGeometry::m_fWorldPosX = x;
  CXGeometry::m_fWorldPosY = offsetY;
}

void SetSharkDistances() {
  CXGameUIParams& params = Params();
  platform::log("XParams->m_iCurrentShark, %d, %d", params.m_iCurrentShark,
                GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared);
  SetSharkMarch(params.m_iCurrentShark);
  params.m_iCurrentStage = 0;
  platform::log("1. XParams->m_iBaseDistanceShark, %d, %d", params.m_iBaseDistanceShark,
                params.m_iBaseLengthShark);
}

}  // namespace

// Sets the mode, the stage and the bounds of the battle that the shared state asks for, or those of
// the hub.
void CXGameUIScene::SetModeStageArea() {
  CXGameUIParams& params = Params();
  // Read before the reset below can turn the mode into MODE_STAGE: a colony battle that comes with
  // a reset still skips SetModeStart.
  const bool colony = params.m_iGameMode == MODE_COLONY;
  // The exchange stands first so that the reset request is cleared on each call, even when no
  // battle is ready.
  if (std::exchange(params.m_iResetGameMode, 0) != 0 || params.m_iBattleReady == 0) {
    params.m_iGameMode = MODE_STAGE;
    params.ResetBattleGameParams();
  }
  // Zero means not set yet. The right bound needs its value here, since shorten and the colony
  // case add to it.
  if (m_fStageAreaLeft == 0) m_fStageAreaLeft = kLeft;
  if (m_fStageAreaRight == 0) m_fStageAreaRight = kRight;
  params.m_fWorldLimit[0] = 0;
  params.m_fWorldLimit[1] = 0;
  if (params.m_iBattleReady == 0) {
    SetHubStage();
  } else {
    // The request is used up, so the next call leads to the hub unless a battle is made ready
    // again.
    params.m_iBattleReady = 0;
    params.m_iBaseAdvanceShark = 0;
    m_iBattleTick = 1;
    ResetCreateBattleShip();
    if (!colony) SetModeStart();
  }
  SetModeWorld();
}

// The hub stands on the field of the newest stage, whatever was fought before. A battle that was
// chosen, but hasn't begun, is chosen anew: only its lobby prepares it.
void CXGameUIScene::SetHubStage() {
  ForgetLastBattle();
  CXGameUIParams& params = Params();
  params.m_iMissionStage = 0;
  params.m_iSharkGameOver = 0;
  params.m_iCombatFactory = params.m_iCampaignPlay = 0;
  DropTraining();
  m_iFieldPlayLevel = GetSave<CXFileIOGame>()->m_iPlayLevel;
  params.m_iCurrentStage = params.GetClearedStages();
  params.m_iCurrentShark = GetNewestSharkStage();
  platform::log("XParams->m_iCurrentShark, %d", params.m_iCurrentShark);
}

void CXGameUIScene::SetModeStart() {
  CXGameUIParams& params = Params();
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const auto shorten = [&](int steps) {
    params.m_iCurrentStage = 0;
    // Seven tiles of 54 for each step: 2 steps give -756, which moves a right bound of 5020 to
    // 4264.
    params.m_fWorldLimit[0] = static_cast<float>(steps * 7 * -54);
    m_fStageAreaRight += params.m_fWorldLimit[0];
  };
  switch (params.m_iGameMode) {
    case MODE_STAGE:
      if (params.m_iCurrentStage == kTrainingStage && params.GetClearedStages() == kTrainingStage &&
          Registry().m_iBattleReserved == 0)
        StartShortTraining();
      break;
    case MODE_VS: shorten(options.m_iVSAreaStep); break;
    case MODE_COMBAT: shorten(options.m_iCombatRewardStep); break;
    case MODE_SHARK: SetSharkDistances(); break;
    // These go by the newest stage, whichever was chosen for the next battle.
    case MODE_WAVE:
    case MODE_ZOMBIES:
    case MODE_SHOWDOWN: params.m_iCurrentStage = params.GetClearedStages(); break;
    default: break;
  }
}

void CXGameUIScene::SetModeWorld() {
  CXGameUIParams& params = Params();
  float& width = params.m_fWorldLimit[0];
  const int kind = params.m_iStageKind;
  const auto wholeField = [&] {
    m_fStageAreaRight = kRight;
    width = 0;
  };
  switch (params.m_iGameMode) {
    case MODE_STAGE:
      // The halving drops the remainder, so the limit changes at each even stage: stage 1 gives
      // -1998, stage 5 gives -1998 + 2 * 162 = -1674 and stage 8 gives -1350. Later stages keep
      // the limit they came with.
      if (params.m_iBattleTeamMode == 0 && params.m_iCurrentStage <= 8)
        width = -1998 + static_cast<float>(params.m_iCurrentStage / 2 * 162);
      SetGameModeMissionStage();
      CreateMissionPlayer();
      SetWorld(550, 400, 0, 0);
      // Has to follow SetWorld, which would otherwise overwrite the position or projection that a
      // mission sets.
      SetMissionWorld();
      break;
    case MODE_VS:
    case MODE_SHOWDOWN: SetWorld(550, 400, 0, 0); break;
    case MODE_WAVE: {
      const bool season = CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1;
      SetWorld(550, 340, season ? 2000.0f : 1050.0f, -130);
      width = season ? 0.0f : -1620.0f;
      break;
    }
    case MODE_COMBAT:
      SetWorld(550, 400, 0, 0);
      params.m_iCurrentStage = 0;
      // Replaces the limit that shorten derived from the reward steps; the right bound that it
      // moved stays as it is.
      width = -540;
      break;
    case MODE_COLONY:
      SetWorld(550, 400, 0, 0);
      params.m_iCurrentStage = 0;
      width = -918;
      m_fStageAreaRight += width;
      SetMissionWorld();
      // Comes last because it takes back the 918 by which the field was just shortened.
      if (kind == MISSION_FIRES || kind == MISSION_CLOUDS) wholeField();
      break;
    case MODE_ZOMBIES:
      SetWorld(550, 340, 2000, -130);
      width = 0;
      break;
    case MODE_SHARK:
      SetGameModeMissionShark();
      SetWorld(550, 370, 0, -60);
      break;
    default: break;
  }
}

// What the missions of stages and colony change in the field.
void CXGameUIScene::SetMissionWorld() {
  CXGameUIParams& params = Params();
  const bool colony = params.m_iGameMode == MODE_COLONY;
  switch (params.m_iStageKind) {
    case MISSION_TIME:
    case MISSION_BOSSES:
      CXGeometry::m_fWorldPosX = 2800;
      params.m_fWorldLimit[0] = params.m_fWorldLimit[1] = 0;
      m_fStageAreaRight = kRight;
      break;
    case MISSION_ITEMS:
      // Counted in tiles: -2052 in the colony and -810 in a stage. The right bound returns to its
      // full value, which also undoes the shortening of the colony.
      params.m_fWorldLimit[0] = (colony ? -38 : -15) * kTile;
      m_fStageAreaRight = kRight;
      break;
    case MISSION_MARCH:
      if (!colony) SetWorld(550, 370, 0, -60);
      break;
    default: break;
  }
}
