/*
 * Checks how the opponents of a match and the entries of the ranking lists are found, fetched and
 * shown. A listing of file names comes first; names from it are drawn for places 1 to 5 or put on
 * a list, and each player's file is then read into the registry, the parameters or a ranking.
 * Replies are set by a part of the address and take effect in the frames that steps() runs, which
 * also hold the lobby open or closed. Place 0 of the saved opponents is the player himself.
 */
#include <gmock/gmock.h>

#include <set>

#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "platform/request.h"
#include "support/hub_test.h"

namespace {

// The file for a place of the match is fetched with kVSListing plus that place, which is 25 to 29.
constexpr int kVSListing = 24, kVSPlayers = 30, kVSPlayer = 31, kSharkPlayers = 36, kPostVS = 124;

std::unique_ptr<XGameUploadDatas> MakePlayer(const std::string& code, int family = kHeroes) {
  auto player = std::make_unique<XGameUploadDatas>();
  player->strUserID = code;
  player->strName = "Name" + code;
  player->iFamily = family;
  player->tLevelHeroes[4] = {.fLV = 10, .bBuy = 1};
  // Hero codes lie 45 above the unit's index, so 49 is hero 4, the one unit that is bought above.
  player->tSlotHeroes[2] = {1, 49};
  return player;
}

class PlayersTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    // A skip in the base class does not end this method, and without a hub the steps below have
    // nothing to run on.
    if (IsSkipped()) return;
    SetCode("Own7");
    steps(5);
    // The requests of the start are dropped, so that asked() lists those of the test.
    platform::forgetRequests();
  }

  static void SetCode(const char* code) {
    std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "%s", code);
  }

  static XGameNetworkValue& slot(int id) { return GetNetwork()->m_XNetworkValue[id]; }

  // In a VS lobby with the sharks' rankings, unless told otherwise
  void steps(int frames) {
    constexpr int kRunning = 3;
    // The state is set before each frame and once more after the last, because the game may change
    // it and the test's next call must still find it.
    for (int i = 0; i <= frames; ++i) {
      scene().m_iGameModePVPStep = scene().m_iUISharkRankings = isLobby ? kRunning : 0;
      scene().m_bPause = isLobby;  // the open lobby rests, and asks for nobody itself
      if (i < frames) game.steps(1);
    }
  }

  void ask(int id, int select = 0, const std::string& file = "") {
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    update.m_iSelect = select;
    update.SetName2(file);
    // Ids from kFirstPost on are uploads and go through OnPost.
    id < CCNetwork::kFirstPost ? GetNetwork()->OnSend(id, &update)
                               : GetNetwork()->OnPost(id, &update);
  }

  // Until the whole list has come
  std::vector<std::string> list(int kind) {
    // Ranking 1 has its marks in the first list, the sharks' ranking in the second. If marks
    // remain after 200 frames, the codes that have come by then are returned.
    const int marks = kind == 1 ? 0 : 1;
    for (int i = 0; i < 200 && !GetNetwork()->m_vecContentsType[marks].empty(); ++i) steps(1);
    std::vector<std::string> codes;
    for (const auto& player : scene().m_plRanking[kind]) codes.push_back(player->m_strUserID);
    return codes;
  }

  static std::vector<std::string> asked() {
    std::vector<std::string> names;
    for (const platform::Request& request : platform::sentRequests())
      names.push_back(request.url.substr(request.url.rfind('/') + 1));
    return names;
  }

  int isLobby = 1;
};

using testing::ElementsAre;

