// The road of a hit on a unit. The attacker only sends a message; the unit works out the damage
// from the attacker's state, loses its HP, shows it, and then reacts or dies.

#include <algorithm>
#include <utility>

#include "app/surface.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/protection.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "data/state_loader.h"
#include "data/totals.h"
#include "data/unit_families.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kLifted = 141;  // motion in which nothing happens to a unit
constexpr float kFarZone = 2800;

bool IsItemStrike(const CXPlayer& attacker) {
  return attacker.IsGroupShoot() && attacker.m_bHeavyShoot != 0;
}

void Reduce(float& damage, float share) { damage = std::max(damage - damage * share, 1.0f); }

// ---- Power-up items

// Units that are infected already take hardly anything from them.
float GetItemShare(int name) {
  switch (name) {
    case objectName("Shoot-ID_SPRITE_NUCLEARBOMB-Exp"): return 0.02f;
    case objectName("Shoot-ID_SPRITE_METEOR"):
    case objectName("Shoot-ID_SPRITE_METEOR-Exp"):
    case objectName("Shoot-ID_SPRITE_ZOMBIEBOMB"): return 0.001f;
    case objectName("Shoot-ID_SPRITE_METEOR-Fire"): return 0;
    default: return 1;
  }
}

void TakeItemStrike(CXPlayer& unit, const CXPlayer& item, float& damage) {
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  // The share applies only to marked enemies in the stage and colony modes; in other modes the
  // item strikes with its full damage.
  if (unit.m_iGroup == kGroupEnemy && (mode == MODE_STAGE || mode == MODE_COLONY) &&
      unit.m_bZombieMark != 0) {
    damage *= GetItemShare(item.GetNameID());
  }
  if (unit.IsGroupPlayer() && unit.m_iInvincible != 0 && unit.m_bCountIceHits != 0 &&
      item.GetNameID() == objectName("Suits19-Shoot-09")) {
    unit.m_iIceHits += 2;
  }
}

// ---- Where and when a unit can't be hurt

bool IsHurtMotion(int motion) {
  return motion == 5 || motion == 20 || motion == 38 || motion == 42 || motion == 51 ||
         (motion >= 99 && motion <= 103) || motion == 116;
}

// Enemies wait unhurt behind the front of their mode.
bool IsBehindFront(const CXPlayer& unit) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const float x = unit.m_vTransform.x;
  switch (params.m_iGameMode) {
    case MODE_STAGE:
    case MODE_COLONY: return params.m_iStageKind == MISSION_TIME && x > 2500;
    case MODE_WAVE: return x > 2500;
    case MODE_ZOMBIES: return x > 3300;
    default: return false;
  }
}

// For ordinary hits this overlaps IsBehindFront: between 2800 and 3300 an enemy loses HP but shows
// no reaction, while beyond 3300 its damage is already zero.
bool IsFarZone(const CXPlayer& unit) {
  return unit.m_iGroup == kGroupEnemy &&
         CXGameUIParams::GetInstPtr()->m_iGameMode == MODE_ZOMBIES &&
         unit.m_vTransform.x > kFarZone;
}

bool IsHeroSafe(const CXPlayer& unit) {
  const CXGameUIStage* stage = GetGameUIStage();
  return unit.m_bControlHero != 0 && stage != nullptr &&
         (stage->m_iStageClearTick != 0 || stage->m_bResultShown != 0 ||
          stage->m_bGameOverDone != 0);
}

void TakeByGroup(CXPlayer& unit, float& damage) {
  if (unit.m_iGroup == kGroupEnemy && IsBehindFront(unit)) damage = 0;
  if (unit.m_iGroup == kGroupPlayer) {
    if (IsHeroSafe(unit)) damage = 0;
    constexpr size_t kDamageTaken = 9;
    if (const XAbility* ability = unit.GetAbility(kDamageTaken); ability && damage != 0) {
      // A negative ability value lowers the damage, a positive one raises it: 50 with -0.5 becomes
      // 25. The zero check keeps the floor of 1 from reviving a hit that was cancelled above.
      damage = std::max(damage + damage * ability->fValue, 1.0f);
    }
  }
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (IsSideBase(unit.m_iType) && motion >= 6 && motion <= 11) damage = 0;
}

bool IsProductionStopped(const CXPlayer& unit) {
  const XBattleState* scene = GetBattleState();
  // The clamp keeps an index outside the known sides from reading past the array; such a unit is
  // judged by the nearest side.
  const int side = std::clamp(unit.m_iSideIndex, 0, kBattleSides - 1);
  return scene != nullptr && scene->m_XBattleGAS[side].iProduceStopTick != 0;
}

