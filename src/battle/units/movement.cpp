#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "app/transform.h"
#include "battle/objects/map_tile.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/child_ids.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/constants.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

float SinDegrees(float degrees) { return std::sin(degrees * 0.017453292f); }

bool IsStructureGroup(int group) { return group == kGroupBox || group == kGroupItem; }

// Formation marches end this far from the target, by begin position.
float ArrivalOffset(int beginPosition) {
  switch (beginPosition) {
    case 1:
    case 5: return -162;
    case 2:
    case 6: return -648;
    case 3:
    case 7: return 162;
    default: return 648;
  }
}

// Motions that go on through the whole rise, or fall, of a jump.
bool KeepsRising(int motion) {
  return motion == 49 || motion == 136 || (motion >= 145 && motion <= 148) || motion == 171 ||
         motion == 177 || motion == 197 || motion == 199;
}
bool KeepsFalling(int motion) { return motion == 50 || (motion != 49 && KeepsRising(motion)); }

// Nothing carried weighs more than the rest.
constexpr float kCarryJump = 1.5f;

bool IsBusyMotion(CXPlayer& unit, int motion) {
  return unit.IsAnimationGuard(motion) || unit.IsAnimationAttack(motion) ||
         unit.IsAnimationDamage(motion) || unit.IsAnimationRiding();
}

// Does the rise put the unit into its jump motion?
bool TakesJumpMotion(CXPlayer& unit, int motion) {
  if (KeepsRising(motion)) return false;
  if (motion == 121 || motion == 124) return true;
  return !IsBusyMotion(unit, motion) && !unit.IsAnimationGuardCrush(motion);
}

// Does the fall change the motion, or begin a second jump?
bool TakesFallMotion(CXPlayer& unit, int motion) {
  if (KeepsFalling(motion) || IsBusyMotion(unit, motion) || unit.IsAnimationAir(motion))
    return false;
  const bool early = unit.m_fJumpDown >= 180 && unit.m_fJumpDown < 270;
  return !(early && unit.IsAnimationStandWalk(motion));
}

// While the battle stands still for a scene or the hub, the player's other units still move.
bool IsFreeMove(const CXPlayer& unit) {
  if (unit.m_iGroup != kGroupPlayer || unit.m_bControlHero || unit.m_bControl) return false;
  const CXGameUIStage* stage = GetGameUIStage();
  if (!stage || !stage->m_bStopObjects) return false;
  const CXGameUIScript* script = GetGameUIScript();
  if (script && script->m_XEnemyRegenState.iBossTick != 0) return true;
  const XBattleState* scene = GetBattleState();
  return scene && !scene->m_XPlayerControllerAction.IsHome();
}

}  // namespace

void CXPlayer::OnMove() {
  OnMovePlayer();
  OnMoveBase();
  OnAttack();
  OnMoveAnimation();
  OnMoveJump();
  OnMoveHeight();
  OnMoveReduce();
  OnMoveState();
  OnMoveSceneScript();
  AddMoveDelta();
  OnVector();
  OnMoveCheck();
}

// How far a jump carries.
void CXPlayer::OnMoveHeight() {
  if (!(IsAnimationJump() || IsAnimationObjectJump()) || m_fJumpDirect == 0) return;
  m_vDelta.x = m_vSpeed.x * (m_vDelta.y == 0 ? 0.7f : 1.0f) * m_fJumpDirect;
  if (m_vDelta.x != 0 && std::abs(m_vDelta.x) < 5) m_vDelta.x = std::copysign(5.0f, m_vDelta.x);
}

void CXPlayer::OnMoveReduce() {
  if (m_fSlideSpeed != 0 && m_vDelta.x * m_fSlideSpeed <= 0) {
    const float left = std::abs(m_fSlideSpeed) - 0.5f;
    m_fSlideSpeed = left > 0 ? std::copysign(left, m_fSlideSpeed) : 0;
    if (m_fSlideSpeed == 0) m_vAccel.x = m_vDelta.x = 0;
  }
  if (m_vDelta.y != 0) {
    if (!m_bFly) ResetSpeedReduce();
  } else if (m_fSlideSpeed != 0) {
    m_vAccel.x = IsAnimationDown() ? -m_fSlideSpeed : m_fSlideSpeed;
  }
}

