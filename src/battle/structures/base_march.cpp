// How bases move: the player's marches to the enemy's in some battles, and a field button sends a
// battle ship ahead or back.

#include <algorithm>

#include "app/engine.h"
#include "app/view_entry.h"
#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/mission_targets.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

constexpr int kWait = 2;  // XMoveState::iKind

// The ship of look 5 walks in steps.
float GetGait(const CXBox& base) {
  const int motion = base.m_XRenderDESC.iCurMotion;
  const bool walks = motion == 2 || motion == 3 || (motion >= 20 && motion <= 23);
  if (GetShipType(base) != 5 || !walks) return 1;
  switch (base.m_XRenderDESC.iAniCurFrame) {
    case 0:
    case 1:
    case 6: return 0.01f;
    case 2:
    case 5:
    case 7: return 0.5f;
    default: return 1;
  }
}

void FollowOrder(CXBox& base, float speed) {
  const bool ahead = base.m_bBaseAdvance != 0;
  int& order = ahead ? base.m_bBaseAdvance : base.m_bBaseRetreat;
  if (order == 0) return;
  base.m_vDelta.x = (ahead ? 1.0f : -1.0f) * base.GetRotateY() * speed;
  float& x = base.m_vTransform.x;
  const float end = ahead ? GetAdvanceEnd(base) : base.m_vStartPos.x;
  const float next = x + base.m_vDelta.x;
  if (base.m_vDelta.x > 0 ? next < end : next > end) return;
  order = 0;
  base.m_vDelta.x = 0;
  x = end;
}

struct Body {
  float x = 0, y = 0, w = 0, h = 0;
};

bool Overlap(const Body& a, const Body& b) {
  return CXCollide::IsRect2D(a.x, a.y, a.w, a.h, b.x, b.y, b.w, b.h);
}

class March {
 public:
  March(CXBox& base, bool crushes)
      : m_base(base),
        m_params(*CXGameUIParams::GetInstPtr()),
        m_iKind(m_params.m_iStageKind),
        m_bCrushes(crushes) {}

  // Looks for what stands in the way; tells the battle when the base has come to its goal.
  void Scan() {
    const CXPlayer* nearest = nullptr;
    for (CXObj* obj : m_base.m_pXObjManager->m_listType[kGroupEnemy]) {
      CXPlayer* unit = obj->AsPlayer();
      if (!IsInPlay(unit) || (m_iKind == MISSION_TIME && !m_bCrushes) ||
          unit->m_bDamageEnable == 0 || unit->m_bBodyCollide == 0 ||
          unit->m_vTransform.x < m_base.m_vTransform.x) {
        continue;
      }
      if (nearest == nullptr || unit->m_vTransform.x < nearest->m_vTransform.x ||
          nearest->m_fHP == 0) {
        nearest = unit;
        MeetUnit(*unit);
      }
    }
    for (CXObj* obj : m_base.m_pXObjManager->m_listType[kGroupBox]) {
      CXBox* box = obj->AsBox();
      const bool onlyActive = m_iKind == MISSION_NONE || m_iKind == MISSION_TIME;
      if (box == &m_base || !IsInPlay(box) || box->m_iBoxType == ID_TYPE_BOX_MECHANIC ||
          (onlyActive && box->m_bDamageEnable == 0)) {
        continue;
      }
      MeetBox(*box);
    }
  }

 private:
  static constexpr float kGoalAhead = 750, kReach = 690;

  static bool IsInPlay(const CXPlayer* unit) {
    return unit != nullptr && !unit->IsDeactive() && unit->m_fHP != 0;
  }

  bool Blocks(CXPlayer& other, float ahead) const {
    Body a, b;
    CXPlayer::SetAttackCollideBody(&other, &m_base, a.x, a.y, a.w, a.h, b.x, b.y, b.w, b.h);
    const bool touches = Overlap(a, b);
    a.x -= ahead;
    b.x += kReach;
    return touches || Overlap(a, b) || a.x < b.x;
  }

  bool IsInFront(const CXPlayer& other) const {
    const float way = other.m_vTransform.x - m_base.m_vTransform.x;
    return m_base.m_vDelta.x == 0 || m_base.m_vDelta.x * way > 0;
  }

