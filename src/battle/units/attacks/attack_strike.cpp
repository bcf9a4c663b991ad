// How a unit's attack meets its targets: by the attack rectangles of the sheet's frame, by turned
// bodies, or by its whole body. Every touch sends a hit; the one that is hit decides what counts.

#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"

namespace {

// The sheet and the code may disagree about a unit's animations: that is told, not drawn.
const VXSPRITEFRAME* CheckFrame(const CXPlayer& unit) {
  // Both indexes are checked before use, since the motion comes from code and the counts from the
  // sheet. The logs add 1 to motion and frame, so they read as counted from one. Null means that
  // there is no rectangle to take.
  const VXSPRITE* sheet = unit.m_pXSprite;
  if (sheet == nullptr || !sheet->pVxAni) return nullptr;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (motion < 0 || motion >= sheet->nSprCount) {
    platform::log("iAniTotal = %d, iCurMotion = %d \n", sheet->nSprCount, motion + 1);
    platform::log("툴 전체 애니 초과 되었는지 확인 요망. \n");
    return nullptr;
  }
  const VXSPRITEANI& animation = sheet->pVxAni[motion];
  if (!animation.pVxFrame) return nullptr;
  const int frame = unit.m_XRenderDESC.iAniCurFrame;
  if (frame < 0 || frame >= animation.nFrameCount) {
    platform::log("nFrameCount = %d (%d) %d \n", animation.nFrameCount, motion + 1, frame + 1);
    return nullptr;
  }
  return &animation.pVxFrame[frame];
}

// Turns edges into a corner with width and height: left -10 and right 30 at scale 2 give x -20 and
// width 80.
PVRTVec4 Scale(const PVRTVec3& scale, int left, int top, int right, int bottom) {
  return {left * scale.x, top * scale.y, (right - left) * scale.x, (bottom - top) * scale.y};
}

// A thrown body strikes every box that can be hit, whichever side the box belongs to. A normal
// attack needs a box open to all, with parameter 0, or one marked with the unit's own group.
bool MayStrikeBox(const CXPlayer& unit, const CXBox& box) {
  if (box.m_bUnitHit == 0) return false;
  if (unit.m_bAttackCollideBody != 0) return true;
  return !unit.IsAnimationAttackInvalidate() &&
         (box.m_iBoxParam == 0 || box.m_iBoxParam == unit.GetFightGroup());
}

bool IsBodyTouching(CXPlayer& unit, CXPlayer& target) {
  PVRTVec4 a, b;
  CXPlayer::SetAttackCollideBody(&target, &unit, a.x, a.y, a.z, a.w, b.x, b.y, b.z, b.w);
  return CXCollide::IsRect2D(a, b);
}

// The three ways exclude each other, in this order: a thrown body, turned bodies if either side
// has one, then the two attack rectangles, of which one touch is enough.
bool IsStriking(CXPlayer& unit, CXPlayer& target) {
  if (unit.m_bAttackCollideBody != 0) {
    // Who is thrown about strikes its own side, not its opponents.
    const bool opponents =
        unit.IsFighter() && target.IsGroupPlayer() && unit.GetFightGroup() != target.m_iGroup;
    return !opponents && IsBodyTouching(unit, target);
  }
  if (unit.m_bOBBCollide != 0 || target.m_bOBBCollide != 0) return unit.IsOBBCollide(&target);
  return unit.IsAttackCollide(0, &target) || unit.IsAttackCollide(1, &target);
}

void Strike(CXPlayer& unit, CXPlayer& target) {
  if (&target == &unit || target.m_bDamageEnable == 0 || target.m_fHP == 0 ||
      target.m_bBodyCollide == 0) {
    return;
  }
  const CXBox* box = target.m_iGroup == kGroupBox ? target.AsBox() : nullptr;
  if (box != nullptr && !MayStrikeBox(unit, *box)) return;
  // While this state runs, the unit gives up its target and picks the base instead of hitting.
  // Boxes are exempt and are struck as usual.
  if (box == nullptr && unit.m_bRushBase != 0 && unit.m_iRushBaseTick != 0) {
    unit.m_ppTarget[ID_TARGET_TARGET] = nullptr;
    unit.SetTargetBase();
    return;
  }
  if (!IsStriking(unit, target)) return;
  target.SetBoxCollide();
  // Whatever is touched gets the hit message, but only an opponent becomes the new target.
  if (unit.IsOpponent(target)) unit.m_ppTarget[ID_TARGET_TARGET] = &target;
  target.OnSendMessage(kMessageHit, &unit);
  unit.m_bEngaged = 1;
}

// Both sides hold still outside a boss dialogue, too, while a scene asks for it.
bool IsHeldByScript(const CXPlayer& unit) {
  const CXGameUIScript* script = GetGameUIScript();
  return script != nullptr && script->m_bShow == 0 && unit.IsGroupPlayer() &&
         IsSideStopped(unit.m_iGroup);
}

}  // namespace

