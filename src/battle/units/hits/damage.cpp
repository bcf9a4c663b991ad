// Whether a hit counts, and how much it takes: worked out on the unit that is hit, from the
// attacker's state at this moment.

#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "platform/clock.h"
#include "platform/log.h"

namespace {

// ---- Does the unit lie down?

// Only special attacks reach a unit that lies down, or one that the last hit still throws about.
bool IsReached(const CXPlayer& unit, const CXPlayer& attacker, XAttackDamage& record) {
  if (attacker.m_bAttackExcept != 0) {
    record.m_bDownHit = 1;
    return true;
  }
  if (!unit.IsAnimationDown() && !unit.IsAnimationGetUp()) return true;
  const bool special = attacker.IsGroupPlayer() && attacker.IsAnimationAttackExcept();
  if (!special && unit.m_XMotionDamage.bKnockAway == 0) return false;
  record.m_bDownHit = 1;
  return true;
}

// ---- Shots

// A shot that carries its own power: plain, or a share of the target's HP.
void TakeShotPower(const CXPlayer& unit, CXShoot& shot, XAttackDamage& record) {
  record.m_fAP = shot.m_fAP;
  if (shot.m_fAPRate != 0) {
    record.m_fAP = unit.m_fFullHP * shot.m_fAPRate;
    if (shot.m_iFractionGroup != 0 && shot.m_iFractionGroup == unit.m_iGroup) shot.m_fAPRate = 0;
  }
  if (shot.m_fHitLoss == 0) return;
  shot.m_fHP -= shot.m_fHitLoss;
  if (shot.m_fHP < 0) shot.m_fHP = shot.m_fHitLoss = 0;
}

// One shot strikes a unit once; some wait before they may strike again.
bool IsRepeatedShot(CXPlayer& unit, CXShoot& shot, XAttackDamage& record) {
  CXPlayer*& last = unit.m_ppTarget[ID_TARGET_HITSHOOT];
  if (shot.m_bPierce != 0) {
    record.m_bPierce = 1;
    last = nullptr;
    return false;
  }
  if ((shot.m_iHitMode != kShootHitHP && unit.m_iHitRepeatLock != 0) || last == &shot) {
    record.m_fAP = 0;
    return true;
  }
  if (unit.m_iGroup != shot.m_iGroup) last = &shot;
  return false;
}

// ---- The formula

int GetCriticalGrade(float rate, int grade) {
  if (rate < 3) return grade;
  return rate < 5 ? 3 : std::min(static_cast<int>(rate) - 1, 9);
}

bool IsCritical(CXPlayer& unit, CXPlayer& owner, CXObj* attacker) {
  float chance = owner.m_fCritical;
  unit.SetAttackCriticalIncrease(attacker, chance);
  if (CXSurface::IsRandom(100, chance) || owner.m_bAlwaysCritical != 0 ||
      owner.IsAttackEnableGroupUnit(&unit)) {
    return true;
  }
  // The side that has to win faces a full field of the other one.
  if (unit.m_pXObjManager == nullptr) return false;
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  const int* full = unit.m_pXObjManager->m_bSideLimit;
  if (mode == MODE_STAGE) return unit.m_iGroup == kGroupEnemy && full[0] != 0;
  return (mode == MODE_WAVE || mode == MODE_ZOMBIES) && unit.m_iGroup == kGroupPlayer &&
         full[1] != 0;
}

float GetBasePower(CXPlayer& unit, CXPlayer& owner, CXPlayer& attacker) {
  const CXBox* box = attacker.AsBox();
  float power = 0;
  if (attacker.IsGroupShoot() && attacker.m_fAP != 0) {
    power = attacker.m_fAP;
  } else if (box == nullptr || box->m_iBoxType == ID_TYPE_BOX_MECHANIC) {
    power = CXGameUIPlayer::GetAbilitiesAP(&owner, -1);
  }
  if (owner.m_pAttackType) {
    const int kind = unit.m_iGroup == kGroupBox ? 0 : unit.m_bFly == 0 ? 1 : 2;
    const float bonus = owner.m_pAttackType[kind];
    if (bonus != 0) power = std::max(power + power * bonus, 0.1f);
  }
  if (owner.m_bAttackCollideBody != 0) power = owner.m_fFullHP * 0.1f;
  if (attacker.IsGroupPlayer() && owner.IsAttackPercentage()) {
    power = owner.GetAttackPercentage(&unit);
    platform::log("GetAttackPercentage: %.2f", power);
  }
  return power;
}

// A shot that must miss somebody once: the roll below full power does it.
bool IsMiss(const CXPlayer& unit, CXShoot& shot, float rolled, XAttackDamage& record) {
  const CXPlayer* last = shot.m_ppTarget[ID_TARGET_HITSHOOT];
  if (shot.m_bEnableTargetMiss == 2 && last != nullptr && last != &unit) {
    shot.m_bEnableTargetMiss = 1;
  }
  if (shot.m_bEnableTargetMiss != 1 || rolled >= record.m_fAP) return false;
  record.m_fAP = 0;
  record.m_bMiss = 1;
  shot.m_bEnableTargetMiss = 2;
  platform::log("m_bEnableTargetMiss \n");
  return true;
}

// The spread adds whole hundredths; it doesn't grow with the power.
bool RollSpread(const CXPlayer& unit, const CXPlayer& owner, CXPlayer& attacker,
                XAttackDamage& record) {
  const float low = owner.m_fAttackMin, high = owner.m_fAttackMax;
  if (low == 0 || high == 0) return true;
  const int range = static_cast<int>((high - low) * 100 * 100 + 1);
  const float rolled = record.m_fAP * low +
                       static_cast<float>(platform::random() % (range != 0 ? range : 1)) * 0.01f;
  const auto isWhole = [&](float factor) {
    return static_cast<int>(rolled) == static_cast<int>(record.m_fAP * factor);
  };
  if (isWhole(low)) {
    record.m_bMinRoll = 1;
  } else if (isWhole(high)) {
    record.m_bMaxRoll = 1;
  }
  CXShoot* shot = attacker.AsShoot();
  if (shot != nullptr && IsMiss(unit, *shot, rolled, record)) return false;
  record.m_fAP = rolled;
  return true;
}

bool TakeOwnerPower(CXPlayer& unit, CXPlayer& owner, CXPlayer& attacker, XAttackDamage& record) {
  if (owner.m_fHP == 0 || unit.m_fHP == 0) return false;
  if (IsCritical(unit, owner, &attacker)) record.m_iCritical = 1;
  record.m_iCritical = GetCriticalGrade(owner.m_fAPRate, record.m_iCritical);
  record.m_fAP = owner.m_pXState != nullptr ? GetBasePower(unit, owner, attacker) : owner.m_fAP;
  if (!RollSpread(unit, owner, attacker, record)) return false;
  if (record.m_iCritical != 0) {
    record.m_bMinRoll = record.m_bMaxRoll = 0;
    record.m_fAP *= 2;
  }
  unit.SetAttackCriticalEnable(&attacker, record);

  const float reach = attacker.IsGroupShoot() ? 350.0f : 500.0f;
  const float distance = std::fabs(owner.m_vTransform.x - unit.m_vTransform.x);
  if (distance > reach) record.m_fAP *= reach / distance;
  return true;
}

// ---- One blow counts once

bool IsRepeatedBlow(CXPlayer& unit, CXPlayer& attacker, XAttackDamage& record) {
  if (attacker.IsAnimationAttackInvalidate()) {
    unit.m_fSavedAP = record.m_fAP;  // delivered when the grab lets go
    record.m_fAP = 0;
  }
  if (attacker.m_iFrameTick != 0) {
    if (attacker.m_bAttackExcept == 0 && !attacker.IsAnimationAttackContinuous()) record.m_fAP = 0;
    return true;
  }
  int& checked = unit.m_XTargetDamageCheck.iMotion;
  const int motion = attacker.m_XRenderDESC.iCurMotion;
  checked = checked == motion && attacker.IsAnimationAttackContinuous() ? 0 : motion;
  return false;
}

// One attacker wears itself out on a base.
void WearOut(CXPlayer& owner, float& damage) {
  float& memory = owner.m_fBaseDamageMemory;
  if (memory != 0 && damage != 0) damage = std::max(damage - memory, damage * 0.1f);
  memory += damage * 0.5f;
}

}  // namespace

