#include <chrono>
#include <functional>
#include <set>
#include <thread>

#include "data/equipment.h"
#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/save_text.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "support/match_lobby.h"
#include "support/memory.h"
#include "support/server_test.h"
#include "ui/modes/vs_slots.h"

namespace {

class VSLobbyTest : public MatchLobbyTest {
 protected:
  using MatchLobbyTest::MatchLobbyTest;

  void EnterLobby(int stages, int team) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(stages));
    Options().m_iVSTeamSize = team;
    Options().m_iVSHintCount = 3;  // he knows what matches are
    Tap(kVSButton);
    ASSERT_TRUE(IsInLobby());
  }

  static bool IsInLobby() { return scene().m_iGameModePVPStep != 0; }

  // The first opponent of the last match
  static char (&GetOpponent())[64] {
    return GetSave<CXFileIOGamePVPNameList>()->m_XNameList[1].strUserID;
  }
  static void Remember(const std::string& code) {
    SetText(GetOpponent(), code);
    StoreSave<CXFileIOGamePVPNameList>();
  }

  static void ExpectMatch(int team) {
    for (int slot = 0; slot < 2 * team; ++slot) EXPECT_GT(CountUnits(slot), 0) << slot;
    EXPECT_GT(Params().m_iVSValue01, 1);
  }
};

using AnyServerTest = WithAnyServer<VSLobbyTest>;

// The player and a strong opponent, whom he has met before, are ranked on a server. It is no
// Monday: no season begins.
struct RankingServer : ServerOnThisMachine {
  RankingServer() : ServerOnThisMachine(Server::empty) {
    settings.startTime = HiddenGame::kStart + 86400;
  }
};

class RankedMatchTest : private RankingServer, public VSLobbyTest {
 protected:
  RankedMatchTest() : VSLobbyTest(settings) {}

  void Rank(const std::string& code, uint64_t score) {
    const auto player = std::make_unique<XGameUploadDatas>();
    player->strUserID = player->strName = code;
    player->iVersion = 1;
    player->uiPVPScore = score;
    player->tLevelHeroes[4] = {.fLV = 1, .bBuy = 1};
    player->tSlotHeroes[2] = {1, 49};
    player->tEquipItems[2] = {.bBuy = 1, .iLV = 5};
    player->tGamePairs[kFactoryAttack - kFirstFactoryItem].iCount = 1;
    files.write(kFolder + code + ".txt", WriteCloudText(*player));
  }

  // What the server knows
  uint64_t GetScore(const std::string& code) const {
    const auto player = std::make_unique<XGameUploadDatas>();
    CCNetwork::SetUserIDGamePVP(
        platform::readFile(files.path(kFolder + code + ".txt")).value_or(""), *player);
    return player->uiPVPScore;
  }

  void Await(const std::function<bool()>& isSo) { EXPECT_TRUE(WaitUntil(game, isSo)); }

  void Fight() {
    TapAt(kStart, 3);
    ASSERT_TRUE(game.loadView());
    game.steps(60);
    ASSERT_GT(scene().m_iBattleTick, 1);
  }

  // The player has 5000 points, his opponent far more.
  void EnterRankedLobby() {
    std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "Own7");
    StoreSave<CXFileIODeviceID>();
    Remember("Foe");
    Rank("Own7", 5000);
    Rank("Foe", 900000);
    ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 1));
    Await([] {
      return GetOwnScore() == 5000 && Registry().m_tGamePVPUploadDatas[1].strUserID == "Foe" &&
             GetNetwork()->m_XNetworkValue[124].m_iDone != 0;
    });
    game.steps(94);
  }

  void Win() {
    ASSERT_NO_FATAL_FAILURE(Fight());
    GetGameUIStage()->m_iStageClearTick = 1;
    ASSERT_NO_FATAL_FAILURE(FinishBattle(platform::back));
    EXPECT_GT(GetOwnScore(), 5000u);
  }

  static uint64_t GetOwnScore() { return Registry().m_tGamePVPSavedID[0].uiPVPScore; }

  const std::string kFolder = "gameserver/tarvolinpvp/";
  using ServerOnThisMachine::files;
  using ServerOnThisMachine::server;
};

}  // namespace

TEST_P(AnyServerTest, ShowsBothTeamsWithinAHundredFrames) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 3));
  game.steps(94);
  ExpectMatch(3);
  TapAt(kStart, 3);
  EXPECT_FALSE(IsInLobby());
}

// While the first match still waits for its players
TEST_P(AnyServerTest, AnotherFamilyForOneLeavesTheOthersTheirArmies) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 3));
  TapAt({936, 143}, 100);
  ExpectMatch(3);
  for (int slot = 1; slot < 6; ++slot) EXPECT_GT(CountUnits(slot), 1) << slot;
}

INSTANTIATE_TEST_SUITE_P(All, AnyServerTest, kAnyServer, testing::PrintToStringParamName());

