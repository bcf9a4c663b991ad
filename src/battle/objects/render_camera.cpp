#include "battle/objects/render_camera.h"

#include <algorithm>
#include <cmath>

#include "app/systems.h"
#include "app/transform.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/object_names.h"
#include "platform/device.h"
#include "render/geometry.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kHalfWidth = 568;
constexpr float kHalfHeight = 320;
constexpr float kViewOffsetX = -100;
constexpr float kLead = 300;  // how far behind the centre a side's hero stands
constexpr float kLeadBase = 500;
constexpr float kLeadSteered = 150;
constexpr float kWorldY = 1050;
constexpr float kWorldLeft = 972;
constexpr float kWorldRight = 3564;
constexpr float kHeldLeft = 950;  // of the modes with a world's end
constexpr float kAreaLeft = 350;
constexpr float kAreaRight = 1420;

// A mission's rules go with its end, also those that say where its world lies. What was seen last
// stays behind its result.
bool HasMissionEnded() {
  const CXGameUIStage* stage = GetGameUIStage();
  return stage != nullptr && stage->m_iMissionKind != MISSION_NONE &&
         CXGameUIParams::GetInstPtr()->m_iStageKind == MISSION_NONE;
}

}  // namespace

// What one frame eases toward.
struct CXRenderCamera::Aim {
  PVRTVec3 vView{kViewOffsetX, 0, 0};  // offset of the point looked at
  PVRTVec2 vGoal{0, 0};
  PVRTVec2 vEase{0.15f, 0.015f};
  PVRTVec3 vProjection{0, 0, 0};  // goal of the projection's centre and depth
  float fProjectionEase = 0.02f;
};

void CXRenderCamera::OnTransform() {
  OnMoveCamera();
  OnCheck();
}

void CXRenderCamera::OnMoveCamera() {
  if (!m_pTarget) return;
  m_vWorldOffset = {0, 0, 0};

  Aim aim;
  aim.vView.y = CXGeometry::GetGameModeProjY();
  aim.vView.z = CXGeometry::GetGameModeProjZ();
  aim.vProjection = {g_vProjectionCentre.x, g_vProjectionCentre.y, aim.vView.z};

  PlaceTarget(aim);
  m_vScreenPos.x = kHalfWidth + aim.vGoal.x;
  m_vScreenPos.y = kHalfHeight + aim.vView.y;
  aim.vGoal = {m_pTarget->m_vTransform.x - m_vScreenPos.x,
               m_pTarget->m_vTransform.y - m_vScreenPos.y};
  if (m_vFixPos.x != 0) {
    aim.vGoal.x = m_vFixPos.x;
    aim.vEase.x = 0.2f;
  }
  const float gap = std::fabs(m_pTarget->m_vTransform.y - m_vWorld.y);
  if (gap < 290 || gap > 590) aim.vEase.y = 0.05f;

  AddZoom(aim);
  Shake(aim);
  MoveProjection(aim);
  if (!HasMissionEnded()) {
    MoveWorld(aim);
    OnCheckWorld();
  }
  m_vLookAt = {m_vWorld.x + m_vScreenPos.x - aim.vView.x, m_vWorld.y + m_vScreenPos.y - aim.vView.y,
               CXGeometry::GetGameModeProjZ()};
}

