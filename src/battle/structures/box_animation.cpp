/*
 * Advances the motions of structures and draws the HP bar of side bases. OnAnimation lets the base
 * class step the frame, hands side bases to AnimateBase, and sends the rest through a handler for
 * their kind and then through a table that names the motion to follow. A handler may release the
 * box, so the table step runs only while the box is still active. The bar also drives the refill
 * of a base after a continue, with m_iHPRefill as both flag and counter.
 */
#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/hp_bars.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/object_names.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kLoop = -1;  // the motion starts again
constexpr int kHold = -2;  // its last frame stays

// What follows a motion. A row without a motion is for all others of the kind.
struct MotionEnd {
  int iKind;
  int iType;    // 0: any
  int iMotion;  // -1: any
  int iNext;
};

// The first matching row wins, so a row with motion -1 must stand after the specific rows of its
// kind and type. ID_TYPE_BOX_ICEROCK of type 456 in motion 2 passes its rows for 0 and 1 and ends
// at kHold; placed first, that row would hold motions 0 and 1 too.
constexpr MotionEnd kMotionEnds[] = {
    // clang-format off
    {ID_TYPE_BOX_NORMAL, 483, 156, 155},
    {ID_TYPE_BOX_ICEROCK, 456, 0, kLoop}, {ID_TYPE_BOX_ICEROCK, 456, 1, kLoop},
    {ID_TYPE_BOX_ICEROCK, 456, -1, kHold},
    {ID_TYPE_BOX_KIND20, 0, 0, kLoop}, {ID_TYPE_BOX_KIND20, 0, 1, 2},
    {ID_TYPE_BOX_KIND20, 0, 2, kLoop}, {ID_TYPE_BOX_KIND20, 0, 3, 0},
    {ID_TYPE_BOX_KIND20, 0, -1, kHold},
    {ID_TYPE_BOX_SCENESWITCH, 0, 0, kLoop}, {ID_TYPE_BOX_SCENESWITCH, 0, 2, 0},
    {ID_TYPE_BOX_SCENESWITCH, 0, -1, kHold},
    {ID_TYPE_BOX_ENEMYDOOR, 0, 0, kLoop}, {ID_TYPE_BOX_ENEMYDOOR, 0, -1, kHold},
    {ID_TYPE_BOX_SWITCHDOOR, 0, 0, kLoop}, {ID_TYPE_BOX_SWITCHDOOR, 0, -1, kHold},
    {ID_TYPE_BOX_WEAPON, 441, 4, kLoop}, {ID_TYPE_BOX_WEAPON, 441, 5, 4},
    {ID_TYPE_BOX_WEAPON, 441, -1, kHold},
    {ID_TYPE_BOX_WEAPON, 449, 4, 0}, {ID_TYPE_BOX_WEAPON, 461, 4, 0},
    {ID_TYPE_BOX_WEAPON, 465, 4, 0}, {ID_TYPE_BOX_WEAPON, 473, 4, 0},
    {ID_TYPE_BOX_WEAPON, 478, 7, kLoop}, {ID_TYPE_BOX_WEAPON, 478, 8, 7},
    {ID_TYPE_BOX_WEAPON, 478, -1, kHold},
    {ID_TYPE_BOX_WEAPON, 479, 6, kLoop}, {ID_TYPE_BOX_WEAPON, 479, 7, 6},
    {ID_TYPE_BOX_WEAPON, 479, -1, kHold},
    {ID_TYPE_BOX_LASERGUN, 463, 2, 1}, {ID_TYPE_BOX_LASERGUN, 463, 3, 0},
    {ID_TYPE_BOX_LASERGUN, 470, -1, kHold},
    {ID_TYPE_BOX_SWITCH, 0, 0, kLoop}, {ID_TYPE_BOX_SWITCH, 0, 1, 2},
    {ID_TYPE_BOX_SWITCH, 0, 4, 0}, {ID_TYPE_BOX_SWITCH, 0, -1, kHold},
    {ID_TYPE_BOX_GACHA, 0, 0, kLoop}, {ID_TYPE_BOX_GACHA, 0, 1, kLoop},
    {ID_TYPE_BOX_GACHA, 0, 2, 0}, {ID_TYPE_BOX_GACHA, 0, -1, kHold},
    {ID_TYPE_BOX_ICICLE, 0, 0, kLoop}, {ID_TYPE_BOX_ICICLE, 0, -1, kHold},
    {ID_TYPE_BOX_PLATE, 0, 0, kLoop}, {ID_TYPE_BOX_PLATE, 0, 1, 2},
    {ID_TYPE_BOX_PLATE, 0, -1, kHold},
    {ID_TYPE_BOX_DEFENSETOWER, 481, 4, 0}, {ID_TYPE_BOX_DEFENSESHIELD, 482, 4, 0},
    // clang-format on
};

