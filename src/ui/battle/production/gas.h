#pragma once

#include "battle/cool_time.h"

// Sides of a battle: even ones fight for the player, odd ones for the enemy.
inline constexpr int kBattleSides = 6;

// What a side earns and may field.
struct XBattleGAS {
  float fGAS = 0;
  float fGASMax = 0;
  float fGASRate = 0;   // income per tick before bonuses
  int iUnitTotal = 0;   // the most units it may field; 0: no limit
  int iUnitCount = 0;   // units on the field, counted by the object manager (sides 0 and 1)
  int iUnitCount2 = 0;  // further counts of the object manager
  int iUnitCount3 = 0;
  int iUnitCount4 = 0;
  int iProduceStopTick = 0;   // production stands still while one of the two runs;
  int iProduceStopTick2 = 0;  // the side's base counts them
  int iCoolTimeItemTick = 0;  // the cooling-time item at work, 1 to 420
  int bIncomePause = 0;       // a mineral level-up is playing

  bool IsSilenced() const { return iProduceStopTick != 0 || iProduceStopTick2 != 0; }
};

// The strongest units that a side can make.
struct XGameBattleAttackPower {
  float fBestAP = 0;  // affordable within the side's GAS maximum
  float fBestAPCost = 0;
  float fTopAP = 0;  // of all
  float fTopAPCost = 0;
  int iRankMax = 0;
  int iCount = 0;
  XCoolTimeAttack XCoolTime;
};

// Income, maximum and unit limit that a side starts with, by the family of its deck; nothing
// changes for an unknown one.
void SetFamilyStart(XBattleGAS& gas, int family);
