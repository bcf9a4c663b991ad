#include <gtest/gtest.h>

#include <numeric>
#include <vector>

#include "platform/files.h"
#include "support/memory.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"

// Every battle builds the whole view anew. What one leaves behind would add up over an evening.
TEST(ManyBattlesTest, NothingIsLeftBehind) {
  RunningGame game;
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  constexpr int kBattles = 24, kThird = kBattles / 3;
  std::vector<size_t> used;
  for (int battle = 0; battle < kBattles; ++battle) {
    ASSERT_TRUE(battle == 0 ? game.startStage() : game.loadView()) << battle;
    game.steps(30);
    used.push_back(GetUsedMemory());
    const CXGameUIScene* scene = GetGameUIScene();
    GetGameUIStage()->m_iGameOverTick = 60;  // lost: the stage starts again
    for (int frame = 0; frame < 300 && GetGameUIScene() == scene; ++frame) game.steps(1);
  }
  // Line-ups differ by some sheets: only the means can be compared.
  const auto mean = [](auto from) {
    return std::accumulate(from, from + kThird, size_t{0}) / kThird;
  };
  constexpr size_t kPerBattle = 2'000'000;  // less than any unit's sheet
  EXPECT_LT(mean(used.end() - kThird), mean(used.begin()) + 2 * kThird * kPerBattle)
      << testing::PrintToString(used);
}