void CXPlayer::ResetSpeedReduce() {
  m_fSlideSpeed = 0;
  m_vAccel = {0, 0, 0};
}

// The end of a formation march: the unit has reached its place and begins to fight.
void CXPlayer::OnMoveState() {
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (!target || (m_iMoveState != kMovesInFormation && m_iMoveState != kMovesInRow) ||
      m_bChangeState)
    return;
  const float offset = ArrivalOffset(m_iBeginPosition);
  const float arrival = target->m_vTransform.x + offset;
  if (m_vTransform.x >= arrival) return;

  m_bChangeState = 1;
  m_iAttackStep = 0;
  platform::log("m_bChangeState %.2f %.2f %.2f \n", target->m_vTransform.x, arrival, offset);
  m_XRenderDESC.m_iFlip = target->m_vTransform.x > m_vTransform.x ? 0 : 1;
  SetMotion(1);
  if (m_iBeginPosition < 5 || m_iBeginPosition > 8) OnCreateID(kChildTeleport);
  m_bJumpEnable = m_bEnable = m_bDamageEnable = 1;
  m_bHold = 0;
  m_iMoveState = kMovesFree;
  m_bAppear = 1;
  m_iCreateTick = m_iCurTick;
}

void CXPlayer::OnMoveSceneScript() {
  if (m_iGroup == kGroupEnemy) OnMoveSceneScriptEnemy();
  if (m_iGroup == kGroupPlayer) OnMoveSceneScriptPlayer();
}

void CXPlayer::AddMoveDelta() {
  if (m_iBusterState == 2 || m_iBusterState == 3 || m_bMechanicMode) m_vDelta = {0, 0, 0};
  const bool free = IsFreeMove(*this);
  if (m_bDeadStop && !free) return;
  SetMoveDeltaMax();
  if (free || !m_bHold || IsJumping()) m_vTransform += m_vDelta;
}

void CXPlayer::SetMoveDeltaMax() {
  if (!m_bDeltaMax) return;
  m_vDelta.x = std::clamp(m_vDelta.x, -g_vMoveDeltaMax.x, g_vMoveDeltaMax.x);
  m_vDelta.y = std::clamp(m_vDelta.y, -g_vMoveDeltaMax.y, g_vMoveDeltaMax.y);
}

void CXPlayer::OnMoveCheck() {
  if (m_fLandingHeight != 0 && m_vTransform.y > m_fLandingHeight) {
    m_vTransform.y = m_fLandingHeight;
    m_fLandingHeight = 0;
    m_bCollideTile = m_bCollideBox = 1;
  }
  if (m_vDelta.x > 45 && m_vAccel.x > 9) {
    m_vDelta.x = 45;
    m_vAccel.x = 9;
  } else if (m_vDelta.x < -45 && m_vAccel.x < -9) {
    m_vDelta.x = -45;
    m_vAccel.x = -9;
  }
  const int motion = m_XRenderDESC.iCurMotion;
  if (m_bFly && (motion == 1 || motion == 2) && !IsJumping() &&
      m_vTransform.y < kFloorLine - m_fFlyHeight) {
    m_vTransform.y = kFloorLine - m_fFlyHeight;
    m_vDelta.y = 0;
  }
}