void TakeInvincible(CXPlayer& unit, CXPlayer& attacker, float& damage) {
  if (unit.m_iInvincible == 0) return;
  // The opponent's guard against shields: the first hit gets through and breaks the shield.
  if (unit.m_bCountIceHits != 0 && unit.m_iIceHits == 0) unit.m_iIceHits = 1;
  unit.SetDamagedShoot(&attacker);
  if (IsProductionStopped(unit)) {  // it loses its protection, and its strength too
    if (unit.m_iBusterTime != 0) unit.ResetAPRate(unit.m_iBusterTime);
  } else if (unit.m_iIceHits == 0 && attacker.m_iIcedHit == 0 && attacker.m_iBusterTime == 0) {
    damage = 0;
  }
  if (unit.m_iIceHits != 0) ++unit.m_iIceHits;
}

// Everything that lowers an ordinary hit before the unit's own defence; `saved` is what a suit's
// shield takes in its place.
void TakeStrike(CXPlayer& unit, CXPlayer& attacker, XAttackDamage& record, float& saved) {
  // A reference into the record, so each step below sees what the earlier ones left, and the
  // record ends up with the final value.
  float& damage = record.m_fAP;
  if (IsHurtMotion(unit.m_XRenderDESC.iCurMotion) && unit.m_fSavedAP == 0 &&
      record.m_bDownHit == 0) {
    damage = 0;
  }
  TakeByGroup(unit, damage);
  const CXGameUIScript* script = GetGameUIScript();
  if ((script != nullptr && script->m_bShow != 0) || unit.IsAnimationAttackSpecial()) damage = 0;
  TakeInvincible(unit, attacker, damage);
  if (unit.m_iHitSkipTick != 0) damage = 0;

  if (unit.GetSuitsShield() != nullptr) {
    // Saved only after the cancelling steps above, so a hit they brought to zero saves zero as
    // well. The suit calls that follow are given the emptied damage.
    saved = damage;
    damage = 0;
  }
  unit.SetInvincibleSuitsEnable(&attacker, damage);
  unit.SetBusterSuitsEnable(&attacker, damage);
  unit.SetMechanicModeEnable(&attacker, damage);
  unit.SetAttackMotionEnable(&attacker, damage);
}

// ---- Guard

int RollGuardChance(const CXPlayer& unit) {
  // The state is read without a check; TakeGuard tests it for null earlier in the same condition.
  // With a guard of 10, level 20 and an agility of 5, the chance is 10 + 40 + 5 plus 0 to 19, so
  // 55 to 74.
  float chance = unit.m_pXState->fGuard;
  if (chance == 0) return 0;
  chance += 2 * unit.m_fLV + unit.m_fAG + static_cast<float>(RandomBelow(20));
  if (unit.m_iZombieGrade == 0) return static_cast<int>(std::min(chance, 90.0f));
  // Graded units may pass 90: a chance of 95 stays 95, while anything above 99 is drawn anew from
  // 90 to 99.
  return chance > 99 ? 90 + RandomBelow(10) : static_cast<int>(chance);
}

bool MayGuard(CXPlayer& unit, CXPlayer& attacker, float& damage) {
  if (unit.m_iGuardBreakTick != 0 || unit.m_iIcedState != 0) return false;
  // This test has a side effect: the one-time reduction is used up by any hit that gets this far,
  // from a battleship or not. Ask it just once per hit.
  const float once = std::exchange(unit.m_fShipDamageReduceOnce, 0.0f);
  const CXBox* box = attacker.AsBox();
  if (box != nullptr && box->m_iBoxType == ID_TYPE_BOX_BATTLESHIP) {
    // The one-time share replaces the lasting one instead of adding to it. The false result then
    // keeps a battleship's hit from being guarded on top.
    const float share = once != 0 ? once : unit.m_fShipDamageReduce;
    if (damage != 0 && share != 0) Reduce(damage, share);
    return false;
  }
  return !unit.IsAnimationHit() && !unit.IsAnimationDown() && !unit.IsJumping() &&
         !IsBattleEnding();
}