// Leaves the target's offset from the middle of the screen in the goal's x. A side's hero stands
// back, so that the player sees what comes; others look ahead along their facing.
void CXRenderCamera::PlaceTarget(Aim& aim) const {
  float facing = m_pTarget->GetRotateY();
  float lead = kLead;
  float side = 0;
  const auto steer = [&] {
    side = m_pTarget->GetRotateY();
    lead = kLeadSteered;
    aim.vView.y += (kFloorLine - m_pTarget->m_vTransform.y) * 0.5f;
  };

  if (m_pTarget == m_pMainCamera[kCameraHero]) {
    facing = 0;
    const CXBox* box = m_pTarget->AsBox();
    if (m_pTarget->m_iGroup == kGroupBox && box && box->m_iBaseIndex == 0) {
      lead = kLeadBase;
      side = 1;
      if (m_bControlView && box->m_iBoxType == ID_TYPE_BOX_MECHANIC) steer();
    } else if (m_pTarget->m_iGroup == kGroupEnemy) {
      side = -1;
    } else if (m_pTarget->m_iGroup == kGroupPlayer) {
      side = 1;
      if (m_bControlView) steer();
    }
  } else if (m_pTarget == m_pMainCamera[kCameraMap]) {
    const CXPlayer* base = GetSideBase(0);
    if (base && m_vWorld.x < base->m_vTransform.x && m_vVelocity.x != 0) {
      GetBattleState()->m_iFlingTick = 24;
    }
  }
  aim.vGoal.x = aim.vView.x * facing - lead * side;
}

void CXRenderCamera::AddZoom(Aim& aim) {
  if (m_vZoom.x != 0 && m_vZoomEase.x != 0) aim.vEase.x = m_vZoomEase.x;
  if (m_vZoom.y != 0 && m_vZoomEase.y != 0) aim.vEase.y = m_vZoomEase.y;
  if (m_vZoom.z != 0 && m_vZoomEase.z != 0) aim.fProjectionEase = m_vZoomEase.z;
  aim.vGoal.x += m_vZoom.x;
  aim.vGoal.y += m_vZoom.y;
  aim.vProjection.z += m_vZoom.z;

  if (!m_bCamZoom) return;
  aim.vProjection.x = m_vTargetScreen.x;
  aim.vProjection.y = m_vTargetScreen.y;
  if (CXTransform::IsEpsilonCompare(aim.vProjection.z, CXGeometry::GetGameModeProjZ())) {
    m_bCamZoom = 0;
  }
}

void CXRenderCamera::Shake(Aim& aim) {
  if (m_iShakeTick == 0) return;
  const auto shake = [&aim](float& axis, float amplitude) {
    const int a = static_cast<int>(amplitude);
    if (a == 0) return;
    axis += static_cast<float>(RandomBelow(std::abs(2 * a)) - a);
    aim.fProjectionEase = 1;
  };
  shake(aim.vProjection.x, m_vShake.x);
  shake(aim.vProjection.y, m_vShake.y);
  if (++m_iShakeTick > m_iShakeMax) m_iShakeTick = 0;
}

void CXRenderCamera::MoveProjection(const Aim& aim) const {
  const auto ease = [&aim](float& axis, float goal) {
    axis += (goal - axis) * aim.fProjectionEase;
  };
  ease(CXGeometry::PROJ_AXIS_X, aim.vProjection.x);
  ease(CXGeometry::PROJ_AXIS_Y, aim.vProjection.y);
  if (m_vFollowAxis.z != 0) ease(CXGeometry::PROJ_AXIS_Z, aim.vProjection.z);
  CXGeometry::PROJ_AXIS_Z = std::max(CXGeometry::PROJ_AXIS_Z, CXGeometry::GetGameModeProjZ() - 15);
}

void CXRenderCamera::MoveWorld(const Aim& aim) {
  float x = (aim.vGoal.x - m_vWorld.x) * aim.vEase.x;
  float y = (aim.vGoal.y - m_vWorld.y) * aim.vEase.y;
  if (!m_bCheckWorld && m_vFixPos.x != 0 && x < 0.1f) {
    m_vFixPos.x = 0;  // the pan has arrived
    m_bCheckWorld = 1;
  }
  if (m_vFollowAxis.x == 0) x = 0;
  if (m_vFollowAxis.y == 0) y = 0;

  // While the player drags the map, others write the velocity.
  const bool dragged = m_pTarget == m_pMainCamera[kCameraMap];
  if (!dragged) m_vVelocity = {x, y, 0};
  m_vWorld.x += m_vVelocity.x;
  m_vWorld.y += m_vVelocity.y;
  if (dragged) m_vVelocity = {0, 0, 0};
}

