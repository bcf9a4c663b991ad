#include <chrono>
#include <cstdio>
#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "app/system_basic.h"
#include "data/game_gift.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/upload_datas.h"
#include "support/match_lobby.h"
#include "support/server_test.h"
#include "ui/social/friends_window.h"

namespace {

constexpr PVRTVec2 kFriends{330, 120}, kFriendList{650, 100}, kAddFriend{820, 100};
constexpr PVRTVec2 kSearch{732, 316}, kSearchField{500, 320}, kYes{671, 405};
constexpr PVRTVec2 kRemove{796, 170}, kRenew{842, 170}, kPick{888, 170};  // in the first row
constexpr const char* kCode = "Zh1fEs66oGtY";                             // of the local replies

// The windows that the VS lobby opens, by real taps.
class FriendsWindowsTest : public MatchLobbyTest {
 protected:
  void SetUp() override {
    MatchLobbyTest::SetUp();
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(40));
    Options().m_iVSHintCount = 3;
    Tap(kVSButton);
    game.steps(60);
    OpenFriends();
  }

  void OpenFriends() {
    TapAt(kFriends, 160);
    ASSERT_NE(scene().m_iUIPVPFriends, 0);
  }

  void Search(const std::string& code) {
    TapAt(kAddFriend);
    ASSERT_TRUE(IsBoxOpen());
    platform::type(code);
    game.steps(2);
    TapAt(kSearch, 60);
  }

  void AddFriend() {
    Search(kCode);
    for (int i = 0; i < 20 && scene().m_iGameServerGift != 0; ++i) Back();  // his gems
    game.steps(10);
    ASSERT_NE(scene().m_iUIListFriend, 0);
  }

  void Back() {
    platform::back();
    game.steps(12);
  }

  static bool IsBoxOpen() {
    constexpr int kBox = 7;
    return CXEngine::GetInstPtr()->m_pLayer->child(kBox) != nullptr;
  }

  static std::string GetMessage() {
    const auto& popups = GetBattleUI()->m_vecPopUp;
    return popups.empty() ? "" : popups.back()->m_strMessage1;
  }

  static const std::string& GetOpponent() { return Registry().m_tGamePVPUploadDatas[1].strUserID; }
};

TEST_F(FriendsWindowsTest, AFriendIsFoundChosenAndRemoved) {
  ASSERT_NO_FATAL_FAILURE(AddFriend());
  EXPECT_FALSE(IsBoxOpen());
  TapAt(kPick);
  ASSERT_NE(scene().m_pPVPFriendsPick, nullptr);
  while (scene().m_iUIPVPFriends != 0) Back();
  game.steps(20);
  EXPECT_EQ(GetOpponent(), kCode);
  EXPECT_GT(CountUnits(1), 0);

  OpenFriends();
  EXPECT_NE(scene().m_iUIListFriend, 0);  // where he is marked
  TapAt(kRenew, 60);
  EXPECT_NE(scene().m_iUIListFriend, 0);
  EXPECT_EQ(CountFriends(), 1);
  TapAt(kRemove);
  TapAt(kYes, 30);
  EXPECT_EQ(CountFriends(), 0);
  LoadSave<CXFileIOGamePVPFriendList>();
  EXPECT_EQ(CountFriends(), 0);
}

// A larger match has left him in a place that this one hides.
TEST_F(FriendsWindowsTest, AFriendInAHiddenPlaceCanBeChosenAndLeavesIt) {
  ASSERT_NO_FATAL_FAILURE(AddFriend());
  Registry().m_tGamePVPUploadDatas[3].strUserID = kCode;
  TapAt(kPick);
  ASSERT_NE(scene().m_pPVPFriendsPick, nullptr);
  while (scene().m_iUIPVPFriends != 0) Back();
  game.steps(20);
  EXPECT_EQ(GetOpponent(), kCode);
  for (int hidden = 2; hidden <= 5; ++hidden)
    EXPECT_NE(Registry().m_tGamePVPUploadDatas[hidden].strUserID, kCode) << hidden;
}

