#include "app/surface.h"
#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/player.h"
#include "data/state_loader.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"

namespace {

constexpr int kRushTicks = 300;

// Motions in which a unit walks or stands and is stopped by bodies.
bool IsMovingMotion(int motion) {
  switch (motion) {
    case 1:
    case 2:
    case 115:
    case 128:
    case 129:
    case 227:
    case 228:
    case 233:
    case 234:
    case 239:
    case 240:
    case 245:
    case 246:
    case 251:
    case 252: return true;
    default: return (motion >= 43 && motion <= 48) || (motion >= 261 && motion <= 274);
  }
}

struct Body {
  explicit Body(const CXObj& obj) { obj.SetTypeCollide(x, y, w, h); }
  bool Touches(const Body& other) const {
    return CXCollide::IsRect2D(x, y, w, h, other.x, other.y, other.w, other.h);
  }
  float x = 0, y = 0, w = 0, h = 0;
};

// May this body stop a unit of the side at all?
bool IsObstacle(const CXPlayer& unit, int side, CXPlayer& other) {
  if (&other == &unit || !other.m_bDamageEnable || other.m_fHP == 0 || !other.m_bBodyCollide ||
      other.m_ppTarget[ID_TARGET_GRAP])
    return false;
  if (unit.m_bControl && (other.IsAnimationDown() || other.IsAnimationGetUp())) return false;
  if (other.IsAnimationLadder() || other.m_XRenderDESC.iCurMotion == 203) return false;
  if (other.m_iGroup != kGroupBox) return !(unit.m_bFly && unit.m_bControl);
  const CXBox* box = other.AsBox();
  return box && box->m_iBoxType == ID_TYPE_BOX_MECHANIC && box->m_bBodyBlock &&
         box->m_iBaseGroup != side;
}

// Is the unit, in what it does now, stopped by this body?
bool IsStoppedBy(CXPlayer& unit, bool moving, CXPlayer& other) {
  if (other.m_iGroup != kGroupBox && other.IsAnimationGuard()) return true;
  if (unit.IsAnimationAttackAir()) return false;
  if (unit.IsAnimationAttack() && !unit.IsAnimationAttackDashMove()) return true;
  return moving && unit.m_pXState && unit.m_pXState->fMovePos >= 0;
}

}  // namespace

void CXPlayer::OnCollide() {
  if (m_vDelta.y < 0 || m_fJumpUp != 0) m_bPassPlatform = 0;
  OnCollideTile();
  OnCollideBox();
  OnMoveCollide();
}

void CXPlayer::OnRotate() { SetRotateDelta(); }

// What the ground does: slides push, moving platforms carry along.
void CXPlayer::OnVector() {
  const bool busy =
      IsGroupPlayer() && (IsAnimationAttackSpecial() || m_XRenderDESC.iCurMotion == 41);
  if (m_bHold || m_bDeadStop || busy) m_vAccel = {0, 0, 0};
  m_vTransform += m_vAccel;
  if (const CXPlayer* box = m_ppTarget[ID_TARGET_BOX]) {
    if (box->m_vCarry.x != 0) m_vTransform.x += box->m_vDelta.x;
    if (box->m_vCarry.y != 0) m_vTransform.y += box->m_vDelta.y;
  }
  GetVector();
}

void CXPlayer::GetVector() {
  const PVRTVec3 up{0, m_vTransform.y > -10000 ? -1.0f : 1.0f, 0};
  const PVRTVec3& axis = m_vAxis;
  m_vNormal[0] = up;
  m_vNormal[1] = -up;
  m_vNormal[2] = {axis.y * up.z - axis.z * up.y, axis.z * up.x - axis.x * up.z,
                  axis.x * up.y - axis.y * up.x};
  m_vNormal[3] = -m_vNormal[2];
}

// The floor line: nothing stands lower.
void CXPlayer::OnCollideTile() {
  m_XCollideWall.Reset();
  m_XRenderDESC.m_vProjectionOffset = {0, 0};
  if (!m_bCollideTile || m_vDelta.y <= 0 || m_vTransform.y <= kFloorLine) return;
  if (m_fJumpDown != 0) m_bAttackMoveDown = 0;
  const Body body(*this);
  m_XCollideLanding.Reset();
  OnCollideLanding(nullptr);
  SetSpeedReduce();
  TakeBackCarry();
  m_vAccel.x = m_fSlideSpeed = m_vDelta.y = 0;
  m_vTransform.y = kFloorLine;
  if (IsGroupShoot() && m_iTypeCollide == 2 && body.h > 0) m_vTransform.y -= body.h / 2;
  m_fJumpDown = m_fJumpDirect = 0;
}

void CXPlayer::TakeBackCarry() {
  const CXPlayer* box = m_ppTarget[ID_TARGET_BOX];
  if (box && box->m_vCarry.y != 0) m_vTransform.y -= box->m_vDelta.y;
}

// Runs past all opponents for a while; true while it does.
bool CXPlayer::OnRushBase() {
  if (!m_bRushBase) return false;
  if (m_iRushBaseTick == 0 && CXSurface::IsRandom(100, 20)) m_iRushBaseTick = 1;
  if (m_iRushBaseTick == 0) return false;
  if (++m_iRushBaseTick > kRushTicks) {
    m_iRushBaseTick = 0;
    return false;
  }
  m_ppTarget[ID_TARGET_TARGET] = nullptr;
  SetTargetBase();
  return true;
}

// Bodies of the other side stop a walking or striking unit.
void CXPlayer::OnMoveCollide() {
  m_bBodyBlocked = 0;
  if (m_fHP == 0 || m_bHold || m_bDeadStop || !m_bMoveCollide || m_ppTarget[ID_TARGET_GRAP]) return;
  const bool attacks = IsAnimationAttack();
  if (m_ppTarget[ID_TARGET_RIDER] && attacks) return;

  const int motion = m_XRenderDESC.iCurMotion;
  const bool moving = IsMovingMotion(motion);
  if (!moving && motion != 134 && (IsAnimationDown() || IsAnimationGrap())) return;
  if (OnRushBase() || (!moving && !attacks)) return;

  const int side = GetFightGroup();
  if (!IsFighter() || IsSideStopped(side)) return;
  for (const int group : {GetOpponentGroup(), static_cast<int>(kGroupBox)})
    StopAtBodies(group, side, moving);
  if (m_bBodyBlocked && !m_bControl) m_vDelta.x = 0;
}

// Steps back from the first body of a list that stands in the way.
void CXPlayer::StopAtBodies(int group, int side, bool moving) {
  const Body body(*this);
  for (CXObj* obj : m_pXObjManager->m_listType[group]) {
    CXPlayer* other = obj->AsPlayer();
    if (!other || !body.Touches(Body(*other)) || !IsObstacle(*this, side, *other) ||
        !IsStoppedBy(*this, moving, *other))
      continue;
    if ((other->m_vTransform.x - m_vTransform.x) * m_vDelta.x > 0) {
      m_vTransform.x -= m_vDelta.x;
      SetSpeedReduce();
      m_bBodyBlocked = 1;
    }
    return;
  }
}
