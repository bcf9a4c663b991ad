#pragma once

class CXPlayer;
class CXShoot;

// One death, while it is worked out.
struct XDeath {
  CXPlayer& Unit;
  CXPlayer& Killer;   // a unit, a shot or a structure
  CXShoot* pShot;     // the killer, when it is one
  CXPlayer* pOwner;   // who fired it
  int iKillerID;      // type id: of the owner, for a shot
  int iKillerMotion;  // the attack that killed
  int iKillerFrame;
  float fDir;             // the way the body flies: backwards
  bool bWhole = false;    // wears a costume or will rise: some deaths would spoil it
  bool bHandled = false;  // a death motion has been chosen

  // Behind the shot stands who fired it; null when nobody did.
  CXPlayer* GetSource() const { return pShot != nullptr ? pOwner : &Killer; }
};

// The body flies up and back.
void LaunchBody(CXPlayer& unit, float dir, bool limited);

// The killer's own way to kill (death_by_killer.cpp) and what the death pays (death_rewards.cpp).
void DieByKiller(XDeath& death);
void PayForDeath(const XDeath& death);

// The side, 0 to 5, for which a kill by this unit or structure counts: the one that made it, unless
// it has changed sides since.
int GetCreditedSide(const CXPlayer& killer);
