#include <algorithm>
#include <initializer_list>
#include <iterator>

#include "data/game_params.h"
#include "ui/modes/missions.h"

namespace {

// Stages that share one mission.
struct MissionGroup {
  int iMission;
  float fRate;
  int iValue;
  int iTime;
  std::initializer_list<int> stages;
};

// Boss missions: stage, boss, how many, line-up of its companions, item that it throws, how often.
struct BossMission {
  int iStage;
  int iBoss, iCount, iLineup;
  int iItem = 0, iItemCount = 0;  // ItemID
};

struct MissionTable {
  const MissionGroup* groups;
  size_t groupCount;
  const BossMission* bosses;
  size_t bossCount;
  float fBossFactor;
};

const MissionGroup kFirstGroups[] = {
    {MISSION_TIME, 0, 1, 99, {105, 215, 464, 694, 744}},
    {MISSION_FIRES,
     0.2f,
     0,
     0,
     {13, 41, 124, 171, 233, 305, 346, 364, 402, 483, 504, 545, 563, 604, 834, 895, 935}},
    {MISSION_CLOUDS, 0.2f, 0, 0, {64, 155, 254, 322, 441, 523, 644, 793, 973}},
    {MISSION_MARCH, 0, 0, 0, {83, 193, 283, 383, 423, 583, 623, 673, 713, 763, 813, 864, 913, 955}},
};
constexpr BossMission kFirstBosses[] = {
    {27, 740, 1, 0},          {52, 741, 1, 0},          {74, 743, 1, 0},
    {96, 744, 1, 0},          {116, 723, 1, 3},         {137, 742, 1, 0},
    {162, 733, 1, 6},         {184, 745, 1, 0},         {202, 746, 1, 0},
    {224, 37, 1, 9},          {247, 747, 1, 0},         {267, 38, 1, 9},
    {292, 748, 1, 0},         {314, 39, 1, 9},          {332, 724, 1, 3, 239, 1},
    {354, 40, 1, 9, 240, 1},  {372, 742, 1, 0},         {391, 734, 1, 6},
    {414, 745, 1, 0},         {432, 746, 1, 0},         {451, 41, 1, 9, 239, 1},
    {471, 747, 1, 0, 242, 1}, {494, 748, 1, 0, 242, 1}, {511, 42, 1, 10, 239, 1},
    {534, 734, 1, 7, 242, 1}, {552, 740, 2, 1},         {571, 741, 2, 1},
    {594, 742, 2, 1},         {612, 743, 2, 1},         {634, 723, 2, 4},
    {656, 744, 2, 1},         {681, 733, 2, 7},         {704, 745, 2, 1},
    {727, 746, 2, 1},         {751, 37, 1, 10},         {777, 747, 1, 1},
    {801, 38, 1, 10},         {824, 748, 1, 1},         {847, 39, 1, 10, 242, 1},
    {874, 724, 1, 4, 239, 2}, {901, 40, 1, 10, 240, 2}, {924, 742, 1, 1},
    {946, 744, 1, 1},         {965, 745, 1, 1},         {981, 734, 1, 7, 242, 2},
};

// From stage 1000 on, by the stage within its thousand.
const MissionGroup kLateGroups[] = {
    {1, -0.2f, 0, 0, {25, 235, 365, 565, 625, 715, 895, 975}},
    {MISSION_TIME, 0.1f, 1, 99, {153, 343, 463, 603, 743, 833, 953}},
    {MISSION_FIRES, 0.2f, 0, 0, {64, 84, 284, 385, 403, 505, 697, 766, 866}},
    {MISSION_CLOUDS, 0.2f, 0, 0, {125, 195, 215, 255, 323, 423, 483, 523, 583, 644, 793, 915}},
    {MISSION_MARCH, -0.1f, 1, 0, {103, 173, 303, 443, 543, 673, 813, 933}},
};
constexpr BossMission kLateBosses[] = {
    {32, 741, 2, 2},          {47, 742, 2, 2},          {56, 724, 2, 5, 239, 2},
    {74, 743, 2, 2},          {96, 744, 2, 2},          {116, 745, 2, 2},
    {137, 746, 2, 2},         {162, 733, 3, 8},         {184, 734, 2, 8, 242, 1},
    {202, 723, 3, 5},         {224, 724, 2, 5, 239, 2}, {247, 747, 1, 2, 242, 2},
    {267, 38, 1, 11},         {292, 748, 1, 2, 242, 2}, {314, 39, 1, 11, 242, 2},
    {332, 724, 2, 5, 239, 2}, {354, 40, 1, 11, 240, 2}, {372, 742, 2, 2},
    {391, 744, 2, 2},         {414, 745, 2, 2},         {432, 746, 2, 2},
    {451, 41, 1, 11, 239, 2}, {471, 747, 2, 2, 242, 2}, {494, 748, 2, 2, 242, 2},
    {511, 42, 1, 11, 239, 2}, {534, 734, 2, 8, 242, 2}, {552, 43, 1, 11, 239, 2},
    {571, 733, 3, 8},         {594, 741, 3, 2},         {612, 742, 3, 2},
    {634, 744, 3, 2},         {656, 44, 1, 11, 240, 2}, {681, 723, 3, 5},
    {704, 745, 3, 2},         {727, 45, 1, 11, 239, 2}, {751, 747, 1, 2, 242, 2},
    {777, 46, 1, 11, 240, 2}, {801, 742, 3, 2},         {824, 748, 2, 2, 242, 2},
    {847, 47, 1, 11, 239, 2}, {874, 734, 2, 8, 242, 2}, {901, 46, 1, 11, 239, 3},
    {924, 47, 1, 11, 242, 3}, {946, 48, 1, 11, 240, 3}, {965, 49, 1, 11, 242, 3},
    {981, 50, 1, 11, 239, 3},
};

const MissionTable kFirst{kFirstGroups, std::size(kFirstGroups), kFirstBosses,
                          std::size(kFirstBosses), 0.3f};
const MissionTable kLate{kLateGroups, std::size(kLateGroups), kLateBosses, std::size(kLateBosses),
                         0.5f};

bool Contains(std::initializer_list<int> list, int key) {
  return std::find(list.begin(), list.end(), key) != list.end();
}

// Shark stages by their number within their thousand.

// Stages that start a run of three, each weaker than the one before.
constexpr int kWeakRuns[] = {0,   30,  60,  70,  100, 150, 160, 170, 200, 220, 240, 250,
                             260, 300, 350, 360, 370, 400, 440, 450, 460, 480, 500, 530,
                             550, 560, 570, 600, 650, 660, 680, 700, 730, 760, 770, 800,
                             820, 840, 850, 860, 880, 900, 930, 950, 960, 970};
constexpr float kWeakRates[] = {-0.5f, -0.6f, -0.7f};

struct SharkGroup {
  XSharkModeMission mission;
  std::initializer_list<int> stages;
};
const SharkGroup kSharkGroups[] = {
    // kFactoryTraining for the enemy, or props on the way
    {{MISSION_NONE, 0, 0.8f, 0, 7},
     {9, 89, 109, 189, 209, 309, 389, 409, 509, 589, 609, 709, 789, 809, 909, 989}},
    {{MISSION_NONE, 0, 0.7f, 0, 5}, {49, 279, 419, 639}},
    {{MISSION_NONE, 0, 0.7f, 0, 6}, {129, 329, 619, 749}},
    // Against time
    {{MISSION_TIME, 0, 0, 0, 0, 2}, {59, 159, 249, 359, 449, 559, 649, 759, 849, 959}},
    // Bosses
    {{MISSION_BOSSES, 0, 0.5f, 412, 1}, {99}},
    {{MISSION_BOSSES, 0, 0.5f, 414, 1}, {199}},
    {{MISSION_BOSSES, 0, 0.5f, 415, 1}, {299, 499}},
    {{MISSION_BOSSES, 0, 0.5f, 413, 1}, {399}},
    {{MISSION_BOSSES, 0, 0.5f, 416, 1}, {599, 699}},
    {{MISSION_BOSSES, 0, 0.5f, 417, 1}, {799}},
    {{MISSION_BOSSES, 0, 0.5f, 418, 1}, {899}},
    {{MISSION_BOSSES, 0, 0.5f, 419, 1}, {999}},
    {{MISSION_BOSSES, 0, 0.5f, 412, 2}, {679, 859}},
    {{MISSION_BOSSES, 0, 0.5f, 413, 2}, {879}},
    // Other bases, from the second block on with an extra enemy team
    {{MISSION_OTHER_BASE, 0, 0.6f, 532}, {29, 69, 149}},
    {{MISSION_OTHER_BASE, 0, 0.6f, 535}, {219, 239, 259, 349, 459}},
    {{MISSION_OTHER_BASE, 0, 0.6f, 536}, {529, 659}},
    {{MISSION_OTHER_BASE, 0, 0.6f, 535, 5}, {439}},
    {{MISSION_OTHER_BASE, 0, 0.6f, 536, 5}, {569, 729}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 532, 0, 2}, {169}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 535, 0, 2}, {369}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 536, 0, 2}, {549}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 535, 6, 2}, {479, 819}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 536, 5, 2}, {769, 839}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 532, 5, 2}, {929}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 535, 5, 2}, {949}},
    {{MISSION_OTHER_BASE, 0.8f, 0.4f, 536, 6, 2}, {969}},
};

}  // namespace