void CXPlayer::OnAttackCollide() {
  // Returns before the reset, so a unit that is dead or held keeps its last rectangles but strikes
  // nobody.
  if (m_fHP == 0 || m_bHold != 0 || m_bDeadStop != 0) return;
  // Emptied on each tick before they are filled again, so a frame that does not attack cannot
  // strike with the rectangle of an earlier one.
  ResetAttack();
  if (IsAnimationAttack() || m_iMoveState == kMovesAsBeam) {
    SetAttack();
  } else if (m_bAttackCollideBody == 0) {
    return;
  }
  // Comes after the rectangles are set, so they are up to date even for a unit that strikes nobody
  // itself.
  if (!IsFighter() || m_pXObjManager == nullptr || IsHeldByScript(*this)) return;

  const auto strikeList = [this](int group) {
    for (CXObj* obj : m_pXObjManager->m_listType[group]) {
      if (CXPlayer* target = obj->AsPlayer()) Strike(*this, *target);
    }
  };
  const int side = GetFightGroup();
  strikeList(GetOpponentGroup());
  // On the player's side only the steered unit strikes boxes by default; any other unit needs
  // m_bStrikeBox.
  const bool steered = side == kGroupPlayer && m_bControl != 0;
  if (steered || m_bStrikeBox != 0) strikeList(kGroupBox);
  // For a thrown fighter this is the list that counts, because IsStriking turns down its opponents
  // from the first one.
  if (m_bAttackCollideBody != 0) strikeList(side);
}

// Without the flag or a valid frame the rectangles stay as they are, which is empty after
// ResetAttack.
void CXPlayer::SetAttack() {
  if (m_bAttackRect == 0) return;
  const VXSPRITEFRAME* frame = CheckFrame(*this);
  if (frame == nullptr) return;
  m_vAttackRect[0] =
      Scale(m_vScale, frame->iBox0Left, frame->iBox0Top, frame->iBox0Right, frame->iBox0Bottom);
  m_vAttackRect[1] =
      Scale(m_vScale, frame->iBox1Left, frame->iBox1Top, frame->iBox1Right, frame->iBox1Bottom);
  // Counts the frames of a motion that carry a rectangle, each on its first tick. The reset comes
  // before the count, so rectangles on frames 0, 3 and 5 end at 3.
  if (m_XRenderDESC.iAniCurFrame == 0) m_iAttackCollideCount = 0;
  if (IsAttackCollideRect() && m_iFrameTick == 0) ++m_iAttackCollideCount;
}

// Takes the body's width and height from the first attack rectangle, so SetAttack must have run.
// While no frame with a rectangle has been counted, the old size stays.
void CXPlayer::SetCollide() {
  if (m_bCollideFromFrame == 0 || m_iAttackCollideCount == 0) return;
  m_vCollide.x = m_vAttackRect[0].z;
  m_vCollide.y = m_vAttackRect[0].w;
}

bool CXPlayer::IsAttackCollide(int index, CXObj* target, int /*mode*/) {
  if (target == nullptr) return false;
  PVRTVec4 rect = m_vAttackRect[index];
  // Mirrors around the unit's own x: a rectangle from 10 to 40 becomes -40 to -10. The unit's
  // position is added afterwards, or the mirror would swing around the world's origin.
  if (GetRotateY() < 0) rect.x = -rect.x - rect.z;
  rect.x += m_vTransform.x;
  rect.y += m_vTransform.y;
  PVRTVec4 body;
  target->SetTypeCollide(body.x, body.y, body.z, body.w);
  return CXCollide::IsRect2D(rect, body);
}

bool CXPlayer::IsOBBCollide(CXObj* target) {
  if (target == nullptr) return false;
  PVRTVec4 a, b;
  SetAttackCollideBody(this, target, a.x, a.y, a.z, a.w, b.x, b.y, b.z, b.w);
  return CXCollide::IsRectOBB(this, a.x, a.y, a.z, a.w, target, b.x, b.y, b.z, b.w);
}

// The outputs come as x, y, width and height, so callers pass z and w of a vector for the last
// two.
void CXPlayer::SetAttackCollideBody(CXObj* a, CXObj* b, float& ax, float& ay, float& aw, float& ah,
                                    float& bx, float& by, float& bw, float& bh) {
  a->SetTypeCollide(ax, ay, aw, ah);
  b->SetTypeCollide(bx, by, bw, bh);
}

// Run for its log lines alone; the frame is dropped and no field changes.
void CXPlayer::SetBoxCollide() { CheckFrame(*this); }

void CXPlayer::ResetAttack() { m_vAttackRect[0] = m_vAttackRect[1] = {0, 0, 0, 0}; }

// The order is fixed: the motion belongs to the new sheet, and the rectangle is read from the
// frame of that motion.
void CXPlayer::SetCreateID(int sheet, int motion) {
  Create2D(sheet);
  SetMotion(motion);
  SetCreateAttackCollide();
}

void CXPlayer::SetCreateAttackCollide() {
  SetAttack();
  SetCollide();
}