void TakeGuard(CXPlayer& unit, CXPlayer& attacker, float& damage) {
  constexpr int kBreakTicks = 200, kGuardQuest = 6;
  const XStatePlayer* state = unit.m_pXState;
  if (MayGuard(unit, attacker, damage) && state != nullptr && unit.m_fGuardHP != 0 &&
      attacker.m_bAttackMark != 0 && unit.m_fLV >= static_cast<float>(state->iLV - 1) &&
      CXSurface::IsRandom(100, static_cast<float>(RollGuardChance(unit)))) {
    // The guard pays the full damage before it is halved below. With 80 guard HP, a hit of 50
    // leaves 30 and costs 25 HP; with only 30, the guard breaks, the state returns to 0 and all 50
    // go to HP.
    unit.m_fGuardHP -= damage;
    unit.m_bIced = unit.m_iIcedState = 1;
    if (unit.m_iGroup == kGroupPlayer)
      AddTo(GetSave<CXFileIOGame>()->m_XQuest[kGuardQuest].iCounter, 1);
    if (unit.m_fGuardHP <= 0) {
      unit.m_fGuardHP = 0;
      unit.m_bIced = unit.m_iIcedState = 0;
      unit.m_iGuardBreakTick = kBreakTicks;
    }
  }
  // Also covers a guard raised by an earlier hit. MayGuard refuses then, so such hits are halved
  // without a new roll and without cost to the guard HP.
  if (unit.m_iIcedState == 1 && damage != 0) Reduce(damage, 0.5f);
}

// ---- After the loss

bool SurvivesByMotion(CXPlayer& unit, float before) {
  if (!unit.IsAnimationInvincible()) return false;
  // HP can't drop below a thousandth of what it was: from 500 it stops at 0.5. The fixed 0.001
  // keeps the result above zero when the HP was tiny already.
  const float least = std::max(before * 0.001f, 0.001f);
  if (before != 0 && unit.m_fHP < before * 0.001f) unit.m_fHP = least;
  return true;
}

void LoseStates(CXPlayer& unit) {
  if (unit.m_iTargetAnimation != 0) unit.m_fHP = 0.1f;  // who is held dies by the next blow
  unit.m_fGuardHP = 0;
  unit.m_bIced = unit.m_iIcedState = 0;
  unit.m_iInvincible = unit.m_iInvincibleTick = unit.m_iInvincibleTime = 0;
}

void ShowHit(CXPlayer& unit, CXPlayer& attacker, XAttackDamage& record, bool farZone) {
  if (unit.m_iIcedState == 1 && unit.m_bMechanicMode == 0) unit.OnCreateID(kChildGuard, &record);
  // The guard effect above appears even for a hit without damage; numbers, burst and parts need a
  // real loss.
  if (record.m_fAP == 0) return;
  const CXBox* box = attacker.AsBox();
  const bool silent =
      record.m_iMessage == kMessageField || (box != nullptr && box->m_bNoHitNumber != 0);
  if (unit.m_iGroup == kGroupEnemy && !silent) {
    unit.OnCreateID(record.m_iCritical != 0 ? kChildStrongNumber : kChildNumber, &record);
  }
  if (farZone) unit.OnCreateID(kChildBurst, &record);
  if (unit.m_fHP > 0) unit.SetXParts();
}

// ---- Ultra power

// The last HP are kept once by an invincible moment, paid by the guard.
bool RaiseShield(CXPlayer& unit, float damage, int ticks) {
  // The guard pays even when the moment can't start because one is already running. Clearing
  // m_fFullSP makes HasShield fail from then on, which is what limits the rescue to once.
  unit.m_fGuardHP = std::max(unit.m_fGuardHP - damage, 0.0f);
  if (unit.m_iInvincibleTick != 0) return false;
  unit.m_iInvincibleTick = 1;
  unit.m_iInvincibleTime = ticks;
  unit.m_fFullSP = 0;
  return true;
}

bool HasShield(const CXPlayer& unit) { return unit.m_fGuardHP != 0 && unit.m_fFullSP != 0; }

// The enemy base strikes hard enough to kill at once: ultra power saves from that, too.
bool SurvivesBase(CXPlayer& unit, float before, float damage) {
  const float least = unit.m_fFullHP * 0.01f;
  if (unit.m_iInvincible != 0) {
    if (unit.m_fHP <= 0) unit.m_fHP = least;
    return true;
  }
  // With a full HP of 2000, the unit needs at least 200 before the hit and is left with at least
  // 20. If RaiseShield then refuses, the HP stays restored but the hit runs on as usual.
  if (!HasShield(unit) || before < unit.m_fFullHP * 0.1f || !unit.IsActivatedUltraPower()) {
    return false;
  }
  unit.m_fHP = std::max(unit.m_fHP, least);
  return RaiseShield(unit, damage, 180);
}

