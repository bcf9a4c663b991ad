// What a unit that has lost HP and still lives makes of the hit: whether it reacts at all, which
// kind of blow it feels, and which way it is thrown.

#include <algorithm>

#include "app/surface.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/default_reactions.h"
#include "battle/units/hits/infection.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/mission_targets.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

// Takes one hit from first contact to the motion that the unit is put into. OnMotionHit builds a
// HitStep and calls Run, which passes through checks that can each end the hit, then picks the
// kind of blow, then turns it into a throw. The steps hand results on through members, mainly
// m_iState for the blow, m_fDirection for its way and m_iMotion for the resulting motion, so their
// order in Run matters. Several checks change the unit before they refuse, so a hit without a
// reaction can still leave counters, locks or effects behind.
bool IsIn(int value, int first, int last) { return value >= first && value <= last; }

// RandomBelow(3) adds 0, 1 or 2, so the two ids after kChildHitMark must be hit marks too.
void ShowSpark(CXPlayer& unit, XAttackDamage* record) {
  unit.OnCreateID(kChildHitMark + RandomBelow(3), record);
}

void ShowSparks(CXPlayer& unit, XAttackDamage* record) {
  for (int pass = 0; pass < 2; ++pass) {
    unit.OnCreateID(kChildSpray + RandomBelow(3), record);
    ShowSpark(unit, record);
  }
}

// ---- What shots do, by name

enum ShotMark { kNoMark, kSmallMark, kLargeMark };

struct XShotHit {
  int iName;
  int iState;
  // Read only when iChance isn't 0.
  int iRareState = 0;  // instead, by this chance
  int iChance = 0;
  // Shown as given with iState, but as the large mark with iRareState: Base02-Shoot-Beam gives
  // kHitTouched with a small mark or, by its chance of 30, kHitDown with a large one.
  ShotMark iMark = kNoMark;
};

// Gives the first answer only: FindSpecialShotState, AdjustShotState and the attack effect in Run
// can still replace the state found here.
constexpr XShotHit kShotHits[] = {
    {objectName("Shoot-Object-Down"), kHitDown},
    {objectName("Shoot-Normal-Down"), kHitDown},
    {objectName("Shoot-Normal-Down-Ninja"), kHitDown},
    {objectName("Shoot-Normal-Punch"), kHitRise},
    {objectName("Shoot-Down-Punch"), kHitDrop},
    {objectName("Shoot-IceRock-Down"), kHitDown},
    {objectName("Shoot-Icicle-Down"), kHitDown},
    {objectName("Shoot-Object-Gun"), kHitDown},
    {objectName("Shoot-Object-Gun-Sniper"), kHitDown},
    {objectName("Shoot-Special-Bat"), kHitDown},
    {objectName("Shoot-Bazooka"), kHitDown},
    {objectName("Shoot-Bazooka-Explosion"), kHitDown},
    {objectName("Shoot-Grenade"), kHitDown},
    {objectName("Shoot-Iced-Gun"), kHitDown},
    {objectName("SHOOT-SPHINX-LASER"), kHitDown},
    {objectName("Shoot-Enemy08"), kHitHeavy},
    {objectName("Shoot-Skill-Gun"), kHitDown},
    {objectName("Shoot-Ranger-Gun"), kHitLong},
    {objectName("Shoot-Ninja-AC"), kHitHooked},
    {objectName("Shoot-Ninja-AC02"), kHitHooked},
    {objectName("Shoot-Small-Hit"), kHitTapped},
    {objectName("Shoot-Small-Stun"), kHitLong},
    {objectName("Shoot-Ninja-Stun"), kHitLong},
    {objectName("Shoot-Ranger-Pink-AB"), kHitStunned},
    {objectName("Shoot-Ranger-Pink"), kHitDown},
    {objectName("Shoot-Ranger-Yellow"), kHitDown},
    {objectName("Shoot-Ranger-Blue"), kHitDown},
    {objectName("Shoot-Ranger-Black"), kHitDown},
    {objectName("Shoot-Special-Player02"), kHitDown},
    {objectName("Shoot-Special-Player07"), kHitDown},
    {objectName("Shoot-Special-Player08"), kHitDown},
    {objectName("Shoot-Special-Player04"), kHitBlast},
    {objectName("Shoot-AttackJump01"), kHitTouched},
    {objectName("Shoot-AttackJump02"), kHitDown},
    {objectName("Shoot-AttackEnemy-Fire"), kHitBurnt},
    {objectName("Hero02-Shoot"), kHitDown},
    {objectName("Hero03-Shoot-Missile"), kHitTouched},
    {objectName("Hero03-Shoot-02"), kHitDown},
    {objectName("Hero05-Shoot"), kHitIced},
    {objectName("Hero06-Shoot"), kHitTouched},
    {objectName("Hero07-Shoot"), kHitShocked},
    {objectName("Hero08-Shoot"), kHitTouched},
    {objectName("Hero08-Shoot-03"), kHitDown},
    {objectName("Hero43-Shoot-02"), kHitDown},
    {objectName("Hero45-Shoot-03"), kHitDown},
    {objectName("Hero46-Shoot-03"), kHitDown},
    {objectName("Hero48-Shoot-02"), kHitDown},
    {objectName("Hero50-Shoot01"), kHitLong, kHitStunned, 30},
    {objectName("Hero50-Shoot02"), kHitBlast},
    {objectName("Hero53-Shoot03"), kHitBlast},
    {objectName("Shoot-ID_SPRITE_NUCLEARBOMB-Exp"), kHitDown},
    {objectName("eShoot-ID_SPRITE_NUCLEARBOMB-Exp"), kHitDown},
    {objectName("Shoot-ID_SPRITE_METEOR"), kHitDown},
    {objectName("eShoot-ID_SPRITE_METEOR"), kHitDown},
    {objectName("Shoot-ID_SPRITE_METEOR-Exp"), kHitDown},
    {objectName("eShoot-ID_SPRITE_METEOR-Exp"), kHitDown},
    {objectName("Shoot-ID_SPRITE_ZOMBIEBOMB"), kHitAway, kHitStunned, 30},
    {objectName("eShoot-ID_SPRITE_ZOMBIEBOMB"), kHitAway, kHitStunned, 30},
    {objectName("Hero09-Shoot"), kHitBlast},
    {objectName("Hero11-Shoot-02"), kHitBurnt},
    {objectName("Hero11-Shoot-03"), kHitBurnt},
    {objectName("Hero11-Shoot-04"), kHitBurnt},
    {objectName("Hero29-Shoot02"), kHitRoll},
    {objectName("Hero30-Shoot02"), kHitBlast},
    {objectName("Hero40-Shoot02"), kHitDown},
    {objectName("Hero46-Shoot03"), kHitDown},
    {objectName("Hero49-Shoot-03"), kHitLight, kHitStunned, 10},
    {objectName("Base02-Shoot-Beam"), kHitTouched, kHitDown, 30, kSmallMark},
    {objectName("Base02-Shoot-Straight"), kHitTouched, kHitDown, 30, kSmallMark},
    {objectName("Base02-Shoot-Missile"), kHitTouched, 0, 0, kSmallMark},
    {objectName("Mechanic01-Shoot-Missile"), kHitTouched},
    {objectName("Base106-Shoot"), kHitFarAway},
    {objectName("Droids09-Shoot01"), kHitStunned},
    {objectName("Droids09-Explosion"), kHitStunned},
};

