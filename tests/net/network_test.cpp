/*
 * Drives the game's network code against a local server and checks what is sent, where it is
 * stored and how each request ends. OnSend and OnPost take an id and mark that id's slot busy; the
 * frames that wait() runs bring the reply, and m_iDone then tells whether it counted. The later
 * tests look below this at the rows that give a request its file and address, at the upload form,
 * at the limits of scores and at the polling while the game loads.
 */
#include "net/network.h"

#include <gtest/gtest.h>

#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/save_records.h"
#include "net/request_table.h"
#include "net/upload.h"
#include "platform/files.h"
#include "platform/hostapp.h"
#include "platform/log.h"
#include "platform/request.h"
#include "support/server_test.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"

namespace {

// Each id is also the index of the request's slot. Here the first two go through OnSend, the
// others through OnPost.
constexpr int kVersion = 8, kFriend = 33, kDeleteGift = 128, kGiveGift = 132, kChat = 133;

XGameServerUpdate Named(const char* name, int select = 0) {
  XGameServerUpdate update;
  update.m_iSelect = select;
  // A name of more than 63 characters is cut, and the text is terminated in any case.
  std::snprintf(update.m_szName2, 64, "%s", name);
  return update;
}

using NetworkTest = ServerTest;

TEST_F(NetworkTest, AnUploadIsStoredUnderItsNameAndDeletedAgain) {
  XGameServerUpdate gift = Named("Friend7");
  gift.m_vValue = {1500, 20.9f, -3};
  GetNetwork()->OnPost(kGiveGift, &gift);
  EXPECT_EQ(slot(kGiveGift).m_iBusy, 1);
  wait();
  EXPECT_EQ(slot(kGiveGift).m_iDone, 1);
  // The fraction of 20.9 is cut off and -3 becomes 0, so the values arrive as 1500, 20, 0.
  const std::string text = "Friend7\n0, 0, 1500, 20, 0, \n";
  EXPECT_EQ(platform::readFile(files.path("ad/vornadelkastrin/game_giftpvp/Friend7.txt")), text);
  // The server files the gift under the friend's name, while the copy kept on the device is named
  // by the player's own code.
  EXPECT_EQ(game->saves.contents().at("AbC123.txt"), text);

  const std::string own = files.path("ad/vornadelkastrin/game_gift/AbC123.txt");
  files.write("ad/vornadelkastrin/game_gift/AbC123.txt", "gift");
  // The request carries no update: the file to delete follows from the player's code.
  GetNetwork()->OnPost(kDeleteGift);
  wait();
  EXPECT_EQ(slot(kDeleteGift).m_iDone, 1);
  EXPECT_FALSE(std::filesystem::exists(own));
}

// The file has the player's code for its name, and that opens his backup.
TEST_F(NetworkTest, AnUploadThatCannotBeKeptGoesOutAndTellsNoCode) {
  // A folder that already has this name keeps the local copy from being written, so that the
  // upload has to go on without it.
  std::filesystem::create_directory(game->saves.path("AbC123.txt.new"));
  platform::clearLog();
  XGameServerUpdate gift = Named("Friend7");
  GetNetwork()->OnPost(kGiveGift, &gift);
  std::string log;
  for (const std::string& line : platform::logLines()) log += line + "\n";
  EXPECT_NE(log.find("could not be kept: "), std::string::npos);
  EXPECT_EQ(log.find("AbC123"), std::string::npos) << log;
  wait();
  EXPECT_EQ(slot(kGiveGift).m_iDone, 1);
}

TEST_F(NetworkTest, OnlyACompleteReplyWithASuccessStatusCounts) {
  const std::string path = "ad/vornadelkastrin/game_gift/_Delete_File.php";
  const auto deletes = [&] {
    // Without the reset the done mark of an earlier round could pass for the result of this one.
    slot(kDeleteGift).Reset();
    GetNetwork()->OnPost(kDeleteGift);
    wait();
    return slot(kDeleteGift).m_iDone;
  };
  server.answer(path, 200, "deleted");
  EXPECT_EQ(deletes(), 1);
  for (const int status : {301, 404, 413, 429, 500}) {
    server.answer(path, status, "Too large");
    EXPECT_EQ(deletes(), 0) << status;
  }
  // An empty body fails even with status 200.
  server.answer(path, 200, "");
  EXPECT_EQ(deletes(), 0);
  server.cutOff(path);
  EXPECT_EQ(deletes(), 0);
}

// Whatever a server may say in place of a file: it changes nothing, and no frame waits for it.
TEST_F(NetworkTest, WhatIsNoFileEndsItsRequestAndChangesNothing) {
  const std::string path = "ad/vornadelkastrin/game_version.txt";
  const std::string file = "1172 1172 #";
  const auto fetch = [&](const char* what) {
    SCOPED_TRACE(what);
    // Cleared first, so that a value other than 0 can come only from this reply. The slot's mark
    // must then agree with whether the value changed.
    Params().m_iGameCodeAOS = 0;
    GetNetwork()->OnSend(kVersion);
    wait();
    EXPECT_EQ(slot(kVersion).m_iDone, Params().m_iGameCodeAOS != 0);
    return slot(kVersion).m_iDone;
  };
  server.answer(path, 200, file);
  EXPECT_EQ(fetch("the file"), 1);
  for (const int status : {404, 413, 429, 500}) {
    // The error replies carry the valid file, so it is the status alone that must refuse them.
    server.answer(path, status, file);
    EXPECT_EQ(fetch("an error"), 0) << status;
  }
  // These come with status 200, and the two pages even contain the valid numbers. Neither capitals
  // nor a leading line break may hide that they are pages.
  for (const char* page : {"", "<!DOCTYPE html> 1172 1172 #", "\n<HTML>1172 1172 #"}) {
    server.answer(path, 200, page);
    EXPECT_EQ(fetch("no file"), 0) << page;
  }
  server.redirect(path, "http://example.invalid/");
  EXPECT_EQ(fetch("a redirect to another host"), 0);
  server.cutOff(path);
  EXPECT_EQ(fetch("a cut reply"), 0);
  server.endless(path);
  EXPECT_EQ(fetch("an endless reply"), 0);

  server.answer(path, 200, file);
  // While the server holds its reply, 100 frames must pass in less than 5 seconds and the slot
  // must stay busy. The same request then succeeds once the reply is let go.
  server.hold();
  GetNetwork()->OnSend(kVersion);
  const auto start = std::chrono::steady_clock::now();
  game->steps(100);
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
  EXPECT_EQ(slot(kVersion).m_iBusy, 1);
  server.release();
  wait();
  EXPECT_EQ(slot(kVersion).m_iDone, 1);
}

TEST_F(NetworkTest, ASilentServerFreesEverySlotInTimeAndChangesNothing) {
  using Clock = std::chrono::steady_clock;
  constexpr int kOpponent = 25, kOwnGift = 15, kSave = 120;
  platform::Settings settings = ServerSettings(server.url);
  // A short limit keeps the test short and is the measure for a frame too: one that takes as long
  // has waited for a reply.
  settings.requestMilliseconds = 1000;
  server.hold();
  // The old game is destroyed before the next one is built. The server holds its replies from
  // before that, so even loading gets none.
  game.reset();
  game = std::make_unique<RunningGame>(settings);
  ASSERT_TRUE(game->loadView());  // without any answer
  game->steps(5);                 // the hub puts the decks in order
  SetCode("AbC123");
  // Taken after the hub has ordered the decks and the code is set, else the comparison at the end
  // would see those changes.
  const std::string saves = CCNetwork::SetGameUploadDatas({});

  const XGameServerUpdate asked = Named("Max.txt");
  for (const int id : {kVersion, kOwnGift, kOpponent, kFriend}) GetNetwork()->OnSend(id, &asked);
  for (const int id : {kSave, kDeleteGift, kGiveGift}) GetNetwork()->OnPost(id, &asked);
  EXPECT_EQ(slot(kVersion).m_iBusy, 1);
  Clock::duration slowest{};
  const auto start = Clock::now();
  // The limit of 60 seconds turns a slot that is not freed into a failure instead of a hang.
  while (IsRequestUnderWay() && Clock::now() - start < std::chrono::seconds(60)) {
    const auto frame = Clock::now();
    game->steps(1);
    slowest = std::max(slowest, Clock::now() - frame);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_FALSE(IsRequestUnderWay());
  EXPECT_LT(slowest, std::chrono::milliseconds(settings.requestMilliseconds));
  for (const XGameNetworkValue& each : GetNetwork()->m_XNetworkValue) EXPECT_EQ(each.m_iDone, 0);
  EXPECT_EQ(CCNetwork::SetGameUploadDatas({}), saves);
}

// Else all players without a code would share the file ".txt", and a folder's page be read as one.
TEST_F(NetworkTest, ANameThatCantBeAFileSendsNothingAndFails) {
  // Besides the empty name these would leave the folder, enter another one, or break out of the
  // quoted file name in the form's header. The slot turns busy all the same and is then freed as
  // failed.
  for (const char* name : {"", "../x", "a/b", "a\"; x=\"", "a\r\nb"}) {
    const XGameServerUpdate gift = Named(name);
    GetNetwork()->OnPost(kGiveGift, &gift);
    EXPECT_EQ(slot(kGiveGift).m_iBusy, 1) << name;
    wait();
    EXPECT_EQ(slot(kGiveGift).m_iDone, 0) << name;
  }
  // The delete takes its file name from the player's code, so an empty code has to stop it as
  // well.
  SetCode("");
  GetNetwork()->OnPost(kDeleteGift);
  wait();
  EXPECT_TRUE(platform::sentRequests().empty());
}

TEST_F(NetworkTest, WhatHasNoTextOrParserYetIsNotSentAndFails) {
  const XGameServerUpdate chat;  // without a text
  GetNetwork()->OnPost(kChat, &chat);
  wait();
  EXPECT_EQ(slot(kChat).m_iDone, 0);
  // The database's requests and those that would empty the folders of all players end nowhere.
  for (const int id : {52, 106, 113, 119}) {
    GetNetwork()->OnSend(id, &chat);
    game->steps(3);
    EXPECT_EQ(slot(id).m_iBusy, 1) << id;
  }
  EXPECT_TRUE(platform::sentRequests().empty());
}

// Windows wait until no mark is left.
TEST_F(NetworkTest, EachPlayerOfAListLeavesItsMarkUntilHisFileEnds) {
  const XGameServerUpdate player = Named("Nobody.txt");
  // Three requests of id 31 leave three marks in the first list and the one of id 37 a mark in the
  // second, all before any reply.
  for (int i = 0; i < 3; ++i) GetNetwork()->OnSend(31, &player);
  GetNetwork()->OnSend(37, &player);
  EXPECT_EQ(GetNetwork()->m_vecContentsType[0].size(), 3u);
  EXPECT_EQ(GetNetwork()->m_vecContentsType[1].size(), 1u);
  // The three share a slot, which is free after the first.
  EXPECT_TRUE(WaitUntil(*game, [] { return GetNetwork()->m_vecContentsType[0].empty(); }));
  wait();
  EXPECT_TRUE(GetNetwork()->m_vecContentsType[1].empty());
}

TEST_F(NetworkTest, NothingHappensWithoutAConnection) {
  platform::offer("IsConnectedNetwork", [](const platform::HostArgs&) { return false; });
  // A mark from earlier shows that OnSend leaves before it touches the slot.
  slot(kVersion).m_iDone = 1;
  GetNetwork()->OnSend(kVersion);
  GetNetwork()->OnPost(kDeleteGift);
  EXPECT_EQ(slot(kVersion).m_iDone, 1);
  EXPECT_EQ(slot(kDeleteGift).m_iBusy, 0);
}

TEST_F(NetworkTest, AFriendWhomNobodyKnowsIsLookedForInThreeSpellings) {
  const XGameServerUpdate asked = Named("Max.Dat");
  GetGameUIScene()->m_iUIPVPFriends = 1;
  GetNetwork()->OnSend(kFriend, &asked);
  // The slot's value goes 1, 2, 0 as the spellings fail one after the other. A notice appears with
  // the last failure and not before.
  for (const int spellings : {1, 2, 0}) {
    const size_t notices = GetBattleUI()->m_vecPopUp.size();
    EXPECT_TRUE(WaitUntil(*game, [&] { return slot(kFriend).m_iValue == spellings; }));
    EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), notices + (spellings == 0)) << spellings;
  }
}