TEST_F(FriendsWindowsTest, CodesThatBringNobodyGetTheirMessage) {
  ASSERT_NO_FATAL_FAILURE(AddFriend());
  Back();
  std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "OwnCode");
  const struct {
    const char* code;
    int line;
  } kCases[] = {{"owncode", 14}, {"zh1fes66ogty", 5}, {"nobody", 4}};
  for (const auto& [code, line] : kCases) {
    ASSERT_NO_FATAL_FAILURE(Search(code));
    EXPECT_EQ(GetMessage().substr(0, GameText(kTextFriends, line).size()),
              GameText(kTextFriends, line));
    CloseAbove();
    EXPECT_NE(scene().m_iUIAddFriend, 0);
    Back();
    EXPECT_EQ(scene().m_iUIAddFriend, 0);
    EXPECT_FALSE(IsBoxOpen());
  }
  EXPECT_EQ(CountFriends(), 1);
}

TEST_F(FriendsWindowsTest, TheNextCodeTakesThePlaceOfOneThatBroughtNobody) {
  ASSERT_NO_FATAL_FAILURE(Search("nobody"));
  CloseAbove();
  TapAt(kSearchField);
  platform::type(kCode);
  game.steps(2);
  TapAt(kSearch, 60);
  EXPECT_EQ(CountFriends(), 1);
}

// The list of strangers may be limited to the player's own nation.
TEST_F(FriendsWindowsTest, FriendsAreShownWhereverTheyLive) {
  constexpr PVRTVec2 kOwnNation{480, 100};
  ASSERT_NO_FATAL_FAILURE(AddFriend());
  Back();
  Options().m_iCurrentNation = scene().m_plRanking[2].front()->m_iNation + 1;
  TapAt(kOwnNation);
  TapAt(kFriendList);
  ASSERT_NE(scene().m_iUIListFriend, 0);
  TapAt(kPick);
  EXPECT_NE(scene().m_pPVPFriendsPick, nullptr);
}

// The box would lie above the gifts and take their taps.
TEST_F(FriendsWindowsTest, TheCodeWaitsUntilAGiftIsTaken) {
  TapAt(kAddFriend);
  platform::type("a");
  game.steps(2);
  Registry().AddGameUIGift(GIFT_GOLD, 10, 0);
  scene().OnSetGameGift();
  game.steps(10);
  ASSERT_NE(scene().m_iGameServerGift, 0);
  platform::type("b");
  game.steps(2);
  Back();
  ASSERT_EQ(scene().m_iGameServerGift, 0);
  platform::type("c");
  game.steps(2);
  TapAt(kSearch);
  EXPECT_STREQ(GetSave<CXFileIODeviceID>()->m_szFriendSearchID, "ac");
}

// A friend's file comes with the list, and once more for himself.
TEST_F(FriendsWindowsTest, FriendsWithEqualScoresStandInTheListOnce) {
  scene().ReleaseRanking(1);
  for (const char* code : {"Cleo", "Dan", "cleo", "Dan", "Eve"})
    scene().CreateRanking(1)->m_strUserID = code;
  game.steps(3);
  std::string shown;
  for (const auto& player : scene().m_plRanking[1]) shown += std::to_string(player->m_iRank);
  EXPECT_EQ(shown, "12003");
}

// A failed request takes back the friends window alone, and the scene may go with all of them.
TEST_F(FriendsWindowsTest, NothingStaysWhenTheyEndFromOutside) {
  TapAt(kAddFriend);
  ASSERT_TRUE(IsBoxOpen());
  scene().m_iUIPVPFriends = 0;
  game.steps(2);
  EXPECT_FALSE(IsBoxOpen());
  EXPECT_EQ(scene().m_iUIAddFriend, 0);
  EXPECT_EQ(scene().m_iUIListFriend, 0);

  OpenFriends();
  TapAt(kAddFriend);
  ASSERT_TRUE(IsBoxOpen());
  CXEngine::GetInstPtr()->CreateView(3);
  EXPECT_FALSE(IsBoxOpen());
}