bool CXPlayer::IsDamaged(CXObj* obj, XAttackDamage& record) {
  CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (attacker == nullptr || m_fHP == 0) return false;
  if (attacker->m_fHP == 0 && attacker->IsGroupPlayer()) return false;
  if (record.m_iMessage == kMessageField && m_fSavedAP != 0) {
    record.m_fAP = m_fSavedAP;
    return true;
  }
  if (!IsReached(*this, *attacker, record)) return false;
  record.m_iParam = attacker->m_iAttackParam;

  const bool striker = attacker->IsGroupPlayer() || attacker->m_iGroup == kGroupBox;
  CXShoot* shot = attacker->IsGroupShoot() ? attacker->AsShoot() : nullptr;
  CXPlayer* owner = striker ? attacker : nullptr;
  if (attacker->IsGroupPlayer() && IsStateGrapMotion(attacker)) return false;
  if (shot != nullptr) {
    if (shot->m_ppTarget[ID_TARGET_HITSHOOT] == this) {
      platform::log("m_ppTarget[ID_TARGET_HITSHOOT (%.2f) \n", record.m_fAP);
      return false;
    }
    owner = shot->m_ppTarget[ID_TARGET_SHOOTER];
    const bool reachesAll = shot->m_bAttackExcept != 0;
    if (shot->m_fAP != 0 && (owner == nullptr || reachesAll)) {
      TakeShotPower(*this, *shot, record);
      if (owner == nullptr) platform::log("Shoot: AttackDamage.fAP, (%.2f)", record.m_fAP);
      if (reachesAll) return true;
    }
  }
  if (owner != nullptr && !TakeOwnerPower(*this, *owner, *attacker, record)) return false;

  if (striker && attacker->m_iMoveState == kMovesAsBeam) {
    if (!IsAnimationAttack() && !IsAnimationHit() && m_bFieldHit == 0) return true;
    record.m_fAP = 0;
    return false;
  }
  if (striker && IsRepeatedBlow(*this, *attacker, record)) return false;
  if (shot != nullptr && IsRepeatedShot(*this, *shot, record)) return false;
  if (m_iGroup == kGroupBox && IsSideBase(m_iType) && owner != nullptr)
    WearOut(*owner, record.m_fAP);
  return true;
}

