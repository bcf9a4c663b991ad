// How a unit takes the blows of each hero.

#include "battle/random.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/player.h"

namespace {

constexpr XKnock kShove{12, 1, 1, 30, {20}};

// Read from the attacker at the moment of the hit, which is how a single attack can stun in one
// part of its swing and throw in another.
int GetFrame(const XBlow& blow) { return blow.Attacker.m_XRenderDESC.iAniCurFrame; }

bool IsFrame(const XBlow& blow, int first, int last) {
  return GetFrame(blow) >= first && GetFrame(blow) <= last;
}

// Both tests are needed: a unit may have vertical movement left without counting as jumping.
bool IsOnGround(const CXPlayer& unit) { return !unit.IsJumping() && unit.m_vDelta.y == 0; }

// By the attack that struck
bool RollFinish(const XBlow& blow) {
  // Motions 6, 7 and 8 become 0, 1 and 2, the same numbering by which DevilAttack passes 0 for
  // motion 6 and DevilSkill passes 1 for motion 7.
  return RollFinish(blow, blow.Attacker.m_XRenderDESC.iCurMotion - 6);
}

// Every unit rises alike.
void ThrowHigh(const XBlow& blow) {
  Throw(blow, {18, 1, 1, 0, Weighted(30)});
  Lift(blow.Unit, 10, blow.Unit.GetWeight(30));
}

void Stun(const XBlow& blow, float goal, int ticks) {
  Throw(blow, {14, 5, 1, goal, {ticks}});
  StunOnGround(blow);
}

// The frame window is a template argument, so each table row can name a ready function that takes
// nothing but the blow.
template <int First, int Last>
void StunInFrames(const XBlow& blow) {
  if (IsFrame(blow, First, Last) && IsOnGround(blow.Unit)) {
    // A random goal from 150 to 249, so that units struck together don't all end up at the same
    // distance.
    Stun(blow, static_cast<float>(150 + RandomBelow(100)), 20);
  } else {
    ThrowHigh(blow);
  }
}

void StunOrThrowUp(const XBlow& blow) {
  if (IsFrame(blow, 7, 8) && IsOnGround(blow.Unit)) {
    Stun(blow, 100, 20);
  } else {
    ThrowUp(blow);
  }
}

template <int First, int Last>
void StunLong(const XBlow& blow) {
  // The roll is drawn only inside the window, and a unit off the ground is thrown up even if it
  // succeeds. The stun lasts 200 ticks against the 20 of StunOrThrowUp.
  if (IsFrame(blow, First, Last) && RollFinish(blow) && IsOnGround(blow.Unit)) {
    Stun(blow, 100, 200);
  } else {
    ThrowUp(blow);
  }
}

void Shrink(const XBlow& blow) {
  // The throw happens in any case; shrinking is added when frames 17 to 19 and the roll agree.
  ThrowUp(blow);
  if (IsFrame(blow, 17, 19) && RollFinish(blow)) blow.Unit.SetSmallerMode();
}

void Freeze(const XBlow& blow) {
  constexpr int kIceTicks = 90;
  // Without an attacker state the function leaves the unit as it is, with neither ice nor throw.
  if (blow.Attacker.m_pXState == nullptr) return;
  if (RollFinish(blow)) {
    EncaseInIce(blow.Unit, kIceTicks);
  } else {
    ThrowHigh(blow);
  }
}

// Only the invincible part of the swing throws, unless the unit's own attack holds against it.
template <int Goal>
void HitHeavily(const XBlow& blow) {
  // The unit's own roll is drawn only during an invincible attack; at other times the first test
  // already settles on the light shove.
  if (blow.Attacker.m_bInvincibleAttack == 0 || blow.Unit.RollFinishAttack()) {
    Throw(blow, kShove);
  } else if (IsMovingInAir(blow.Unit)) {
    ThrowUp(blow);
  } else {
    Throw(blow, {13, 10, 10, Goal, {20}});
  }
}

void Shock(const XBlow& blow) {
  Throw(blow, kShove);
  if (blow.Attacker.RollFinishAttack()) Throw(blow, {25, 1, 1, 10, {22}, 0, 0, 26});
}

void ThrowUpOrShock(const XBlow& blow) {
  // Must be read before ThrowUp, which sets the unit moving; afterwards the answer would no longer
  // tell how the blow found it.
  const bool air = IsMovingInAir(blow.Unit);
  ThrowUp(blow);
  if (air || !blow.Attacker.RollFinishAttack()) return;
  Throw(blow, {25, 1, 1, 10, {30}, 0, 0, 26});
  // Takes back the rise that ThrowUp began, so the shocked unit stays down instead of jerking
  // while it floats.
  blow.Unit.m_fJumpUp = blow.Unit.m_vJumpStep.y = blow.Unit.m_vSpeed.y = 0;
}

// A combo: the first blows lift, the middle ones throw, the last ones stun.
void Combo(const XBlow& blow) {
  CXPlayer& unit = blow.Unit;
  if (IsFrame(blow, 43, 45) && IsOnGround(unit)) {
    Stun(blow, 100, 20);
    return;
  }
  // Asked before the throw, for the same reason as in ThrowUpOrShock. Frames 43 to 45 get here
  // only when the ground test above failed.
  const bool air = IsMovingInAir(unit);
  ThrowUp(blow);
  if (IsFrame(blow, 19, 25)) {
    // Adds to the duration that ThrowUp has just set, so it can't move above that call. The later
    // branch, for frames above 42, sets a fixed 30 instead.
    unit.m_XMotionDamage.iTickMax += 10;
    Lift(unit, unit.GetWeightJump(15), unit.GetWeight(air ? 20.0f : 25.0f));
  } else if (!air && GetFrame(blow) > 42) {
    unit.m_XMotionDamage.iTickMax = 30;
    Lift(unit, unit.GetWeightJump(10), unit.GetWeight(30));
  }
}

constexpr const char* kSwings = "7 52 54 56 58 60 69 71 73 75 77 79 81 85 86";

const XReactions& GetHeroReactions() {
  // Rows are matched by motion, not by section: motion 67 goes with 7 for heroes such as 6 and 13,
  // but with 8 for 38 to 42, and hero 1 has a row for it alone.
  static const XReactions reactions{
      // The first attack
      {"1-2 4", "6 66", {12, 5, 1, 50, Weighted(30)}},
      {"3 5-6 8-10", "6 66", {12, 1, 1, 10, {10}}},
      {"7", "6 66", {25, 1, 1, 10, {10}, 0, 0, 26}},
      {"11-42 44-47 49", "6 66", kShove},
      {"43 51-53", "6 66", {}, HitHeavily<300>},
      {"48", "6 66", {}, Shock},
      {"50", "6 66", {}, HitHeavily<200>},

      // The first skill
      {"1-4", kSwings, {}, ThrowUp, true},
      {"5", "7", {28, 1, 1, 10, {20}, 0, 0, 29}, nullptr, true},
      {"6", "7 67", {}, Brand, true},
      {"7", "7", {25, 1, 1, 10, {20}, 0, 0, 26}, nullptr, true},
      {"8 10", "7 67", {12, 5, 1, 100, {20}}, nullptr, true},
      {"9 30", "7 67", {18, 1, 1, 0, Weighted(30), 10, 30}, nullptr, true},
      {"11-12", "7 67", {22, 1, 1, 10, {20}, 0, 0, 23}, nullptr, true},
      {"13-25 27-28 31-36", "7 67", {}, ThrowUp, true},
      {"26", "7 67", {18, 1, 1, 0, {30}, 10, 30}, nullptr, true},
      {"29", "7 67", {17, 1, 1, 0, Weighted(30), 10, 20}, nullptr, true},
      {"37", "7 8 67", {}, ThrowUp, true},
      {"38", "7", {}, StunOrThrowUp},
      {"39 42-47 49", "7", {}, ThrowUp},
      {"40", "7", {}, StunLong<22, 25>},
      {"41", "7", {}, Shrink},
      {"48", "7", {}, ThrowUpOrShock},
      {"50", "7", {}, Combo},
      {"51", "7", {}, StunLong<7, 10>},
      {"52-53", "7", {}, StunLong<14, 17>},

      // The second skill
      {"1-36", "8 68", {15, 5, 1, 100, Weighted(30)}},
      {"1", "67", {12, 5, 1, 200, Weighted(30)}},
      {"38", "8 67", {}, StunInFrames<3, 7>},
      {"39-41", "8 67", {}, ThrowHigh},
      {"42 44", "8 67", {}, Freeze},
      {"45", "8 67", {}, ThrowUp},
      {"46-47 49-50", "8 67", {}, StunInFrames<7, 11>},
  };
  return reactions;
}

}  // namespace

void CXPlayer::SetPlayerHit(CXObj* attacker, float dir, int& motion) {
  GetHeroReactions().React({*this, *attacker->AsPlayer(), dir, motion});
}
