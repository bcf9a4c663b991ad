#pragma once

#include <initializer_list>
#include <unordered_map>

class CXFx;
class CXPlayer;

// One blow, as the reactions to it see it.
struct XBlow {
  CXPlayer& Unit;  // struck
  CXPlayer& Attacker;
  float fDir;    // the way it pushes: -1 or 1
  int& iMotion;  // what the unit will play
};

// Ticks that a reaction lasts; weighted ones get fewer for a heavy unit.
struct XHold {
  int iTicks = 0;
  bool bWeighted = false;
};
constexpr XHold Weighted(int ticks) { return {ticks, true}; }

// How a blow throws a unit. All but the motions is scaled by the unit's weight.
struct XKnock {
  int iMotion = 0;
  float fAccel = 0;
  float fVelocity = 0;
  float fGoal = 0;  // slides no farther; 0: no limit
  XHold XTime = {};
  float fRise = 0;  // thrown into the air when not 0
  float fForward = 0;
  int iThen = 0;  // plays afterwards
};

// Starts the reaction. What an attack sets in motion it doesn't restart.
void Throw(const XBlow& blow, const XKnock& knock);
void Lift(CXPlayer& unit, float rise, float forward);

bool IsMovingInAir(const CXPlayer& unit);
void ThrowUp(const XBlow& blow);       // off the ground, or farther when already in the air
void StunOnGround(const XBlow& blow);  // the circling stars
void Brand(const XBlow& blow);         // fire that sticks to the unit
void SlideOn(CXPlayer& unit);          // with the reaction that still runs, for its first half
// The extra chance of one of the attacker's attacks
bool RollFinish(const XBlow& blow, int attack);
// Sheet effects that stay with the unit. One of each name.
CXFx* AttachFx(const XBlow& blow, const char* name);
void EncaseInIce(CXPlayer& unit, int ticks);

// What the attacks of several attackers do: a throw, or more than that.
struct XReaction {
  const char* strAttackers;  // type ids
  const char* strMotions;    // of the attack
  XKnock XThrow = {};
  void (*OnBlow)(const XBlow& blow) = nullptr;  // in place of the throw
  bool bMaySlide = false;                       // a unit that attacks or walks only slides back
};

class XReactions {
 public:
  XReactions(std::initializer_list<XReaction> rows);
  // Nothing happens for an attack that no row names.
  void React(const XBlow& blow) const;

 private:
  std::unordered_map<int, XReaction> m_rows;
};