// Null for a name that isn't listed; the shot then keeps the kHitLight that FindShotState sets
// beforehand.
const XShotHit* FindShotHit(int name) {
  const auto found = std::find_if(std::begin(kShotHits), std::end(kShotHits),
                                  [name](const XShotHit& row) { return row.iName == name; });
  return found != std::end(kShotHits) ? found : nullptr;
}

// ---- One hit

class HitStep {
 public:
  // Members are initialised in the order of their declaration, and m_owner reads m_shot while
  // m_iAttackerID and m_iState read m_owner. Those declarations must keep their order. For a shot
  // with a known shooter, type and motion are taken from the shooter's side, not from the shot.
  HitStep(CXPlayer& unit, CXPlayer& attacker, XAttackDamage& record)
      : m_unit(unit),
        m_attacker(attacker),
        m_record(record),
        m_shot(attacker.IsGroupShoot() ? attacker.AsShoot() : nullptr),
        m_box(attacker.m_iGroup == kGroupBox ? attacker.AsBox() : nullptr),
        m_owner(m_shot != nullptr ? m_shot->m_ppTarget[ID_TARGET_SHOOTER] : nullptr),
        m_iMotion(unit.m_XRenderDESC.iCurMotion),
        m_iAttackerID(m_owner != nullptr ? m_owner->m_iType : attacker.m_iType),
        m_iState(m_owner != nullptr ? m_shot->m_iOwnerMotion : attacker.m_XRenderDESC.iCurMotion),
        m_bLyingDown(unit.IsAnimationDown() && record.m_bDownHit == 0),
        m_bBodyHit(attacker.m_bAttackCollideBody == 1 || attacker.m_bAttackCollideBody == 2) {}

  void Run(int guardCrush) {
    // This and the score come before the checks, so they take effect even when the unit then
    // ignores the hit.
    LetGo();
    CountScore();
    if (!CheckOwnMotion()) return;
    // Placed before IsProof, so the splash can also appear on a unit that doesn't react.
    m_unit.SetTargetAttackFx(&m_attacker);
    if (IsProof() || !CheckRide() || IsReacting() || !CheckState()) return;
    if (!SetDirection()) return;
    Refresh();
    if (!FindState()) return;
    BreakInvincibility();
    if (m_iMark != kNoMark) ShowMark(m_iMark == kSmallMark ? 0.5f : 1.0f);
    // An attack effect of 0, 1 or 2 overrules the state found so far and gives 22, 25 or 28.
    if (IsIn(m_attacker.m_iAttackEffect, 0, 2)) m_iState = 22 + 3 * m_attacker.m_iAttackEffect;
    // Only a unit that is neither airborne nor lying down goes through React. A false from it ends
    // the hit, guard crush included.
    if (!m_bAirborne && !m_bLyingDown && !React()) return;
    // Juggle itself sets motion 15, so a unit still in it is not lifted again.
    if (m_bAirborne && m_unit.m_XRenderDESC.iCurMotion != 15) Juggle();
    if (m_iMotion != 0) Finish();
    if (guardCrush != 0) m_unit.OnMotionGuardCrush(&m_attacker, m_fDirection);
  }