void CXPlayer::SetEllapseRotate(int rotate, CXObj* tile) {
  const int kind = tile ? static_cast<const CXMapTile*>(tile)->m_iAttribute : -1;
  const bool slope = kind >= 3 && kind <= 6;
  if (m_bRotateTile) {
    if (slope) m_vRotate.z = (kind <= 4 ? -26.57f : 26.57f) * static_cast<float>(GetDeltaX());
    if (rotate == 0) m_vRotate.z = 0;
  }
  if (IsGroupShoot() && slope) {
    platform::log("CXPlayer::SetEllapseRotate OG_PLAYERSHOOT");
    OnSendMessage(kMessageRelease, this);
  }
  if (IsGroupPlayer() && rotate != 0) m_XRenderDESC.m_vProjectionOffset = {0, 18};
}

void CXPlayer::SetAttackObjectEnchant(float& value, int ability) {
  if (const XAbility* enchant = GetAbility(ability)) value += value * enchant->fValue;
}

bool CXPlayer::IsEllapsedTile() {
  // Only map tiles stand in this place.
  const auto* tile = static_cast<const CXMapTile*>(m_ppTarget[ID_TARGET_TILE]);
  return tile && tile->m_iAttribute >= 3 && tile->m_iAttribute <= 6;
}

int CXPlayer::GetOpponentGroup() const {
  switch (GetFightGroup()) {
    case kGroupEnemy: return kGroupPlayer;
    case kGroupPlayer: return kGroupEnemy;
    case kGroupEnemyShoot: return kGroupPlayerShoot;
    case kGroupPlayerShoot: return kGroupEnemyShoot;
    default: return m_iGroup;
  }
}

void CXPlayer::OnMoveJump() {
  m_vDelta += m_XMotionDamage.vDeltaAdd;
  m_XMotionDamage.vDeltaAdd = {0, 0, 0};
  if (!m_bJumpEnable) return;

  const float step = GetJumpStep();
  if (m_fJumpUp != 0 && !OnJumpRise(step)) return;
  if (m_fJumpDown != 0 && !OnJumpFall(step)) return;
  if (IsGroupPlayer()) SteerLongJump();
}

// Degrees per frame.
float CXPlayer::GetJumpStep() const {
  if (m_vJumpStep.z != 0) return m_vJumpStep.z;
  if (m_vJumpStep.y != 0) return m_vJumpStep.y;
  return m_bDoubleJump ? 18.0f : 15.0f;
}

// How high this unit jumps; 1 is ordinary.
float CXPlayer::GetJumpFactor() {
  float factor = 1;
  if (IsGroupPlayer() && !IsAnimationHit() && m_pXState) {
    if (m_pXState->fJumpSpeed != 0) factor = m_pXState->fJumpSpeed;
    SetAttackObjectEnchant(factor, 16);
  }
  const int motion = m_XRenderDESC.iCurMotion;
  if (m_XObjectState.iID >= 0 && motion >= 254 && motion <= 256) factor /= kCarryJump;
  if (IsDraggingFloor(m_iBoxEffect) && m_iBoxEffect != ID_TYPE_BOX_KIND05) factor /= 1.15f;
  return factor;
}

// False: the jump is over for this frame.
bool CXPlayer::OnJumpRise(float step) {
  const int motion = m_XRenderDESC.iCurMotion;
  m_iJumpDownCount = 0;
  SetEllapseRotate(0, nullptr);
  const bool starts = CXTransform::IsEpsilonCompare(m_fJumpUp, 1) != 0;
  if (motion == 3 && ((m_XRenderDESC.iAniCurFrame == 0 && m_iFrameTick <= 1) ||
                      (starts && m_vJumpPos == PVRTVec3{0, 0, 0})))
    m_vJumpPos = m_vTransform;

  m_vDelta.y = -SinDegrees(m_fJumpUp);
  if (m_vDelta.y <= 0) {
    if (motion == 3 && m_iBooster != 0) {  // the booster cuts the rise short
      m_fJumpDirect = m_vDelta.x != 0 ? std::copysign(m_fJumpDirectBase, m_vDelta.x) : 0;
      SetMotion(4);
      m_fJumpUp = 0;
      m_fJumpDown = 180;
      m_vJumpStep.y = 0;
      return false;
    }
    if (TakesJumpMotion(*this, motion)) {
      if (starts) m_vSpeed.y = 10;
      if (!m_bDoubleJump && !IsStructureGroup(m_iGroup)) SetMotion(3);
    }
    m_vSpeed.y += m_fJumpUp < 90 ? m_fJumpAccelUp : -m_fJumpAccelDown;
  } else {
    m_fJumpDown = 180;
  }
  m_vSpeed.y = std::min(m_vSpeed.y, 45.0f);
  m_vDelta.y *= m_vSpeed.y * GetJumpFactor();
  m_fJumpUp += 1.2f * step;
  return true;
}

