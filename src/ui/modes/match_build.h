#pragma once

class CXGameUIScene;

// Building a VS match: the decks, levels and equipment of everybody but the player, the reward, and
// who leads each team.

// Chances that every frame of the lobby draws anew, so that all decks of one build share them
struct XMatchBands {
  int iLevels = 0;      // -25 to -6
  int iEasyDeck = 0;    // 70 to 99: share of a family in an easy opponent's deck
  int iMiddleDeck = 0;  // 80 to 99
};
XMatchBands DrawMatchBands();

// Families, decks, teams, reward, leaders
void BuildMatch(CXGameUIScene& scene, const XMatchBands& bands);
void CountMatch(CXGameUIScene& scene, bool waiting);  // counters, gold or gems
void SplitMatchReward();                              // into gold or gems
void FindTeamLeaders(CXGameUIScene& scene);

// The same for the combat lobby. Every build draws all sides anew, whoever was downloaded into
// them.
void BuildCombatMatch(CXGameUIScene& scene, const XMatchBands& bands);
void CountCombatMatch(CXGameUIScene& scene, bool waiting);  // counters, reward
void ShowCombatReward(CXGameUIScene& scene);  // m_iCombatStep after a change of the reward step
