#pragma once

struct XBlow;

// States of a hit: what kind of blow the unit feels. An attack's own motion is one, too.
enum HitState {
  kHitNone = 0,
  kHitLight = 6,
  kHitHeavy = 7,
  kHitLong = 8,
  kHitBurnt = 22,  // by kind of reaction: 0 fire, 1 shock, 2 ice
  kHitShocked = 25,
  kHitIced = 28,
  kHitTouched = 61,
  kHitDown = 62,
  kHitBlast = 107,
  kHitRoll = 108,
  kHitFarAway = 110,
  kHitAway = 111,
  kHitRise = 163,
  kHitDrop = 165,
  kHitHooked = 201,
  kHitTapped = 365,
  kHitStunned = 366,
};

// The reaction that a state brings when the attacker has none of its own. False: the hit ends here.
bool ReactByDefault(const XBlow& blow, int state);
