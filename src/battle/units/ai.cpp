#include <algorithm>
#include <cmath>
#include <iterator>

#include "app/surface.h"
#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/mission_targets.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/overlays.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kStep = 162;  // height between two platforms
constexpr int kHoldTicks = 30;
constexpr int kJumpAttack = 61;

enum MoveKind { kMoveAdvance = 0, kMoveBack = 1, kMoveStop = 2, kMoveRush = 3 };

float Sign(float value, float level) { return value > 0 ? 1.0f : value < 0 ? -1.0f : level; }

// Motions in which a unit with something in its hands, or a rider, walks and stands.
bool IsWalking(const CXPlayer& unit) {
  const int motion = unit.m_XRenderDESC.iCurMotion;
  return motion == 1 || motion == 2 || (motion >= 43 && motion <= 48) ||
         unit.IsAnimationStandWalk();
}

bool IsFreeWalking(int motion) {
  return motion == 1 || motion == 2 || (motion >= 43 && motion <= 48) || motion == 115;
}

// A decided battle leaves units as they are, except for the winners of a march.
bool IsBattleDecided(const CXPlayer& unit) {
  const CXGameUIManager* manager = GetGameUIManager();
  if (!manager) return false;
  if (manager->m_pXGameUIBattleScene && manager->m_pXGameUIBattleScene->IsEnable()) return true;
  const CXGameUIStage* stage = GetGameUIStage();
  if (!stage) return false;
  if (stage->m_bGameOverDone) return true;
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const bool marches = unit.m_iGroup == kGroupPlayer && params.m_iGameMode == MODE_SHARK &&
                       (params.m_iStageKind == MISSION_NONE || params.m_iStageKind == MISSION_TIME);
  return stage->m_bResultShown && !marches;
}

bool IsReachable(const CXPlayer& other) {
  return other.m_fHP != 0 && !other.m_XMotionDamage.bKnockAway && !other.IsDeactive();
}

// Do enemies look for units, or only march on?
bool IsScanOn(const CXGameUIParams& params) {
  return params.m_iGameMode != MODE_WAVE && params.m_iGameMode != MODE_ZOMBIES &&
         !params.HasMission(MISSION_TIME) && !params.HasMission(MISSION_BOSSES) &&
         !params.HasMission(MISSION_MARCH);
}

// The bosses of a march stand before the enemy's base until it has been reached. Answers whether
// the boss waits in this frame.
bool WaitAsBoss(CXPlayer& unit, const CXGameUIParams& params) {
  if (params.m_iGameMode != MODE_SHARK || unit.m_fHP == 0 || !IsMissionTarget(unit)) return false;
  const XBattleState* scene = GetBattleState();
  if (params.m_iBaseDistanceShark != 0) {
    if (!scene || !scene->m_pXBase[0]) return false;
    unit.m_vTransform.x = unit.m_vStartPos.x =
        scene->m_pXBase[0]->m_vTransform.x + static_cast<float>(params.m_iBaseDistanceShark) - 600;
    return true;
  }
  unit.m_bEnable = unit.m_bDamageEnable = 1;
  return params.m_iBaseAdvanceShark == 0;
}

}  // namespace

// One frame of decisions.
struct CXPlayer::Thought {
  CXPlayer* pTarget = nullptr;  // who the unit thinks of
  bool onDraught = false;
};

void CXPlayer::OnMoveAI() {
  if (IsBattleDecided(*this) || m_bControl || m_bDeadStop || m_ppTarget[ID_TARGET_RIDER] ||
      !m_pXState)
    return;
  CXPlayer* opponent = nullptr;
  if (LookAround(opponent)) ActOn(opponent);
}

