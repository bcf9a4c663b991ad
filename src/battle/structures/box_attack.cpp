/*
 * Decides whom a structure aims at, strikes and counts as being in gun range. OnAttack walks the
 * unit, shot and box lists once and does two independent jobs: it counts opponents for the four
 * ship weapons, and it strikes whatever touches the attack boxes. Side bases strike by side, other
 * structures by the group of the target. OnMoveBase handles the slide and the jump start of thrown
 * structures, and leaves the jump values for OnMoveJump later in the same OnMove.
 */
#include <algorithm>
#include <cmath>

#include "battle/objects/obj_manager.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

bool IsSilenced(const CXBox& base) {
  const XBattleState* scene = GetBattleState();
  // An index without a side has no silence state, and the range test keeps it from reading outside
  // m_XBattleGAS.
  if (scene == nullptr || base.m_iBaseIndex < 0 || base.m_iBaseIndex >= kBattleSides) return false;
  return scene->m_XBattleGAS[base.m_iBaseIndex].IsSilenced();
}

// A part counts as gone when its position is exactly (0, 0). A part that the list does not hold
// counts as present, so the guns that depend on it stay idle.
bool IsPartGone(const CXBox& base, size_t part) {
  return part < base.m_pXPartsModule.size() && base.m_pXPartsModule[part].m_vPos == PVRTVec2(0, 0);
}

// Whom the guns of a base could reach. The last two work once their part of the ship has gone.
void CountTarget(CXBox& base, const CXPlayer& target) {
  if (target.m_iGroup != (IsPlayerBase(base.m_iType) ? kGroupEnemy : kGroupPlayer)) return;
  const float distance = std::fabs(target.m_vTransform.x - base.m_vTransform.x);
  XBattleShipWeapon(&weapons)[4] = base.m_XBattleShipWeapon;
  // The fourth weapon waits for part 2 on model 538 and for part 1 on the others. The third waits
  // for part 0 on all models.
  const size_t aim = base.m_iShipModel == 538 ? 2 : 1;
  // The ranges are tested independently, so one target can raise several counts. The fourth weapon
  // also has a near limit: with a range of 200 to 600, a unit at 150 is not counted and one at 400
  // is.
  if (distance < weapons[0].vRange.y) ++weapons[0].iCount;
  if (distance < weapons[1].vRange.y) ++weapons[1].iCount;
  if (distance < weapons[2].vRange.y && IsPartGone(base, 0)) ++weapons[2].iCount;
  if (distance > weapons[3].vRange.x && distance < weapons[3].vRange.y && IsPartGone(base, aim)) {
    ++weapons[3].iCount;
  }
}

void EndShot(CXBox& box, CXPlayer& target) {
  const CXShoot* shoot = target.AsShoot();
  // A shot with kShootHitNone outlives the contact; other shots, and targets that are no CXShoot,
  // are released.
  if (shoot == nullptr || shoot->m_iHitMode != kShootHitNone) {
    target.OnSendMessage(kMessageRelease, &box);
  }
}

void StrikeAsBase(CXBox& base, CXPlayer& target) {
  const bool own = IsPlayerBase(base.m_iType);
  if (target.m_iGroup == (own ? kGroupEnemyShoot : kGroupPlayerShoot)) {
    // The attack power is taken from the current motion just before it is used. If that motion has
    // no attack, the previous m_fAP stays.
    base.SetAttackBox101();
    EndShot(base, target);
    return;
  }
  const CXBox* other = target.AsBox();
  const bool opponent = target.m_iGroup == kGroupBox
                            ? other != nullptr && other->m_iBaseGroup != base.m_iBaseGroup
                            : target.m_iGroup == (own ? kGroupEnemy : kGroupPlayer);
  if (!opponent) return;
  base.SetAttackBox101();
  target.OnSendMessage(kMessageHit, &base);
}

void StrikeAsObject(CXBox& box, CXPlayer& target) {
  const bool isSwitch = box.m_iBoxType == ID_TYPE_BOX_SWITCH && box.m_iBaseIndex == 1;
  const bool immune = target.m_iInvincible != 0;
  switch (target.m_iGroup) {
    case kGroupEnemy:
      if (box.m_bAttackCollideBody == 0 || immune) return;
      // Damage follows the victim, not the box: an enemy with 250 full HP gives an m_fAP of 25.
      // The box's own attack power is overwritten.
      box.m_fAP = target.m_fFullHP * 0.1f;
      platform::log("m_bAttackCollideBody %.2f \n", box.m_fAP);
      target.OnSendMessage(kMessageHit, &box);
      return;
    case kGroupPlayer:
      // A switch with index 1 never hurts the player; it answers only to his attack animation.
      if (isSwitch) {
        if (target.IsAnimationAttack()) box.SetMotion(1);
      } else if (box.m_iBoxType != ID_TYPE_BOX_KIND34 && !immune) {
        target.OnSendMessage(kMessageHit, &box);
      }
      return;
    case kGroupPlayerShoot:
      if (!isSwitch || box.m_bShootCollide == 0) return;
      box.SetMotion(1);
      EndShot(box, target);
      return;
    default: return;
  }
}

}  // namespace

