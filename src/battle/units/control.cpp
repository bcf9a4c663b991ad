#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "app/transform.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/child_ids.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/state_loader.h"
#include "platform/clock.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/script.h"

namespace {

constexpr int kTeamMax = 6;
constexpr float kTeamSpread = 5;  // leader's widths

// Units that march with the leader.
int CountTeam(const CXPlayer& leader) {
  int count = 0;
  for (const int group : {kGroupPlayer, kGroupBox})
    for (CXObj* obj : leader.m_pXObjManager->m_listType[group]) {
      const CXPlayer* unit = obj->AsPlayer();
      if (!unit || unit == &leader || unit->m_fTeamBar == 0) continue;
      const CXBox* box = obj->AsBox();
      const bool mechanic =
          box && box->m_iBoxType == ID_TYPE_BOX_MECHANIC && box->m_iBaseGroup == kGroupPlayer;
      if (group == kGroupPlayer || mechanic) ++count;
    }
  return count;
}

// Would the unit rather fight than march?
bool IsInReach(const CXPlayer& unit) {
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  if (!target || target->m_iGroup != kGroupEnemy || unit.m_pXState->pAttack.empty()) return false;
  const int attack = unit.m_pXState->pAttack.size() > 1 ? 1 : 0;
  return glm::distance(unit.m_vTransform, target->m_vTransform) <
         unit.m_pXState->GetAttack(attack)->fMaxDist;
}

}  // namespace

// Who steers the unit in this frame: the player or its own decisions.
void CXPlayer::OnMovePlayer() {
  if (m_fHP == 0 || !m_pXState) return;
  OnMoveAIController();
  const CXRenderCamera* camera = m_pXCamera;
  const bool steered = m_iGroup == kGroupPlayer && camera && camera->m_bControlView &&
                       camera->m_pTarget == this && camera->m_pMainCamera[kCameraHero] == this;
  if (steered) {
    OnMoveControl();
    OnMoveTeam();
  } else if (IsGroupPlayer()) {
    OnMoveAI();
  }
  m_vDelta.x /= GetBurden();
}

// What drags on the unit: 1 is nothing.
float CXPlayer::GetBurden() const {
  const int motion = m_XRenderDESC.iCurMotion;
  const CXPlayer* held = m_ppTarget[ID_TARGET_GRAP];
  if (motion >= 127 && motion <= 129) return held ? std::max(held->m_fWeight / 100, 1.0f) : 1;
  const bool carries = motion == 184 || (motion >= 251 && motion <= 256);
  return carries && m_XObjectState.iID >= 0 ? 1.2f : 1;
}

// Marches ahead of the unit that the player steers. Answers whether it does in this frame.
bool CXPlayer::OnMoveTeam() {
  CXRenderCamera* camera = m_pXCamera;
  CXPlayer* leader = GetFollowed();
  if (!leader) {
    m_fTeamBar = 0;
    return false;
  }
  const CXGameUIJoyStick* stick = GetGameUIJoyStick();
  const bool selected = camera->m_pSaved == leader;
  if (selected && stick && stick->m_iTeamMode == 0) {
    m_fTeamBar = 0;
    camera->m_bControlTeam = 0;
    return false;
  }
  if (!m_pXState || m_fHP == 0) return false;
  if (selected && leader == this) {
    m_fTeamBar = 0;
    camera->m_bControlTeam = CountTeam(*this);
    return false;
  }
  if (camera->m_bControlView && camera->m_bControlTeam >= kTeamMax && m_fTeamBar == 0) return false;
  if (!camera->m_bControlView || leader == this || !MarchWith(*leader)) {
    m_fTeamBar = 0;
    return false;
  }
  return true;
}

bool CXPlayer::MarchWith(const CXPlayer& leader) {
  const int motion = m_XRenderDESC.iCurMotion;
  if ((motion != 1 && motion != 2) || IsInReach(*this)) return false;
  const float width = leader.m_vCollide.x;
  const float spread = kTeamSpread * width;
  if (m_fTeamBar == 0)
    m_fTeamBar =
        width + (spread > 0 ? std::fmod(static_cast<float>(platform::random()), spread) : 0);
  PVRTVec3 point = leader.m_vTransform;
  point.x += m_fTeamBar * leader.GetRotateY();
  if (glm::distance(m_vTransform, point) >= spread) return false;

  float step = 0;
  CXTransform::Delta(step, m_vTransform.x, point.x, 0.1f);
  if (std::abs(step) < 2) step = 0;
  m_vDelta.x = std::clamp(step, -m_pXState->fRun, m_pXState->fRun);
  SetMovingAirDelta();
  return true;
}