void CXPlayer::ActOn(CXPlayer* opponent) {
  Thought thought;
  thought.pTarget = opponent ? opponent : m_ppTarget[ID_TARGET_TARGET];
  EscapeHold(thought.pTarget);
  const int motion = m_XRenderDESC.iCurMotion;
  if ((m_iMoveState == kMovesFree || m_iMoveState == kMovesAsOwn ||
       m_iMoveState == kMovesAsLastBoss) &&
      (motion == 128 || motion == 129))
    SetMotion(130);
  if (IsAnimationObjectJump() && !IsAnimationAttack()) {
    if (m_bJumpWithObject)
      m_bJumpWithObject = 0;
    else
      m_bDoubleJump = 0;
  }
  if (IsAnimationRiding() || IsAnimationGuard() || IsAnimationGuardCrush() || IsAnimationGetUp() ||
      IsAnimationAttack())
    return;

  Approach(thought);
  if (!Walk(thought)) return;
  ThinkInAir(thought);
  ChooseBase();
  StopInRange(opponent ? opponent : m_ppTarget[ID_TARGET_TARGET]);
}

// The nearest living opponent in the direction in which the unit's side fights.
CXPlayer* CXPlayer::FindOpponent() const {
  const bool right = GetFightGroup() == kGroupPlayer;
  const std::vector<CXPlayer*>& row = m_pXObjManager->GetRow(GetOpponentGroup());
  const float x = m_vTransform.x;
  if (right) {
    const auto first = std::partition_point(
        row.begin(), row.end(), [x](const CXPlayer* other) { return other->m_vTransform.x < x; });
    const auto found =
        std::find_if(first, row.end(), [](const CXPlayer* other) { return IsReachable(*other); });
    return found != row.end() ? *found : nullptr;
  }
  const auto end = std::partition_point(
      row.begin(), row.end(), [x](const CXPlayer* other) { return other->m_vTransform.x <= x; });
  const auto found = std::find_if(std::make_reverse_iterator(end), row.rend(),
                                  [](const CXPlayer* other) { return IsReachable(*other); });
  return found != row.rend() ? *found : nullptr;
}

// Finds the opponent ahead; false ends the step.
bool CXPlayer::LookAround(CXPlayer*& opponent) {
  if (!IsGroupPlayer()) return true;
  if (m_iGroup == kGroupPlayer && OnMoveTeam()) return false;
  if (IsSideStopped(m_iGroup) || m_bHold) return false;
  if (m_iGroup == kGroupPlayer) {
    opponent = FindOpponent();
  } else {
    const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
    if (WaitAsBoss(*this, params)) return false;
    if (IsScanOn(params)) opponent = FindOpponent();
  }
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (m_bRushBase && m_iRushBaseTick != 0 && target && target->IsGroupPlayer()) {
    m_ppTarget[ID_TARGET_TARGET] = nullptr;
    SetTargetBase();
    m_iAttackID = m_iAttackWaitTick = m_iAttackAfterTick = m_iAttackReadyTick = 0;
    return false;
  }
  return true;
}

// Once in each hold the unit may break free.
void CXPlayer::EscapeHold(CXPlayer* holder) {
  if (!IsAnimationGrap() || m_XRenderDESC.iAniCurFrame != 0 || m_bGrabEscapeTried || !holder ||
      holder->m_ppTarget[ID_TARGET_GRAP] != this || m_fLV < static_cast<float>(m_pXState->iLV - 1))
    return;
  m_bGrabEscapeTried = 1;
  const float chance = m_pXState->fGuard != 0 ? m_pXState->fGuard + m_fAG : 0;
  if (!CXSurface::IsRandom(100, chance) || m_pXState->fAG == 0) return;
  holder->SetMotion(5);
  SetMotion(1);
  holder->m_fJumpDown = m_fJumpDown = 180;
}

// Decides how to deal with the target: the result is the move record.
void CXPlayer::Approach(Thought& thought) {
  const int motion = m_XRenderDESC.iCurMotion;
  CXPlayer* under = m_ppTarget[ID_TARGET_BOX];
  const CXBox* box = under ? under->AsBox() : nullptr;
  thought.onDraught = (motion == 3 || motion == 4) && box && box->m_iBoxType == ID_TYPE_BOX_KIND05;
  if (!IsWalking(*this) && !thought.onDraught) return;
  const CXPlayer* target = thought.pTarget;
  if (!target) {
    m_XMoveState = {};
    return;
  }
  if (IsJumping() && m_pXState->fHeight == 0) return;

  float side = 0;
  if (m_bAdvance && m_pXState->iMoveID == 1) {
    side = target->GetRotateY();
    KeepStation(*target, side);
  } else if (m_bAdvance && m_pXState->iMoveID == 2 && m_XMoveState.iKind != kMoveRush) {
    side = target->GetRotateY();
    StartRush(*target, side);
  }
  if (m_XMoveState.iCount == 0) RollMove(*target, side);
}

