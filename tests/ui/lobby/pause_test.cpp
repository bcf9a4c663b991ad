#include <gtest/gtest.h>

#include "platform/files.h"
#include "platform/input.h"
#include "support/running_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"

namespace {

class PauseTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.startStage());
    game.steps(5);
    GetGameUIScene()->SetUIPause();
    game.steps(2);
    ASSERT_NE(GetGameUIScene()->m_bPause, 0);
  }

  RunningGame game;
};

}  // namespace

TEST_F(PauseTest, TheResumeButtonEndsIt) {
  if (CXGameUIScene::GetSheet(744) == nullptr) GTEST_SKIP() << "the buttons have no sheet";
  platform::tap(568, 375);
  game.steps(2);
  EXPECT_EQ(GetGameUIScene()->m_bPause, 0);
}

TEST_F(PauseTest, TheBackKeyEndsItAlsoAfterAStayInTheBackground) {
  platform::toBackground();
  platform::toForeground();
  game.steps(2);
  ASSERT_NE(GetGameUIScene()->m_bPause, 0);
  platform::back();
  game.steps(2);
  EXPECT_EQ(GetGameUIScene()->m_bPause, 0);
}

TEST_F(PauseTest, TwoTapsAtOnceNeverResumeWithAScreenOpen) {
  GetSave<CXFileIOGame>()->m_iStageProgress[0] = 200;  // every screen can be opened
  GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;
  CXGameUIScene& scene = *GetGameUIScene();
  const auto resumeByButton = [] { platform::tap(568, 375); };
  for (void (*resume)() : {+resumeByButton, platform::back}) {
    for (const float screen : {100.0f, 800.0f}) {  // suits, walkers
      scene.SetUIPause();
      game.steps(40);
      platform::tap(screen, 575);
      resume();
      game.steps(3);
      EXPECT_NE(scene.m_bPause != 0, !scene.IsMenuOpen()) << screen;
      scene.CloseWindows(kWindowHidesHub);
    }
  }
}

TEST_F(PauseTest, TheHomeButtonAsksFirst) {
  if (CXGameUIScene::GetSheet(744) == nullptr) GTEST_SKIP() << "the buttons have no sheet";
  platform::tap(718, 375);
  game.steps(2);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_iKind, 4);
  EXPECT_NE(GetGameUIScene()->m_bPause, 0);

  Params().m_iBaseMovementShark = 100;  // of a mission: only the sharks' marches are ranked
  GetBattleUI()->m_vecPopUp[0]->m_iResult = 1;
  game.steps(2);
  EXPECT_TRUE(GetView()->IsNextView());
  EXPECT_EQ(Params().m_iBaseMovementShark, 0);
}