bool CXPlayer::IsAttackInvincible() {
  if (!IsAnimationAttack() || m_pXState == nullptr) return false;
  const int kind =
      m_iAttackKind != 0 ? m_iAttackKind : m_pXState->GetAttack(GetAttackID(-1))->iInvincibleID;
  return kind == 1 || kind == 3 || kind == 5 || kind == 7;
}

bool CXPlayer::IsAttackPercentage() {
  if (!IsAnimationAttack() || m_pXState == nullptr) return false;
  const int kind =
      m_iAttackKind != 0 ? m_iAttackKind : m_pXState->GetAttack(GetAttackID(-1))->iInvincibleID;
  return kind == 6 || kind == 7;
}

float CXPlayer::GetAttackPercentage(CXPlayer* target) {
  if (target == nullptr || m_pXState == nullptr) return 0;
  return target->m_fFullHP * m_pXState->GetAttack(GetAttackID(-1))->fAP / 100;
}

bool CXPlayer::IsAttackEnableGroupUnit(CXPlayer* /*target*/) { return m_fAPRate >= 2; }

// A grab holds one object. True: it already holds another one.
bool CXPlayer::IsStateGrapMotion(CXObj* obj) {
  CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (attacker == nullptr || IsAttackInvincible() || IsAnimationDown() || m_bNoGrab != 0 ||
      IsAnimationObjects()) {
    return false;
  }
  const int motion = attacker->m_XRenderDESC.iCurMotion;
  const bool grabs = (motion >= 127 && motion <= 130) || (motion >= 473 && motion <= 478);
  if (!grabs && attacker->m_bGrabAttack == 0) return false;
  CXPlayer*& held = attacker->m_ppTarget[ID_TARGET_GRAP];
  if (held != nullptr && held != this) return true;
  const bool onlyInAir = motion == 477 && attacker->m_bGrabAttack == 0;
  if (!onlyInAir || m_vDelta.y != 0) held = this;
  return false;
}

// Sets the rate that the running boosts leave when this one ends. True: none is left, and the
// caller restores the unit's own rate.
bool CXPlayer::IsResetAPRate(int& word) {
  const struct {
    const int& iWord;
    float fRate;
  } boosts[] = {{m_iBusterTime, 10},
                {m_iSmallerState, GetShrunkAPRate()},
                {m_iSuitsInvincible, 2},
                {m_iAttackAPTick, 2},
                {m_iHulkState, 2}};
  bool alone = true;
  for (const auto& boost : boosts) {
    if (boost.iWord == 0 || &boost.iWord == &word) continue;
    m_fAPRate = boost.fRate;
    alone = false;
  }
  if (m_iBusterState == 3 && &m_iBusterState != &word) {
    m_fAPRate = m_fBusterAPRate;
    alone = false;
  }
  return alone;
}

// A state that raises the attack power has ended.
void CXPlayer::ResetAPRate(int& word) {
  if (IsResetAPRate(word)) m_fAPRate = m_fAPRateSaved;
}

float CXPlayer::GetShrunkAPRate() const {
  constexpr float kPower = 0.5f;  // of the unit's own
  return kPower * (1 + m_fAPRateSaved) - 1;
}
