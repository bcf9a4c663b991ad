#include <gtest/gtest.h>

#include "app/self_play.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "support/usual_save.h"

namespace {

// Nobody looks at the pictures.
platform::Settings SmallFrame() {
  platform::Settings settings;
  settings.width = 71;
  settings.height = 40;
  return settings;
}

class BalanceTest : public testing::TestWithParam<int> {};

TEST_P(BalanceTest, AutomaticPlayWinsTheStage) {
  RunningGame game(SmallFrame());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  SetUsualSave(GetParam());
  ASSERT_TRUE(game.startStage(GetParam()));
  const XBattleReport report = PlayBattle(game.runtime, 40000);
  std::string heroes;
  for (int hero = 0; hero < 8; ++hero) {
    const XPlayerLevelIO& unit = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
    if (unit.bBuy != 0) heroes += " " + std::to_string(static_cast<int>(unit.fLV) + 1);
  }
  std::printf("stage %3d: %s after %5d frames, own base %3.0f%%, enemy's %3.0f%%, heroes%s\n",
              report.iStage + 1,
              report.eEnd == XBattleReport::kWon    ? "won "
              : report.eEnd == XBattleReport::kLost ? "lost"
                                                    : "open",
              report.iTicks, 100 * report.fBase, 100 * report.fEnemyBase, heroes.c_str());
  EXPECT_EQ(report.iStage, GetParam());
  EXPECT_EQ(report.eEnd, XBattleReport::kWon);
}

#ifdef __SANITIZE_ADDRESS__
constexpr int kStages[] = {0, 9};  // the others would take too long
#else
constexpr int kStages[] = {0, 9, 19, 29, 39, 49, 59, 69, 79, 89, 99};
#endif
INSTANTIATE_TEST_SUITE_P(EveryTenthStage, BalanceTest, testing::ValuesIn(kStages));

}  // namespace
