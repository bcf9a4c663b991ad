#include "battle/units/stage_level.h"

#include <algorithm>

#include "app/surface.h"
#include "battle/units/player.h"
#include "battle/units/stage_danger.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/state_loader.h"

namespace {

int AddRate(int level, float rate) {
  return rate == 0 ? level : std::max(static_cast<int>(level + level * rate), 0);
}

// One in ten heads straight for the base, with other HP.
void RollRush(CXPlayer& unit, float hpRate) {
  if (!CXSurface::IsRandom(100, 10)) return;
  unit.m_bRushBase = 1;
  unit.m_fHPRate = hpRate;
}

// The boss of a mission stage: it came with its level. Its blows are weak, and its HP last for a
// few minutes: the giants of the other families have far more of them than a hero.
void SetMissionBoss(CXPlayer& unit, const CXGameUIParams& params) {
  constexpr int kLastHero = 105;
  unit.m_iEnemyHeroID = unit.m_iBossID = unit.m_iType;
  unit.m_fView = 1500;
  unit.m_iBossAttackFactory = params.m_iMissionParams[4];
  unit.m_iDeadReward = 50;
  unit.m_bHitResist = 1;
  unit.m_fAPRate = -0.9f;
  unit.m_fHPRate = unit.m_iType <= kLastHero ? 0.5f : -0.8f;
  unit.m_fExAttackParams[5] = 3.5f;
}

// What some missions make of their foes' strength, whatever power-ups add to it. Who holds out has
// nothing to win but time, and a base that marches can't wait for help: there foes are weaker. The
// late crowds that come without their champion strike harder instead.
float GetMissionStrength(int kind, int stage) {
  if (kind == MISSION_TIME) return stage < 200 ? 0.3f : 2;
  return kind == MISSION_MARCH ? 0.5f : 1;
}

void SetDanger(const CXPlayer& unit, XStageLevel& stage, int number) {
  constexpr int kChampion = 154;
  if (unit.m_iType == kChampion)
    stage.fToughness = GetChampionToughness(number, stage.iGrade);
  else
    stage.fStrength = GetFoeStrength(number, stage.iGrade);
}

void SetNormalStage(CXPlayer& unit, const CXGameUIParams& params, XStageLevel& stage) {
  const int number = params.m_iCurrentStage;
  const bool firstRun = CXGameUISingletons::GetInstPtr()->m_iSeasonStage == 0;
  int& level = stage.iLevel;
  level = number;
  if (firstRun) {
    if (number < 26) level = static_cast<int>(level * 0.2f);
  } else {
    level = std::max(level + params.m_iGameParams[PARAM_SEASON_LEVEL], 0);
  }
  level = AddRate(level, params.m_fMissionValue01);

  const int kind = params.m_iStageKind;
  const bool enemy = unit.m_iGroup == kGroupEnemy;
  const bool preset = unit.m_fLV != 0;
  if (kind == MISSION_BOSSES) {
    stage.iGrade = 0;
    if (enemy && preset) {
      level = static_cast<int>(unit.m_fLV);
      SetMissionBoss(unit, params);
    } else if (enemy) {
      level = params.m_iCurrentWave;
      unit.m_iDeadReward = 2;
      if (number < 200) {
        unit.m_fAPRate = -0.9f;
        unit.m_fHPRate = 0;
        unit.m_fExAttackParams[5] = 1.7f;
      }
      RollRush(unit, -0.2f);
    }
  } else if (MayHaveExtraTeams(kind) && enemy && !preset) {
    unit.m_iDeadReward = 2;
    RollRush(unit, 0.5f);
  }
  const float strength = GetMissionStrength(kind, number);
  if (strength != 1 && enemy && !preset) unit.m_fAPRate = strength * (1 + unit.m_fAPRate) - 1;
  if (MayHaveExtraTeams(kind) && unit.m_iSideIndex % 2 == 1) stage.bVSData = false;
  if (kind == MISSION_NONE && enemy && firstRun) SetDanger(unit, stage, number);
}

void SetSharkStage(CXPlayer& unit, const CXGameUIParams& params, XStageLevel& stage) {
  const int shark = params.m_iCurrentShark;
  const bool enemy = unit.m_iGroup == kGroupEnemy;
  int& level = stage.iLevel;
  level = static_cast<int>(shark * params.m_fGamePlayParams[2]);
  stage.iGrade = 0;

  float rate = 0;
  if (enemy && unit.m_fLV != 0 && params.m_iStageKind == MISSION_BOSSES) {
    level = static_cast<int>(unit.m_fLV);
    unit.m_iBossID = unit.m_iType;
    rate = (shark / 10) * 0.02f - 0.7f;
  } else if (shark < 50) {
    level = static_cast<int>(level * 0.2f);
    rate = (shark / 3) * 0.02f - 0.6f;
  } else if (shark < 100) {
    level = static_cast<int>(level * 0.5f);
    rate = (shark / 3) * 0.02f - 0.4f;
  } else if (shark < 200) {
    level = static_cast<int>(level * 0.65f);
    rate = (shark / 10) * 0.01f - 0.4f;
  }
  if (enemy && rate != 0) unit.m_fAPRate = unit.m_fHPRate = std::min(rate, 0.0f);
  level = AddRate(level, params.m_fMissionValue01);
}

// Levels that strong kinds gain for every fifty of the stage.
float GetBossBonus(int type, bool season) {
  if (season && type >= 147 && type <= 154) return 1700.0f + 850 * (type - 147);
  if (season && type >= 406 && type <= 420) {
    constexpr int kRanks[] = {0, 1, 2, 3, 4, 5, 6, 7, 9, 10, 8, 11, 12, 13, 14};
    return 100.0f + 50 * kRanks[type - 406];
  }
  if (type >= 306 && type <= 315) return season ? 800.0f + 400 * (type - 306) : 3.0f;
  return 0;
}

}  // namespace