// Movements that don't depend on who steers: jumps asked for, hits, bounces.
void CXPlayer::OnMoveBase() {
  if (m_fHP == 0) return;
  if (m_bJumpStart) StartJump();
  if (m_XMotionDamage.pDamageMotionObj && m_XMotionDamage.iMotion != 0)
    SetMotion(m_XMotionDamage.iMotion);
  if (m_iMoveState == kMovesLaunched) {
    if (m_fJumpUp != 0) m_vJumpStep.z = 14;
    m_bDoubleJump = 0;
  }
  if (IsStopped()) {
    m_vJumpCountSlide.x = 0;
    m_iUnitJumpCount = 0;
    m_vDelta = {0, 0, 0};
  } else if (m_iUnitJumpCount != 0 && m_vJumpCountSpeed.x != 0) {
    m_vDelta.x = -m_vJumpCountSpeed.x * GetRotateY();
  }
}

void CXPlayer::StartJump() {
  m_bJumpStart = 0;
  const int motion = m_XRenderDESC.iCurMotion;
  const bool walks =
      motion == 2 || motion == 115 || (motion >= 121 && motion <= 124) || IsAnimationObjectsWalk();
  if (!walks || m_vDelta.y != 0) return;
  const float facing = GetRotateY();
  m_iComboMotion = 0;
  if (m_bControl) {  // off the edge: falls from the top of the arc
    m_fJumpDown = 180;
    m_vJumpStep.y = GetWeightJump(30);
    m_vSpeed.y = 0;
    m_bDoubleJump = m_bDoubleJumpDone = 0;
    if (motion == 2 || motion == 121) m_fJumpDirect = facing;
    if (motion == 115) m_fJumpDirect = facing / 2;
    return;
  }
  m_fJumpDirect = facing / 2;
  StartHop(50, 0.5f);
  m_iAttackID = 0;
  SetMotion(3);
  if (CXSurface::IsRandom(100, GetJumpChance())) {
    m_fJumpDirect *= 2;
    m_vJumpStep.y = GetWeightJump(25);
    m_vSpeed.y = GetWeight(10);
  }
}

// Eases out the slide after a bounce series; true when the unit stands still.
bool CXPlayer::IsStopped() {
  bool stopped = m_iBusterState == 2 || m_iBusterState == 3 || m_bMechanicMode;
  if (m_vJumpCountSlide.x != 0) {
    m_vJumpCountSlide.x *= 0.8f;
    m_vDelta.x = m_vJumpCountSlide.x * (m_bMoveEnable ? -GetRotateY() : GetRotateY());
    if (m_vJumpCountSlide.x <= 0.01f) stopped = true;
  } else if (m_bJumpCount && !m_bUnitJumpCountLeft) {
    stopped = true;
  }
  return stopped;
}

// The hero walks to the point where a scene begins; the others let him pass.
void CXPlayer::OnMoveSceneScriptPlayer() {
  CXGameUIScript* script = GetGameUIScript();
  if (!script || script->m_XEnemyRegenState.vTarget == PVRTVec3{0, 0, 0}) return;
  if (IsJumping() || m_vDelta.y != 0) return;
  if (!m_bControl && !m_bControlHero) {
    m_bCollideBox = 0;
    return;
  }
  if (IsAnimationGetUp() || IsAnimationLanding() || m_bHold) {
    m_vDelta.x = 0;
    return;
  }
  if (m_iBooster != 0) m_iBooster = 45;
  m_vDelta.x = GetSceneSpeed();
  if (m_vTransform.x <= script->m_XEnemyRegenState.vTarget.x) return;
  m_vDelta.x = 0;
  m_bCollideBox = 1;
  if (!m_bControlHero || script->m_XEnemyRegenState.iBossTick != 0) return;
  script->m_XEnemyRegenState.iBossTick = 1;
  if (CXPlayer* marker = OnCreateID(kChildBossMark)) marker->SetMotion(0);
  for (CXObj* obj : m_pXObjManager->m_listType[kGroupEnemy]) {
    CXPlayer* boss = obj->AsPlayer();
    if (!boss || boss->m_fHP == 0 || !boss->IsStageBoss()) continue;
    if (CXPlayer* marker = boss->OnCreateID(kChildBossMark)) marker->SetMotion(1);
  }
}

float CXPlayer::GetSceneSpeed() const {
  return m_XRenderDESC.iCurMotion == 2 && m_pXState ? m_fMoveSpeed : m_vSpeedBase.x;
}

void CXPlayer::OnMoveSceneScriptEnemy() {
  if (m_vScriptTarget == PVRTVec3{0, 0, 0} || IsJumping() || m_vDelta.y != 0) return;
  if (IsAnimationGetUp() || IsAnimationLanding()) {
    m_vDelta.x = 0;
    return;
  }
  const bool right = m_vScriptTarget.z > 0;
  m_vDelta.x = right ? GetSceneSpeed() : -GetSceneSpeed();
  const float left = m_vScriptTarget.x - m_vTransform.x;
  if (m_vDelta.x > 0 ? left >= 0 : left <= 0) return;
  m_vDelta.x = 0;
  m_vTransform.z = m_vStartPos.z;
  m_vScriptTarget = {0, 0, 0};
}
