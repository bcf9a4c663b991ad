#include <map>

#include "platform/hostapp.h"
#include "support/hub_test.h"
#include "ui/widgets/popup.h"

namespace {

platform::Settings WithBoards() {
  platform::Settings settings = NoPicture();
  for (size_t i = 0; i < settings.leaderboards.size(); ++i)
    settings.leaderboards[i] = "board" + std::to_string(i);
  return settings;
}

// A player who is signed in to the games service
class LeaderboardsTest : public HubTest {
 protected:
  LeaderboardsTest() : HubTest(WithBoards()) {}

  void Open() {
    platform::offer("IsPlayGameSignedIn",
                    [](const platform::HostArgs&) { return platform::HostValue{true}; });
    Tap(kRankingsButton);
    ASSERT_NE(scene().m_iUIRanking, 0);
  }
  // The score that the button sends to a board, which opens
  using Sent = std::pair<std::string, int>;
  Sent Press(float x, float y) {
    platform::forgetHostCalls();
    platform::tap(x, y);
    game.steps(4);
    Sent sent;
    std::string shown;
    for (const platform::HostCall& call : platform::hostCalls()) {
      if (call.method == "PlayGameSetScore")
        sent = {std::get<std::string>(call.arguments.at(0)), std::get<int>(call.arguments.at(1))};
      if (call.method == "PlayGameShowLeaderBoards")
        shown = std::get<std::string>(call.arguments.at(0));
    }
    EXPECT_EQ(shown, sent.first);
    return sent;
  }
};

TEST_F(LeaderboardsTest, EachBoardGetsItsScoreAndOpens) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(200));
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iPVPWin = 5;
  options.m_iScoreCombat = 30;
  options.m_iBestDamagedWave = 40000;
  options.m_iBestDamagedZombies = 500;
  Params().m_iDamagedWave = 39000;
  Params().m_iDamagedZombies = 600;
  GetSave<CXFileIOGameParamsUint64>()->m_uTotalShark = 2000;
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_EQ(Press(438, 250), Sent("board1", 201));
  EXPECT_EQ(Press(498, 440), Sent("board2", 5));
  EXPECT_EQ(Press(698, 250), Sent("board3", 40000)) << "the best run counts";
  EXPECT_EQ(Press(398, 360), Sent("board4", 30));
  EXPECT_EQ(Press(738, 360), Sent("board5", 600));
  EXPECT_EQ(options.m_iBestDamagedZombies, 600);
  // 200 + 0.03 + 5 + 4 + 6, and a hundredth of the sharks' way
  EXPECT_EQ(Press(568, 330), Sent("board0", 235));
  Registry().m_iSeasonStage = Registry().m_iSeasonWave = 1;
  EXPECT_EQ(Press(438, 250), Sent("board7", 201));
  EXPECT_EQ(Press(698, 250), Sent("board6", 39000));
  EXPECT_EQ(Press(638, 440), Sent("board8", 2000));
  EXPECT_NE(scene().m_iUISharkRankings, 0);
  CloseNotices();
  EXPECT_EQ(scene().m_iUIRanking, 0);
}

TEST_F(LeaderboardsTest, ModesThatAreNotOpenYetSendNothing) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(10));
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_EQ(Press(498, 440), Sent());
  ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.back()->m_strTitle, "PVP");
  platform::back();
  game.steps(10);
  GetSave<CXFileIOGame>()->m_iStageProgress[0] = 11;
  EXPECT_EQ(Press(498, 440), Sent("board2", 0));
}

}  // namespace