void CXRenderCamera::OnCheckWorld() {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (!m_bCheckWorld || !params) return;

  const bool slot = m_pTarget && std::find(std::begin(m_pMainCamera), std::end(m_pMainCamera),
                                           m_pTarget) != std::end(m_pMainCamera);
  const float margin = slot ? 200 : 0;
  m_bWorldMinHit = 0;
  m_fWorldMinX = kWorldLeft - margin;
  m_fWorldMaxX = kWorldRight + params->m_fWorldLimit[0] + params->m_fWorldLimit[1] + margin;
  if (params->IsBaseMarch()) KeepInBase();

  if (m_bWorldBound) {
    if (m_vWorld.x < m_fWorldMinX) {
      m_vWorld.x = m_fWorldMinX;
      m_bWorldMinHit = 1;
    }
    m_vWorld.x = std::min(m_vWorld.x, m_fWorldMaxX);
  }
  m_vWorld.y = kWorldY;
  if (!KeepInMode()) KeepInAreas(margin);
}

// On a march the world is what lies around the player's base.
void CXRenderCamera::KeepInBase() {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  m_bWorldBound = 1;
  m_fAreaRight = 0;
  if (m_pTarget) {
    m_fWorldMinX = m_pTarget->m_vTransform.x - 300;
    m_fWorldMaxX = m_pTarget->m_vTransform.x + 400;
  }
  const CXPlayer* base = GetSideBase(0);
  if (!base || base->m_fHP == 0) return;

  const bool dragged = m_pTarget && m_pTarget == m_pMainCamera[kCameraMap];
  const int tick = GetBattleState()->m_iBattleTick;
  if (dragged && tick >= 1 && tick <= kMarchStartTicks) {
    m_bWorldBound = 0;
    return;
  }
  const float x = base->m_vTransform.x;
  m_fWorldMinX = x - 300 + (dragged ? 100 : 0);
  m_fWorldMaxX = x + 400;

  const CXGameUIStage* stage = GetGameUIStage();
  if (params.m_iGameMode == MODE_SHARK &&
      (params.m_iStageKind == MISSION_NONE || params.m_iStageKind == MISSION_TIME) && stage &&
      stage->m_bResultShown) {
    m_fWorldMinX = x - 1000;
    m_fWorldMaxX = x + 1000;
    m_bWorldBound = 0;
  }
}

bool CXRenderCamera::KeepInMode() {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const CXGameUISingletons* registry = CXGameUISingletons::GetInstPtr();
  const float end = CXGeometry::m_fWorldPosX;
  const auto hold = [&] { m_vWorld.x = std::max(kHeldLeft, std::min(m_vWorld.x, end)); };
  bool offset = true;  // the mode's own height
  bool finished = true;

  switch (params.m_iGameMode) {
    case MODE_STAGE:
    case MODE_COLONY:
      if (params.m_iStageKind == MISSION_TIME || params.m_iStageKind == MISSION_BOSSES) {
        if (end != 0) m_vWorld.x = std::min(m_vWorld.x, end);
      } else {
        finished = false;
        offset = params.m_iStageKind == MISSION_MARCH;
      }
      break;
    case MODE_WAVE:
      if (end == 0) break;
      if (registry && registry->m_iSeasonWave) {
        hold();
      } else {
        m_vWorld.x = end;
      }
      break;
    case MODE_COMBAT:
      if (end != 0) m_vWorld.x = end;
      break;
    case MODE_ZOMBIES:
      if (end != 0) hold();
      break;
    case MODE_SHARK: finished = false; break;
    default:
      finished = false;
      offset = false;
      break;
  }
  if (offset) m_vWorld.y += CXGeometry::m_fWorldPosY;
  return finished;
}

