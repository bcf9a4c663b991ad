#pragma once

struct XPlayerLevelIO;
struct XStatePlayer;

// How strong a unit's attacks are at a level, by which production compares units. `family` is 0
// heroes, 1 droids, 2 bugs, 3 devils; `unit` counts within it.

XStatePlayer* GetUnitState(int family, int unit);  // null when the stat tables lack it

// What raises an attack besides the unit's level.
struct XUnitWear {
  int iCostume = 0;      // heroes only; 0 their own look
  int iSuitsSide = -1;   // battle side whose suits count; -1: the player's suits of the family
  int iCostumeSide = 0;  // side whose experience of the costume counts; 0: the player's
  int iEntry = -1;       // of the unit among those suits; -1: that of its number
};

// One of a unit's attacks (0 to 2) at a level, first bare, then with what it wears.
float GetAttackPower(int family, int unit, float level, int attack);
float GetWornPower(float power, int family, int unit, int attack, const XUnitWear& wear);

// The attack by which the leader of a deck is found: a hero's second, any other's first. The level
// record is the player's or another player's; the suits are the player's in both cases.
float GetLeaderPower(int family, int unit, const XPlayerLevelIO& level);

// A unit of the player, with its suit, costume and the costume's experience.
float GetPlayerUnitPower(int family, int unit);
// What the same things leave of its price.
float GetPlayerUnitPrice(float price, int family, int unit);
// The same of another side's army, by the unit's entry in it.
float GetDeckUnitPower(int side, int entry);

// The player's level record of a unit.
const XPlayerLevelIO& GetUnitLevel(int family, int unit);
