#pragma once

class CXBox;

// What production asks about the sides of a battle.

inline constexpr int kMainEnemy = 1;

inline constexpr bool IsPlayerTeam(int side) { return side % 2 == 0; }

// The base of a side; null when it has none or it is destroyed.
CXBox* GetLiveBase(int side);

// Levels of a side's base that production goes by.
enum BaseUpgrade { kUpgradeMinerals = 162, kUpgradeIncome = 163, kUpgradeProduction = 164 };
float GetBaseUpgrade(int side, BaseUpgrade upgrade);

// The battle is over, or belongs to the tutorial: nobody earns or produces.
bool IsEconomyClosed();
// The fight has not begun yet, or a boss speaks.
bool IsFightOnHold();