std::optional<XStageMission> FindStageMission(int stage) {
  const MissionTable& table = stage < 1000 ? kFirst : kLate;
  const int key = stage % 1000;
  for (size_t i = 0; i < table.groupCount; ++i) {
    const MissionGroup& group = table.groups[i];
    if (Contains(group.stages, key))
      return XStageMission{group.iMission, group.fRate, group.iValue, group.iTime};
  }
  for (size_t i = 0; i < table.bossCount; ++i) {
    const BossMission& row = table.bosses[i];
    if (row.iStage == key)
      return XStageMission{
          MISSION_BOSSES, 0, 0, 0, row.iBoss, row.iCount, row.iLineup, table.fBossFactor, row.iItem,
          row.iItemCount};
  }
  return std::nullopt;
}

std::optional<XSharkModeMission> FindSharkMission(int stage) {
  const int key = stage % 1000;
  for (int place = 0; place < static_cast<int>(std::size(kWeakRates)); ++place)
    if (std::binary_search(std::begin(kWeakRuns), std::end(kWeakRuns), key - place))
      return XSharkModeMission{0, 0, 0, 0, 0, kWeakRates[place]};
  for (const SharkGroup& group : kSharkGroups)
    if (Contains(group.stages, key)) return group.mission;
  return std::nullopt;
}