// Keeps in front of a target that does not lie far behind.
void CXPlayer::KeepStation(const CXPlayer& target, float side) {
  const float ahead = (target.m_vTransform.x - m_vTransform.x) * GetRotateY();
  if ((m_iMoveState == kMovesFree || m_iMoveState == kMovesAsOwn) &&
      ahead < -5 * m_vCollide.x - target.m_vCollide.x)
    return;
  const float station = target.m_vTransform.x + m_pXState->fMovePos * side;
  const int motion = m_XRenderDESC.iCurMotion;
  if ((std::abs(station - m_vTransform.x) <= m_fView || m_bEngaged) &&
      (motion == 2 || motion == 48 || motion == 115)) {
    m_vDelta.z = 0;
    if (!m_bFly) m_vDelta.y = 0;
  }
}

void CXPlayer::StartRush(const CXPlayer& target, float side) {
  PVRTVec3 goal = target.m_vTransform;
  if (m_pXState->fHeight != 0) goal.y += m_pXState->fHeight;
  PVRTVec3 station = goal;
  station.x += m_pXState->fMovePos * side;
  if (glm::distance(station, m_vTransform) > m_fView && !m_bEngaged) return;
  if (m_XMoveState.iCount == 0 && glm::distance(goal, m_vTransform) < 2 * m_pXState->fMovePos)
    m_XMoveState = {kMoveRush, 1, kHoldTicks, {GetRotateY(), 0, 0}};
}

// By its HP the unit advances, backs off or stops for a while.
void CXPlayer::RollMove(const CXPlayer& target, float side) {
  const XStatePlayer& s = *m_pXState;
  const struct {
    float fMin, fMax, fRate;
    int iTick;
  } windows[] = {{s.fForwardMinHP, s.fForwardMaxHP, s.fForwardRate, s.iForwardTick},
                 {s.fBackMinHP, s.fBackMaxHP, s.fBackRate, s.iBackTick},
                 {s.fStopMinHP, s.fStopMaxHP, s.fStopRate, s.iStopTick}};
  const float hp = GetHPPercent();
  for (int kind = kMoveAdvance; kind <= kMoveStop; ++kind) {
    const auto& window = windows[kind];
    if (hp <= window.fMin || hp > window.fMax || !CXSurface::IsRandom(100, window.fRate)) continue;
    PVRTVec3 goal = target.m_vTransform;
    goal.x += s.fMovePos * side;
    if (s.fHeight != 0 && !target.IsJumping()) goal.y += s.fHeight;
    PVRTVec3 factor{0, 0, 0};
    if (m_bFly) {
      goal.y = kFloorLine - m_fFlyHeight;
      factor.y = normalised(goal - m_vTransform).y;
    }
    const float way = goal.x - m_vTransform.x;
    if (std::abs(way) > m_vCollide.x) factor.x = Sign(way, 0);
    m_XMoveState = {kind, 1, window.iTick, factor};
    return;
  }
}

// Moves as decided; false ends the step.
bool CXPlayer::Walk(const Thought& thought) {
  if (!m_bAdvance || !IsWalking(*this)) return true;
  if (PickUp()) return false;
  const int motion = m_XRenderDESC.iCurMotion;
  const XMoveState& move = m_XMoveState;
  float speed = m_pXState->fRun;
  if (move.iKind == kMoveStop) {
    speed = 0;
  } else {
    const bool back = move.iKind == kMoveBack;  // the animation runs backward too
    m_bMoveEnable = !back;
    m_iFrameStep = back ? -1 : 1;
    if (back) speed *= -0.5f;
  }
  if (motion == 2 || motion == 48) speed = m_fMoveSpeed;

  MoveBy(speed);
  if (m_bFly) SetMovingAirDelta();
  if (move.iKind == kMoveRush) {
    m_bTurnLock = 0;
    m_vDelta.x = speed * 1.5f * move.vFactor.x;
    m_vDelta.y = speed * std::sin(static_cast<float>(move.iCount) * 0.17453292f);
  }
  if (m_iMoveState == kMovesHeld) return false;
  if (thought.pTarget) ClimbOrDrop(*thought.pTarget);
  return true;
}