// Wherever a longer list was left, what fits the screen stands at its top.
TEST_F(FriendsWindowsTest, AShortListStandsStill) {
  constexpr PVRTVec2 kOwnNation{480, 100};
  constexpr int kNation = 7;
  scene().ReleaseRanking(1);
  for (int i = 0; i < 9; ++i) {
    CXGameUIGameServer& player = *scene().CreateRanking(1);
    player.m_strUserID = "Other" + std::to_string(i);
    player.m_iNation = i == 8 ? kNation : 0;
  }
  const PVRTVec3& scroll = scene().m_pvListScroll[1];
  scene().m_pvListScroll[1].y = -225;
  game.steps(3);
  EXPECT_EQ(scroll.y, -225);
  Options().m_iCurrentNation = kNation;
  TapAt(kOwnNation);
  EXPECT_EQ(scroll.y, 0);
  EXPECT_EQ(scene().m_plRanking[1].front()->m_iRank, 0);
  EXPECT_EQ(scene().m_plRanking[1].back()->m_iRank, 1);
}

TEST_F(FriendsWindowsTest, ADamagedFriendIsHeldToTheTables) {
  Back();
  CXFileIOGamePVPFriendList& saved = *GetSave<CXFileIOGamePVPFriendList>();
  saved.m_iTotalList = 1;
  XFileGamePVPFriendList& entry = saved.m_XFriendList[0];
  std::snprintf(entry.strUserID, sizeof entry.strUserID, "Ab1");
  entry.iNation = entry.iFamily = entry.iBestUnit = entry.iBestCostume = 1 << 30;
  OpenFriends();
  TapAt(kFriendList);
  EXPECT_EQ(scene().m_plRanking[2].size(), 1u);
  Back();
  EXPECT_EQ(scene().m_iUIListFriend, 0);
}

// With a server that some players' files take their time to come from
class SlowPlayersTest : private ServerOnThisMachine, public MatchLobbyTest {
 protected:
  SlowPlayersTest() : ServerOnThisMachine(Server::empty), MatchLobbyTest(settings) {}

  void Await(const std::function<bool()>& isThere) { ASSERT_TRUE(WaitUntil(game, isThere)); }

  // Chance leaves some of them out of a list, but never all.
  void WritePlayers() {
    for (const char* code : {"Ab1", "Ab2", "Ab3", "Ab4", "Ab5", "Ab6", "Ab7", "Ab8", "Pal1"}) {
      const auto player = std::make_unique<XGameUploadDatas>();
      player->strUserID = player->strName = code;
      files.write(kFolder + code + ".txt", WriteCloudText(*player));
    }
  }

  // The only one in the player's list
  static const XFileGamePVPFriendList& SaveFriend() {
    CXFileIOGamePVPFriendList& friends = *GetSave<CXFileIOGamePVPFriendList>();
    friends.m_iTotalList = 1;
    std::snprintf(friends.m_XFriendList[0].strUserID, 64, "Pal1");
    StoreSave<CXFileIOGamePVPFriendList>();
    return friends.m_XFriendList[0];
  }

  void OpenFriends() {
    ASSERT_NO_FATAL_FAILURE(EnterHub(40));
    Options().m_iVSHintCount = 3;
    Tap(kVSButton);
    game.steps(60);
    TapAt(kFriends);
    ASSERT_NO_FATAL_FAILURE(Await([] { return scene().m_plRanking[1].size() > 1; }));
    game.steps(160);
  }

  const std::string kFolder = "gameserver/tarvolinpvp/";
  using ServerOnThisMachine::files, ServerOnThisMachine::server;
};

TEST_F(SlowPlayersTest, TheListOfFriendsCanBeLeftWhileTheyCome) {
  WritePlayers();
  server.spoil(HttpServer::Fault::late, kFolder + "Pal1.txt");
  SaveFriend();
  ASSERT_NO_FATAL_FAILURE(OpenFriends());
  TapAt(kFriendList);
  ASSERT_NE(scene().m_iUIListFriend, 0);
  EXPECT_FALSE(GetNetwork()->m_vecContentsType[0].empty());
  platform::back();
  game.steps(12);
  EXPECT_EQ(scene().m_iUIListFriend, 0);
}