TEST_F(NetworkTest, EachRequestHasItsAddress) {
  SetCode("A b");
  CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID = "Load1";
  Registry().m_strGamePVPUserID[2] = "Foe.txt";
  // The address is compared without the server's part. It has special characters encoded, as in
  // A%20b, while the file name keeps them. Names come from the player's code, the load id, the
  // chosen opponent or the update. Where a script is addressed the file is named apart from it,
  // and id 133 appends .txt even to a name that has it.
  struct Case {
    int id, select;
    const char *address, *file;
  };
  for (const Case& c : {
           Case{3, 0, "ad/vornadelkastrin/tile_stage01.txt", "tile_stage01.txt"},
           Case{15, 0, "ad/vornadelkastrin/game_gift/A%20b.txt", "A b.txt"},
           Case{19, 0, "gameserver/vornadelkastrin/consent/A%20b.txt", "A b.txt"},
           Case{22, 0, "gameserver/tarvolinupload/Load1.txt", "Load1.txt"},
           Case{26, 0, "gameserver/tarvolinupdate/Foe.txt", "Foe.txt"},
           Case{30, 0, "gameserver/tarvolinpvp/_Read_GamePVP.php?&Info=12", "_Read_GamePVP.php"},
           Case{33, 1, "gameserver/tarvolinupdate/N%26n.txt", "N&n.txt"},
           Case{121, 0, "gameserver/tarvolinupdate/_Delete_File.php", "Load1.txt"},
           Case{133, 0, "gameserver/tarvolinpvpchat/_Create_File.php", "N&n.txt.txt"},
           Case{134, 0, "gameserver/tarvolinpvpchat/_Delete_File.php", "N&n.txt"},
       }) {
    XGameServerUpdate update = Named("N&n.txt", c.select);
    update.m_nInfo = 12;
    const XRequestRow* row = FindRequest(c.id, &update);
    ASSERT_NE(row, nullptr) << c.id;
    const std::string file = GetRequestFile(*row, &update);
    EXPECT_EQ(file, c.file);
    EXPECT_EQ(GetRequestAddress(*row, file, &update), server.url + c.address);
  }
  // Some rows depend on the update: id 30 has none without it, and id 32 has none for a selection
  // of 5.
  EXPECT_EQ(FindRequest(30, nullptr), nullptr);
  const XGameServerUpdate other = Named("x", 5);
  EXPECT_EQ(FindRequest(32, &other), nullptr);
}