 private:
  // m_iMotion goes in by reference: a throw that writes blow.iMotion changes the member that
  // Finish reads.
  XBlow GetBlow() { return {m_unit, m_attacker, m_fDirection, m_iMotion}; }

  int GetMotion() const { return m_unit.m_XRenderDESC.iCurMotion; }

  // Who is hit drops what it holds.
  void LetGo() {
    // A reference to the unit's own pointer, so that setting it to null below really clears the
    // link.
    CXPlayer*& held = m_unit.m_ppTarget[ID_TARGET_GRAP];
    if (held == nullptr || !m_unit.IsAnimationDamage()) return;
    held->ComeFree();
    held = nullptr;
    m_unit.SetMotion(1);
  }

  void CountScore() {
    if (m_attacker.IsGroupPlayer()) {
      // A quarter of full HP, whatever the damage was: a unit with 200 brings 50.
      m_attacker.m_fHitScore += 0.25f * m_unit.m_fFullHP;
      if (m_attacker.m_iAttackAPTick != 0) m_attacker.m_bAttackChance = 1;
    }
    if (m_shot == nullptr) return;
    SkipShots();
    if (m_owner == nullptr) return;
    m_owner->m_fHitScore += 0.25f * m_owner->m_fFullHP;
    if (m_owner->m_iAttackAPTick != 0) m_shot->m_bAttackChance = 1;
  }

  // A shot keeps the next ones off for a moment. Under fire without a pause that would go on for
  // ever: after a while such a moment runs out before the next one begins.
  void SkipShots() {
    // Hits at most 5 ticks apart belong to one burst. If a burst begins at tick 10, each hit up to
    // tick 159 restarts the pause at 1; from tick 160 on a hit does so only when the pause is back
    // at 0.
    constexpr int kPause = 5, kLongFire = 150;
    const int now = m_unit.m_iCurTick;
    if (now - m_unit.m_iFireLast > kPause) m_unit.m_iFireFirst = now;
    m_unit.m_iFireLast = now;
    if (m_unit.m_iHitSkipTick == 0 || now - m_unit.m_iFireFirst < kLongFire) {
      m_unit.m_iHitSkipTick = 1;
    }
  }

  // A counter of 0 means that nothing is running, and it stays 0. A running one jumps to its full
  // time instead of being cleared.
  void EndInvincible() {
    if (m_unit.m_iInvincibleTick != 0) m_unit.m_iInvincibleTick = m_unit.m_iInvincibleTime;
  }

  bool CheckOwnMotion() {
    if (m_iAttackerID == 47 && m_iState == 7 && m_unit.m_iInvincibleTick != 0 &&
        m_unit.m_iIceHits == 0) {
      m_unit.m_iIceHits = 1;
    }
    const int motion = GetMotion();
    // Motions 28 to 30 end the hit here in any case; the exception for types 47 and 747 only adds
    // damage.
    if (IsIn(motion, 28, 30)) {
      m_unit.m_XMotionDamage = {};
      EndInvincible();
      if ((m_iAttackerID == 47 || m_iAttackerID == 747) && m_iState == 6) ShatterFrozen();
      return false;
    }
    if (motion == 1 || motion == 2) return true;
    // A smaller y is higher up: with a floor line of 600 and an m_fFlyHeight of 50, y 540 is high
    // and 560 is not.
    const bool high = m_unit.m_vTransform.y < kFloorLine - m_unit.m_fFlyHeight;
    m_bAirborne = m_unit.IsAnimationHit() && (m_unit.IsJumping() || high);
    return true;
  }

  // Some hurt a frozen unit three times as much.
  void ShatterFrozen() {
    // The normal damage has been taken already, so twice m_fAP is added: 30 AP cost another 60.
    // The clamp matters because the death test below looks for exactly 0.
    m_unit.m_fHP = std::max(m_unit.m_fHP - 2 * m_record.m_fAP, 0.0f);
    m_record.m_iCritical = 1;
    m_unit.OnCreateID(kChildStrongNumber, &m_record);
    if (m_unit.m_fHP == 0) m_unit.OnMotionDead(&m_attacker, m_record.m_iMessage);
  }

  // ---- Does it react?

  bool IsBaseMotion(int first, int last) const {
    // False for an attacker that isn't a base, so callers needn't test m_box first.
    return m_box != nullptr && IsSideBase(m_attacker.m_iType) &&
           IsIn(m_attacker.m_XRenderDESC.iCurMotion, first, last);
  }

  bool IsShipShot() const {
    const CXBox* ship = m_owner != nullptr ? m_owner->AsBox() : nullptr;
    return ship != nullptr && ship->m_iBoxType == ID_TYPE_BOX_BATTLESHIP;
  }