// Nor does it open by itself when the answer comes at last.
TEST_F(SlowPlayersTest, TheListOfFriendsCanBeLeftWhileOneIsRenewed) {
  constexpr PVRTVec2 kRenew{842, 170};
  WritePlayers();
  const XFileGamePVPFriendList& renewed = SaveFriend();
  ASSERT_NO_FATAL_FAILURE(OpenFriends());
  TapAt(kFriendList);
  WaitForServer(game);  // he is also among the players of the list
  server.forget();
  server.spoil(HttpServer::Fault::late, kFolder + "Pal1.txt");
  TapAt(kRenew);
  const std::string request = "GET " + kFolder + "Pal1.txt";
  ASSERT_NO_FATAL_FAILURE(Await([&] { return std::ranges::count(server.asked(), request) != 0; }));
  platform::back();
  game.steps(12);
  EXPECT_EQ(scene().m_iUIListFriend, 0);
  server.release();
  ASSERT_NO_FATAL_FAILURE(Await([&] { return renewed.strNickName[0] != 0; }));
  game.steps(12);
  EXPECT_EQ(scene().m_iUIListFriend, 0);
}

// Else nobody would ask for the others any more, nor for the player himself.
TEST_F(SlowPlayersTest, WhoComesForAListThatWasLeftIsInNoOther) {
  WritePlayers();
  for (const char* code : {"Ab1", "Ab2", "Ab3", "Ab4"})
    server.spoil(HttpServer::Fault::late, kFolder + code + ".txt");
  ASSERT_NO_FATAL_FAILURE(OpenFriends());
  for (int i = 0; i < 20 && scene().m_iGameModePVPStep != 0; ++i) {
    platform::back();
    game.steps(12);
  }
  Tap(kVSButton);
  game.steps(60);
  server.release();
  for (int i = 0; i < 200; ++i) {
    game.steps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  TapAt(kFriends);
  Await([] {
    const auto& players = scene().m_plRanking[1];
    return std::any_of(players.begin(), players.end(), [](const auto& player) {
      return player->m_strUserID == GetSave<CXFileIODeviceID>()->m_szGameID;
    });
  });
}

// The listing names him, but his file is no player's. Two more spellings are tried, while the
// player waits, begins another search, or goes away.
TEST_F(SlowPlayersTest, NothingIsToldOfASearchThatWasLeft) {
  enum { kWaits, kBeginsAnew, kGoes };
  WritePlayers();
  server.answer(kFolder + "Pal1.txt", 200, "nobody");
  ASSERT_NO_FATAL_FAILURE(OpenFriends());
  for (const int meanwhile : {kWaits, kBeginsAnew, kGoes}) {
    SCOPED_TRACE(meanwhile);
    TapAt(kAddFriend);
    platform::type("pal1");
    game.steps(2);
    server.spoil(HttpServer::Fault::late, kFolder + "Pal1.txt");
    TapAt(kSearch);
    const auto& file = GetNetwork()->m_XNetworkValue[33];
    ASSERT_NO_FATAL_FAILURE(Await([&] { return file.m_iBusy != 0; }));
    const int number = file.m_iNumber;
    TapAt(kSearch, 20);
    EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty()) << "the second press waits";
    EXPECT_EQ(file.m_iNumber, number);
    const int windows = meanwhile == kWaits ? 0 : meanwhile == kBeginsAnew ? 1 : 3;
    for (int i = 0; i < windows; ++i) {
      platform::back();
      game.steps(12);
    }
    EXPECT_EQ(scene().m_iGameModePVPStep != 0, meanwhile != kGoes);
    if (meanwhile == kBeginsAnew) TapAt(kAddFriend);
    const auto& notices = GetBattleUI()->m_vecPopUp;
    server.release();
    if (meanwhile == kWaits) {
      EXPECT_TRUE(WaitUntil(game, [&] { return !notices.empty(); }));
    }
    for (int i = 0; i < 300 && meanwhile != kWaits; ++i) {
      game.steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(notices.empty(), meanwhile != kWaits);
    CloseAbove();
    if (meanwhile != kGoes) platform::back();
    game.steps(12);
  }
}

}  // namespace
