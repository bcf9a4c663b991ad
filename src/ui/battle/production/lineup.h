#pragma once

// Which enemies a battle brings, and when.

struct XLineupEntry {
  int iID = 0;     // unit; 0: empty
  int iStart = 0;  // tick of its first appearance, or after an event of the base: see below
};

// Starts from 100000 on wait for a counter of the enemy's base.
inline constexpr int kStartByBase = 100000;

struct XLineup {
  static constexpr int kEntries = 20;
  XLineupEntry XEntry[kEntries];
};

inline constexpr int kLineupStages = 100;   // in each season
inline constexpr int kMissionLineups = 12;  // of boss missions

// `season` is 0 to 3; 4 is the second run through the stages. `index` is 0 to 99. The third and the
// fourth season have a champion, who may stay at home.
const XLineup& StageLineup(int season, int index, bool champion = false);
// Waves and zombies have one line-up each, in which the kinds take turns.
const XLineup& WaveLineup(bool secondSeason);
const XLineup& WaveExpiry(bool secondSeason);
const XLineup& ZombiesLineup();
const XLineup& ZombiesExpiry();
const XLineup& MissionLineup(int kind);
