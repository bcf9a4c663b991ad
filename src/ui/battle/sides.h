#pragma once

#include "data/item_ids.h"

class CXBox;
class CXGameUIBattleCreateButton;
struct XBattleGAS;

// What production asks about the sides of a battle.

inline constexpr int kMainEnemy = 1;

inline constexpr bool IsPlayerTeam(int side) { return side % 2 == 0; }

// The base of a side; null when it has none or it is destroyed.
CXBox* GetLiveBase(int side);

// It fields as many units as it may.
bool IsFull(const XBattleGAS& gas);

// The button makes this unit, by its type id, for this side.
bool MakesUnit(const CXGameUIBattleCreateButton& button, int side, int unit);

// Levels of a side's base that production goes by.
float GetBaseUpgrade(int side, ItemID tool);

// The battle is over, or belongs to the tutorial: nobody earns or produces.
bool IsEconomyClosed();
// The fight has not begun yet, or a boss speaks.
bool IsFightOnHold();
