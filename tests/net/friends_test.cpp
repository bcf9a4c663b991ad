#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <memory>

#include "app/system_basic.h"
#include "data/game_gift.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "platform/files.h"
#include "platform/request.h"
#include "support/http_server.h"
#include "support/running_game.h"
#include "support/server_test.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kFind = 32, kFindFile = 33, kRenew = 34;
constexpr const char* kFolders[] = {"gameserver/tarvolinpvp/", "gameserver/tarvolinupdate/",
                                    "gameserver/tarvolinupload/"};

class FriendsTest : public testing::Test {
 protected:
  FriendsTest() : server(files.path("")) {
    for (const char* folder : kFolders) files.write(std::string(folder) + "other.txt", "other 1");
    platform::Settings settings = NoPicture();
    settings.server = server.url;
    settings.assets = files.path("no assets");  // loads at once
    game = std::make_unique<RunningGame>(settings);
    EXPECT_TRUE(game->loadView());
    WaitForServer(*game);
    server.forget();
  }

  static std::string MakeText(const std::string& code, int stages) {
    const auto player = std::make_unique<XGameUploadDatas>();
    player->strUserID = code;
    player->iVersion = 1;
    player->iProgress = stages;
    player->strName = "Jo";
    player->iNation = 17;
    player->iFamily = 3;
    player->tLevelDevils[4] = {.fLV = 6, .bBuy = 1};
    return WriteCloudText(*player);
  }

  void Search(int id, const char* code) {
    constexpr int kText = 64;
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    std::snprintf(GetSave<CXFileIODeviceID>()->m_szFriendSearchID, kText, "%s", code);
    if (id == kRenew) update.SetName2(code);
    GetNetwork()->OnSend(id, &update);
    WaitForServer(*game);
  }

  // Outside it nobody is told.
  static void OpenWindow() { GetGameUIScene()->m_iUIPVPFriends = 1; }

  static int CountGems() {
    int gifts = 0;
    for (const XFileGameGift& gift : GetSave<CXFileIOGameGift>()->m_XFileGameGift)
      gifts += gift.m_iGiftUse != 0 && gift.m_iGiftKind == GIFT_GEMS && gift.m_iGiftType == 2;
    return gifts;
  }

  static CXFileIOGamePVPFriendList& Friends() { return *GetSave<CXFileIOGamePVPFriendList>(); }

  TempFolder files;
  HttpServer server;
  std::unique_ptr<RunningGame> game;
};

TEST_F(FriendsTest, AreFoundInEveryFolderWhateverTheCase) {
  for (int folder = 0; folder < 3; ++folder) {
    const std::string code = "Ab" + std::to_string(folder) + "Cd";
    files.write(kFolders[folder] + code + ".txt", MakeText(code, 50));
    Search(kFind, ("aB" + std::to_string(folder) + "cD").c_str());
    ASSERT_EQ(Friends().m_iTotalList, folder + 1);
    const XFileGamePVPFriendList& entry = Friends().m_XFriendList[folder];
    EXPECT_EQ(entry.strUserID, code);
    EXPECT_STREQ(entry.strNickName, "Jo");
    EXPECT_EQ(entry.iNation, 17);
    EXPECT_EQ(entry.iFamily, 3);
    EXPECT_EQ(entry.tLevels[4].fLV, 6);
    EXPECT_EQ(GetGameUIScene()->m_strFriendFocus, code);
  }
}

TEST_F(FriendsTest, BringGemsOnceAndStandInTheListOnce) {
  files.write(std::string(kFolders[0]) + "Ab1.txt", MakeText("Ab1", 50));
  Search(kFind, "Ab1");
  EXPECT_EQ(CountGems(), 1);
  Search(kFind, "ab1");
  EXPECT_EQ(Friends().m_iTotalList, 1);
  std::fill_n(Friends().m_XFriendList[0].strUserID, 64, '\0');  // a friend no more
  Search(kFind, "ab1");
  EXPECT_EQ(Friends().m_iTotalList, 1);
  EXPECT_STREQ(Friends().m_XFriendList[0].strUserID, "Ab1");
  EXPECT_EQ(CountGems(), 1);
}

