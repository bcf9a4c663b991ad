#pragma once

// One card of the game-pack tab: what it shows and what its purchase gives beside money. The
// card's store product is its id + 12.
struct XGameCard {
  int iID;
  int iUnits[4];  // lobby elements of the units, the main one first; 0 is none
  int iSuit;      // lobby element of the suit; 0 is none
};

// Null for an id that is on no page.
const XGameCard* GetGameCard(int id);
