/*
 * Turns a hit state into movement of the struck unit. ReactByDefault hands the rise, drop and hook
 * states to MoveUpright and MoveHooked and looks other states up in kStateThrows; each path that
 * moves the unit goes through the React overloads, which call Throw and then either Lift or
 * ResetDamagedParams. Changes to m_XMotionDamage come after React, so that the throw can't
 * overwrite them. False has two causes: the unit is already in the wanted upright motion, or a
 * hook blow comes from something that is no shot.
 */
#include "battle/units/hits/default_reactions.h"

#include <cmath>

#include "battle/structures/shoot.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/player.h"
#include "platform/log.h"

namespace {

struct XStateThrow {
  int iState;
  XKnock XThrow;  // its rise is not weighted here
  int iLastHit = 0;
  bool bMaySlide = false;
  bool bKnockAway = false;
};

constexpr XStateThrow kStateThrows[] = {
    {kHitLight, {12, 5, 1, 100, Weighted(20)}},
    {kHitHeavy, {14, 5, 1, 150, Weighted(30)}, 7},
    {kHitLong, {12, 5, 1, 180, Weighted(30)}},
    {kHitBurnt, {22, 0.1f, 0.1f, 1, Weighted(10), 0, 0, 23}},
    {kHitShocked, {25, 0.1f, 0.1f, 1, Weighted(10), 0, 0, 26}},
    {kHitIced, {28, 0.1f, 0.1f, 1, Weighted(20), 0, 0, 29}},
    {kHitTouched, {12, 1, 1, 10, Weighted(10)}},
    {kHitDown, {18, 1, 1, 0, Weighted(30), 30, 20}, 0, true},
    {kHitBlast, {18, 1, 1, 0, Weighted(30), 10, 30}, 0, true},
    {kHitRoll, {17, 1, 1, 0, Weighted(30), 10, 20}, 0, true},
    {kHitFarAway, {16, 1, 1, 0, Weighted(140), 30, 20}, 0, false, true},
    {kHitAway, {17, 1, 1, 0, Weighted(70), 30, 20}, 0, true, true},
    {kHitTapped, {12, 1, 1, 5, Weighted(5)}},
    {kHitStunned, {14, 3, 1, 100, Weighted(55)}, 366},
};

// Picked by position: index 7 is the kHitDown row, so a row added or removed above it silently
// changes the fall that MoveUpright and MoveHooked use.
constexpr XStateThrow kFallDown = kStateThrows[7];

// The rise is taken out before Throw and given to Lift as it stands; only the forward part goes
// through GetWeight.
void React(const XBlow& blow, XKnock knock, int lastHit) {
  const float rise = knock.fRise;
  knock.fRise = 0;
  Throw(blow, knock);
  blow.Unit.m_iLastHitMotion = lastHit;
  if (rise != 0) {
    Lift(blow.Unit, rise, blow.Unit.GetWeight(knock.fForward));
  } else {
    blow.Unit.ResetDamagedParams();
  }
}

void React(const XBlow& blow, const XStateThrow& row) {
  constexpr XKnock kSlide{12, 5, 1, 100, Weighted(20)};
  if (!row.bMaySlide || !blow.Unit.IsAttackDamagedSliding()) {
    React(blow, row.XThrow, row.iLastHit);
  } else {
    React(blow, kSlide, 0);
    // The slide replaces the whole row, so kHitAway has to set its own duration again once React
    // has run.
    if (row.iState == kHitAway) {
      blow.Unit.m_XMotionDamage.iTickMax = static_cast<int>(blow.Unit.GetWeightHit(50));
    }
  }
  if (row.bKnockAway) blow.Unit.m_XMotionDamage.bKnockAway = 1;
  if (row.iState == kHitStunned) StunOnGround(blow);
}

// Lifted by the attacker, then dropped again.
bool MoveUpright(const XBlow& blow, int state) {
  CXPlayer& unit = blow.Unit;
  constexpr int kRisen = 202, kDropped = 203;
  const int motion = unit.m_XRenderDESC.iCurMotion;
  const bool rises = state == kHitRise;
  if (motion == (rises ? kRisen : kDropped)) return false;
  if (!rises && motion != kRisen) {
    React(blow, kFallDown);
    return true;
  }
  if (rises && unit.IsAttackDamagedSliding()) {
    React(blow, {12, 5, 1, 100, Weighted(20)}, 0);
    return true;
  }
  React(blow, {rises ? kRisen : kDropped, 0, 0, 0, Weighted(rises ? 50 : 30)}, 0);
  unit.m_XMotionDamage.vDelta = {0, blow.Attacker.m_vDelta.y, 0};
  unit.m_bTurnEnable = 0;
  return true;
}

// A hook pulls up whom it was meant for, if it was thrown far enough.
bool MoveHooked(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  const CXShoot* shot = blow.Attacker.AsShoot();
  if (shot == nullptr) return false;
  React(blow, kFallDown);
  CXPlayer* owner = shot->m_ppTarget[ID_TARGET_SHOOTER];
  // Only the distance along x counts. With a maximum of 800, an owner 799 away leaves the unit
  // with the plain fall already started above.
  if (owner == nullptr || shot->m_fMaxDistance == 0 ||
      std::fabs(owner->m_vTransform.x - unit.m_vTransform.x) < shot->m_fMaxDistance) {
    return true;
  }
  if (shot->m_ppTarget[ID_TARGET_TARGET] != &unit) {
    platform::log("if(((CXShoot*)pTarget)->m_ppTarget[ID_TARGET_TARGET] != this)");
    return true;
  }
  React(blow, {kHitHooked, 0, 0, 0, Weighted(40)}, kHitHooked);
  unit.m_XMotionDamage.vAccel = {0, -5, 0};
  unit.m_XMotionDamage.vDelta = {0, -10, 0};
  unit.m_XMotionDamage.vLimit = {0, unit.m_vTransform.y - 440 * owner->m_vScale.y, 0};
  unit.m_XRenderDESC.m_iFlip = owner->m_XRenderDESC.m_iFlip == 0;
  return true;
}

}  // namespace

bool ReactByDefault(const XBlow& blow, int state) {
  if (state == kHitRise || state == kHitDrop) return MoveUpright(blow, state);
  if (state == kHitHooked) return MoveHooked(blow);
  // A state without a row moves nothing, yet the result is still true.
  for (const XStateThrow& row : kStateThrows) {
    if (row.iState == state) React(blow, row);
  }
  return true;
}