void CXPlayer::MoveBy(float speed) {
  const PVRTVec3& factor = m_XMoveState.vFactor;
  m_vDelta.x = speed * factor.x;
  if (m_bFly) {
    m_vDelta.z = speed * factor.z;
  } else if (m_pXState->fHeight != 0) {
    m_vDelta.y = speed * factor.y * 0.7f;
  }
}

// Takes up something to throw, when the sheet shows how.
bool CXPlayer::PickUp() {
  const int motion = m_XRenderDESC.iCurMotion;
  if (!IsFreeWalking(motion) || motion == 43 || motion == 44 || m_XObjectState.iID >= 0 ||
      !m_bAttackEnable[3] || m_fGuardFullHP == 0 || !m_pXSprite || m_pXSprite->nSprCount <= 250 ||
      static_cast<int>(m_pXState->pAttack.size()) < 228 - GetAttackBaseID())
    return false;
  for (const int carrying : {227, 233, 239, 245, 251})
    if (!m_pXSprite->GetFrame(carrying, 0)) return false;
  if (!CXSurface::IsRandom(100, GetAttackChance(*m_pXState->GetAttack(GetAttackID(6)))))
    return false;
  SetMotion(138);
  return true;
}

// Jumps towards a target that stands higher, falls through the platform towards a lower one.
void CXPlayer::ClimbOrDrop(const CXPlayer& target) {
  const float higher = m_vTransform.y - target.m_vTransform.y;
  const float way = target.m_vTransform.x - m_vTransform.x;
  if (std::abs(way) >= m_vCollide.x + target.m_vCollide.x) return;
  if (higher > kStep) {
    if (target.IsJumping() || m_XObjectState.iID >= 0) return;
    if (!CXSurface::IsRandom(100, GetJumpChance()) || m_fJumpUp != 0) return;
    m_fJumpUp = 1;
    m_iAttackID = 0;
    if (m_fJumpDirect == 0) m_fJumpDirect = Sign(way, GetRotateY());
  } else if (higher < -kStep) {
    const float chance = IsEllapsedTile() ? 0 : m_fAG + 0.1f;
    if (!CXSurface::IsRandom(100, chance)) return;
    if (m_vDelta.y == 0 && m_vDelta.x != 0 && !m_bDropDown) {
      m_bDropDown = 1;
      m_fJumpDown = 180;
    }
  }
}

void CXPlayer::ThinkInAir(const Thought& thought) {
  const int motion = m_XRenderDESC.iCurMotion;
  if (motion == 3) {
    if (thought.onDraught) MoveBy(m_pXState->fRun);
    ThinkRising(thought.pTarget);
  } else if (motion == 4 || motion == 50) {
    if (m_fJumpDown < static_cast<float>(RandomBelow(45) + 45)) return;
    if (thought.onDraught) MoveBy(m_pXState->fRun);
    if (m_iAttackID == 0) PickJumpAttack();
    StartJumpAttack();
  } else if (motion == 49) {
    if (m_iAttackID == 0) PickJumpAttack();
    if (m_fJumpUp >= static_cast<float>(RandomBelow(45) + 65)) StartJumpAttack();
  }
}

void CXPlayer::ThinkRising(const CXPlayer* target) {
  if (!target) return;
  const float way = Sign(target->m_vTransform.x - m_vTransform.x, GetRotateY());
  if (m_vTransform.y - target->m_vTransform.y > kStep && !m_bDoubleJump && m_fJumpUp > 10) {
    m_bDoubleJump = 1;
    m_fJumpDirect = way;
  }
  if (!CXSurface::IsRandom(100, GetJumpChance())) return;
  if (m_iAttackID == 0 && !m_bDoubleJump) PickJumpAttack();
  if (m_iAttackID == 61 || m_iAttackID == 107) {
    if (m_fJumpUp >= 120 && !m_bDoubleJump) StartJumpAttack();
  } else if ((m_iAttackID == 62 || m_iAttackID == 108) && !m_bDoubleJump) {
    m_bDoubleJump = 1;
    m_fJumpDirect = way;
  }
}

