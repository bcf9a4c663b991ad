#include "armies/real_battle.h"
#include "armies/watch.h"

namespace {

struct Range {
  int first, last;
};

struct Family {
  const char* name;
  std::vector<Range> types;

  std::vector<int> Members() const {
    std::vector<int> members;
    for (const Range& range : types)
      for (int type = range.first; type <= range.last; ++type) members.push_back(type);
    return members;
  }
};

const Family kFamilies[] = {
    {"heroes", {{1, 53}}},     {"droids", {{715, 724}}},      {"bugs", {{725, 734}}},
    {"devils", {{735, 749}}},  {"bosses", {{306, 315}}},      {"enemies", {{106, 154}, {156, 163}}},
    {"zombies", {{689, 708}}}, {"enemyDevils", {{406, 420}}},
};
constexpr int kTeams = 4;  // families that fight for the player
constexpr int kArmy = 15;

class ArmiesTest : public testing::TestWithParam<int> {};

}  // namespace

TEST_P(ArmiesTest, FightsEveryFamily) {
  RealBattle battle;
  battle.StopProduction();
  const std::vector<int> own = kFamilies[GetParam()].Members();
  int fight = 0;
  for (const Family& family : kFamilies) {
    SCOPED_TRACE(family.name);
    const std::vector<int> others = family.Members();
    battle.KeepBases();
    for (int i = 0; i < kArmy; ++i) {  // the next members each time, so that all take part
      battle.Put(own[(fight * kArmy + i) % own.size()], 0, 1400 + 10.0f * i);
      battle.Put(others[(GetParam() * kArmy + i) % others.size()], 1, 1900 + 10.0f * i);
    }
    ++fight;
    Watch watch(battle.manager());
    int frames = LongFight(3000);
    do {
      battle.game.steps(1);
      watch.Look();
    } while (--frames > 0 && watch.Living(0) && watch.Living(1));
    EXPECT_LT(watch.Living(0) + watch.Living(1), 2 * kArmy);
    battle.ClearUnits();
  }
}

INSTANTIATE_TEST_SUITE_P(All, ArmiesTest, testing::Range(0, kTeams),
                         [](const auto& info) { return kFamilies[info.param].name; });