TEST_F(VSLobbyTest, WhatThePlayerChoosesIsThereAfterARestart) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 1));
  Options().m_iAllyRankLevel = Options().m_iVSBattleField = Options().m_iVSRewardKind = 0;
  TapAt({355, 40});   // 2vs2
  TapAt({370, 233});  // the ally's family
  Remember("Friend");
  TapAt({936, 143});  // the first opponent's
  TapAt({936, 143});
  TapAt({345, 570});  // middle
  TapAt({568, 570});  // gems
  TapAt({720, 570});  // any distance
  TapAt(kName);
  platform::type("Jane");
  game.steps(3);
  TapAt(kNobody);
  LoadSave<CXFileIOOptions>();
  LoadSave<CXFileIOOptionsExt>();
  LoadSave<CXFileIODeviceID>();
  LoadSave<CXFileIOGamePVPNameList>();
  EXPECT_EQ(Options().m_iVSTeamSize, 2);
  EXPECT_EQ(GetSlotFamily(2), kDroids);
  EXPECT_EQ(GetSlotFamily(1), kBugs);
  EXPECT_STREQ(GetOpponent(), "") << "whoever stood there had another family";
  EXPECT_EQ(Options().m_iAllyRankLevel, 1);
  EXPECT_EQ(Options().m_iVSRewardKind, 1);
  EXPECT_EQ(Options().m_iVSBattleField, 5);
  EXPECT_STREQ(GetSave<CXFileIODeviceID>()->m_szPlayerName, "Jane");
  EXPECT_EQ(Params().m_iVSValue01, 0);
  EXPECT_GT(Params().m_iVSValue02, 0);
}

TEST_F(VSLobbyTest, HardMatchesWaitForTheirStage) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(98, 1));
  Options().m_iUnlockAll = 4;
  Options().m_iAllyRankLevel = 1;
  for (const PVRTVec2& locked : {PVRTVec2{445, 40}, PVRTVec2{345, 570}}) {
    TapAt(locked);
    EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
    CloseAbove();
  }
  LoadSave<CXFileIOOptionsExt>();
  EXPECT_EQ(Options().m_iVSTeamSize, 1);
  EXPECT_EQ(Options().m_iAllyRankLevel, 0);
}

// From the hub into the match that was shown, and with its reward back into the lobby.
TEST_F(VSLobbyTest, AWonMatchPaysOnceAndLeadsBack) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 2));
  TapAt(kStart, 1);
  game.steps(20);
  const int reward = Params().m_iVSValue01, opponents = CountUnits(1);
  ASSERT_TRUE(IsInLobby() || reward != 0);
  if (IsInLobby()) TapAt(kStart, 3);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  ASSERT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iGameMode, MODE_VS);
  EXPECT_EQ(Params().m_iBattleTeamMode, 2);
  EXPECT_EQ(Params().m_iVSValue01, reward);
  EXPECT_EQ(CountUnits(1), opponents);

  GetGameUIStage()->m_iStageClearTick = 1;
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  ASSERT_NO_FATAL_FAILURE(FinishWonMatch(gold, reward, platform::back));
  EXPECT_TRUE(IsInLobby());
}

// The factory lies between the lobby and the match.
TEST_F(VSLobbyTest, DoubleGoldThatIsTakenAlongDoublesThePrize) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 1));
  Options().m_iVSRewardKind = 0;
  game.steps(94);
  const int prize = Params().m_iVSValue01;
  Options().m_iFactoryOff = 0;
  TapAt(kStart, 6);
  ASSERT_NE(scene().m_iMenuFactory, 0);
  GetBattleUI()->m_pGameUIShop->AddFactoryItem(kFactoryDoubleGold, 1);
  platform::back();
  game.steps(10);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  EXPECT_EQ(Params().m_iGameMode, MODE_VS);
  EXPECT_EQ(Params().m_iVSValue01, 2 * prize);
}

// START asks for the player's own file. Its answer may come when a better score lies there.
TEST_F(RankedMatchTest, ALateAnswerDoesNotTakeAWinAway) {
  ASSERT_NO_FATAL_FAILURE(EnterRankedLobby());
  server.spoil(HttpServer::Fault::late, kFolder + "Own7.txt");
  ASSERT_NO_FATAL_FAILURE(Win());
  const uint64_t won = GetOwnScore();
  Await([&] { return GetScore("Own7") == won; });
  Await([] { return GetNetwork()->m_XNetworkValue[124].m_iBusy == 0; });
  server.release();
  game.steps(60);
  std::this_thread::sleep_for(std::chrono::milliseconds(200));
  game.steps(60);
  EXPECT_EQ(GetOwnScore(), won);
  EXPECT_EQ(GetScore("Own7"), won);
}

