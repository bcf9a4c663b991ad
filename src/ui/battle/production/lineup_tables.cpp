#include <algorithm>
#include <iterator>
#include <memory>

#include "ui/battle/production/lineup.h"

namespace {

// A kind of enemy and the stage of its season, from 0, from which it comes. Each stage brings the
// newest kinds so far; older ones make room, but for those that stay.
struct Newcomer {
  int stage;
  int iID;
  bool bStays = false;
};

// The march of the four seasons. Costs stay within what the enemy's minerals can reach by then.
// Strong kinds come one at a time and rest long between: those that stay come in groups and fill
// the field beside them.
constexpr Newcomer kSeason1[] = {
    {0, 106},  {1, 107},  {2, 108},  {5, 127},        {8, 109},  {10, 110}, {11, 128},
    {12, 117}, {15, 110}, {15, 118}, {18, 111},       {21, 113}, {24, 119}, {28, 112},
    {33, 120}, {38, 114}, {43, 129}, {51, 130, true}, {54, 121}, {60, 112}, {60, 122},
    {66, 131}, {72, 124}, {78, 132}, {84, 115},       {90, 125}, {96, 116},
};
constexpr Newcomer kSeason2[] = {
    {0, 110},  {0, 111},  {0, 113},  {0, 119},  {4, 120},  {9, 131},  {14, 121},
    {19, 134}, {24, 122}, {30, 132}, {36, 123}, {42, 135}, {48, 133}, {54, 124},
    {60, 136}, {66, 125}, {72, 137}, {78, 116}, {84, 138}, {90, 126}, {96, 139},
};
// From here on own heroes grow so strong that crowds fall at their gate: these only keep a player
// busy, and his champion drives him back. Its last stages send nobody who throws his foes far back:
// devils, whom the player gets there, must come near to strike.
constexpr Newcomer kSeason3[] = {
    {0, 121},  {0, 131},  {0, 146, true}, {4, 152},  {9, 122},  {14, 148},
    {19, 124}, {24, 150}, {30, 125},      {36, 307}, {42, 151}, {48, 126},
    {54, 153}, {60, 151}, {66, 148},      {72, 150}, {78, 147}, {84, 149},
};
// Only its first thirty stages are fought, over and over. A march ends in a moment without a foe
// ahead: some rich forts leave none when 126 or 157 comes beside 308.
constexpr Newcomer kSeason4[] = {
    {0, 146, true}, {0, 148},  {0, 307},  {0, 153},  {4, 156},
    {8, 308},       {12, 151}, {16, 126}, {20, 157}, {24, 158},
};
// The champions of the third and the fourth season join their crowds alone and seldom; in the third
// they come later, for there armies grow slowly.
constexpr XLineupEntry kChampions[] = {{154, 5500}, {154, 4500}};
// The second run's forts alone stand for minutes. So it sends copies of heroes who are weaker than
// the player's own, and nobody who keeps his units from striking.
constexpr Newcomer kSecondRun[] = {
    {0, 122},  {0, 123},  {0, 156},  {12, 124}, {24, 157},
    {36, 122}, {48, 123}, {60, 156}, {72, 124}, {84, 157},
};

// How a season brings its kinds: at most how many at once, and the stage from which they all come
// at the start.
struct Pace {
  int (*kinds)(int stage);
  int atOnce = kLineupStages;
};
constexpr Pace kPairs = {[](int stage) { return stage < 6 ? 3 : 2; }, 20};
constexpr Pace kCrowds = {[](int stage) { return 3 + stage / 50; }};

// The first kind opens the battle, the second follows at once, each further one waits longer. The
// newest are the strongest and come last.
int StartOf(int place, int kinds) {
  if (place == 0) return kinds == 1 ? 150 : 900;
  return place == 1 ? 0 : 1500 + 450 * (place - 2);
}

template <size_t N>
XLineup Expand(const Newcomer (&rules)[N], int stage, const Pace& pace) {
  const auto end = std::find_if(std::begin(rules), std::end(rules),
                                [stage](const Newcomer& rule) { return rule.stage > stage; });
  const int kinds = std::min(static_cast<int>(end - std::begin(rules)), pace.kinds(stage));
  const auto stay =
      std::count_if(std::begin(rules), end, [](const auto& rule) { return rule.bStays; });
  int others = kinds - static_cast<int>(stay);
  XLineup lineup;
  int place = kinds;
  for (const Newcomer* rule = end; place > 0;) {
    --rule;
    if (!rule->bStays && others-- <= 0) continue;
    --place;
    lineup.XEntry[place] = {rule->iID, stage < pace.atOnce ? StartOf(place, kinds) : 0};
  }
  return lineup;
}

XLineup AddChampion(XLineup lineup, const XLineupEntry& champion) {
  *std::find_if(std::begin(lineup.XEntry), std::end(lineup.XEntry),
                [](const XLineupEntry& entry) { return entry.iID == 0; }) = champion;
  return lineup;
}

struct StageTables {
  XLineup XStages[5][kLineupStages], XChampions[2][kLineupStages];