XStageLevel SetStageLevel(CXPlayer& unit) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  XStageLevel stage;
  stage.iGrade = GetSave<CXFileIOGame>()->m_iPlayLevel;
  switch (params.m_iGameMode) {
    case MODE_STAGE: SetNormalStage(unit, params, stage); break;
    case MODE_SHARK: SetSharkStage(unit, params, stage); break;
    case MODE_WAVE:
      stage.iLevel = params.m_iCurrentWave;
      stage.iGrade = 0;
      break;
    case MODE_COLONY:
      if (unit.m_iGroup == kGroupEnemy && params.m_iStageKind == MISSION_BOSSES) {
        stage.iLevel = unit.m_fLV != 0 ? static_cast<int>(unit.m_fLV) : params.m_iCurrentWave;
        stage.iGrade = 0;
      }
      break;
    case MODE_ZOMBIES:
      stage.iLevel = params.m_iCurrentZombies;
      stage.iGrade = 0;
      stage.bEnemySheet = false;
      break;
    default: break;
  }
  return stage;
}

float GetEnemyLevel(const CXPlayer& unit, const XStageLevel& stage) {
  constexpr float kFactors[] = {1, 1.5f, 2};
  constexpr int kSteps[] = {3, 5, 8};
  const int grade = std::clamp(stage.iGrade, 0, 2);
  const float factor = kFactors[grade];
  const int tens = stage.iLevel / 10;

  float level = unit.m_pXState->fLV + stage.iLevel * factor + kSteps[grade] * tens * factor;
  const bool season = CXGameUISingletons::GetInstPtr()->m_iSeasonStage != 0;
  level += GetBossBonus(unit.m_iType, season) * static_cast<float>(stage.iLevel / 50);
  if (unit.m_bLevelBoost != 0 && stage.iLevel > 600) level += static_cast<float>(tens);
  return level;
}