int GetNextMotion(const CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  for (const MotionEnd& row : kMotionEnds) {
    if (row.iKind == box.m_iBoxType && (row.iType == 0 || row.iType == box.m_iType) &&
        (row.iMotion == -1 || row.iMotion == motion)) {
      return row.iNext;
    }
  }
  // Kinds and motions without a row simply repeat.
  return kLoop;
}

void RollRock(CXBox& box) {
  if (box.GetNameID() != objectName("Shoot-IceRock-Down")) return;
  const int motion = box.m_XRenderDESC.iCurMotion;
  const float x = box.m_vDelta.x;
  if (motion == 0 && x != 0) box.SetMotion(1);
  if (motion == 1 && x == 0) box.SetMotion(0);
  if (motion == 1 && x != 0) box.m_XRenderDESC.m_iFlip = x < 0;
  // Motion 2 is entered from OnCollideWall. Its end releases the rock here, before EndMotion could
  // apply the kHold row.
  if (motion == 2 && box.IsMotionEnd()) box.OnSendMessage(kMessageRelease, nullptr);
}

void RunSwitch(CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (box.m_iType == 443) {
    // Over 20 ticks the second motion is 3 for ticks 0 to 9 and 0 for ticks 10 to 19, and it stays
    // 0 outside motion 0.
    box.m_iDuplicateMotion01 = motion == 0 && box.m_iCurTick % 20 < 10 ? 3 : 0;
  }
  if (motion == 4) box.SetPlayWave(31, 1);
  // With index 1 the switch is used up: it goes at the end of motion 1 instead of passing on to
  // motion 2 by the table.
  if (motion == 1 && box.m_iBaseIndex == 1 && box.IsMotionEnd()) {
    box.OnSendMessage(kMessageRelease, nullptr);
  }
}

void DropCapsule(CXBox& box) {
  // Testing the frame tick as well as the last frame keeps a frame that lasts several ticks from
  // making a capsule on each of them.
  if (box.m_XRenderDESC.iCurMotion == 2 && box.m_iFrameTick == 0 &&
      box.m_XRenderDESC.iAniCurFrame == box.m_iFrameCount - 1) {
    box.CreateBoxObject();
  }
}

// The plate takes whoever steps on it away and brings him back.
void RunPlate(CXBox& box) {
  CXPlayer* owner = box.m_ppTarget[ID_TARGET_OWNER];
  if (owner == nullptr || box.m_XRenderDESC.iCurMotion != 1) return;
  box.SetPlayWave(5, 2, 1);
  box.SetPlayWave(41, 7, 1);
  box.SetPlayWave(13, 20, 1);
  // The owner is switched off from frame 4 until motion 1 has run out, so that motion must reach
  // its end for this code to switch him on again.
  if (box.m_XRenderDESC.iAniCurFrame == 4 && box.m_iFrameTick == 0) owner->m_bEnable = 0;
  if (!box.IsMotionEnd()) return;
  owner->m_bEnable = 1;
  // The gauge is put one above its limit, not just at it.
  if (XBattleState* scene = GetBattleState())
    scene->m_XChargeGauge.iValue = scene->m_XChargeGauge.iLimit + 1;
}