  StageTables() {
    for (int stage = 0; stage < kLineupStages; ++stage) {
      XStages[0][stage] = Expand(kSeason1, stage, kPairs);
      XStages[1][stage] = Expand(kSeason2, stage, kPairs);
      XStages[2][stage] = Expand(kSeason3, stage, kCrowds);
      XStages[3][stage] = Expand(kSeason4, stage, kCrowds);
      XStages[4][stage] = Expand(kSecondRun, stage, kCrowds);
      for (int late : {0, 1})
        XChampions[late][stage] = AddChampion(XStages[2 + late][stage], kChampions[late]);
    }
    XStages[4][0] = {{{307, 0}, {310, 600}, {312, 1350}, {690, 1800}}};
  }
};

// What a run brings, and until when.
struct Run {
  XLineup XStart, XExpiry;
};

// When a kind of a run comes and goes, in seconds; 0: it stays.
struct Guest {
  int iID, iFrom, iUntil;
};

// A kill pays at most ten points, some gold, and a gem now and then. So what a run brings a minute
// follows from how fast its kinds are made, whatever the player's strength. After an easy start one
// kind comes without end (163). Every five minutes others join it for a while: they decide how far
// a player gets. Who holds out for forty minutes reaches the score that opens the second season;
// then come those who end every run (144).
constexpr Guest kWaves[] = {
    {110, 0, 120},   {141, 10, 150},    {162, 120, 300},   {163, 252, 0},     {142, 540, 630},
    {161, 840, 930}, {143, 1140, 1230}, {160, 1440, 1530}, {142, 1740, 1830}, {144, 2400, 0},
};
// There money is worth ten times as much: only giants come, who take long to make.
constexpr Guest kSecondSeason[] = {
    {312, 0, 240}, {418, 120, 0}, {313, 300, 0}, {419, 660, 0}, {420, 660, 0}, {144, 900, 0},
};

// Zombies come in short hordes: who kills many at once gets a gem for nearly each. The first is
// weak, the others are heroes of high levels. From the ninth minute on some stay and end the run.
constexpr Guest kZombies[] = {
    {689, 0, 25},    {690, 60, 65},   {690, 120, 130}, {690, 165, 175}, {690, 210, 220},
    {690, 255, 265}, {690, 300, 310}, {691, 345, 355}, {691, 390, 400}, {691, 435, 445},
    {691, 480, 490}, {692, 510, 520}, {699, 540, 0},   {693, 600, 0},   {704, 720, 0},
    {694, 840, 0},   {706, 960, 0},   {703, 1080, 0},  {707, 1200, 0},  {708, 1320, 0},
};

template <size_t N>
Run MakeRun(const Guest (&guests)[N]) {
  static_assert(N <= XLineup::kEntries);
  constexpr int kSecond = 60;
  Run run;
  for (size_t i = 0; i < N; ++i) {
    run.XStart.XEntry[i] = {guests[i].iID, guests[i].iFrom * kSecond};
    run.XExpiry.XEntry[i] = {guests[i].iID, guests[i].iUntil * kSecond};
  }
  return run;
}

// Companions of the mission bosses, by the boss's family and then by strength: those of the first
// five hundred stages, of the first thousand, and later.
constexpr XLineup kMissions[kMissionLineups] = {
    // Devils
    {{{406, 0}, {109, 600}}},
    {{{406, 0}, {110, 600}, {407, 1500}}},
    {{{407, 0}, {408, 900}, {123, 1500}}},
    // Droids
    {{{107, 0}, {108, 600}, {110, 1500}}},
    {{{110, 0}, {111, 900}, {113, 1500}}},
    {{{113, 0}, {114, 900}, {115, 1800}}},
    // Bugs
    {{{306, 0}, {128, 600}}},
    {{{306, 0}, {129, 600}, {307, 1500}}},
    {{{307, 0}, {131, 900}, {308, 1500}}},
    // Heroes
    {{{119, 0}, {120, 900}}},
    {{{120, 0}, {121, 900}, {122, 1500}}},
    {{{122, 0}, {123, 900}, {124, 1800}}},
};

}  // namespace

const XLineup& StageLineup(int season, int index, bool champion) {
  static const auto tables = std::make_unique<const StageTables>();
  season = std::clamp(season, 0, 4);
  index = std::clamp(index, 0, kLineupStages - 1);
  const bool late = season == 2 || season == 3;
  return champion && late ? tables->XChampions[season - 2][index] : tables->XStages[season][index];
}

namespace {

const Run& Waves(bool secondSeason) {
  static const Run first = MakeRun(kWaves), second = MakeRun(kSecondSeason);
  return secondSeason ? second : first;
}

const Run& Zombies() {
  static const Run run = MakeRun(kZombies);
  return run;
}

}  // namespace

const XLineup& WaveLineup(bool secondSeason) { return Waves(secondSeason).XStart; }
const XLineup& WaveExpiry(bool secondSeason) { return Waves(secondSeason).XExpiry; }
const XLineup& ZombiesLineup() { return Zombies().XStart; }
const XLineup& ZombiesExpiry() { return Zombies().XExpiry; }
const XLineup& MissionLineup(int kind) {
  return kMissions[std::clamp(kind, 0, kMissionLineups - 1)];
}
