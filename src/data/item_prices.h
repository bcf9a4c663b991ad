#pragma once

// What something of the upgrade screens costs, and how far it can be raised. Items are known by the
// number of their lobby element.
struct XItemPrice {
  int iLevels = 0;       // highest level + 1, without extra levels
  int iExtraLevels = 0;  // that gems add
  int iUpgrade = 0;      // base of the prices of levels and power-ups, in gold
  int iGold = 0;         // 0: not sold for it
  int iGems = 0;
  float fDollars = 0;
  int iStones = 0;  // base of the price of a level in black stones
  int iPack = 0;    // not 0: a suit that comes with a pack only
};

// All 0 for what can't be bought.
const XItemPrice& GetItemPrice(int item);
const XItemPrice& GetWeaponPrice(int weapon, int ship);  // ship from 0

// How many of a factory item the store sells at once; 0: it doesn't.
int GetStorePackSize(int item);