// A listing may name the scripts that lie beside the players' files.
TEST_F(NetworkTest, NoNameOfAPlayerRunsAScript) {
  // The two spellings show that case makes no difference. The name is put both where id 25 looks,
  // the opponent in place 1, and into the update; an empty file name is the refusal.
  for (const char* name : {"_Delete_File_All.php", "_DELETE_FILE_ALL.PHP"}) {
    Registry().m_strGamePVPUserID[1] = name;
    for (const int id : {25, 31, 33, 35, 37, 48, 134}) {
      const XGameServerUpdate update = Named(name);
      const XRequestRow* row = FindRequest(id, &update);
      ASSERT_NE(row, nullptr) << id;
      EXPECT_EQ(GetRequestFile(*row, &update), "") << id << " " << name;
    }
  }
}

TEST(UploadForm, CarriesTwoFieldsAndAFile) {
  const std::string line = "---------------------------14737809831466499882746641449";
  // In a multipart body each part opens with two dashes and this line, and two more dashes behind
  // the last one end the body.
  EXPECT_EQ(WriteForm("a.txt", "text"),
            "\r\n--" + line + "\r\nContent-Disposition: form-data; name=\"data\"\r\n\r\ncomplete" +
                "\r\n--" + line + "\r\nContent-Disposition: form-data; name=\"player\"\r\n\r\n1" +
                "\r\n--" + line + "\r\nContent-Disposition: form-data; name=\"mobileFile\"; " +
                "filename=\"a.txt\"\r\nContent-Type: application/octet-stream\r\n\r\ntext" +
                "\r\n--" + line + "--\r\n");
}