bool CXPlayer::OnJumpFall(float step) {
  const bool structure = IsStructureGroup(m_iGroup);
  const int motion = m_XRenderDESC.iCurMotion;
  if (m_fJumpDown == 180) {
    m_vSpeed.y = 0;
    m_fJumpUp = 0;
  }
  if (motion == 49) {
    if (m_bDoubleJumpDone) {
      if (!structure && m_XRenderDESC.iAniCurFrame >= m_iFrameCount - 1) SetMotion(50);
    } else if (m_bDoubleJump) {
      m_bDoubleJumpDone = 1;
    }
  } else if (!m_bDoubleJumpDone && TakesFallMotion(*this, motion)) {
    if (!m_bDoubleJump) {
      if (!structure) SetMotion(4);
    } else if (m_iBooster == 0 && m_fJumpDown > 240) {  // the second jump
      m_bDoubleJump = 0;
      m_bDoubleJumpDone = 1;
      m_vSpeed.y = 20;
      m_vJumpStep.y = 0;
      m_fJumpUp = 45;
      m_fJumpDown = 0;
      m_vDelta.y = 0;
      if (!structure) return false;
      step = 0;
    }
  }
  RunFall(step);
  return true;
}

void CXPlayer::RunFall(float step) {
  constexpr float kFastest = 35;
  m_vSpeed.y = std::min(m_vSpeed.y + (m_fJumpDown < 270 ? 3.0f : 3.5f), kFastest);
  m_vDelta.y = -SinDegrees(std::min(m_fJumpDown, 270.0f)) * m_vSpeed.y;
  m_fJumpDown += step;
}

// Rises by one angle, falls by the other.
void CXPlayer::OnCurve() {
  constexpr float kStep = 19, kFastest = 45;
  if (m_bJumpEnable == 0) return;
  const float step = m_vJumpStep.y != 0 ? m_vJumpStep.y : kStep;
  if (m_fJumpUp != 0) {
    m_vDelta.y = -SinDegrees(m_fJumpUp);
    if (m_vDelta.y < 0)
      m_vSpeed.y += m_fJumpUp < 90 ? m_fJumpAccelUp : -m_fJumpAccelDown;
    else
      m_fJumpDown = 180;
    m_vSpeed.y = std::min(m_vSpeed.y, kFastest);
    m_vDelta.y *= m_vSpeed.y;
    m_fJumpUp += step * 1.2f;
  }
  if (m_fJumpDown == 0) return;
  if (CXTransform::IsEpsilonCompare(m_fJumpDown, 180) != 0) m_vSpeed.y = 0;
  m_fJumpUp = 0;
  RunFall(step);
}

// In a long jump a unit sometimes turns towards its target.
void CXPlayer::SteerLongJump() {
  const int motion = m_XRenderDESC.iCurMotion;
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if ((motion != 49 && motion != 50) || m_bControl || !target || !m_pXState) return;
  if (CXSurface::IsRandom(100, GetJumpChance()) && m_iCurTick % 5 == 0)
    m_fJumpDirect = target->m_vTransform.x > m_vTransform.x ? 0.5f : -0.5f;
}

float CXPlayer::GetJumpChance() {
  if (!m_pXState || m_pXState->fJump == 0 || IsEllapsedTile()) return 0;
  return m_pXState->fJump + m_fAG;
}
