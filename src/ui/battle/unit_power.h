#pragma once

struct XPlayerLevelIO;
struct XStatePlayer;

// How strong a unit's attacks are at a level, by which production compares units. `family` is 0
// heroes, 1 droids, 2 bugs, 3 devils; `unit` counts within it.

XStatePlayer* GetUnitState(int family, int unit);  // null when the stat tables lack it

// A unit of the player, with its suit, costume and the costume's experience.
float GetPlayerUnitPower(int family, int unit);
// The same unit of another side's deck.
float GetDeckUnitPower(int side, int unit);

// The player's level record of a unit.
const XPlayerLevelIO& GetUnitLevel(int family, int unit);