TEST(UploadForm, ScoresTravelWithinTheirLimits) {
  XGameServerUpdate update;
  update.m_iSelect = 1;
  update.m_vValue.x = 25000000;
  // 25000000 is cut to the limit of 10000000 for id 124, while id 120 carries no score at all.
  EXPECT_EQ(GetUploadExt(124, &update).m_vValue, PVRTVec3(10000000, 0, 0));
  EXPECT_EQ(GetUploadExt(120, &update).m_vValue, PVRTVec3(0, 0, 0));
  update.m_vValue.x = 1e15f;
  // Id 125 puts the score into y. Floats of this size lie 1048576 apart, and this is the last one
  // below ten million million.
  EXPECT_EQ(GetUploadExt(125, &update).m_vValue, PVRTVec3(0, 9999999827968, 0));
  update.m_iSelect = 0;
  EXPECT_EQ(GetUploadExt(124, &update).m_vValue, PVRTVec3(0, 0, 0));
}

TEST(Loading, WaitsForDownloadsButNotForEver) {
  CCNetwork network;
  // Counts the calls until loading counts as ended. The answer changes by the calls alone, and 200
  // would mean that it did not end.
  const auto polls = [&] {
    int count = 0;
    while (count < 200 && network.IsNetWorkLoading() != 0) ++count;
    return count;
  };
  EXPECT_EQ(polls(), 89);
  network.Reset();
  // Downloads that stay pending may hold up loading for 30 calls, after which it ends without
  // them.
  network.m_iPendingCount = 2;
  EXPECT_EQ(polls(), 30);
  EXPECT_EQ(network.IsNetWorkLoading(), 0);
}

}  // namespace