  bool IsProof() {
    // A body that is flying about ignores blows from its own group.
    if (m_unit.m_bAttackCollideBody != 0 && m_attacker.m_iGroup == m_unit.m_iGroup) return true;
    if (m_unit.IsAttackInvincible() && m_attacker.m_iIcedHit == 0) {
      ShowSpark(m_unit, nullptr);
      return true;
    }
    // An enemy mission target always gets past this test against base motions 6 to 11. Otherwise
    // one of three things is enough to ignore the hit: base motions 16 to 19, the target's own
    // motion 6 to 8, or an attack effect of 0.
    if (m_unit.m_iGroup == kGroupEnemy && IsMissionTarget(m_unit) && !IsBaseMotion(6, 11) &&
        (IsBaseMotion(16, 19) || IsIn(GetMotion(), 6, 8) || m_attacker.m_iAttackEffect == 0)) {
      return true;
    }
    const CXGameUIStage* stage = GetGameUIStage();
    return m_unit.m_iGroup == kGroupPlayer && stage != nullptr && stage->m_iGameOverTick != 0;
  }

  bool CheckRide() {
    if (CXPlayer* shield = m_unit.GetSuitsShield()) {
      // The shield loses the damage, but the hit isn't over: the checks below still decide about
      // the unit.
      shield->m_fHP = std::max(shield->m_fHP - m_record.m_fAP, 0.0f);
    }
    constexpr int kRidden = 6;
    // Vehicle kind 6 keeps its rider from reacting to anyone but a stage boss. Shots, beams and
    // shooting attacks still leave m_bFieldHit set.
    if (m_unit.m_iVehicleKind != kRidden || m_attacker.IsStageBoss()) return true;
    if (m_shot != nullptr || m_attacker.m_iMoveState == kMovesAsBeam ||
        m_attacker.IsAnimationAttackShoot()) {
      m_unit.m_bFieldHit = 1;
    }
    return false;
  }

  // Whoever goes on striking keeps the unit locked.
  bool IsReacting() {
    // The lock is begun by TouchLock or by certain shots. Each further hit puts the tick back to 1
    // and goes no further.
    if (m_unit.m_iHitMotionTick == 0) return false;
    m_unit.m_bFieldHit = m_unit.m_iHitMotionTick = 1;
    return true;
  }

  bool CheckState() {
    // The way the unit moves is asked before its motion. Some ways refuse outright, some react in
    // a small way of their own and then refuse, and the rest lead to CheckReaction.
    switch (m_unit.m_iMoveState) {
      case kMovesAsShot: return CheckReaction();
      case kMovesAsBeam:
      case kMovesLaunched: return false;
      case kMovesInRow:
        if (GetMotion() == 1 && m_unit.m_bChangeState == 0) {
          m_unit.SetMotion(141);
          // Keeps later hits from starting motion 141 again.
          m_unit.m_bChangeState = 1;
        }
        return false;
      case kMovesHeld:
      case kMovesToGround:
      case 10:
      case kMovesAsBoss: StopBySpecial(); return false;
      case kMovesCarried: FallOffCarrier(); return CheckReaction();
      default: {
        const int motion = GetMotion();
        if (m_unit.IsAnimationInvincible() || m_unit.IsAnimationAttackSpecial() ||
            m_unit.IsAnimationObjects() || motion == 138 || motion == 184) {
          return false;
        }
        return CheckReaction();
      }
    }
  }

  void StopBySpecial() {
    // The skip tick set below limits this to one stop until the tick is back at 0.
    if (!m_attacker.IsAnimationAttackSpecial() || m_unit.m_iHitSkipTick != 0) return;
    m_unit.m_iHitSkipTick = 1;
    m_unit.m_bHold = 1;
    if (m_unit.m_iMoveState == kMovesHeld || m_unit.m_iMoveState == 10) ShowSparks(m_unit, nullptr);
  }

  void FallOffCarrier() {
    CXPlayer*& carrier = m_unit.m_ppTarget[ID_TARGET_OWNER];
    // The first hit on a carried unit is only counted, the second frees it. Without a carrier the
    // || stops early and the count isn't raised.
    if (carrier == nullptr || ++m_unit.m_iCarriedHits < 2) return;
    m_unit.SetMotion(1);
    m_unit.m_iComboMotion = 0;
    m_unit.m_iCarriedHits = 0;
    carrier = nullptr;
  }

  bool CheckReaction() {
    if (m_unit.IsAnimationInvincible() || m_unit.m_iStunTick != 0) return false;
    if (m_unit.m_bIced != 0) {
      m_unit.m_XMotionDamage = {};
      return false;
    }
    // A running invincibility refuses the hit here only together with m_iDeathCount. WearsSuitDown
    // changes the suit's counters, and the || reaches it only if all the tests before it are
    // false, so its place in this chain matters.
    if ((m_unit.m_iInvincibleTick != 0 && m_unit.m_iDeathCount != 0) ||
        m_unit.m_ppTarget[ID_TARGET_SHIELD] != nullptr || m_unit.m_iHulkState != 0 ||
        m_unit.m_iBusterTime != 0 || WearsSuitDown() || m_unit.m_iBusterState == 2 ||
        m_unit.m_iBusterState == 3) {
      return false;
    }
    if (m_unit.m_bHitResist != 0 && !IsBaseMotion(6, 11) && !IsShipShot()) return false;
    // A hit resisted in a wave never gets to IsReactionDue and so doesn't use up the unit's first
    // hit.
    return !ResistsInWave() && IsReactionDue();
  }

