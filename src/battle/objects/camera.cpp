/*
 * Moves the invisible object that the world camera can follow. In the opening it glides to a first
 * target, then to a second one chosen from the units on the field, and at last hands the view to
 * the map camera. While the map camera is followed, only the offset stored in m_vDelta moves it.
 * OnMove drives all this through m_iCamPhase, and it tests for the end of the pan before it starts
 * the second leg.
 */
#include "battle/objects/camera.h"

#include <algorithm>
#include <cmath>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kStepMax = 200;
constexpr float kBeside = 200;  // the pan ends this far ahead of the unit it looks for

bool IsMission(const CXGameUIParams& params) {
  return params.HasMission(MISSION_TIME) || params.HasMission(MISSION_BOSSES) ||
         params.HasMission(MISSION_MARCH);
}

// With automatic control the opening stays where its first leg led.
bool IsAutoControl() { return GetFileIO() && GetSave<CXFileIOGame>()->iAutoControl != 0; }

// The foremost unit of the player.
const CXPlayer* FindPlayerUnit(const CXObjManager& manager, const CXPlayer* except) {
  const CXPlayer* found = nullptr;
  for (const CXPlayer* unit : manager.m_vecUnits[0]) {
    if (unit == except || unit->m_fHP == 0) continue;
    if (!found || unit->m_vTransform.x > found->m_vTransform.x) found = unit;
  }
  return found;
}

// The mirror of FindPlayerUnit: the enemy's foremost unit is the one with the smallest x. Units
// beyond `right` are passed over, and null means that none is left.
const CXPlayer* FindEnemyUnit(const CXObjManager& manager, const CXPlayer* except, float right) {
  const CXPlayer* found = nullptr;
  for (const CXPlayer* unit : manager.m_vecUnits[1]) {
    if (unit == except || unit->m_fHP == 0 || unit->m_vTransform.x > right) continue;
    if (!found || unit->m_vTransform.x < found->m_vTransform.x) found = unit;
  }
  return found;
}

}  // namespace

void CXCamera::OnTransform() {
  OnMove();
  OnCheck();
}

void CXCamera::OnMove() {
  const CXRenderCamera* camera = GetCamera();
  if (!camera) return;
  if (camera->m_pTarget && camera->m_pTarget == camera->m_pMainCamera[kCameraMap]) {
    m_vTransform += m_vDelta;
    // The offset is used up at once; otherwise a single drag would keep pushing the map in every
    // later call.
    m_vDelta = {0, 0, 0};
    return;
  }

  float ease = camera->m_fPanEase;
  if (ease == 0) ease = 0.2f;
  if (ease < 0) ease = 0.1f;
  m_vDelta = {0, 0, 0};
  m_vCamTarget.z = m_vTransform.z;
  if (m_iCamPhase != 0) {
    const PVRTVec3 way = (m_vCamTarget - m_vTransform) * ease;
    // Each step covers a share of the remaining way, with x held to 200. At ease 0.2, 3000 to go
    // would give 600 and is cut to 200, while 500 to go gives 100. The target is approached but
    // hardly ever met exactly, which is why the legs end at a distance below 1.
    m_vDelta = {std::clamp(way.x, -kStepMax, kStepMax), way.y, 0};
  }
  m_vTransform += m_vDelta;

  if (!camera->m_pTarget || camera->m_pTarget != camera->m_pMainCamera[kCameraOpening]) return;
  const PVRTVec3 rest = m_vCamTarget - m_vTransform;
  const float distance = std::sqrt(rest.x * rest.x + rest.y * rest.y);
  if (IsPanEnd(distance)) {
    EndPan();
  } else if (m_iCamPhase == 1 && distance < 1) {
    StartSecondLeg();
  }
}

bool CXCamera::IsPanEnd(float distance) const {
  // StartSecondLeg reads the base of side 0 without a check and relies on this line having ended
  // the pan when there is none.
  if (!GetSideBase(0)) return true;
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  const CXGameUIStage* stage = GetGameUIStage();
  if (params && IsMission(*params)) {
    if (params->m_iStageKind == MISSION_MARCH || (stage && stage->m_bResultShown)) return true;
  }
  return m_iCamPhase == 2 && distance < 1;
}

// From the enemy's end back to the foremost unit, so that the player sees where the fight begins.
void CXCamera::StartSecondLeg() {
  m_iCamPhase = 2;
  const CXRenderCamera* camera = GetCamera();
  const CXObjManager* manager = GetObjManager();
  const XBattleState* scene = GetBattleState();
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (manager && scene && params && !IsAutoControl()) {
    m_vCamTarget = GetSideBase(0)->m_vTransform;
    float right = scene->m_fStageAreaRight - 200;
    const bool bounded = IsMission(*params) || params->m_iGameMode == MODE_WAVE ||
                         params->m_iGameMode == MODE_ZOMBIES;
    if (bounded) right = std::min(right, camera->m_fWorldMaxX);
    if (const CXPlayer* unit = FindPlayerUnit(*manager, camera->m_pTarget)) {
      m_vCamTarget = unit->m_vTransform;
      m_vCamTarget.x += kBeside;
    } else if (const CXPlayer* enemy = FindEnemyUnit(*manager, camera->m_pTarget, right)) {
      m_vCamTarget = enemy->m_vTransform;
      m_vCamTarget.x -= kBeside;
    }
  }
  // Applies with automatic control too. All zeros mean that no target is fixed, so the origin
  // itself can't be one.
  if (m_vCamTargetFix != PVRTVec3{0, 0, 0}) m_vCamTarget = m_vCamTargetFix;
}

void CXCamera::EndPan() {
  CXRenderCamera* camera = GetCamera();
  // A copy, since the loop also writes to the target. With all cameras at one place, the change to
  // the map camera causes no jump.
  const PVRTVec3 pos = camera->m_pTarget->m_vTransform;
  for (CXPlayer* slot : camera->m_pMainCamera) {
    if (slot) slot->m_vTransform = pos;
  }
  camera->SetTarget(camera->m_pMainCamera[kCameraMap]);
  m_iCamPhase = 0;
  m_vCamTarget = {0, 0, 0};
  m_vCamTargetFix = {0, 0, 0};
}
