#include <gtest/gtest.h>

#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "platform/input.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

// The pause stands over a battle; its menu opens the same screens as the hub.
class UpgradeScreensTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.loadView());
    game.steps(5);
    GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;
    GetGameUIScene()->SetUIPause();
    game.steps(5);
  }

  RunningGame game;
};

}  // namespace

TEST_F(UpgradeScreensTest, ToolsOpenTakeASelectionAndClose) {
  CXGameUIScene& scene = *GetGameUIScene();
  platform::tap(520, 575);
  game.steps(6);
  ASSERT_GE(scene.m_iMenuTools, 3);
  platform::tap(222, 200);  // the second tool
  game.steps(3);
  EXPECT_EQ(scene.m_iMiniShopSelectID, 162);
  platform::back();
  game.steps(3);
  EXPECT_EQ(scene.m_iMenuTools, 0);
  EXPECT_NE(scene.m_bPause, 0) << "what lies below goes on";
}
