#pragma once

#include "data/level_caps.h"
#include "data/rosters.h"
#include "data/unit_families.h"
#include "ui/modes/match_rules.h"

class CXGameUIScene;

// The steps of building one match (match_build.h), each in its own file.

struct XMatch {
  CXGameUIScene& scene;
  const XMatchRules& rules;
  int iGrade = 0;        // 0 easy to 2 hard
  int iTeam = 1;         // players on each side, 1 to 3
  int iFamily = 0;       // that the player fields
  float fBestLevel = 0;  // of his strongest unit in it
  float fShare = 100;    // of a family that opponents have, percent
  XLevelDraw XUnits{}, XShip{};
  int iMoreUnits = 0, iMoreShip = 0;
  int iRestedHero = 0;
  int iPicked = 0;  // slot of an opponent whom the player has just picked; 0: none

  const XMatchGrade& Grade() const { return rules.Grades[iGrade]; }
  int LastSlot() const { return 2 * iTeam - 1; }  // slots 1 to this are built
  bool IsPending(int slot) const;                 // it gets a new army
  int GetUnitCount(int family) const;             // units of it that an opponent may have
  int GetFamily(int slot) const;
  float DrawLevelRate(const XLevelDraw& draw) const;
};

inline constexpr int kArmyEntries = kHeroCount;  // of a side's units, those that armies use

// The difficulty, by default that of VS matches; a saved one that doesn't exist counts as easy.
int GetMatchGrade(const XMatchRules& rules = kVSRules);

bool Roll(int chance);  // of a hundred

// match_decks.cpp
void DrawDecks(const XMatch& match);
// A hero or unit joins a side's army at a level; 0 leaves it out.
void SetMatchUnit(XGameVSPlayer& entry, int family, float level);
float GetBestLevel(int family);             // of the player's strongest unit in it; 0 without any
int GetUnitLikeHero(int family, int hero);  // whose level a hero takes where the player has others
// Whether a hero who is in no deck of the player stays out.
bool IsUnfieldedOut(const XMatch& match, int hero);

// match_teams.cpp
void CompleteTeams(XMatch& match);
void DrawPowerUps(XGameVSPlayer& entry, int family, int unit, int grade);
// Opponents have more of what the player uses too, and less of what is dear.
int GetItemChance(int item, int base, int more, int priceStep = 50);

// match_reward.cpp
void SetMatchReward(const XMatch& match);
void FindCombatLeaders(const XMatch& match);
