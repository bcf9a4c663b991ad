#pragma once

#include <functional>

#include "data/rosters.h"
#include "data/unit_families.h"

// Armies that nobody built: whoever holds a building of the colony, and the squad that is hired
// against zombies.

// Chances (percent) that a unit stays at home, in the order in which they are rolled, and limits.
struct XSquadRules {
  int iAnyUnit = 0;
  int iMissing = 0;      // one that the player lacks; it has the usual level
  int iFirstHeroes = 0;  // one of the first three heroes
  int iOnceMore = 0;
  int iRested = 0;      // one that rests in the player's own deck
  int iAttacks = 10;    // levels of its attacks lie below this
  int iMoreLevels = 0;  // above the highest that can be bought
};

// What a unit is drawn from.
struct XSquadSource {
  float fLevel = 0;
  bool bMissing = false, bRests = false;
};

// Every unit of the family gets a place in the deck; 0 is the level of those who stay at home.
void RollSquad(XGameVSPlayer* deck, int family, const XSquadRules& rules, float usualLevel,
               const std::function<XSquadSource(int unit)>& source);
// Nobody goes with less than four units: then all come.
void FillThinSquad(XGameVSPlayer* deck, int family, int moreLevels, float usualLevel);

int RollBasePart(float level, float highest);

// Power-ups, suits and the pilot of the machine hero
struct XSquadGear {
  int iPowerUps[3] = {};  // factory items 225, 227 and 229
  XGameGetSuits XWorn[kHeroCount];
  float fSuitsLV[20] = {};
};
XSquadGear RollGear(int family);
// Units that stay at home get nothing. Optionally no suit is worn twice.
void GiveGear(int side, int family, const XSquadGear& gear, bool suitsOnce);