void Rebirth(CXPlayer& unit, const CXObj* attacker) {
  // Leaving state 5, the one GetEquipmentHP asks for, keeps the next deadly hit from starting
  // another rebirth.
  unit.m_iRebirthState = 6;
  unit.m_fHP = unit.m_fFullHP;
  Protect(unit, 150);
  unit.m_bTurnLock = 1;
  XMotionDamage& reaction = unit.m_XMotionDamage;
  reaction.vDelta = {unit.GetRotateY() * 20, 0, 0};
  reaction.vLimit = {0, 0, 1};
  reaction.iTick = 1;
  reaction.iTickMax = 60;
  reaction.iMotion = 16;
  reaction.pDamageMotionObj = attacker;
  unit.m_fJumpUp = 1;
  unit.m_fJumpDown = 0;
  unit.m_vJumpStep.y = unit.GetWeightJump(25);
  unit.m_vSpeed.y = unit.GetWeight(10);
}

}  // namespace

void CXPlayer::OnSendMessage(int message, CXObj* sender) {
  // Inactive units ignore messages altogether. Active ones answer the three kinds named here and
  // drop the rest; only a release is also passed on to the base class.
  if (IsDeactive()) return;
  if (message == kMessageHit || message == kMessageField) {
    OnGetMsgHit(message, sender);
  } else if (message == kMessageRelease) {
    Release();
    CXObj::OnSendMessage(message, sender);
  }
}

// The order is fixed: damage is worked out and lowered, HP is taken, rescues get their chance, and
// only then is the hit shown and the unit sent to its reaction or its death.
void CXPlayer::OnGetMsgHit(int message, CXObj* obj) {
  CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (attacker == nullptr || m_bDamageEnable == 0) return;
  const bool item = IsItemStrike(*attacker);
  if (!item && m_bAppear != 0) return;
  if (item && m_bMechanicMode != 0) return;  // the armour around him takes it

  XAttackDamage record;
  record.m_iMessage = message;
  record.m_pAttacker = attacker;
  const float before = m_fHP;
  if (!IsDamaged(attacker, record)) {
    if (record.m_bMiss != 0) OnCreateID(kChildMissLabel);
    return;
  }
  // The damage is the record's own field, so the reductions below also reach the numbers in
  // ShowHit and the reaction in OnMotionHit.
  float& damage = record.m_fAP;
  SetShadowSuitsEnable(attacker, damage);
  float saved = 0;
  if (item) {
    TakeItemStrike(*this, *attacker, damage);
  } else {
    if (m_XRenderDESC.iCurMotion == kLifted) return;
    TakeStrike(*this, *attacker, record, saved);
  }
  // Zero damage doesn't end the hit: the unit skips the flash but may still react further down.
  if (damage != 0) {
    if (m_iHitFlash == 0) m_iHitFlash = 1;
    if (m_iHitRecent == 0) m_iHitRecent = 1;
    if (m_fDefenceRate != 0) Reduce(damage, m_fDefenceRate);
  }
  TakeGuard(*this, *attacker, damage);

  m_fHP -= damage;
  if (!item) {
    OnObjectItemHit(attacker);
    // Both run after the HP has been taken, since they judge or repair the result. True ends the
    // hit here, without numbers, reaction, charge or combo.
    if (GetEquipmentHP(attacker, before, damage) || SurvivesByMotion(*this, before)) return;
  }
  if (m_fHP <= 0) LoseStates(*this);
  const bool farZone = !item && IsFarZone(*this);
  ShowHit(*this, *attacker, record, farZone);
  // Asked again because LoseStates may just have lifted a held unit to 0.1 HP; it then reacts
  // instead of dying.
  if (m_fHP > 0) {
    if (farZone) return;
    // Put back only now that the HP loss is over, so the reaction sees the strength of a blow that
    // the suit's shield absorbed.
    if (saved != 0) damage = saved;
    OnMotionHit(attacker, record, 0);
  } else {
    OnMotionDead(attacker, record.m_iMessage);
  }
  SetAttackCoolingTime(attacker);
  SetAttackComboUI(attacker);
}

// A shot that can't get through loses its strength.
void CXPlayer::SetDamagedShoot(CXObj* attacker) {
  CXShoot* shot = attacker != nullptr ? attacker->AsShoot() : nullptr;
  if (shot == nullptr) return;
  if (shot->m_iHitMode == kShootHitHP) shot->m_fHP = m_fFullHP;
  // The shot is struck in return, with this unit as the sender, through the same message that a
  // unit gets.
  shot->OnSendMessage(kMessageHit, this);
}