TEST_F(FriendsTest, AreRenewedInTheirEntry) {
  files.write(std::string(kFolders[1]) + "Ab1.txt", MakeText("Ab1", 50));
  Search(kFind, "Ab1");
  const int score = Friends().m_XFriendList[0].iScore;
  files.write(std::string(kFolders[1]) + "Ab1.txt", MakeText("Ab1", 5000));
  Search(kRenew, "Ab1");
  EXPECT_GT(Friends().m_XFriendList[0].iScore, score);
  EXPECT_EQ(GetGameUIScene()->m_iUIListFriendCall, 1);
  EXPECT_EQ(CountGems(), 1);

  const std::string whole = MakeText("Ab1", 5);
  // Behind a line, but before his decks, and amid a line
  for (const size_t size : {whole.find("\n\n") + 2, whole.size() / 2}) {
    const auto before = std::make_unique<XFileGamePVPFriendList>(Friends().m_XFriendList[0]);
    files.write(std::string(kFolders[1]) + "Ab1.txt", whole.substr(0, size));
    Search(kRenew, "Ab1");
    EXPECT_EQ(std::memcmp(before.get(), Friends().m_XFriendList, sizeof *before), 0)
        << "it has broken off at " << size;
  }
}

TEST_F(FriendsTest, AreNotToldToBeMissingWithoutAnAnswer) {
  for (const int status : {200, 500}) {
    server.answer(std::string(kFolders[0]) + "_Read_GamePVP.php", status, "<html>Log in</html>");
    GetBattleUI()->m_vecPopUp.clear();
    OpenWindow();
    Search(kFind, "Ab1");
    ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
    EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_strMessage1, GameText(kTextFriends, 15));
  }
}

// The search may have been left by then: nobody would close the list above the hub.
TEST_F(FriendsTest, OpenTheirListInPlaceOfTheSearchOnly) {
  CXGameUIScene& scene = *GetGameUIScene();
  for (const int searching : {0, 3}) {
    const std::string code = "Ab" + std::to_string(searching);
    files.write(kFolders[0] + code + ".txt", MakeText(code, 50));
    scene.m_iUIAddFriend = searching;
    Search(kFind, code.c_str());
    EXPECT_EQ(scene.m_iUIAddFriend, 0);
    EXPECT_EQ(scene.m_iUIListFriend, searching != 0);
    EXPECT_EQ(scene.m_strFriendFocus, code);
  }
}

// Another player's file, or none at all, under the code that was asked for
TEST_F(FriendsTest, AreOnlyWhoWasAskedFor) {
  for (const std::string& text : {MakeText("Ab2", 50), std::string("nothing here")}) {
    files.write(std::string(kFolders[0]) + "Ab1.txt", text);
    Search(kFind, "Ab1");
    EXPECT_EQ(Friends().m_iTotalList, 0);
    EXPECT_EQ(CountGems(), 0);
    EXPECT_EQ(GetNetwork()->m_XNetworkValue[kFindFile].m_iDone, 0);
  }
  server.forget();
  Search(kFind, "Nobody");
  EXPECT_EQ(server.asked().size(), 3u);
  EXPECT_EQ(Friends().m_iTotalList, 0);
}

// A folder in which nobody is left ends no search: the player learns that the code is unknown.
TEST_F(FriendsTest, AreSoughtBeyondAnEmptyFolder) {
  std::filesystem::remove(files.path(std::string(kFolders[0]) + "other.txt"));
  files.write(std::string(kFolders[1]) + "Ab1.txt", MakeText("Ab1", 50));
  Search(kFind, "Ab1");
  EXPECT_EQ(Friends().m_iTotalList, 1);
  GetBattleUI()->m_vecPopUp.clear();
  OpenWindow();
  Search(kFind, "Nobody");
  ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.back()->m_strMessage1, GameText(kTextFriends, 4));
}

TEST_F(FriendsTest, AFullListGivesItsLastPlaceToANewOne) {
  for (int i = 0; i < 63; ++i)
    std::snprintf(Friends().m_XFriendList[i].strUserID, 64, "friend%d", i);
  Friends().m_iTotalList = 63;
  Friends().m_iTotalSaved = 127;
  files.write(std::string(kFolders[0]) + "Ab1.txt", MakeText("Ab1", 50));
  Search(kFind, "Ab1");
  EXPECT_EQ(Friends().m_iTotalList, 63);
  EXPECT_EQ(Friends().m_iTotalSaved, 127);
  EXPECT_STREQ(Friends().m_XFriendList[62].strUserID, "Ab1");
  EXPECT_STREQ(Friends().m_XFriendSaved[127].strUserID, "Ab1");
}

// Nothing sends these yet, but the whole exchange works.
TEST_F(FriendsTest, MessagesAreReadOnceAndDeleted) {
  const std::string folder = "gameserver/tarvolinpvpchat/";
  files.write(folder + "a.txt", "hello # world");
  files.write(folder + "b.txt", " \n");
  GetNetwork()->OnSend(47);
  const auto isRead = [&] { return !std::filesystem::exists(files.path(folder + "a.txt")); };
  EXPECT_TRUE(WaitUntil(*game, isRead));
  EXPECT_TRUE(std::filesystem::exists(files.path(folder + "b.txt")));
}

}  // namespace
