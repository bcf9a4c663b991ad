#pragma once

#include <algorithm>
#include <iterator>

#include "data/save_records.h"

// What drawn opponents are built by, where the lobbies for matches differ. Shares and chances are
// percent.

// `iLeast`, and up to `iSpread` - 1 more; `iTeamSpread` when several fight on each side.
struct XLevelDraw {
  int iLeast, iSpread, iTeamSpread;
};

struct XMatchGrade {
  XLevelDraw XUnits, XShip;                    // their levels, as shares of the player's own
  int iLargeTeam = 2;                          // from this size on the team's spread holds
  int iMoreUnits, iMoreShip;                   // levels above the highest that a player can buy
  bool bMoreUnits = false, bMoreShip = false;  // and those of the enemies' family

  // Chances that a unit stays out of an army. Heroes against heroes:
  int iUnownedHero;       // one whom the player lacks
  int iUnownedEarlyHero;  // again, if he is among the first twenty
  int iRestedHero;        // one who rests in all of the player's decks
  // All others:
  int iAnyUnit, iUnownedUnit;

  int iThinHeroes, iThinOthers;  // an army with fewer units is drawn anew
  int iHeroesShip, iOthersShip;  // chance of another ship than the family's own
  int iFactory;                  // base of the chances of factory items
  float fReward;
};

struct XMatchRules {
  int CXFileIOOptionsExt::*pGrade;  // the player's choices
  int CXFileIOOptionsExt::*pTeamSize;
  XMatchGrade Grades[3];  // easy, middle, hard
  int iFamilyLevels[4];   // levels that a family of enemies may have on top
  int iUnfieldedHero;     // chance that one who is in no deck of the player stays out
  bool bKeepFirstLevel;   // heroes against heroes: a level of 1 isn't scaled
  // Heroes whose levels the first droids take, and the first bugs and devils
  int iDroidSource[8], iOtherSource[8];
  bool bOwnDevils;                  // devils take theirs from devils where the player fields bugs
  int iForeignEnemy, iForeignAlly;  // chance of a nation from anywhere
  bool bRoundNations;               // the first nation follows the last
  bool bOpponents;                  // those whom the player picked or met before come themselves
  bool bDearItems;                  // the first enemy may have items that strike in battle
  int iLeastReward;
};

inline constexpr XMatchRules kVSRules = {
    .pGrade = &CXFileIOOptionsExt::m_iAllyRankLevel,
    .pTeamSize = &CXFileIOOptionsExt::m_iVSTeamSize,
    .Grades = {{.XUnits = {30, 70, 46},  // less the band of the frame, see XMatchBands
                .XShip = {60, 100, 66},
                .iMoreUnits = 3,
                .iMoreShip = 2,
                .iUnownedHero = 95,
                .iUnownedEarlyHero = 0,
                .iRestedHero = 95,
                .iAnyUnit = 10,
                .iUnownedUnit = 50,
                .iThinHeroes = 4,
                .iThinOthers = 4,
                .iHeroesShip = 2,
                .iOthersShip = 2,
                .iFactory = 0,
                .fReward = 1},
               {.XUnits = {40, 70, 46},
                .XShip = {60, 100, 66},
                .iMoreUnits = 4,
                .iMoreShip = 3,
                .iUnownedHero = 70,
                .iUnownedEarlyHero = 0,
                .iRestedHero = 70,
                .iAnyUnit = 2,
                .iUnownedUnit = 50,
                .iThinHeroes = 8,
                .iThinOthers = 4,
                .iHeroesShip = 2,
                .iOthersShip = 0,
                .iFactory = 8,
                .fReward = 1.05f},
               {.XUnits = {75, 130, 52},
                .XShip = {85, 140, 75},
                .iMoreUnits = 6,
                .iMoreShip = 4,
                .iUnownedHero = 35,
                .iUnownedEarlyHero = 40,
                .iRestedHero = 40,
                .iAnyUnit = 0,
                .iUnownedUnit = 10,
                .iThinHeroes = 12,
                .iThinOthers = 4,
                .iHeroesShip = 50,
                .iOthersShip = 50,
                .iFactory = 25,
                .fReward = 1.25f}},
    .iFamilyLevels = {},
    .iUnfieldedHero = 40,
    .bKeepFirstLevel = true,
    .iDroidSource = {2, 11, 14, 19, 21, 16, 22, 22},
    .iOtherSource = {2, 11, 14, 19, 21, 16, 22, 22},
    .bOwnDevils = false,
    .iForeignEnemy = 20,
    .iForeignAlly = 30,
    .bRoundNations = false,
    .bOpponents = true,
    .bDearItems = true,
    .iLeastReward = 0,
};

// In combat all enemies are of one family and none was chosen or met before. Hard ones are stronger
// than those of a VS match, and families that grow more may rise higher.
inline constexpr XMatchRules kCombatRules = [] {
  XMatchRules rules = kVSRules;
  rules.pGrade = &CXFileIOOptionsExt::m_iCombatGrade;
  rules.pTeamSize = &CXFileIOOptionsExt::m_iCombatTeamSize;
  for (XMatchGrade& grade : rules.Grades) grade.iThinHeroes = 4;

  XMatchGrade& middle = rules.Grades[1];
  middle.iLargeTeam = 3;
  middle.bMoreShip = true;

  XMatchGrade& hard = rules.Grades[2];
  hard.XUnits = {80, 140, 52};
  hard.XShip = {100, 150, 75};
  hard.bMoreUnits = hard.bMoreShip = true;
  hard.iUnownedEarlyHero = hard.iRestedHero = 50;
  hard.iHeroesShip = hard.iOthersShip = 40;

  constexpr int kFamilyLevels[] = {2, 5, 4, 1}, kDroidSource[] = {4, 5, 15, 19, 21, 16, 16, 22};
  std::copy(std::begin(kFamilyLevels), std::end(kFamilyLevels), rules.iFamilyLevels);
  std::copy(std::begin(kDroidSource), std::end(kDroidSource), rules.iDroidSource);
  rules.bOwnDevils = rules.bRoundNations = true;
  rules.iUnfieldedHero = 50;
  rules.iForeignEnemy = 30;
  rules.bKeepFirstLevel = rules.bOpponents = rules.bDearItems = false;
  rules.iLeastReward = 300;
  return rules;
}();