TEST_F(PlayersTest, EachPlaceOfAMatchDrawsFromItsPartOfTheListing) {
  std::string listing;
  // Of the 400 names 300 are kept, so index 299 is the last one filled.
  for (int i = 0; i < 400; ++i) listing += std::to_string(i) + ".txt/";
  // A saved opponent in place 4 keeps it. Place 5 has just a name on show and is drawn anew.
  Registry().m_tGamePVPSavedID[4].strUserID = "Friend";
  Registry().m_tGamePVPUploadDatas[4].strName = "Friend";
  Registry().m_tGamePVPUploadDatas[5].strName = "Before";
  Registry().m_tGamePVPSavedID[0].uiPVPScore = 7;
  platform::answer("_Read_File.php", 200, listing);
  platform::answer(".txt", 200, WriteCloudText(*MakePlayer("Foe")));
  GetNetwork()->OnSend(kVSListing);
  steps(3);
  EXPECT_EQ(Registry().m_strGamePVPFileList[299], "299.txt");
  EXPECT_EQ(Registry().m_strGamePVPFileList[300], "");
  for (const int place : {1, 2, 3, 5}) {
    // Each place draws from its own fifty names: place 1 from 0 to 49, place 3 from 100 to 149,
    // place 5 from 200 to 249.
    EXPECT_EQ(std::stoi(Registry().m_strGamePVPUserID[place]) / 50, place - 1);
    EXPECT_EQ(Registry().m_tGamePVPUploadDatas[place].strName, "NameFoe");
    EXPECT_EQ(slot(kVSListing + place).m_iDone, 1);
  }
  EXPECT_EQ(Registry().m_tGamePVPUploadDatas[4].strName, "Friend");
  EXPECT_EQ(Registry().m_tGamePVPSavedID[0].uiPVPScore, 7u);

  // 27 is kVSListing plus 3. The listing then fills that place alone, which is why place 2 stays
  // empty, and the wish is reset to 0.
  GetNetwork()->m_iVSmodeEachID = 27;  // the third place anew
  for (int place = 1; place < 6; ++place) Registry().m_strGamePVPUserID[place].clear();
  GetNetwork()->OnSend(kVSListing);
  steps(3);
  EXPECT_EQ(std::stoi(Registry().m_strGamePVPUserID[3]) / 50, 2);
  EXPECT_EQ(Registry().m_strGamePVPUserID[2], "");
  EXPECT_EQ(GetNetwork()->m_iVSmodeEachID, 0);
}

TEST_F(PlayersTest, AShortListingServesAllPlacesOfAMatch) {
  // Three names cannot fill a part for each place, so all places draw from the same few. The
  // script at the front must not be drawn.
  platform::answer("_Read_File.php", 200, "_Read_File.php/a.txt/b.txt/c.txt/");
  platform::answer(".txt", 200, WriteCloudText(*MakePlayer("Foe")));
  GetNetwork()->OnSend(kVSListing);
  steps(3);
  for (int place = 1; place < 6; ++place)
    EXPECT_EQ(Registry().m_tGamePVPUploadDatas[place].strName, "NameFoe") << place;
}

TEST_F(PlayersTest, NobodyHasTwoPlacesInAMatch) {
  GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize = 3;  // all places
  std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "own7");
  platform::answer("_Read_File.php", 200, "own7.txt/a.txt/b.txt/c.txt/d.txt/e.txt/f.txt/");
  platform::answer(".txt", 200, WriteCloudText(*MakePlayer("Foe")));
  GetNetwork()->OnSend(kVSListing);
  steps(3);
  // Place 0 is left out. Five places that give a set of five names have no name twice, and the
  // player's own file is not among them.
  std::set<std::string> places(std::begin(Registry().m_strGamePVPUserID) + 1,
                               std::end(Registry().m_strGamePVPUserID));
  EXPECT_EQ(places, (std::set<std::string>{"a.txt", "b.txt", "c.txt", "d.txt", "e.txt"}));

  // With fewer players a match, those of the hidden places can come.
  for (const int team : {3, 1}) {
    GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize = team;
    std::set<std::string> others;
    // A hundred draws for place 1 bring one name while the names of the other places are barred,
    // and five once the hidden places no longer count.
    for (int i = 0; i < 100; ++i) others.insert(DrawOpponentFile(1, 0));
    EXPECT_EQ(others.size(), team == 3 ? 1u : 5u);
  }
}