void CXRenderCamera::KeepInAreas(float margin) {
  if (m_bWorldBound && m_vFixPos.x == 0 && m_vWorld.x < m_fAreaLeft + kAreaLeft) {
    m_vWorld.x = m_fAreaLeft + kAreaLeft;
    m_bWorldMinHit = 1;
  }
  CXGameUIStage* stage = GetGameUIStage();
  if (m_fAreaRight == 0 || (stage && stage->IsCameraAreaMax())) return;
  m_vWorld.x = std::min(m_vWorld.x, m_fAreaRight - kAreaRight + margin);
}

void CXRenderCamera::SetCamera(CXObj* obj) {
  m_pTarget = obj ? obj->AsPlayer() : nullptr;
  if (!m_pTarget) return;
  const PVRTVec3& pos = m_pTarget->m_vTransform;
  m_vWorld = {pos.x - kHalfWidth, 550, pos.z};
  m_vScreenPos = {kHalfWidth, 550, pos.z};
}

void CXRenderCamera::SetTarget(CXPlayer* unit) {
  m_pTarget = unit;
  ResetCamZoom();
  OnMoveCamera();
}

void CXRenderCamera::SetMainCamera(CXObj* obj, int slot) {
  CXPlayer* unit = obj ? obj->AsPlayer() : nullptr;
  m_pMainCamera[slot] = unit;
  if (unit && slot == kCameraHero && unit->m_iGroup == kGroupPlayer) unit->m_bControlHero = 1;
}

void CXRenderCamera::SetCamZoom(const PVRTVec3& zoom, CXObj* obj) {
  if (!m_pTarget || obj != m_pTarget || !m_pTarget->m_bControl) return;
  m_vZoom = zoom;
  m_bCamZoom = 1;
}

void CXRenderCamera::SetCamZoomDelta(const PVRTVec3& rates) {
  if (m_pTarget && m_pTarget->m_bControl) m_vZoomEase = rates;
}

void CXRenderCamera::ResetCamZoom() {
  m_vZoom = {0, 0, 0};
  m_vZoomEase = {0, 0, 0};
  m_bControlView = 0;
  m_bControlTeam = 0;
  m_fPanEase = 0;
}

void CXRenderCamera::ResetCamSaved() {
  CXObjManager* manager = GetObjManager();
  if (m_pSaved && manager) {
    for (CXObj* obj : manager->m_listType[kGroupFx]) {
      const CXPlayer* fx = obj->AsPlayer();
      if (fx && fx->m_ppTarget[ID_TARGET_LINK] == m_pSaved &&
          fx->GetNameID() == objectName("Fx_UI_CamSelected")) {
        obj->OnSendMessage(kMessageRelease, nullptr);
      }
    }
  }
  m_pSaved = nullptr;
  m_bControlView = 0;
  if (CXGameUIJoyStick* stick = GetGameUIJoyStick()) {
    stick->m_pCandidate = nullptr;
    stick->m_iTouchBlockTick = 1;
    stick->ResetButtons();
  }
}

void CXRenderCamera::SetCamShake(int ticks, const PVRTVec3& amplitude) {
  m_iShakeTick = 1;
  m_iShakeMax = ticks;
  m_vShake = amplitude;
}

void CXRenderCamera::SetDeviceVibrate(float seconds) {
  if (GetFileIO() && GetSave<CXFileIOOptions>()->m_iTutorialSwitch) platform::vibrate(seconds);
}

bool CXRenderCamera::GetCameraGroup(int group) const {
  return m_pTarget && m_pTarget->m_iGroup == group;
}

void CXRenderCamera::ClearReleased() {
  const auto isReleased = [](const CXPlayer* obj) { return obj && obj->IsDeactive(); };
  for (CXPlayer*& slot : m_pMainCamera) {
    if (isReleased(slot)) slot = nullptr;
  }
  if (isReleased(m_pSaved)) ResetCamSaved();
  if (isReleased(m_pTarget)) FollowMap();
}

void CXRenderCamera::FollowMap() {
  CXPlayer* map = m_pMainCamera[kCameraMap];
  if (m_pTarget && map) map->m_vTransform = m_pTarget->m_vTransform;
  m_pTarget = map;
  ResetCamZoom();
  if (map) OnMoveCamera();
}
