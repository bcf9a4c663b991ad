#include <algorithm>
#include <cmath>

#include "app/systems.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "battle/units/mission_targets.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/map_loader.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kBaseMargin = 150;
constexpr float kShotMargin = 200;
constexpr float kTile = 54;

// The front lines that units may not pass, by game mode.
constexpr float kFrontLine = 2000;
constexpr float kFrontSeasonWave = 2200;
constexpr float kFrontTimed = 2900;
constexpr float kFrontBosses = 5800;
constexpr float kFrontMarch = 1100;  // ahead of the own base

// The battle as the checks of one object see it.
struct Field {
  XBattleState& scene;
  CXGameUIStage& stage;
  const CXGameUIParams& params;
  CXPlayer* own = nullptr;  // the player's base
  CXPlayer* enemy = nullptr;

  bool IsMission(int kind) const { return params.m_iStageKind == kind; }
};

// False when the march is over: then nothing is checked.
bool FindBases(Field& field) {
  const CXGameUIParams& params = field.params;
  const int bases = params.m_iBattleTeamMode >= 2 ? 3 : 1;
  field.own = FindBase(0, params.m_iGameMode == MODE_ZOMBIES ? 2 : bases);
  field.enemy = FindBase(1, params.IsTwoBaseMarch() ? 2 : bases);
  if (!field.params.IsBaseMarch()) return true;
  if (!field.own || field.own->m_fHP == 0) return false;
  if (field.enemy) {
    field.scene.m_fBaseFront[1] = field.enemy->m_vTransform.x;
    field.scene.m_fStageAreaRight = field.enemy->m_vTransform.x + field.enemy->m_vCollide.x;
  }
  return true;
}

void Stand(CXPlayer& unit) {
  if (unit.m_XRenderDESC.iCurMotion != 2) return;
  unit.SetMotion(1);
  unit.m_vDelta = {0, 0, 0};
}

void StopAt(CXPlayer& unit, float line, float reach) {
  if (unit.m_vTransform.x + reach <= line) return;
  unit.m_vTransform.x = line - reach;
  unit.m_vDelta.x = 0;
  Stand(unit);
}

// Between the ends of the field and the two bases.
void KeepInField(CXPlayer& unit, int side, const Field& field) {
  const float half = unit.m_vCollide.x / 2;
  PVRTVec3& pos = unit.m_vTransform;
  pos.x = std::max(pos.x, field.scene.m_fStageAreaLeft + half);
  pos.x = std::min(pos.x, field.scene.m_fStageAreaRight - half);
  pos.y = std::clamp(pos.y, 1400.0f, 3000.0f);

  // Each side stops before the other's base and stands in its own.
  const float d = side == kGroupEnemy ? half : -half;
  const float left = field.scene.m_fBaseFront[0] + kBaseMargin + d;
  const float right = field.scene.m_fBaseFront[1] - kBaseMargin + d;
  const float before = pos.x;
  if (field.own) pos.x = std::max(pos.x, left);
  if (field.enemy) pos.x = std::min(pos.x, right);
  if (pos.x != before && !unit.m_bControl) unit.m_vDelta.x = 0;
}

// Answers whether the shot has left the field.
bool KeepShotInField(CXPlayer& shot, const Field& field) {
  const float half = shot.m_vCollide.x / 2;
  const PVRTVec3 before = shot.m_vTransform;
  PVRTVec3& pos = shot.m_vTransform;
  pos.x = std::max(pos.x, field.scene.m_fStageAreaLeft + half - kShotMargin);
  pos.x = std::min(pos.x, field.scene.m_fStageAreaRight - half + kShotMargin);
  pos.y = std::clamp(pos.y, 1200.0f, 3200.0f);
  return pos != before;
}

// How far before a line a unit of the player's side stops: by its first attack, and nearer to some
// of the ships.
float ReachOf(CXPlayer& unit, const Field& field) {
  float reach = unit.m_pXState->GetAttack(0)->fMaxDist;
  if (unit.m_iType == 12) reach /= 2;
  const int ship = field.stage.GetShip(0);
  if (ship == 0) reach *= 0.9f;
  if (ship >= 3 && ship <= 5) reach *= 0.7f;
  unit.SetAttackMaxDistForScale(reach);
  return reach;
}

// In waves and against zombies those of equal reach stand up to so far apart, each where his lane
// tells him: neighbours in depth make no column, and nobody changes his place. Colonies are too
// hard for it: side by side an army strikes harder.
float StepsBehind(const CXPlayer& unit, int mode) {
  constexpr float kApart = 100, kGoldenRatio = 0.618f;
  if (mode != MODE_WAVE && mode != MODE_ZOMBIES) return 0;
  const float turns = unit.m_vStartPos.z * kGoldenRatio;
  return kApart * (turns - std::floor(turns));
}