TEST_F(PlayersTest, WhatComesAfterTheLobbyLeavesTheMatchAlone) {
  Registry().m_tGamePVPUploadDatas[1].strName = "Shown";
  // The reply with select 1 would renew Foe in place 2. His level there stays 0, yet the slots and
  // marks must be freed as usual.
  Registry().m_tGamePVPSavedID[2].strUserID = "Foe";
  platform::answer("_Read_File.php", 200, "a.txt/b.txt/c.txt/");
  platform::answer(".txt", 200, WriteCloudText(*MakePlayer("Foe")));
  isLobby = 0;
  steps(2);
  GetNetwork()->OnSend(kVSListing);
  GetNetwork()->OnSend(kVSListing + 1);
  ask(kVSPlayer, 0, "Foe.txt");
  ask(kVSPlayer, 1, "Foe.txt");
  steps(3);
  EXPECT_EQ(Registry().m_tGamePVPUploadDatas[1].strName, "Shown");
  EXPECT_EQ(Params().m_XGameVSPlayer[2][4].iLV, 0);
  for (const int id : {kVSListing, kVSPlayer}) EXPECT_EQ(slot(id).m_iBusy, 0);
  EXPECT_TRUE(GetNetwork()->m_vecContentsType[0].empty());
}

// Replies may overtake each other.
TEST_F(PlayersTest, ALateReplyLeavesThePlaceToWhoWasChosenSince) {
  platform::answer("Late.txt", 200, WriteCloudText(*MakePlayer("Late")));
  for (const int place : {1, 2}) {
    Registry().m_strGamePVPUserID[place] = "Late.txt";
    Registry().m_tGamePVPUploadDatas[place].strName = "Chosen";
    // Both requests leave while the place still stands for Late. What the place holds has to be
    // compared again when the reply comes.
    GetNetwork()->OnSend(kVSListing + place);
  }
  Registry().m_strGamePVPUserID[1] = "Chosen.txt";       // drawn anew
  Registry().m_tGamePVPSavedID[2].strUserID = "Friend";  // picked from a list
  steps(3);
  for (const int place : {1, 2}) {
    EXPECT_EQ(slot(kVSListing + place).m_iBusy, 0);
    EXPECT_EQ(Registry().m_tGamePVPUploadDatas[place].strName, "Chosen") << place;
  }
}

TEST_F(PlayersTest, WhatIsNoListingChangesNothing) {
  scene().CreateRanking(1)->m_strUserID = "Before";
  scene().CreateRanking(5);
  Registry().m_tGamePVPUploadDatas[1].strName = "Before";
  // Apart from the empty text these are successful replies without a single player's file in them:
  // a script and a name without .txt don't count.
  for (const char* text : {"", "/", "#", "\n\n", "Not found.", "_Create_File.php/x/"}) {
    platform::answer(".php", 200, text);
    GetNetwork()->OnSend(kVSListing);
    for (const int id : {kVSPlayers, kSharkPlayers}) ask(id);
    const bool isEmpty = *text == 0;  // a failed request, which empties the lists
    steps(2);
    for (const int id : {kVSListing, kVSPlayers, kSharkPlayers}) {
      EXPECT_EQ(slot(id).m_iBusy, 0) << text;
      EXPECT_EQ(slot(id).m_iDone, 0) << text;
    }
    EXPECT_EQ(Registry().m_tGamePVPUploadDatas[1].strName, "Before") << text;
    EXPECT_EQ(scene().m_plRanking[1].size(), isEmpty ? 0u : 1u) << text;
    // The next texts must again find one entry that they could wrongly remove.
    if (isEmpty) scene().CreateRanking(1);
  }
}