  // A suit that runs takes the blow and lasts less long.
  bool WearsSuitDown() {
    if (m_unit.m_iSuitsInvincible != 0) {
      // Each hit costs the suit 5 counts: with a time of 100, a count of 95 becomes 100 and the
      // suit lasts, while 96 becomes 101 and ends it. The shadow suit below loses 1 a hit.
      m_unit.m_iSuitsInvincible += 5;
      if (m_unit.m_iSuitsInvincible > m_unit.m_iInvincibleSuitsTime) {
        m_unit.m_bInvincibleSuitsEquip = m_unit.m_iInvincibleSuitsTime = 0;
        m_unit.m_iSuitsInvincible = 0;
        m_unit.ResetAPRate(m_unit.m_iSuitsInvincible);
      }
      return true;
    }
    if (m_unit.m_iSuitsShadow == 0) return false;
    if (++m_unit.m_iSuitsShadow > m_unit.m_iShadowSuitsTime) {
      m_unit.m_iSuitsAlphaState = m_unit.m_iSuitsShadow = m_unit.m_iShadowSuitsTime = 0;
    }
    return true;
  }

  bool ResistsInWave() const {
    if (m_unit.m_bWaveMode == 0 || m_box != nullptr) return false;
    // The chance to react is 100 less the guard: a guard of 30 gives 70, and 100 or more gives 0.
    // A full 100, as with no guard or no record, is cut to 50.
    const float guard = m_unit.m_pXState != nullptr ? m_unit.m_pXState->fGuard : 0;
    float chance = std::max(100 - guard, 0.0f);
    if (chance >= 100) chance = 50;
    if (CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 0) chance = 0;
    return !CXSurface::IsRandom(100, chance);
  }

  // The first blow of a unit's life is only noted, unless the attack always throws.
  bool IsReactionDue() {
    if (m_attacker.m_bAttackMark != 0) return true;
    const bool first = m_unit.m_bFirstHit == 0;
    // Weak blows are shots and those unit attacks that IsAnimationAttackDamaged doesn't cover.
    // They need m_bAttackChance to get any further, and without it they don't count as the first
    // blow either.
    const bool weak =
        m_shot != nullptr || (m_attacker.IsGroupPlayer() && !m_attacker.IsAnimationAttackDamaged());
    if (weak && m_attacker.m_bAttackChance == 0) return false;
    m_unit.m_bFirstHit = 1;
    if (weak && first) return false;
    // Avoidance and immunity matter only to an attacker with m_bAttackChance; a strong blow
    // without it passes.
    if (m_attacker.m_bAttackChance == 0) return true;
    const int kind = m_attacker.m_iAttackEffect;
    // The range test also guards the index, since m_bEffectImmune is read here for kinds 0 to 2
    // only.
    return !CXSurface::IsRandom(100, m_unit.m_fAvoidAttack) &&
           !(IsIn(kind, 0, 2) && m_unit.m_bEffectImmune[kind] != 0);
  }

  // ---- Which blow does it feel?

  bool SetDirection() {
    const int motion = GetMotion();
    if (motion == 134) return false;
    // The direction stays 0 for a held unit. Finish then leaves its facing alone, and ThrowHeld
    // uses the attacker's facing instead.
    if (motion == 131 || motion == 132) return true;
    const float distance = m_unit.m_vTransform.x - m_attacker.m_vTransform.x;
    // Points away from the attacker: a unit at 300 hit from 350 gets -1. At the same x the unit is
    // sent backwards from the way it faces.
    m_fDirection = distance > 0 ? 1.0f : distance < 0 ? -1.0f : -m_unit.GetRotateY();
    return true;
  }

  void Refresh() {
    m_unit.m_bHitFlying = 0;
    m_unit.m_XMotionDamage.vLimit = {0, 0, 0};
    m_unit.m_vJumpStep = {0, 0, 0};
    // Attackers outside the player group are noted as 0, so they can't set off the impact effects
    // that SetPlayerMoveDamaged ties to attacks 478 and 481.
    m_unit.m_iHitSourceMotion =
        m_attacker.IsGroupPlayer() ? m_attacker.m_XRenderDESC.iCurMotion : 0;
    // Without this reset SetPlayerHitBasic would take a repeat of the same attack for one that has
    // thrown already.
    m_unit.m_iLastHitMotion = 0;
  }

  // False: the hit ends here.
  bool FindState() {
    if (m_box != nullptr) FindBoxState();
    if (m_attacker.IsGroupPlayer()) return FindUnitState();
    return m_shot == nullptr || (FindShotState() && AdjustShotState());
  }

  void FindBoxState() {
    m_iState = kHitDown;
    if (m_attacker.GetNameID() == objectName("ID_TYPE_BOX_WEAPON-ID_BOX13")) {
      m_iState = kHitLight;
      // With direction 0 Finish doesn't turn the unit round.
      m_fDirection = 0;
    }
    const int* immune = m_unit.m_bEffectImmune;
    // Only a unit immune to all three effects gets kHitLong, and the base motions below still
    // overrule it.
    if (immune[0] != 0 && immune[1] != 0 && immune[2] != 0) m_iState = kHitLong;
    const int motion = m_attacker.m_XRenderDESC.iCurMotion;
    if (IsBaseMotion(6, 11)) {
      m_iState = kHitFarAway;
      // Odd motions from 7 to 11 keep kHitFarAway; even ones draw between stunned and away.
      if (motion % 2 == 0) m_iState = CXSurface::IsRandom(100, 30) ? kHitStunned : kHitAway;
    } else if (IsBaseMotion(16, 19)) {
      // Even motions give kHitTouched with the small mark. Odd ones give kHitDown with the large
      // mark or, by chance, kHitLight with the small one.
      const bool large = motion % 2 != 0 && !CXSurface::IsRandom(100, 30);
      m_iMark = large ? kLargeMark : kSmallMark;
      m_iState = large ? kHitDown : motion % 2 != 0 ? kHitLight : kHitTouched;
    }
  }