// True: ultra power or a rebirth has dealt with the hit.
bool CXPlayer::GetEquipmentHP(CXObj* attacker, float before, float damage) {
  const XBattleState* scene = GetBattleState();
  const bool stageMode = CXGameUIParams::GetInstPtr()->m_iGameMode == MODE_STAGE;
  const bool byBase = stageMode && scene != nullptr && m_iGroup == kGroupPlayer &&
                      attacker != nullptr && attacker == scene->m_pXBase[1];
  if (byBase) {
    if (SurvivesBase(*this, before, damage)) return true;
  } else if (IsGroupPlayer() && (!stageMode || m_iGroup == kGroupPlayer) && HasShield(*this) &&
             m_fHP > 0 && IsActivatedUltraPower()) {
    // The result is ignored on purpose of the flow: this rescue protects against the hits that
    // follow, for 90 ticks, while the present one continues. It needs HP left, because it restores
    // none.
    RaiseShield(*this, damage, 90);
  }
  if (m_iRebirthState != 5 || m_fHP > 0) return false;
  Rebirth(*this, attacker);
  return true;
}

// Hits on enemies cool the player's special attack down.
void CXPlayer::SetAttackCoolingTime(CXObj* obj) {
  XBattleState* scene = GetBattleState();
  CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (scene == nullptr || attacker == nullptr || m_iGroup != kGroupEnemy) return;
  if (attacker->m_iGroup == kGroupPlayer && attacker->IsAnimationAttackSpecial()) return;
  const bool died = m_fHP == 0;
  if (died && IsStageBoss()) return;

  const float base = static_cast<float>(scene->m_XChargeGauge.iLimit);
  // A hit gives a thousandth of the limit and a kill a hundredth, kept within 1 and 50. With a
  // limit of 500 a hit would round down to 0 and gives 1; with 10000 a kill gives 50.
  int points = std::clamp(static_cast<int>(base * (died ? 0.01f : 0.001f)), 1, 50);
  constexpr size_t kMorePoints = 4, kHealByKill = 7;
  if (const XAbility* ability = attacker->GetAbility(kMorePoints)) {
    // Applied after the clamp, so the ability can go beyond the cap: 50 points with a value of 0.5
    // become 75.
    points = static_cast<int>(static_cast<float>(points) * (1 + ability->fValue));
  }
  if (const XAbility* ability = attacker->GetAbility(kHealByKill); ability && died) {
    // The healing is a share of the victim's full HP, not the attacker's, and stops at the
    // attacker's own maximum.
    attacker->m_fHP = std::min(attacker->m_fHP + m_fFullHP * ability->fValue, attacker->m_fFullHP);
  }
  scene->m_XChargeGauge.iValue += points;
}

void CXPlayer::SetAttackComboUI(CXObj* attacker) {
  CXGameUI* ui = GetGameUI();
  const int motion = m_XRenderDESC.iCurMotion;
  if (ui == nullptr || attacker == nullptr || m_iGroup != kGroupEnemy || m_bNoCombo != 0 ||
      motion == 131 || motion == 132) {
    return;
  }
  // Attackers in the player's group count only if they are the controlled hero; those of other
  // groups pass. AsPlayer is used unchecked, so a group member here must be a player object.
  if (attacker->m_iGroup == kGroupPlayer && attacker->AsPlayer()->m_bControlHero == 0) return;
  ui->SetAttackCombo();
}

// Keeps what the player's own hero has learned in the battle.
void CXPlayer::SetSaveLevel() {
  // The type doubles as an index: types start at 1 and the save array at 0, so the range test must
  // come before the access below.
  if (m_bControlHero == 0 || m_iType < 1 || m_iType > kUnitFamilies[kHeroes].iCount ||
      m_iSideIndex != 0 || m_iPilotMainBodyID != 0 || GetFileIO() == nullptr) {
    return;
  }
  XPlayerLevelIO& hero = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][m_iType - 1];
  // Only a higher stored level wins. At equal levels the save is overwritten, which is how
  // experience gained within one level is kept.
  if (hero.fLV > m_fLV) return;  // bought while this one lay on the field
  hero.fLV = m_fLV;
  hero.fExp = m_fExp;
  StoreSave<CXFileIOGameExt>();
}
