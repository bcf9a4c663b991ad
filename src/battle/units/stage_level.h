#pragma once

class CXPlayer;

// What mode and stage make of a unit that enters the battle.
struct XStageLevel {
  int iLevel = 0;           // raises enemies
  int iGrade = 0;           // difficulty, 0 to 2: raises them faster
  bool bEnemySheet = true;  // enemies may have a sheet of their stage
  bool bVSData = true;      // levels of another player's team count
  float fStrength = 1;      // what its attacks are multiplied by
  float fToughness = 1;     // and its HP
};

// Also sets the unit's rates, rewards and boss marks that go with its stage.
XStageLevel SetStageLevel(CXPlayer& unit);

// The level that an enemy reaches on its stage.
float GetEnemyLevel(const CXPlayer& unit, const XStageLevel& stage);