// A boss advances by a line of its own, from where it started.
void KeepToOwnLine(CXPlayer& boss, float line) {
  PVRTVec3& pos = boss.m_vTransform;
  if (pos.x < line) {
    pos.x = line;
    boss.m_vDelta.x = 0;
    Stand(boss);
  }
  pos.x = std::min(pos.x, boss.m_vStartPos.x);
  if (boss.m_XRenderDESC.iCurMotion != 1 || boss.m_vDelta.x == 0) return;
  boss.SetMotion(2);  // bosses don't walk in step
  if (boss.m_iFrameCount > 0) boss.m_XRenderDESC.iAniCurFrame = boss.m_iType % boss.m_iFrameCount;
}

void CheckBossLine(CXPlayer& unit, int side, const Field& field, int steps) {
  float line = kFrontBosses;
  for (const CXPlayer* boss : field.params.m_llBattleValues)
    if (boss && boss->m_fHP != 0) line = std::min(line, boss->m_vTransform.x);
  if (unit.m_iGroup == kGroupEnemy && IsMissionTarget(unit))
    KeepToOwnLine(unit, unit.m_vStartPos.x - static_cast<float>(steps) * 500);
  else if (side == kGroupPlayer)
    StopAt(unit, line, 0);
}

// False: the unit is free of every further limit.
bool CheckMarch(CXPlayer& unit, int side, const Field& field) {
  const CXGameUIParams& params = field.params;
  if (unit.m_iGroup == kGroupEnemy) {
    if (field.IsMission(MISSION_BOSSES) && params.m_iBaseAdvanceShark != 0 &&
        IsMissionTarget(unit)) {
      const int steps = unit.m_iAdvanceTick++ / 1800;
      KeepToOwnLine(unit, unit.m_vStartPos.x - static_cast<float>(steps) * 300);
    }
    return true;
  }
  if (side != kGroupPlayer || !unit.m_pXState) return true;
  if (field.stage.m_bResultShown &&
      (field.IsMission(MISSION_NONE) || field.IsMission(MISSION_TIME)))
    return false;
  if (params.m_iBaseAdvanceShark != 0) return true;

  const float line = kFrontMarch + field.own->m_vTransform.x + 0.1f * field.own->m_vCollide.x;
  const float ahead = unit.m_vTransform.x + ReachOf(unit, field) - line;
  if (ahead <= 0 || ahead >= 300) return true;
  unit.m_vTransform.x -= unit.m_vDelta.x + unit.m_vAccel.x;
  unit.m_vDelta = {0, 0, 0};
  Stand(unit);
  if (unit.m_XMoveState.iCount == 0) unit.m_XMoveState = {2, 1, 10 + RandomBelow(20), {0, 0, 0}};
  return true;
}

// A side without a base loses its unit's running powers.
void EndPowers(CXPlayer& unit, int side, const Field& field) {
  const bool destroyed = side == kGroupEnemy ? !field.enemy : !field.own;
  if (!destroyed || (unit.m_iFullPowerTick == 0 && unit.m_iInvincibleTick == 0)) return;
  platform::log("bBaseDestroy (%d), %d %d, %d %d", unit.m_iGroup, unit.m_iFullPowerTick,
                unit.m_iFullPowerTime, unit.m_iInvincibleTick, unit.m_iInvincibleTime);
  if (unit.m_iFullPowerTick != 0) unit.m_iFullPowerTick = unit.m_iFullPowerTime;
  if (unit.m_iInvincibleTick != 0) unit.m_iInvincibleTick = unit.m_iInvincibleTime;
}

// False: the unit is free of every further limit.
bool CheckFrontLine(CXPlayer& unit, int side, const Field& field) {
  const CXGameUIParams& params = field.params;
  if (params.m_iGameMode == MODE_STAGE || params.m_iGameMode == MODE_VS)
    EndPowers(unit, side, field);
  if (field.params.IsBaseMarch()) return CheckMarch(unit, side, field);

  float line = 0;
  switch (params.m_iGameMode) {
    case MODE_STAGE:
    case MODE_COLONY:
      if (field.IsMission(MISSION_BOSSES))
        CheckBossLine(unit, side, field,
                      params.m_iGameMode == MODE_STAGE ? field.scene.m_iBattleTick / 3000
                                                       : unit.m_iCurTick / 1500);
      if (field.IsMission(MISSION_TIME)) line = kFrontTimed;
      break;
    case MODE_WAVE:
      line = CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1 ? kFrontSeasonWave : kFrontLine;
      break;
    case MODE_ZOMBIES: line = kFrontTimed; break;
    default: break;
  }
  if (line != 0 && side == kGroupPlayer && unit.m_pXState)
    StopAt(unit, line - StepsBehind(unit, params.m_iGameMode), ReachOf(unit, field));
  return true;
}