  bool HasThrowGuard() const {
    constexpr size_t kThrowGuard = 10;
    return m_unit.GetAbility(kThrowGuard) != nullptr;
  }

  bool FindUnitState() {
    if (m_attacker.m_iMoveState == kMovesAsBeam) TouchLock();
    if (m_attacker.IsAnimationAttackShoot()) {
      if (m_attacker.IsStageBoss()) {
        m_unit.m_bFieldHit = 1;
        m_iState = kHitDown;
      } else if (HasThrowGuard()) {
        m_unit.m_bFieldHit = 1;
        platform::log("((CXPlayer*)pTarget)->IsAnimationAttackShoot() \n");
        return false;
      }
    }
    // Comes after the beam and boss cases and so overrules the state that they set.
    if (m_attacker.m_iAttackAPTick != 0) m_iState = kHitStunned;
    int& invincible = m_unit.m_iInvincibleTick;
    if (m_attacker.m_iBusterTime != 0 && invincible != 0) {
      // Moves the counter to one short of its full time, and max keeps it from going back: with a
      // time of 100, a count of 20 becomes 99.
      invincible = std::max(invincible, m_unit.m_iInvincibleTime - 1);
    }
    return true;
  }

  void TouchLock() {
    // Only the first touch changes the state to kHitLight. The tick set below makes IsReacting
    // swallow the hits that follow.
    if (m_unit.m_bFieldHit == 0) m_iState = kHitLight;
    m_unit.m_bFieldHit = m_unit.m_iHitMotionTick = 1;
  }

  bool FindShotState() {
    if (m_owner != nullptr) {
      // Measured from the shooter, because a shot that has passed the middle of the unit would
      // give the opposite way. At distance 0 the direction from SetDirection stays.
      const float distance = m_unit.m_vTransform.x - m_owner->m_vTransform.x;
      if (distance != 0) m_fDirection = distance > 0 ? 1.0f : -1.0f;
    }
    m_iState = kHitLight;
    if (m_shot->m_iHitMode != kShootHitHP) {
      // Shots of the other hit modes make the unit react once for as long as this lock is set.
      if (m_unit.m_iHitRepeatLock != 0) return false;
      m_unit.m_iHitRepeatLock = 1;
    }
    m_unit.OnCreateID(kChildHeadShot);
    const int name = m_shot->GetNameID();
    if (m_shot->m_iMoveState == kMovesAsBeam || m_attacker.IsStageBoss()) {
      m_unit.m_bFieldHit = m_unit.m_iHitMotionTick = 1;
      // Beams and stage bosses never reach the throw guard below, which ends the hit for all but
      // two names.
      if (m_attacker.IsStageBoss()) m_iState = kHitDown;
    } else if (HasThrowGuard()) {
      m_unit.m_bFieldHit = 1;
      if (name != objectName("Shoot-Iced-Gun") && name != objectName("SHOOT-SPHINX-LASER")) {
        return false;
      }
    }
    // Precedes the name lookup, so the missile link is dropped whatever the shot is called.
    if (m_unit.m_iHitFlash == 1) m_unit.m_ppTarget[ID_TARGET_MISSILE] = nullptr;
    if (const XShotHit* row = FindShotHit(name)) {
      const bool rare = row->iChance != 0 && CXSurface::IsRandom(100, row->iChance);
      m_iState = rare ? row->iRareState : row->iState;
      m_iMark = rare && row->iMark != kNoMark ? kLargeMark : row->iMark;
    }
    return FindSpecialShotState(name);
  }