TEST_F(PlayersTest, AListHoldsThePlayerHisOpponentsAndFriends) {
  CXFileIOGamePVPFriendList& friends = *GetSave<CXFileIOGamePVPFriendList>();
  friends.m_iTotalList = 1;
  std::snprintf(friends.m_XFriendList[0].strUserID, 64, "Pal");
  Registry().m_tGamePVPSavedID[3].strUserID = "Foe";
  for (const char* code : {"Own7", "Pal", "Foe"}) {
    auto player = MakePlayer(code);
    // The first letter serves as progress: P is 80, O is 79 and F is 70, hence the order Pal,
    // Own7, Foe.
    player->iProgress = *code;  // by it they are ordered
    platform::answer(code + std::string(".txt"), 200, WriteCloudText(*player));
  }
  platform::answer("_Read_GamePVP.php", 200, "last.txt/");
  // Cleared so that the value 1 below can be traced to the renewed opponent.
  scene().m_iBattleVSmodeMatch = 0;
  ask(kVSPlayers);
  steps(1);
  EXPECT_THAT(list(1), ElementsAre("Pal", "Own7", "Foe"));
  EXPECT_NE(Registry().m_tGamePVPSavedID[3].iLeaderLevel, 0);  // the opponent was renewed
  EXPECT_EQ(Params().m_XGameVSPlayer[3][4].iObjectID, 5);      // and is shown as who he is
  EXPECT_EQ(scene().m_iBattleVSmodeMatch, 1);
  // With this kind of score the sharks' list is left with the player himself, though the same
  // files are there.
  GetSave<CXFileIOOptionsExt>()->m_iRankingScoreKind = 1;
  ask(kSharkPlayers);
  steps(1);
  EXPECT_THAT(list(5), ElementsAre("Own7"));
}

TEST_F(PlayersTest, WithoutAServerOthersAreThereAllTheSame) {
  // No answer is set in this test, so the players come from the replies that ship with the game.
  for (const auto& [request, kind] : {std::pair(kVSPlayers, 1), std::pair(kSharkPlayers, 5)}) {
    ask(request);
    steps(1);
    EXPECT_GT(list(kind).size(), 2u);
    for (const auto& player : scene().m_plRanking[kind]) {
      EXPECT_GT(player->m_fScore, 0) << player->m_strNickName;
      EXPECT_GT(player->m_iBestLevel, 0) << player->m_strNickName;
    }
  }
  GetNetwork()->OnSend(kVSListing);
  steps(3);
  for (int place = 1; place <= 5; ++place)
    EXPECT_EQ(Registry().m_tGamePVPUploadDatas[place].iDownloaded, 1) << place;
}

TEST_F(PlayersTest, AboutSevenOfTenNamesAreListed) {
  // The player's own code in other letters, ended by a slash, while the other names end with line
  // breaks; both separators are read.
  std::string listing = "own7.TXT/";
  for (int i = 0; i < 1000; ++i) listing += std::to_string(i) + ".txt\n";
  platform::answer("_Read_GamePVP.php", 200, listing);
  for (const int more : {0, 1}) {
    GetSave<CXFileIOOptionsExt>()->m_iPVPFriendsTab = more;
    ask(kVSPlayers);
    steps(1);
    // Even seven of ten from 1000 names would exceed the limits, so these decide: 200 names, or
    // 500 with the other tab. One less is accepted.
    const size_t count = GetNetwork()->m_vecContentsType[0].size();
    EXPECT_GE(count, more != 0 ? 499u : 199u);
    EXPECT_LE(count, more != 0 ? 500u : 200u);
    EXPECT_TRUE(list(1).empty());  // none of them is there
  }
}

TEST_F(PlayersTest, ARememberedOpponentReturnsAndIsForgottenOnlyWithHisFile) {
  // A reference into the save, so that each check below sees its present state.
  const auto& remembered = GetSave<CXFileIOGamePVPNameList>()->m_XNameList[2].strUserID;
  std::snprintf(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[2].strUserID, 64, "Foe");
  // An error of the server says nothing about the file, so the name stays; the 404 further down is
  // what clears it.
  platform::answer("Foe.txt", 500, "");
  ask(kVSPlayer, 1, "Foe.txt");
  steps(2);
  EXPECT_STREQ(remembered, "Foe");

  // The file spells the code differently from the remembered name. It still counts as the same
  // player, and the saved code takes the file's spelling.
  platform::answer("Foe.txt", 200, WriteCloudText(*MakePlayer("foe")));
  scene().m_iBattleVSmodeMatch = 0;
  ask(kVSPlayer, 1, "Foe.txt");
  steps(2);
  EXPECT_EQ(Registry().m_tGamePVPSavedID[2].strUserID, "foe");
  EXPECT_EQ(Params().m_XGameVSPlayer[2][4].iLV, 10);
  EXPECT_NE(scene().m_iBattleVSmodeMatch, 0);

  platform::answer("Foe.txt", 404, "");
  ask(kVSPlayer, 1, "Foe.txt");
  steps(2);
  EXPECT_STREQ(remembered, "");
  EXPECT_EQ(Registry().m_tGamePVPSavedID[2].strUserID, "");
  EXPECT_EQ(scene().m_iBattleVSmodeSlot[2], 1);
}