void CXBox::OnMoveAI() {
  if (m_iBoxType == ID_TYPE_BOX_MECHANIC) OnMoveAIMechanic();
  if (m_iBoxType == ID_TYPE_BOX_KIND47 || m_iBoxType == ID_TYPE_BOX_BATTLESHIP) MoveBase(*this);
}

// A thrown structure slides out after its last bounce.
void CXBox::OnMoveBase() {
  if (m_bJumpEnable == 0 || m_fHP <= 0) return;
  bool ends = m_bBounceObject != 0 && m_bBounce == 0 && m_fBoxSlideSpeed == 0;
  if (m_fBoxSlideSpeed != 0) {
    // The slide loses a fifth each frame and ends at 0.01 or less, so a speed of 1 lasts 21
    // frames. With m_bMoveEnable at 0 it runs against the facing.
    m_fBoxSlideSpeed *= 0.8f;
    m_vDelta.x = m_fBoxSlideSpeed * GetRotateY() * (m_bMoveEnable != 0 ? 1.0f : -1.0f);
    ends = m_fBoxSlideSpeed <= 0.01f;
  }
  if (ends) {
    m_fBoxSlideSpeed = 0;
    m_iBounceCount = 0;
    m_vDelta = {0, 0, 0};
  }
  // The flag is cleared at once so that one request gives one jump.
  if (m_bJumpStart == 0) return;
  m_bJumpStart = 0;
  m_fJumpDirect = GetRotateY() * 0.5f;
  m_fJumpUp = 1;
  m_vJumpStep.y = 50;
  m_vSpeed.y = 0.5f;
}

void CXBox::OnAttack() {
  if (m_iBoxType == ID_TYPE_BOX_MECHANIC) {
    OnAttackMechanic();
    return;
  }
  if (m_bAttackBox == 0) return;
  SetAttack();
  // The counts are cleared before the returns below, so an enemy base out of reach or a silenced
  // base is left with zeros rather than last frame's numbers.
  for (XBattleShipWeapon& weapon : m_XBattleShipWeapon) weapon.iCount = 0;
  if (m_iGroup != kGroupBox || m_pXObjManager == nullptr) return;
  const bool base = IsSideBase(m_iType);
  if (IsEnemyBase(m_iType) && IsOutOfReach(*this)) return;
  // Silence stops the counting for the guns but not the strikes by contact.
  const bool counts = base && !IsSilenced(*this);
  const bool strikes = IsAttackCollideRect();
  if (!counts && !strikes) return;

  for (int group : {kGroupPlayer, kGroupPlayerShoot, kGroupEnemy, kGroupEnemyShoot, kGroupBox}) {
    for (CXObj* obj : m_pXObjManager->m_listType[group]) {
      CXPlayer* target = obj->AsPlayer();
      if (target == nullptr || target == this || target->IsDeactive() || target->m_fHP == 0 ||
          target->m_bDamageEnable == 0) {
        continue;
      }
      if (counts) CountTarget(*this, *target);
      if (!strikes) continue;
      // The target's collision boxes are brought up to date before the two attack boxes are tested
      // against them.
      target->SetBoxCollide();
      if (!IsAttackCollide(0, target) && !IsAttackCollide(1, target)) continue;
      base ? StrikeAsBase(*this, *target) : StrikeAsObject(*this, *target);
      // A strike can release this box, and then nothing more may be done with it.
      if (IsDeactive()) return;
    }
  }
}

void CXBox::SetTargetBase() {
  CXPlayer*& target = m_ppTarget[ID_TARGET_TARGET];
  if (target != nullptr || m_iGroup != kGroupBox) return;
  // The first living base takes the slot and later calls change nothing, so the order of the calls
  // is the order of preference.
  const auto aim = [&target](int side) {
    CXBox* base = GetSideBase(side);
    if (target == nullptr && base != nullptr && base->m_fHP > 0) target = base;
  };
  if (m_iBoxType != ID_TYPE_BOX_MECHANIC) {
    aim(1);
    return;
  }
  if (m_iTargetLockTick != 0) return;
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  // The armour looks at the other side's bases: 0, 2, 4 for an enemy, 1, 3, 5 otherwise, with the
  // later ones only in the larger team modes.
  const int first = m_iBaseGroup == kGroupEnemy ? 0 : 1;
  aim(first);
  if (params.m_iBattleTeamMode >= 2) {
    aim(first + 2);
    aim(first + 4);
  }
  const bool secondBase = params.m_iGameMode == MODE_ZOMBIES || params.IsTwoBaseMarch();
  if (first == 1 && secondBase) aim(3);
}
