#include <memory>
#include <string>

#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "platform/files.h"
#include "support/match_lobby.h"
#include "support/server_test.h"
#include "ui/social/leaderboards.h"
#include "ui/widgets/name_box.h"

namespace {

constexpr const char* kFolder = "gameserver/tarvolinshark/";
constexpr int kOthers = 30;

class SharkRankingsTest : private ServerOnThisMachine, public MatchLobbyTest {
 protected:
  SharkRankingsTest() : ServerOnThisMachine(Server::empty), MatchLobbyTest(settings) {}

  void SetUp() override {
    MatchLobbyTest::SetUp();
    if (IsSkipped()) return;
    for (int i = 0; i < kOthers; ++i) {
      const auto player = std::make_unique<XGameUploadDatas>();
      player->strUserID = "Other" + std::to_string(i);
      player->iVersion = 1;
      player->strName = "Jo";
      player->iOptionsExtEntry17 = 10 + i;
      files.write(kFolder + player->strUserID + ".txt", WriteCloudText(*player));
    }
    ASSERT_NO_FATAL_FAILURE(EnterHub(40));
    Options().m_iSharkStagesCleared = 15;
    Options().m_iSharkTutorialShown = 1;
  }

  void Open() {
    OpenSharkRankings(scene());
    Wait();
  }

  // Also once its patience is over the window finds its place when the last player has come.
  void Wait() {
    game.steps(3);
    WaitForServer(game);
    game.steps(3);
  }

  static const CXGameUIGameServer* FindOwn() {
    for (const auto& player : scene().m_plRanking[5])
      if (player->m_strUserID == GetSave<CXFileIODeviceID>()->m_szGameID) return player.get();
    return nullptr;
  }

  using ServerOnThisMachine::server;
};

TEST_F(SharkRankingsTest, TheListComesWithTheOwnRowInView) {
  Open();
  const CXGameUIGameServer* own = FindOwn();
  ASSERT_NE(own, nullptr);
  EXPECT_EQ(own->m_fScore, 15);
  EXPECT_GT(scene().m_plRanking[5].size(), 10u);
  EXPECT_GT(own->m_iRank, 4);
  EXPECT_EQ(scene().m_pvListScroll[1].y, -75.0f * static_cast<float>(own->m_iRank - 4));

  TapAt({431, 395});  // his name, in the fourth row
  ASSERT_TRUE(IsNameBoxOpen());
  platform::type("Jane");
  game.steps(2);
  TapAt({100, 600});
  EXPECT_FALSE(IsNameBoxOpen());
  Wait();
  own = FindOwn();
  ASSERT_NE(own, nullptr);
  EXPECT_EQ(own->m_strNickName, "Jane");
  EXPECT_EQ(scene().m_pvListScroll[1].y, -75.0f * static_cast<float>(own->m_iRank - 4));
}

TEST_F(SharkRankingsTest, EveryWayOutTakesTheNameBoxAway) {
  constexpr PVRTVec2 kCross{23, 43};
  for (int way = 0; way < 3; ++way) {
    Open();
    OpenNameBox({500, 300}, {150, 35});
    if (way == 0) platform::back();
    if (way == 1) TapAt(kCross);
    if (way == 1) TapAt(kCross);  // the first one ends the entry
    if (way == 2) {
      server.answer(std::string(kFolder) + "_Read_GamePVP.php", 500, "");
      scene().m_iUISharkRankings = 1;
      Wait();
    }
    game.steps(3);
    EXPECT_EQ(scene().m_iUISharkRankings, 0) << way;
    EXPECT_FALSE(IsNameBoxOpen()) << way;
    EXPECT_FALSE(IsSomethingOpen()) << way;
  }
}

}  // namespace