TEST_F(PlayersTest, TheStrongestUnitLeadsADeck) {
  struct Case {
    int family;
    int first, second;  // codes in the deck, and in the new one
    int leader;
    float level;
  };
  // A code becomes a unit by its family's own offset: hero 46 is unit 1, droid 10015 is unit 9,
  // bug 20002 is unit 2. Where no unit is found the result is unit 0 with level 0.
  for (const Case& c : {
           Case{kHeroes, 46, 0, 1, 5},
           Case{7, 30, 0, 0, 5},  // both out of range
           Case{kDroids, 10015, 0, 9, 5},
           Case{kDroids, 0, 10015, 0, 0},  // only the first deck takes it for the last unit
           Case{kDroids, 0, 46, 0, 0},     // a hero
           Case{kBugs, 20001, 20002, 2, 7},
           Case{kDevils, -1, 0, 0, 0},
       }) {
    auto player = std::make_unique<XGameUploadDatas>();
    player->iFamily = c.family;
    // Unit 2 has level 7 and the others 5, so of the bugs 20001 and 20002 the second deck's unit 2
    // wins.
    for (auto* levels :
         {player->tLevelHeroes, player->tLevelDroids, player->tLevelBugs, player->tLevelDevils})
      for (int unit = 0; unit < 128; ++unit)
        levels[unit] = {.fLV = unit == 2 ? 7.f : 5.f, .bBuy = 1};
    // The decks of all families get the same code, so that the family alone decides which deck and
    // levels are read. Code 0 leaves the slot unused.
    for (auto* deck :
         {player->tSlotHeroes, player->tSlotDroids, player->tSlotBugs, player->tSlotDevils})
      deck[3] = {c.first != 0, c.first};
    player->tSlotSet02[0] = {c.second != 0, c.second};
    const XDeckLeader leader = FindDeckLeader(*player, true);
    EXPECT_EQ(leader.iUnit, c.leader) << c.family << " " << c.first;
    EXPECT_EQ(leader.fLevel, c.level) << c.family << " " << c.first;
  }
}

TEST(PowerScore, HasALimitButForTheScoreOfMatches) {
  auto player = std::make_unique<XGameUploadDatas>();
  player->iProgress = 40;
  player->iPoint = 3;
  player->iPointBest = 500;
  player->uiPVPScore = 20;
  const auto record = std::make_unique<CXGameUIGameServer>();
  SetOpponent(*record, 1, *player, {.fPower = 1000});
  // The power of 1000 gives 10, progress 40, the points 3 times 100 and the best points 5. These
  // 355 hundredths and the match score of 20 make 23.55.
  EXPECT_FLOAT_EQ(record->m_fScore, 20 + (10 + 40 + 300 + 5) * 0.01f);
  // So many points run into the limit of 10000000. The match score of 20 is added outside of it
  // and still shows.
  player->iPoint = 2000000000;
  SetOpponent(*record, 1, *player, {});
  EXPECT_FLOAT_EQ(record->m_fScore, 10000020);
}