void CXPlayer::PickJumpAttack() {
  const CXPlayer* target = m_ppTarget[ID_TARGET_TARGET];
  if (!target || m_fLV < static_cast<float>(m_pXState->iLV - 1)) return;
  const auto body = [](const CXPlayer& unit) {
    return PVRTVec4{unit.m_vTransform.x - unit.m_vCollide.x / 2,
                    unit.m_vTransform.y - unit.m_vCollide.y, unit.m_vCollide.x, unit.m_vCollide.y};
  };
  if (!CXCollide::IsRect2D(body(*this), body(*target))) return;
  float chance = m_pXState->fJumpAttack;
  if (chance != 0) chance += m_fAG;
  if (m_fGuardFullHP == 0) chance = 0;
  if (!CXSurface::IsRandom(100, chance)) return;
  m_iAttackID = kJumpAttack;
  if (m_pXState->iJumpAttackID == 0) return;
  SetMotion(m_pXState->iJumpAttackID - 1);
  m_iAttackID = 0;
  platform::log("iJumpAttackID %d \n", m_pXState->iJumpAttackID);
}

void CXPlayer::StartJumpAttack() {
  if (m_iAttackID == 0 || !IsAnimationAttackJump(m_iAttackID)) return;
  SetMotion(m_iAttackID);
  platform::log("IsAnimationAttackJump(m_iAttackID) %d", m_iAttackID + 1);
}

// Without anybody else the unit heads for the base.
void CXPlayer::ChooseBase() {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (params && params->m_iBattle != 0) return;
  SetTargetBase();
  if (m_bFly && !m_ppTarget[ID_TARGET_TARGET] && m_vTransform.y >= kFloorLine - m_fFlyHeight)
    m_vDelta.y = -m_fMoveSpeed;
}

// Stops the unit as soon as one of its attacks reaches the target.
void CXPlayer::StopInRange(const CXPlayer* target) {
  if (!IsFreeWalking(m_XRenderDESC.iCurMotion)) return;
  m_fAttackReach = 0;
  if (!target) return;
  const int attacks = static_cast<int>(m_pXState->pAttack.size());
  for (int i = 0; i < attacks; ++i) {
    const XStateAttack& attack = m_pXState->pAttack[i];
    if (attack.iReAttack == 0)
      m_fAttackReach = 0;
    else
      m_fAttackReach = std::max(m_fAttackReach, GetReach(attack, *target));
  }
  if (m_fAttackReach == 0 || std::abs(target->m_vTransform.x - m_vTransform.x) >= m_fAttackReach)
    return;
  m_XMoveState.iKind = kMoveStop;
  m_XMoveState.iCount = 1;
  m_XMoveState.iLength = kHoldTicks;
  if (m_bFly) {
    m_XMoveState.vFactor.x = m_XMoveState.vFactor.y = 0;
    m_vDelta.x = m_vDelta.z = 0;
  } else {
    m_XMoveState.vFactor = {0, 0, 0};
    m_vDelta = {0, 0, 0};
  }
}

// How far an attack reaches, when it can strike the target now; else 0.
float CXPlayer::GetReach(const XStateAttack& attack, const CXPlayer& target) {
  const int motion = attack.iMotion - 1;
  const bool many = m_pXState->pAttack.size() >= 2;
  const bool blocked = IsSkillBarred();
  const bool skill = motion == 7 || motion == 8;
  const bool suit = m_iSuitsSkillCount != 0 && many;
  // Suits with skills prefer those to the first attack.
  if ((suit && motion == 6 && !blocked) || (many && skill && blocked)) return 0;
  float chance = attack.fRate, reach = attack.fMaxDist;
  if (suit && skill) {
    reach *= 0.7f;
    chance = 100;
  }
  SetAttackMaxDistForScale(reach);
  if (!CXCollide::IsDistance(m_vTransform, target.m_vTransform, attack.fMinDist, reach) ||
      !CXSurface::IsRandom(100, chance))
    return 0;
  if (skill && IsGroupPlayer() && (blocked || !IsAttackEnableSkillCoolTime(motion - 5))) return 0;
  return reach;
}