// The armour may not end an attack in the air.
void EndMechanicAttack(CXBox& box) {
  box.m_XRenderDESC.iAniCurFrame = 0;
  if (box.IsJumping() || box.m_vDelta.y != 0) {
    box.m_XRenderDESC.iAniCurFrame = std::max(box.m_iFrameCount - 1, 0);
    // While the armour still moves vertically and IsAttackJumpDownCount is false, the last frame
    // stays and nothing else changes. The combo motion and the after-attack count are left for a
    // later call.
    if (box.m_vDelta.y != 0 && !box.IsAttackJumpDownCount()) return;
  }
  // A count that already runs is kept; only a stopped one is started.
  if (box.m_iAttackAfterTick == 0) box.m_iAttackAfterTick = 1;
  // A queued combo motion is used once and cleared. Without one the armour goes to motion 1, from
  // which WalkMechanic can start walking.
  if (box.m_iComboMotion != 0) {
    box.SetMotion(box.m_iComboMotion);
    box.m_iComboMotion = 0;
  } else {
    box.SetAttackMoveDown();
    box.SetMotion(1);
  }
  box.SetAnimationEndFrame();
}

void WalkMechanic(CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion == 1 && box.m_vDelta.x != 0) box.SetMotion(2);
  if (motion == 2 && box.m_vDelta.x == 0) box.SetMotion(1);
  if (motion >= 6 && motion <= 8 && box.IsMotionEnd()) EndMechanicAttack(box);
}

void AnimateKind(CXBox& box) {
  switch (box.m_iBoxType) {
    case ID_TYPE_BOX_ICEROCK: return RollRock(box);
    case ID_TYPE_BOX_SWITCH: return RunSwitch(box);
    case ID_TYPE_BOX_GACHA: return DropCapsule(box);
    case ID_TYPE_BOX_PLATE: return RunPlate(box);
    case ID_TYPE_BOX_MECHANIC: return WalkMechanic(box);
    default: return;
  }
}

void EndMotion(CXBox& box) {
  if (!box.IsMotionEnd()) return;
  const int next = GetNextMotion(box);
  int& frame = box.m_XRenderDESC.iAniCurFrame;
  // Five frames held give frame 4; the clamp keeps a motion without frames at 0 instead of -1. The
  // frame is set before SetMotion so that a following motion is entered from frame 0.
  frame = next == kHold ? std::max(box.m_iFrameCount - 1, 0) : 0;
  if (next >= 0) box.SetMotion(next);
  // OnAnimation skips an icicle whose step is 0, so motion 0 plays once and then rests until the
  // step is set again.
  if (box.m_iBoxType == ID_TYPE_BOX_ICICLE && next == kLoop) box.m_iKindStep = 0;
  // The table leads this type from motion 2 to 1 and from 3 to 0, so the y speed becomes 2 after
  // the first and 0 after the second.
  if (box.m_iType == 463 && next >= 0) {
    box.m_vMoveSpeed.x = 1;
    box.m_vMoveSpeed.y = next == 1 ? 2.0f : 0.0f;
  }
}

bool IsBarHidden(const XBattleState& scene, const CXGameUIStage& stage) {
  const XPlayerControllerAction& slide = scene.m_XPlayerControllerAction;
  return CXGameUISingletons::GetInstPtr()->m_iTutorial != 0 || stage.m_bStageClearDone != 0 ||
         stage.m_bGameOverDone != 0 || stage.m_iGameOverTick != 0 || slide.vLeft.x != 0 ||
         slide.vRight.x != 0;
}

}  // namespace

