/*
 * Runs one frame of a structure: set-up on its first tick, then movement, attack, collision,
 * rotation and checks, in that fixed order. The move steps gather a shift in m_vDelta,
 * AddMoveDelta applies it once, and a parent link then overrides the position. Release can happen
 * during set-up, so IsDeactive is tested before the frame goes on.
 */
#include "battle/structures/box.h"

#include "battle/structures/base.h"
#include "battle/structures/box_kinds.h"
#include "data/object_names.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kGroupPropFront = 13;

void FollowParent(CXBox& box, const CXPlayer& parent) {
  if (parent.GetNameID() == objectName("UI_BATTLE12_03_ARROW")) return;
  const PVRTVec3 &at = parent.m_vTransform, &offset = box.m_vLinkOffset;
  const PVRTVec3& axes = box.m_vFollow;
  // The x offset is scaled by the box's own GetRotateY, so a change of its sign puts the box on
  // the other side of the parent.
  if (axes.x != 0) box.m_vTransform.x = at.x + offset.x * box.GetRotateY();
  if (axes.y != 0) box.m_vTransform.y = at.y + offset.y;
  if (axes.z != 0) box.m_vTransform.z = at.z + offset.z;
}

}  // namespace

CXBox::CXBox() { m_bAppear = 0; }

CXBox::~CXBox() = default;

void CXBox::OnTransform() {
  Initialize();
  if (IsDeactive()) return;  // a base that another one has replaced
  SetMoveParams();
  ResetMoveDelta();
  OnMove();
  OnAttackCollide();
  OnCollide();
  OnRotate();
  OnCheck();
}

void CXBox::Initialize() {
  const XBattleState* scene = GetBattleState();
  if (scene != nullptr && scene->m_iBattleTick == 1 && ResetCreateBase(0)) return;
  if (m_iCurTick != 0) return;
  // The start is stored before the link offset is added; TurnOnRail and HoldLift measure their
  // limits from it.
  m_vStartPos = m_vTransform;
  InitBoxState();
  if (IsDeactive()) return;
  if (m_iGroup == kGroupProp) m_vTransform.z = 600.6f;
  if (m_iGroup == kGroupPropFront) m_vTransform.z = 599.8f;
  // Turn restores this spin in the air after a landing has cleared m_vSpin, so it must be copied
  // after InitBoxState.
  m_vSpinStart = m_vSpin;
  m_vSpeedBase = m_vSpeed;
  m_vTransform += m_vLinkOffset;
  // The attack loop in OnAttack skips targets with 0 HP, so a structure without HP of its own gets
  // 1.
  if (m_fHP == 0) m_fHP = 1;
  if (m_bJumpEnable == 0) m_fJumpUp = m_fJumpDown = 0;
  SetObjSortCountDepthZ(2);
}

void CXBox::OnMove() {
  OnMoveAI();
  OnMoveBox();
  OnMoveBase();
  OnAttack();
  OnMoveAnimation();
  OnMoveJump();
  OnMoveReduce();
  AddMoveDelta();
  OnVector();
  const CXPlayer* parent = m_ppTarget[ID_TARGET_PARENT];
  if (parent != nullptr) FollowParent(*this, *parent);
}

void CXBox::AddMoveDelta() {
  if (m_bDeadStop != 0) {
    m_vDelta = {0, 0, 0};
    return;
  }
  SetMoveDeltaMax();
  if (m_bHold == 0 || IsJumping()) m_vTransform += m_vDelta;
}

// A structure keeps its speed; a thrown one stops once it lies.
void CXBox::ResetMoveDelta() {
  if (m_bBounceObject != 0 && !IsJumping() && m_iBounceCount == 0 && m_fBoxSlideSpeed == 0) {
    CXObj::ResetMoveDelta();
  }
}

void CXBox::SetMotion(int motion) { CXObj::SetMotion(motion); }

void CXBox::OnRender2D() {
  CXPlayer::OnRender2D();
  if (m_iBoxHitFlash != 0) {
    constexpr int kRed = 2;
    const XRenderDESC saved = m_XRenderDESC;
    m_XRenderDESC.m_iRenderMode = m_XRenderDESC.m_iModuleMode = m_iBoxHitFlash;
    m_XRenderDESC.m_iModulePolicy = 1;
    if (m_iBoxHitFlash == kRed) m_XRenderDESC.m_vColor = {1, 0, 0, 1};
    CXObj::OnRender2D();
    m_XRenderDESC = saved;
  }
  if (m_iBoxType == ID_TYPE_BOX_MECHANIC) {
    CXPlayer::OnDrawPlayerHPBar();
    if (m_iBaseGroup == kGroupPlayer) OnTouch();
  }
}

void CXBox::SetAttackBox101() {
  const int attack = GetBaseAttack(m_XRenderDESC.iCurMotion);
  if (attack >= 0) m_fAP = m_fBaseAttackAP[attack];
}