  void MeetUnit(CXPlayer& unit) {
    if (m_bCrushes) {
      Body a, b;
      CXPlayer::SetAttackCollideBody(&unit, &m_base, a.x, a.y, a.w, a.h, b.x, b.y, b.w, b.h);
      if (!Overlap(a, b)) return;
      unit.m_fHP = 0;
      unit.OnMotionDead(&m_base, 0);
      return;
    }
    const bool goal = m_iKind == MISSION_BOSSES && IsMissionTarget(unit);
    if (!Blocks(unit, goal ? kGoalAhead : 0)) return;
    m_base.m_bMoveBlocked = 1;
    if (goal && IsInFront(unit)) m_params.m_iBaseAdvanceShark = 1;
  }

  void MeetBox(CXBox& box) {
    const bool goal = box.m_iBoxType == ID_TYPE_BOX_BATTLESHIP && IsEnemyBase(box.m_iType);
    if (!Blocks(box, goal ? kGoalAhead : 0)) return;
    m_base.m_bMoveBlocked = 1;
    if (goal && IsInFront(box) && m_params.m_iBaseAdvanceShark == 0) Arrive(box);
  }

  void Arrive(const CXBox& goal) {
    if ((m_iKind == MISSION_NONE || m_iKind == MISSION_TIME) &&
        (goal.m_bEnable == 0 || goal.m_bDamageEnable == 0)) {
      return;
    }
    if (m_iKind == MISSION_OTHER_BASE || m_iKind == MISSION_MARCH) {
      for (int side : {1, 3, 5}) {
        if (CXBox* base = GetSideBase(side)) base->m_bEnable = base->m_bDamageEnable = 1;
      }
    }
    CXBox* enemy = GetSideBase(1);
    if (m_params.m_iGameMode == MODE_STAGE && enemy != nullptr && m_base.m_pXCamera != nullptr) {
      m_base.m_pXCamera->SetTarget(enemy);
    }
    m_params.m_iBaseAdvanceShark = 1;
  }

  CXBox& m_base;
  CXGameUIParams& m_params;
  int m_iKind;
  bool m_bCrushes;
};

bool IsViewEnding() {
  const CXViewEntry* view = GetView();
  return view != nullptr && view->IsNextView() != 0;
}

bool IsBattleHeld() {
  const CXRenderBattleUI* ui = GetBattleUI();
  return ui != nullptr && ui->m_bBattleHeld != 0;
}

bool IsAttacking(int motion) {
  return (motion >= 6 && motion <= 11) || (motion >= 14 && motion <= 19);
}

void WaitWhileBlocked(CXBox& base) {
  XMoveState& order = base.m_XMoveState;
  if (base.m_bMoveBlocked != 0 && base.m_bControl == 0) {
    if (order.iCount == 0) {
      order.iKind = kWait;
      order.iCount = 1;
      order.iLength = 10 + RandomBelow(20);
    }
    base.m_vDelta.x = 0;
  }
  if (order.iKind == kWait && order.iCount != 0) base.m_vDelta.x = 0;
}

// While the player's base marches, the enemy's stays as far ahead as is left to go.
void KeepAhead(CXBox& base) {
  const int distance = CXGameUIParams::GetInstPtr()->m_iBaseDistanceShark;
  const CXBox* own = GetSideBase(0);
  if (own == nullptr || distance == 0) return;
  base.m_vTransform.x = own->m_vTransform.x + static_cast<float>(distance);
  GetBattleState()->m_fStageAreaRight = base.m_vTransform.x + base.m_vCollide.x;
}

void EndMarch() {
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  XBattleState& scene = *GetBattleState();
  if (scene.m_iBattleTick == 0 || params.m_iBaseDistanceShark == 0 ||
      params.m_iBaseMovementShark <= params.m_iBaseLengthShark) {
    return;
  }
  if (params.m_iGameMode == MODE_SHARK) {
    constexpr int kEnemyBonus = 7;
    platform::log("1. XParams->m_iBaseMovementShark, %d", params.m_iBaseMovementShark);
    BookSharkMarch();
    if (params.m_iStageKind == MISSION_NONE && params.m_iMissionParams[1] == kEnemyBonus) {
      XBattleGAS& gas = scene.m_XBattleGAS[1];
      gas.fGAS = gas.fGASMax += 3000;
    }
  }
  params.m_iBaseMovementShark = params.m_iBaseDistanceShark = 0;
}