// The hero opens the areas of the stage as he advances.
void CheckAreaPoint(const CXPlayer& hero, const Field& field) {
  CXGameUIStage& stage = field.stage;
  if (field.params.m_iBattle != 0 || !hero.m_bControlHero) return;
  if (stage.m_XAreaPointSet[stage.m_iCurrentArea].bPass && stage.m_iCurrentArea < 9)
    ++stage.m_iCurrentArea;
  if (stage.m_iCurrentArea == 0) return;
  XAreaPointSet& point = stage.m_XAreaPointSet[stage.m_iCurrentArea - 1];
  const CXRenderCamera* camera = GetCamera();
  if (point.bReached || !point.bPass || (camera && camera->m_bWorldMinHit) ||
      hero.m_vTransform.x <= point.vPos.x)
    return;
  point.bReached = 1;
  const CXGameUIScript* script = GetGameUIScript();
  if (!script || script->m_XEnemyRegenState.vTarget == PVRTVec3{0, 0, 0})
    stage.m_iAreaTime = std::min(stage.m_iAreaTime + 100, 999);
}

// Structures close the field to the right until an area is passed. Answers whether the object was
// stopped there.
bool CheckAreaRight(CXPlayer& unit, const Field& field) {
  CXGameUIStage& stage = field.stage;
  const CXRenderCamera* camera = GetCamera();
  const float bound = camera ? camera->m_fAreaRight : 0;
  const float limit = stage.m_fCameraRight != 0 ? stage.m_fCameraRight : bound;
  const bool closed = !stage.m_XAreaPointSet[stage.m_iCurrentArea].bPass;
  const float width = unit.m_vCollide.x;
  float& x = unit.m_vTransform.x;
  const bool before = x <= limit && x > limit - width;
  const bool behind = x > limit && x < bound + width;
  if (!before && !behind) return false;

  if (unit.m_iGroup == kGroupPlayer) {
    if (!closed && stage.m_fCameraRight == 0) return false;
    x = limit - width;
    if (before && (unit.m_iMoveState == kMovesFree || unit.m_iMoveState == kMovesAsOwn)) {
      if (stage.m_iAreaMessageTick == 0) stage.m_iAreaMessageTick = 1;
      if (stage.m_iAreaPassTick == 0) stage.m_iAreaPassTick = 1;
    }
    return false;
  }
  if (unit.m_iGroup == kGroupEnemy || !closed) return false;
  if (before) x = limit - width;
  return true;
}

bool CheckMapEdge(CXPlayer& unit, const Field& field) {
  if (!field.stage.m_bMapEdge || unit.m_iGroup == kGroupBox || unit.m_iGroup == kGroupItem)
    return false;
  const CXRenderCamera* camera = GetCamera();
  const CXMapLoader* map = GetMapLoader();
  if (!camera || !map) return false;
  const float half = unit.m_vCollide.x / 2;
  const float left = camera->m_fAreaLeft + 81 + half;
  const float right = static_cast<float>(map->m_iTileX) * kTile - 5.25f * kTile - half;
  const float before = unit.m_vTransform.x;
  unit.m_vTransform.x = std::min(std::max(before, left), right);
  return unit.m_vTransform.x != before;
}

}  // namespace

void CXPlayer::OnCheckArea() {
  XBattleState* scene = GetBattleState();
  CXGameUIStage* stage = GetGameUIStage();
  if (!scene || !stage || !m_bAreaCheck || !scene->m_XPlayerControllerAction.IsHome() ||
      scene->m_iBattleTick == 0)
    return;
  Field field{*scene, *stage, *CXGameUIParams::GetInstPtr()};
  if (!FindBases(field)) return;

  const int side = GetFightGroup();
  bool outside = false;
  if (IsFighter()) {
    KeepInField(*this, side, field);
    if (!CheckFrontLine(*this, side, field)) return;
  } else if (IsGroupShoot()) {
    outside = KeepShotInField(*this, field);
  }
  CheckAreaPoint(*this, field);
  if (CheckAreaRight(*this, field)) outside = true;
  if (CheckMapEdge(*this, field)) outside = true;

  const CXShoot* shot = AsShoot();
  if (!outside || !IsGroupShoot() || (shot && shot->m_iHitMode == kShootHitNone)) return;
  platform::log("CXObjManager::OG_PLAYERSHOOT/ %d", m_iType);
  OnSendMessage(kMessageRelease, this);
}