  // Shots that look at more than their name.
  bool FindSpecialShotState(int name) {
    // Runs after the table, so a state set here replaces the row's. Returning false ends the hit
    // without a throw.
    switch (name) {
      case objectName("Shoot-Object-Throw"):
        if (m_shot->m_iBounceCount < 1) m_iState = kHitDown;
        return true;
      case objectName("Shoot-Iced-Gun"): Petrify(); return true;
      case objectName("Shoot-Skill-Gun"):
      case objectName("Shoot-Ranger-Gun"):
        if (m_shot->m_fHP <= 3) m_iState = kHitLight;
        return true;
      case objectName("Shoot-Ninja-AC02"):
        // Only the unit that the shot was aimed at is hooked; any other in its way goes down.
        if (m_shot->m_ppTarget[ID_TARGET_TARGET] != &m_unit) m_iState = kHitDown;
        m_unit.m_bFieldHit = m_unit.m_iHitMotionTick = 1;
        [[fallthrough]];
      // Without m_bAirborne a unit in the air goes through React like one on the ground instead of
      // being juggled.
      case objectName("Shoot-Ninja-AC"): m_bAirborne = m_bTurnWhenDown = false; return true;
      case objectName("Hero48-Shoot-02"):
        if (m_owner != nullptr && m_owner->RollFinishAttack(7)) m_iState = kHitShocked;
        return true;
      case objectName("Hero50-Shoot02"):
      case objectName("Hero53-Shoot03"):
      case objectName("Hero53-Shoot02"):
        m_iState = kHitBlast;
        m_bTurnWhenDown = false;
        return true;
      case objectName("Shoot-ID_SPRITE_METEOR-Fire"): EndInvincible(); return false;
      case objectName("eShoot-ID_SPRITE_METEOR-Fire"): return false;
      case objectName("Shoot-ID_SPRITE_ZOMBIEBOMB"):
      case objectName("eShoot-ID_SPRITE_ZOMBIEBOMB"):
        m_bAirborne = m_bTurnWhenDown = false;
        return TakeInfection(GetInfectedGroup(name));
      case objectName("Suits19-Shoot-09"):
        if (m_unit.m_iInvincible != 0 && m_unit.m_bCountIceHits != 0) m_unit.m_iIceHits += 2;
        return true;
      case objectName("eShoot-ID_SPRITE_LIGHTNING"):
        if (m_unit.m_iGroup == kGroupPlayer) m_iState = kHitStunned;
        return true;
      default: return true;
    }
  }

  void Petrify() {
    // A unit that is petrified already keeps its running tick and gets no second crust.
    if (m_unit.m_iStunTick != 0) return;
    m_unit.m_bEnable = 0;
    m_unit.m_bHold = 1;
    m_unit.m_iStunTick = 1;
    m_unit.OnCreateID(kChildCrust);
  }

  bool TakeInfection(int group) {
    // True lets the hit go on as an ordinary blow, so a unit of another group is thrown without
    // being infected.
    if (m_unit.m_iGroup != group) return true;
    if (m_unit.m_iZombieGroup != 0) return false;
    if (m_unit.m_bZombieState != 0 || m_unit.m_bZombieMark != 0) return true;
    if (group == kGroupEnemy && Params().HasMission(MISSION_BOSSES)) return false;
    Infect(m_unit);
    if (CXSurface::IsRandom(100, 7)) {  // proof for ever
      // The mark makes the test above return before Infect at later hits.
      m_unit.m_bZombieMark = 1;
      m_unit.m_iZombieGroup = m_unit.m_bSuitsZombieMode = m_unit.m_iZombieGrade = 0;
    }
    return true;
  }

  bool AdjustShotState() {
    if (m_shot->m_iAttackEffect == 0) m_bAirborne = m_bTurnWhenDown = false;
    if (m_owner != nullptr && m_owner->m_iAttackAPTick != 0) m_iState = kHitStunned;
    // Special shots that cleared m_bTurnWhenDown stop here too, so they never make a lying unit
    // bounce.
    if (m_shot->m_bAttackExcept == 0 || !m_bTurnWhenDown) return true;
    // The bound lies 150 higher than in CheckOwnMotion: a floor line of 600 and a fly height of 50
    // give y below 400.
    const bool high = m_unit.m_vTransform.y < kFloorLine - m_unit.m_fFlyHeight - 150;
    if (GetMotion() == 15 && m_bAirborne && high) return true;
    // On success m_iMotion holds the motion that the unit is lying in, so Finish works with that
    // one.
    if (m_unit.SetAttackExceptDown(&m_attacker, 0, m_fDirection, m_iMotion)) m_iState = kHitNone;
    return true;
  }

  // ---- Side effects

  // A side that is being overrun loses the protection of its invincible units.
  void BreakInvincibility() {
    const XBattleState* scene = GetBattleState();
    if (scene == nullptr || !m_unit.IsGroupPlayer()) return;
    // Turns the group into an index for both arrays: 1 for the enemy, 0 for any other group.
    const int side = m_unit.m_iGroup == kGroupEnemy, other = 1 - side;
    const XBattleGAS &own = scene->m_XBattleGAS[side], &foe = scene->m_XBattleGAS[other];
    // A running cool time on the unit's own side keeps the protection, whatever the tests below
    // would say.
    if (own.iCoolTimeItemTick != 0) return;
    const CXObjManager* manager = m_unit.m_pXObjManager;
    if (own.IsSilenced() || foe.iCoolTimeItemTick != 0 ||
        (manager != nullptr && manager->m_bSideLimit[other] != 0) || IsBaseMotion(6, 11) ||
        IsShipShot()) {
      EndInvincible();
    }
  }

  void ShowMark(float scale) {
    CXFx* mark = CXCreateObj::SetFx();
    if (mark == nullptr) return;
    mark->Create2D(fx_particle16);
    mark->SetMotion(18);
    mark->m_vTransform = m_unit.m_vTransform;
    // A smaller y is higher, so the mark sits above the unit's position: an m_vCollide.y of 120
    // puts it 80 up.
    mark->m_vTransform.y -= m_unit.m_vCollide.y * 2 / 3;
    mark->m_vTransform.z -= 0.15f;
    mark->m_iDeleteTick = 0;
    mark->m_vScale = {scale, scale, scale};
  }