// Else an upload would replace the score by nothing.
TEST_F(PlayersTest, TheVSScoreIsReadBeforeItIsWritten) {
  XGameUploadDatas& own = Registry().m_tGamePVPSavedID[0];
  own.uiPVPScore = 5;  // won before the file came
  // The read fails, so the upload must not follow: its request ends with the player's own file as
  // the one address asked for.
  platform::answer("Own7.txt", 500, "");
  platform::answer("_Create_File.php", 200, "stored");
  ask(kPostVS, 1);
  EXPECT_EQ(slot(kPostVS).m_iBusy, 1);
  steps(3);
  EXPECT_EQ(slot(kPostVS).m_iBusy, 0);
  EXPECT_THAT(asked(), ElementsAre("Own7.txt"));

  auto player = MakePlayer("Own7");
  player->uiPVPScore = 300;
  platform::answer("Own7.txt", 200, WriteCloudText(*player));
  platform::forgetRequests();
  ask(kPostVS, 1);
  steps(4);
  // The 5 won before the file was read are added to its 300. This happens once, and the next
  // upload goes out without another read.
  EXPECT_EQ(own.uiPVPScore, 305u);
  EXPECT_GE(own.uiPowerScore, 300u);
  EXPECT_EQ(asked().front(), "Own7.txt");
  platform::forgetRequests();
  ask(kPostVS, 1);
  steps(4);
  EXPECT_THAT(asked(), testing::Not(testing::Contains("Own7.txt")));

  own.uiPVPScore = 400;  // a win that the file doesn't know
  own.uiPowerScore = 0;
  // The file still says 300. Now that the score has been read once, the higher 400 stays and
  // nothing is added to it.
  GetNetwork()->AskForOwnScore();
  steps(4);
  EXPECT_EQ(own.uiPVPScore, 400u);
  EXPECT_GE(own.uiPowerScore, 400u) << "what the next opponent is measured by";
}

TEST_F(PlayersTest, ReleasedListsLeaveNoPresetBehind) {
  // The preset points at an entry of list 1. Releasing list 2 must not touch it, while releasing
  // list 1 would leave it pointing at a destroyed entry.
  scene().m_pPVPFriendsPreset = scene().CreateRanking(1);
  scene().m_iPVPFriendsPreset = 1;
  scene().ReleaseRanking(2);
  EXPECT_NE(scene().m_pPVPFriendsPreset, nullptr);
  scene().ReleaseRanking(1);
  EXPECT_EQ(scene().m_pPVPFriendsPreset, nullptr);
  EXPECT_EQ(scene().m_iPVPFriendsPreset, 0);
}

using OpponentsTest = HubTest;

// From the name that the last run has left to the battle. The list of players renews him while the
// match stands.
TEST_F(OpponentsTest, ARememberedOpponentIsShownRenewedAndFought) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(100));
  // With one opponent in the match, place 1 is the one to follow, and the name below is remembered
  // for it.
  GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize = 1;
  GetSave<CXFileIOOptionsExt>()->m_iVSHintCount = 3;  // the player knows what matches are
  std::snprintf(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[1].strUserID, 64, "Foe");
  StoreSave<CXFileIOGamePVPNameList>();
  auto foe = MakePlayer("Foe");
  // Goes through all 128 units, so that one left over from an earlier version of the opponent is
  // found as well.
  const auto expect = [&](int hero, int level) {
    SCOPED_TRACE(level);
    for (int unit = 0; unit < 128; ++unit)
      EXPECT_EQ(Params().m_XGameVSPlayer[1][unit].iLV, unit == hero ? level : 0);
    EXPECT_EQ(Registry().m_tGamePVPUploadDatas[1].strName, "NameFoe");
  };
  platform::answer("Foe.txt", 200, WriteCloudText(*foe));
  Tap(kVSButton);
  game.steps(60);
  expect(4, 10);
  EXPECT_EQ(scene().m_XBattleSideInfo[1].iLeaderUnit, 4);

  // Hero 2 with level 12 takes over the deck's slot through code 47. Hero 4 is still bought but no
  // longer in the deck, so his level has to vanish from place 1.
  foe->tLevelHeroes[2] = {.fLV = 12, .bBuy = 1};
  foe->tSlotHeroes[2] = {1, 47};
  platform::answer("Foe.txt", 200, WriteCloudText(*foe));
  platform::tap(330, 120);  // friends
  game.steps(60);
  platform::back();  // the lobby rests below their window
  game.steps(10);
  expect(2, 12);
  EXPECT_EQ(scene().m_XBattleSideInfo[1].iLeaderUnit, 2);

  platform::tap(1030, 570);  // start
  game.steps(3);
  // The battle is loaded as a new view, and the renewed opponent has to outlast that change.
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  ASSERT_GT(scene().m_iBattleTick, 1);
  expect(2, 12);
}

}  // namespace
