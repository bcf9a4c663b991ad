#include <gtest/gtest.h>

#include "app/self_play.h"
#include "data/game_params.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

struct Course {
  int iStage;  // from 1
  int iBattles;
  int iShortest, iLongest;  // frames that a battle may take
};

std::ostream& operator<<(std::ostream& out, const Course& course) {
  return out << "stage " << course.iStage;
}

// The usual player has bought what the stages before have really paid.
void ExpectUsualPay(platform::Runtime& runtime, int stage) {
  ShowResult(runtime);
  const XGameResult& result = GetGameUIStage()->m_XGameResult;
  const float tool = GetSave<CXFileIOGame>()->m_XBaseLevelIO[161 - 158].fLV;
  const float paid = result.fClearGold + result.fGetGold, usual = GetStagePay(stage, tool);
  std::printf("           gold %.0f for foes and %.0f, usually %.0f (tool %.0f)\n", result.fGetGold,
              result.fClearGold, usual, tool);
  EXPECT_NEAR(paid / usual, 1, 0.4);
}

class BalanceTest : public testing::TestWithParam<Course> {};

// Guards the numbers of units, line-ups and bases: who owns what is usual for the stage wins it by
// automatic play, neither at once nor after an endless stand-off. Each battle has its own luck.
TEST_P(BalanceTest, AutomaticPlayWinsInGoodTime) {
  const auto [stage, battles, shortest, longest] = GetParam();
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  for (int seed = 1; seed <= battles; ++seed) {
    SetUsualSave(stage - 1);
    ASSERT_TRUE(game.startStage(stage - 1));
    platform::seedRandom(seed);  // each view seeds from the clock, which is always the same here
    const XBattleReport report = PlayBattle(game.runtime, longest);
    std::printf("stage %3d, seed %d: %5d frames, own base %3.0f%%, enemy's %3.0f%%\n",
                report.iStage + 1, seed, report.iTicks, 100 * report.fBase,
                100 * report.fEnemyBase);
    EXPECT_EQ(report.iStage, stage - 1);
    EXPECT_EQ(report.eEnd, XBattleReport::kWon) << "seed " << seed;
    EXPECT_GE(report.iTicks, shortest) << "seed " << seed;
    ExpectUsualPay(game.runtime, stage - 1);
  }
}

#ifdef __SANITIZE_ADDRESS__
constexpr int kBattles = 1;  // more would take too long, as would the late stages
#else
constexpr int kBattles = 3;
INSTANTIATE_TEST_SUITE_P(EveryTenthStage, BalanceTest,
                         testing::Values(Course{20, 2, 1000, 8000}, Course{30, 2, 2000, 14000},
                                         Course{40, 2, 2000, 14000}, Course{50, 2, 2000, 14000},
                                         Course{60, 2, 3000, 20000}, Course{70, 2, 3000, 20000},
                                         Course{80, 2, 3000, 20000}, Course{90, 2, 3000, 20000},
                                         Course{100, 2, 3000, 20000}));
#endif
INSTANTIATE_TEST_SUITE_P(
    FirstStages, BalanceTest,
    testing::Values(Course{1, kBattles, 600, 4000}, Course{2, kBattles, 600, 6000},
                    Course{3, kBattles, 700, 6000}, Course{4, kBattles, 700, 6000},
                    Course{5, kBattles, 800, 6000}, Course{6, kBattles, 800, 6000},
                    Course{7, kBattles, 800, 6000}, Course{8, kBattles, 800, 6000},
                    Course{9, kBattles, 800, 6000}, Course{10, kBattles, 800, 6000}));

}  // namespace