  // ---- The throw

  bool React() {
    // The steps from here on can write the same m_iMotion, so a later one overrules an earlier
    // one. Being rammed comes last and has the final word.
    if (!ReactByDefault(GetBlow(), m_iState)) return false;
    m_unit.SetPlayerHits(&m_attacker, m_fDirection, m_iMotion);
    m_unit.SetPlayerHitBasic(&m_attacker, m_fDirection, m_iMotion);
    if (m_bBodyHit) BeRammed();
    return true;
  }

  // Sends the unit backwards from the way it faces, whatever the direction of the blow.
  // Acceleration comes first in this list, but Start takes the velocity first.
  void Push(float accel, float velocity, float goal, float ticks) {
    const float back = -m_unit.GetRotateY();
    const PVRTVec3& pos = m_unit.m_vTransform;
    const PVRTVec3 limit =
        goal != 0 ? PVRTVec3{pos.x + m_unit.GetWeight(goal) * back, pos.y, 0} : PVRTVec3{0, 0, 0};
    m_unit.m_XMotionDamage.Start({m_unit.GetWeight(velocity) * back, 0, 0},
                                 {m_unit.GetWeight(accel) * back, 0, 0}, limit,
                                 static_cast<int>(m_unit.GetWeightHit(ticks)));
    m_unit.m_bTurnLock = 1;
  }

  // Struck by a body that flies about.
  void BeRammed() {
    // A body with the value 2 knocks the unit back without a lift; one with 1 throws it up.
    if (m_attacker.m_bAttackCollideBody == 2) {
      m_iMotion = 15;
      Push(2, 7, 270, 30);
      m_unit.ResetDamagedParams();
      return;
    }
    m_iMotion = 21;
    Push(1, 2, 0, 30);
    Lift(m_unit, 30, m_unit.GetWeight(15));
    m_unit.m_fJumpUp = 20;
  }

  // Another blow in the air keeps it there.
  void Juggle() {
    m_iMotion = 15;
    m_unit.m_bTurnLock = 1;
    // The same push serves as speed and as acceleration, and it follows the blow rather than the
    // unit's facing.
    const PVRTVec3 push{m_unit.GetWeight(1) * m_fDirection, 0, 0};
    m_unit.m_XMotionDamage.Start(push, push, {0, 0, 0}, static_cast<int>(m_unit.GetWeightHit(20)));
    Lift(m_unit, m_unit.GetWeightJump(20), m_unit.GetWeight(20));
    m_unit.m_fJumpUp = 45;
  }

  void Finish() {
    // A fresh record, so these effects don't use the one that came with the hit.
    XAttackDamage sparks;
    if (IsIn(m_iMotion, 15, 19) || IsIn(m_iMotion, 201, 206)) {
      if (!m_bBodyHit) {
        m_unit.OnCreateID(kChildBurst, &sparks);
        ShowSpark(m_unit, &sparks);
      }
    } else if ((!m_unit.IsAnimationGrap(m_iMotion) || m_iMotion == 220) && !m_bBodyHit) {
      ShowSparks(m_unit, &sparks);
    }
    // The unit is put into this motion until it reacts: one that is no reaction would hold it.
    if (m_unit.IsAnimationDamage(m_iMotion)) {
      m_unit.m_XMotionDamage.iMotion = m_iMotion;
      m_unit.m_XMotionDamage.pDamageMotionObj = &m_attacker;
    }
    // A unit struck by a flying body keeps its facing, as does one lying down once m_bTurnWhenDown
    // has been cleared.
    const bool keepsFacing = m_unit.IsAnimationHitNoDirection(m_iMotion) || m_bBodyHit ||
                             (!m_bTurnWhenDown && m_unit.IsAnimationDown());
    if (!keepsFacing && m_fDirection != 0) m_unit.m_XRenderDESC.m_iFlip = m_fDirection > 0;
  }

  CXPlayer& m_unit;
  CXPlayer& m_attacker;
  XAttackDamage& m_record;
  CXShoot* m_shot;
  CXBox* m_box;
  CXPlayer* m_owner;  // of the shot
  int m_iMotion;
  int m_iAttackerID;
  // Begins as the attack motion, which CheckOwnMotion tests. For a unit's blow that number goes on
  // to ReactByDefault unless a later step replaces it; boxes and shots put a kind of blow in its
  // place.
  int m_iState;
  // 1 or -1 along x; 0 stands for no direction and gives no sideways push.
  float m_fDirection = 0;
  ShotMark m_iMark = kNoMark;
  bool m_bAirborne = false;
  bool m_bLyingDown;
  bool m_bBodyHit;
  // When false, a lying unit keeps its facing and AdjustShotState skips the bounce.
  bool m_bTurnWhenDown = true;
};

}  // namespace

void CXPlayer::OnMotionHit(CXObj* obj, XAttackDamage& record, int guardCrush) {
  CXPlayer* attacker = obj != nullptr ? obj->AsPlayer() : nullptr;
  // An object that isn't a CXPlayer causes nothing. The HitStep holds references to its arguments
  // and lives only for this statement.
  if (attacker != nullptr) HitStep(*this, *attacker, record).Run(guardCrush);
}