void CXBox::OnAnimation() {
  if (m_bDeadStop != 0 || (m_iBoxType == ID_TYPE_BOX_ICICLE && m_iKindStep == 0)) return;
  CXObj::OnAnimation();
  if (IsSideBase(m_iType)) {
    AnimateBase(*this);
    return;
  }
  AnimateKind(*this);
  if (!IsDeactive()) EndMotion(*this);
}

void CXBox::OnMoveAnimation() {
  if (m_pXState == nullptr) return;
  // The three attack steps set up their work before the general player step runs, and they are
  // skipped along with it when there is no state.
  if (m_iGroup == kGroupBox) {
    SetMechanicAttack01();
    SetMechanicAttack02();
    SetMechanicAttack03();
  }
  CXPlayer::OnMoveAnimation();
}

void CXBox::CreateBoxObject() {
  constexpr int kCapsules = 3;
  CXBox* capsule = CXCreateObj::SetBox(428);
  if (capsule == nullptr) return;
  // The slightly smaller z keeps the capsule from sharing the machine's depth.
  capsule->m_vTransform = m_vTransform - PVRTVec3(0, 0, 0.05f);
  capsule->m_fJumpDown = 180;
  capsule->SetMotion(6 + RandomBelow(kCapsules));
}

void CXBox::OnDrawPlayerHPBar() {
  CXGameUIStage* stage = GetGameUIStage();
  const XBattleState* scene = GetBattleState();
  if (!IsSideBase(m_iType) || stage == nullptr || scene == nullptr || IsBarHidden(*scene, *stage)) {
    return;
  }
  // State 1 hides the bar of base 0. Any other state except 0 is consumed here and starts the
  // refill, so the refill begins once for each continue.
  if (m_iBaseIndex == 0 && stage->m_iContinueState != 0) {
    if (stage->m_iContinueState == 1) return;
    stage->m_iContinueState = 0;
    m_iHPRefill = 1;
  }
  if (m_fHP == 0 || m_fFullHP == 0) return;

  const bool teams = CXGameUIParams::GetInstPtr()->m_iBattleTeamMode != 0;
  // The bar stands 100 above the collision height, or 60 in team mode. A team base without a ship
  // model uses a flat 400 instead, and collide type 2 takes a fifth off the result: 400 becomes
  // 320.
  float above = m_vCollide.y + (teams ? 60 : 100);
  if (teams && !IsShipModel(m_iShipModel)) above = 400;
  if (m_iTypeCollide == 2) above *= 0.8f;
  const PVRTVec3 pos = m_vTransform - PVRTVec3(0, above, 0);
  const PVRTVec3 scale = PVRTVec3(1, 0.8f, 1) * 0.85f;
  DrawBarFrame(pos + PVRTVec3(-1, 1, 0), m_vTransform.z, 3, scale);

  float shown = m_fHP;
  const bool refills = m_iHPRefill != 0;
  if (refills) {
    // The counter starts at 1 and is raised before use, so with 500 full HP the first bar shows
    // 20, the next 30, and it is full when the counter reaches about 50. Only the shown value
    // grows; m_fHP is not written. The count stands still while the bar is hidden, because the
    // early returns come first.
    shown = static_cast<float>(++m_iHPRefill) * m_fFullHP * 0.02f;
    if (shown >= m_fFullHP) {
      shown = m_fFullHP;
      m_iHPRefill = 0;
    }
  }
  const int sheet = m_iBaseIndex % 2 == 0 ? kBarPlayer : kBarEnemy;
  DrawBarFill(sheet, pos, m_vTransform.z, scale, shown, m_fFullHP);
  // The flag was read before the counter could be cleared, so the extra layer can still blink on
  // the draw that fills the bar. It shows for 5 of 10 ticks.
  if (refills && m_iCurTick % 10 < 5) {
    DrawBarFill(sheet, pos, m_vTransform.z, scale, shown, m_fFullHP, 3);
  }
}