// However often the lobby builds the match anew
TEST_F(RankedMatchTest, AnOpponentWhoIsKeptKeepsHisSuitsItemsAndStake) {
  const CXGameUIParams& params = Params();
  ASSERT_NO_FATAL_FAILURE(EnterRankedLobby());
  for (const int grade : {0, 1, 2}) {
    Options().m_iAllyRankLevel = grade;
    std::set<int> stakes;
    for (int visit = 0; visit < 8; ++visit) {
      platform::back();
      game.steps(6);
      ASSERT_FALSE(IsInLobby());
      Tap(kVSButton);
      game.steps(110);
      ASSERT_EQ(Registry().m_tGamePVPUploadDatas[1].strUserID, "Foe");
      EXPECT_EQ(params.m_XGameGetSuits[1][4].iSuitsID[0], kSuitKind.iFirst + 2);
      EXPECT_NE(params.m_XGameGetSuits[1][4].fAbility, XSuitsAbility{});
      for (int item = 0; item < 24; ++item)
        EXPECT_EQ(params.m_XBattleFactoryItem[1][item].iLV,
                  item == kFactoryAttack - kFirstFactoryItem)
            << item;
      stakes.insert(params.m_iVSValue01);
    }
    EXPECT_EQ(stakes.size(), 1u) << "grade " << grade;
  }
}

TEST_F(RankedMatchTest, AWinThatCannotBeStoredGoesWithTheNextVisit) {
  ASSERT_NO_FATAL_FAILURE(EnterRankedLobby());
  server.spoil(HttpServer::Fault::error);
  ASSERT_NO_FATAL_FAILURE(Win());
  const uint64_t won = GetOwnScore();
  game.steps(60);
  EXPECT_EQ(GetScore("Own7"), 5000u);
  server.spoil(HttpServer::Fault::none);
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  ASSERT_NO_FATAL_FAILURE(CloseNotices());
  Tap(kVSButton);
  Await([&] { return GetScore("Own7") == won; });
  EXPECT_EQ(GetOwnScore(), won);
}

// It builds the view anew, and would take the place of the match.
TEST_F(RankedMatchTest, AGiftThatComesWithTheStartWaitsForTheEnd) {
  const std::string gift = "ad/vornadelkastrin/game_gift/Own7.txt";
  std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "Own7");
  StoreSave<CXFileIODeviceID>();
  ASSERT_NO_FATAL_FAILURE(EnterLobby(100, 1));
  game.steps(94);
  files.write(gift, "gift\n4, 0, 0, 0, 0, \n");
  server.spoil(HttpServer::Fault::late, gift);
  SendNow(15);
  TapAt(kStart, 1);
  ASSERT_TRUE(GetView()->IsNextView());
  server.spoil(HttpServer::Fault::none, gift);
  server.release();
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  EXPECT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iGameMode, MODE_VS);

  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  Await([&] { return !std::filesystem::exists(files.path(gift)); });
}

TEST_F(VSLobbyTest, TheScoreStartsAnewOnceEveryMonday) {
  constexpr int kWeek = 7 * 86400, kDailyReward = 1000;  // frames until it is taken by itself
  std::uint64_t& score = Registry().m_tGamePVPSavedID[0].uiPVPScore;
  const auto visit = [&](int frames) {
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(frames);
    ASSERT_NO_FATAL_FAILURE(CloseNotices());
    Tap(kVSButton);
    ASSERT_TRUE(IsInLobby());
  };
  ASSERT_NO_FATAL_FAILURE(EnterHub(100));  // on a Monday
  Options().m_iVSHintCount = 3;
  StoreSave<CXFileIOOptionsExt>();
  for (const int frames : {3, kDailyReward}) {
    score = 700;
    ASSERT_NO_FATAL_FAILURE(visit(frames));
    EXPECT_EQ(score, 0u);
    score = 500;  // won the same day
    ASSERT_NO_FATAL_FAILURE(visit(3));
    EXPECT_EQ(score, 500u);
    platform::addSeconds(kWeek);
  }
}

TEST_F(VSLobbyTest, AnyTapsLeaveItAtWork) {
  PlayAtRandom(1000, 4, kVSButton, IsInLobby, [this] { EnterLobby(120, 3); });
}

TEST_F(VSLobbyTest, FiftyMatchesLeaveMemoryWhereItWas) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(120, 3));
  Options().m_iAllyRankLevel = 2;
  // Without pictures: drawn texts are kept for a while.
  const auto build = [&](int matches) {
    for (int match = 0; match < matches; ++match) {
      scene().SetBattleVSmodeMatch();
      scene().SetBattleVSmodeSwitch(1);
      GetNetwork()->m_XNetworkValue[24].Reset();
      for (int frame = 0; frame < 12; ++frame) scene().OnMoveGameModePVP();
      EXPECT_EQ(scene().m_iBattleVSmodeMatch, 0);
    }
    CXGameUIPlayType::GetInstPtr()->ReleaseBattleCostume();
    return GetUsedMemory();
  };
  const size_t before = build(10);
  EXPECT_LT(build(50), before + 1'000'000);
}
