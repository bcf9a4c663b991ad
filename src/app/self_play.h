#pragma once

#include <functional>

namespace platform {
class Runtime;
}

// How a battle went that the game fought by itself.
struct XBattleReport {
  enum End { kUndecided, kWon, kLost };
  int iStage = 0;  // from 0
  End eEnd = kUndecided;
  int iTicks = 0;   // until it was decided
  float fBase = 0;  // what is left of the player's base, of 1
  float fEnemyBase = 0;
};

// Runs the game until a battle is decided, with automatic play. From the hub it starts the battle
// that the battle button offers. `eachTick` sees every battle
// frame. Undecided: the game ended first, or the battle took longer than `limit` frames.
XBattleReport PlayBattle(platform::Runtime& runtime, int limit,
                         const std::function<void(int tick)>& eachTick = nullptr);

// Goes on until the result of that battle stands there. The gift of the stage is taken before.
void ShowResult(platform::Runtime& runtime);