// Who is still ahead of the player's base pays well.
bool IsWayFree(const CXBox& base, int kind) {
  bool free = true;
  for (CXObj* obj : base.m_pXObjManager->m_listType[kGroupEnemy]) {
    CXPlayer* unit = obj->AsPlayer();
    if (unit == nullptr || unit->m_fHP == 0 || unit->m_vTransform.x <= base.m_vTransform.x) {
      continue;
    }
    free = false;
    unit->m_iDeadReward = std::max(unit->m_iDeadReward, 2);
    if (kind == MISSION_BOSSES && IsMissionTarget(*unit)) unit->m_iDeadReward = 50;
  }
  return free;
}

// A shark stage is won once the march is over and no enemy stands ahead.
void CheckSharkClear(const CXBox& base) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  CXGameUIStage* stage = GetGameUIStage();
  if (GetBattleState()->m_iBattleTick == 0 || params.m_iBaseDistanceShark != 0 ||
      stage == nullptr || IsBattleEnding()) {
    return;
  }
  const int kind = params.m_iStageKind;
  const bool scans = kind == MISSION_NONE || kind == MISSION_BOSSES || kind == MISSION_OTHER_BASE;
  const bool clear =
      kind == MISSION_TIME || (scans && IsWayFree(base, kind) && kind == MISSION_NONE);
  if (!clear) return;
  stage->m_iStageClearTick = 1;
  CXRenderCamera* camera = base.m_pXCamera;
  CXPlayer* map = camera != nullptr ? camera->m_pMainCamera[kCameraMap] : nullptr;
  if (map == nullptr) return;
  if (camera->m_pTarget != nullptr) map->m_vTransform = camera->m_pTarget->m_vTransform;
  camera->SetTarget(map);
}

}  // namespace

float GetAdvanceEnd(const CXBox& base) {
  return base.m_vStartPos.x + base.GetRotateY() * base.m_fAdvanceRange;
}

void MoveBase(CXBox& base) {
  constexpr float kRise = 3;
  const float speed = base.m_fMoveSpeed * GetGait(base);
  base.m_vDelta.x = 0;
  base.OnMoveBaseTarget(speed);
  FollowOrder(base, speed);
  const bool rises = base.m_bFly != 0 && base.m_vTransform.y >= kFloorLine - base.m_fFlyHeight;
  base.m_vDelta.y = rises ? -kRise : 0;
}

void CXBox::OnMoveBaseTarget(float speed) {
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const XBattleState* scene = GetBattleState();
  const CXGameUIStage* stage = GetGameUIStage();
  if (!params.IsBaseMarch() || scene == nullptr || stage == nullptr || m_iBaseIndex != 0 ||
      scene->m_iBattleTick == 0 || m_pXObjManager == nullptr || IsBattleHeld()) {
    return;
  }
  const bool cleared = stage->m_iStageClearTick != 0;
  const int kind = params.m_iGameMode == MODE_STAGE ? MISSION_NONE : params.m_iStageKind;
  if (kind == MISSION_NONE || kind == MISSION_TIME) {
    if (stage->m_iGameOverTick != 0) return;
    if (kind == MISSION_TIME) speed = std::max(speed, 5.0f);
    if (cleared) speed *= 2;
    if (kind == MISSION_TIME && cleared) m_iShakeTick = 0;
    if (kind == MISSION_TIME && m_iShakeTick != 0) speed *= 0.025f;
  } else if (IsBattleEnding() || params.m_iBaseAdvanceShark != 0 || IsViewEnding()) {
    return;
  }
  if (m_ppTarget[ID_TARGET_TARGET] == nullptr) {
    SetTargetBase();
    return;
  }

  if (scene->m_iBattleTick <= kMarchStartTicks) speed *= 3;
  m_vDelta.x = IsAttacking(m_XRenderDESC.iCurMotion) ? 0 : GetRotateY() * speed;
  m_bMoveBlocked = 0;
  March(*this, kind == MISSION_TIME && cleared).Scan();
  WaitWhileBlocked(*this);
  const bool tutorial = CXGameUISingletons::GetInstPtr()->m_iTutorial != 0;
  if (m_vDelta.x != 0 && !IsBattleEnding() && scene->m_iBattleTick > kMarchStartTicks &&
      !tutorial && m_iCurTick % 5 == 0) {
    ++params.m_iBaseMovementShark;
  }
}

void CheckMarch(CXBox& base) {
  if (base.m_iBaseIndex == 1 || base.m_iBaseIndex == 3) KeepAhead(base);
  if (Params().m_iGameMode == MODE_SHARK && IsPlayerBase(base.m_iType) && base.m_iBaseIndex == 0)
    CheckSharkClear(base);
  if (IsEnemyBase(base.m_iType)) EndMarch();
}
