#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "net/backup.h"
#include "net/opponent_record.h"
#include "net/upload.h"
#include "platform/hostapp.h"
#include "support/server_test.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"

namespace {

using Fault = HttpServer::Fault;

const std::string kContent = "ad/vornadelkastrin/", kPlayers = "gameserver/";
CXGameUIScene& Scene() { return *GetGameUIScene(); }

std::string MakePlayer(const std::string& code) {
  const auto player = std::make_unique<XGameUploadDatas>();
  player->strUserID = code;
  player->strName = "Somebody";
  player->iVersion = 1;
  player->iProgress = 40;
  player->uiPVPScore = 300;
  player->tLevelHeroes[4] = {.fLV = 10, .bBuy = 1};
  player->tSlotHeroes[2] = {1, 49};
  return WriteCloudText(*player);
}

std::string ListGifts() {
  LoadSave<CXFileIOGameGift>();
  std::string gifts;
  for (const XFileGameGift& gift : GetSave<CXFileIOGameGift>()->m_XFileGameGift)
    if (gift.m_iGiftUse != 0) gifts += std::to_string(gift.m_iGiftAmount) + " ";
  return gifts;
}

std::string HasPlayers(int list) { return Scene().m_plRanking[list].empty() ? "" : "listed"; }

void FindFriend() {
  std::snprintf(GetSave<CXFileIODeviceID>()->m_szFriendSearchID, 64, "Pal1");
  SendNow(32);
}

std::string WriteSaves() { return CCNetwork::SetGameUploadDatas({}); }

// Who asks the server, and what the player has of the answer
struct Asker {
  int id;  // the request whose success windows look for
  void (*ask)();
  std::string (*state)();
  std::string before, after;
  bool usesHalf = false;    // a list that has broken off is a shorter one
  bool needsLobby = false;  // outside it nothing comes of the answer
};

const Asker kAskers[] = {
    {7, [] { SendNow(7); }, [] { return Params().m_strGameUpdateAOS; }, "", "new.game"},
    {8, [] { SendNow(8); }, [] { return std::to_string(Params().m_iGameCodeAOS); }, "0", "1172"},
    {9, [] { SendNow(9); },
     [] { return std::to_string(Params().m_iGameParams[PARAM_SHOWDOWN_ROWS]); }, "2", "77", true},
    {38, [] { SendNow(38); },
     [] { return std::to_string(Params().m_XGameEventParams.m_XEventHeroes[19].m_iHeroID); }, "0",
     "50"},
    {39, [] { SendNow(39); }, [] { return std::to_string(Params().m_iGameMiniShopPaidDay[1]); },
     "0", "2024062"},
    {40, [] { SendNow(40); }, [] { return std::to_string(Params().m_iGameADV[0]); }, "0", "11"},
    // Nobody has listed him.
    {20, [] { SendNow(20); }, [] { return std::to_string(Scene().m_iGameRestrictions); }, "0", "0"},
    {15, [] { SendNow(15); }, ListGifts, "", "500 20 "},
    {16, [] { SendNow(16); }, ListGifts, "", "500 20 500 20 "},
    {31, [] { GetNetwork()->AskForOwnScore(); },
     [] { return std::to_string(Registry().m_tGamePVPSavedID[0].uiPVPScore); }, "5", "305"},
    {30, [] { SendNow(30); }, [] { return HasPlayers(1); }, "", "listed", true, true},
    {36, [] { SendNow(36); }, [] { return HasPlayers(5); }, "", "listed", true, true},
    {24, [] { SendNow(24); }, [] { return Registry().m_tGamePVPUploadDatas[1].strName; }, "",
     "Somebody", true, true},
    {33, FindFriend,
     [] { return std::string(GetSave<CXFileIOGamePVPFriendList>()->m_XFriendList[0].strUserID); },
     "", "Pal1"},
};

class BadConnectionTest : public ServerTest, public testing::WithParamInterface<Fault> {
 protected:
  BadConnectionTest() {
    for (const char* folder : {"tarvolinpvp/", "tarvolinshark/"})
      files.write(kPlayers + folder + "AbC123.txt", MakePlayer("AbC123"));
    files.write(kPlayers + "tarvolinpvp/Pal1.txt", MakePlayer("Pal1"));
    files.write(kPlayers + "tarvolinupload/Old1.txt", MakePlayer("Old1"));
    for (const char* code : {"Foe1", "Foe2", "Foe3"})
      files.write(kPlayers + "tarvolinupdate/" + code + ".txt", MakePlayer(code));
    files.write(kContent + "game_version.txt", "1172 1172 #\n");
    files.write(kContent + "game_params.txt", "15 0 77 0 0 0 0 0 0 0 0 0 0 #\n");
    files.write(kContent + "game_update.txt", "old.game new.game #\n");
    std::string heroes = "1 0";
    for (int hero = 0; hero < 20; ++hero) heroes += " 50 1.5 4 10 2024";
    files.write(kContent + "game_event01.txt", heroes + " #\n");
    files.write(kContent + "game_event02.txt", "2024 3 1 2024 3 2 2024 3 3 2024 3 4 2024 3 5 #\n");
    files.write(kContent + "game_adv.txt", "1 2 3 4 5 6 7 11 12 13 14 15 16 17 #\n");
    for (const std::string& gift : {kGift, kVSGift}) files.write(gift, kGiftText);
    files.write(kMessage, "Hello\n");

    platform::Settings settings = ServerSettings(server.url);
    if (GetParam() == Fault::silence) settings.requestMilliseconds = 2000;
    game.reset();
    game = std::make_unique<RunningGame>(settings);
    EXPECT_TRUE(game->loadView());
    wait();  // the next view asks for the same once more, and only the later answer is waited for
    PlayStages(*game, 3);
    WaitInLobby();
    SetCode("AbC123");
    GetBattleUI()->m_vecPopUp.clear();
    Params().m_iGameCodeAOS = 0;
    Params().m_strGameUpdateAOS.clear();
    Params().m_iGameParams[PARAM_SHOWDOWN_ROWS] = 2;
    Registry().m_tGamePVPSavedID[0].uiPVPScore = 5;  // won before his file came
    platform::forgetHostCalls();
  }

  // Lists and opponents come into their open windows, which rest and ask for nobody themselves.
  void WaitInLobby() {
    constexpr int kRunning = 3;
    for (int i = 0; i < 30000 && (IsRequestUnderWay() || i < 3); ++i) {
      Scene().m_iGameModePVPStep = Scene().m_iUISharkRankings = kRunning;
      Scene().m_bPause = 1;
      game->steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(IsRequestUnderWay());
    EXPECT_FALSE(GetView()->IsNextView());
  }

  // As long as requests take on this machine
  void step(int milliseconds) {
    for (; milliseconds > 0; --milliseconds) {
      game->steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  void Restore() {
    CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID = "Old1";
    AskForRestore();
  }

  // His code is told with the success alone.
  static int CountSuccesses() {
    int count = 0;
    for (const auto& popup : GetBattleUI()->m_vecPopUp)
      count += popup->m_strMessage1.ends_with("AbC123");
    for (const platform::HostCall& call : platform::hostCalls())
      count += call.method == "SetClipboardText";
    return count;
  }

  bool IsThere(const std::string& file) const { return std::filesystem::exists(files.path(file)); }

  static inline const std::string kMessage = kPlayers + "tarvolinpvpchat/Words1.txt",
                                  kVSGift = kContent + "game_giftpvp/AbC123.txt",
                                  kGift = kContent + "game_gift/AbC123.txt",
                                  kGiftText = "gift\n0, 0, 500, 20, 0, \n";
};

// Nothing is lost, nothing changes, no failure is told as a success; and the next try works.
TEST_P(BadConnectionTest, LeavesEverythingAsItWas) {
  const std::string saves = WriteSaves();
  server.spoil(GetParam());
  for (const Asker& asker : kAskers) asker.ask();
  for (const int request : {47, 120, 122, 125}) SendNow(request);
  PostScore(5);
  Restore();
  WaitInLobby();
  for (const Asker& asker : kAskers) {
    if (asker.usesHalf && GetParam() == Fault::halved) continue;
    EXPECT_EQ(asker.state(), asker.before) << asker.id;
    // The files of listed players share a slot with his own.
    if (asker.id != 31) {
      EXPECT_EQ(slot(asker.id).m_iDone, 0) << asker.id;
    }
  }
  EXPECT_TRUE(WriteSaves() == saves);
  if (GetParam() != Fault::halved) {
    EXPECT_EQ(CountSuccesses(), 0);
  }
  for (const std::string& file : {kGift, kVSGift, kMessage, kPlayers + "tarvolinupload/Old1.txt"})
    EXPECT_TRUE(IsThere(file)) << file;

  server.spoil(Fault::none);
  server.release();
  GetBattleUI()->m_vecPopUp.clear();
  for (const Asker& asker : kAskers) {
    asker.ask();
    WaitInLobby();
    const bool hasNoScore = asker.id == 31 && GetParam() == Fault::notFound;  // it was the answer
    EXPECT_EQ(asker.state(), hasNoScore ? asker.before : asker.after) << asker.id;
  }
  platform::forgetHostCalls();
  for (const int request : {47, 122}) SendNow(request);
  WaitInLobby();
  EXPECT_EQ(CountSuccesses(), 2);
  for (const std::string& file : {kGift, kVSGift, kMessage}) EXPECT_FALSE(IsThere(file)) << file;
  Restore();
  wait();
  EXPECT_EQ(GetClearedStages(), 40);
  EXPECT_FALSE(IsThere(kPlayers + "tarvolinupload/Old1.txt"));
}

// Its file stays when the server doesn't hear that it was paid, also beyond the end of the game.
TEST_P(BadConnectionTest, PaysAGiftOnce) {
  const struct {
    int id;
    std::string file, script;
  } kGifts[] = {{15, kGift, kContent + "game_gift/_Delete_File.php"},
                {16, kVSGift, kContent + "game_giftpvp/_Delete_File.php"}};
  std::string paid;
  for (const auto& [id, file, script] : kGifts) {
    SCOPED_TRACE(file);
    paid += "500 20 ";
    server.spoil(GetParam(), script);
    for (int i = 0; i < 2; ++i) {
      *GetSave<CXFileIOGameGiftServer>() = {};
      LoadSave<CXFileIOGameGiftServer>();
      SendNow(id);
      WaitInLobby();
      EXPECT_EQ(ListGifts(), paid);
    }
    server.spoil(Fault::none, script);
    server.release();
    SendNow(id);
    WaitInLobby();
    EXPECT_EQ(ListGifts(), paid);
    EXPECT_FALSE(IsThere(file));
    files.write(file, kGiftText);  // another one
    SendNow(id);
    WaitInLobby();
    EXPECT_EQ(ListGifts(), paid += "500 20 ");
  }
}

using LateAnswerTest = BadConnectionTest;

// Meanwhile the player has gone elsewhere and asked again: the old answer comes last.
TEST_P(LateAnswerTest, ChangesNothingThatCameAfterIt) {
  for (const Asker& asker : kAskers) {
    SCOPED_TRACE(asker.id);
    server.forget();
    server.spoil(GetParam());
    asker.ask();
    EXPECT_TRUE(WaitUntil(*game, [&] { return !server.asked().empty(); }));
    server.spoil(Fault::none);
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game->loadView());
    asker.ask();
    step(100);
    server.release();
    wait();
    EXPECT_EQ(asker.state(), asker.needsLobby ? asker.before : asker.after);
  }
  EXPECT_EQ(ListGifts(), "500 20 500 20 15 ") << "the last for a friend";
}

INSTANTIATE_TEST_SUITE_P(All, BadConnectionTest,
                         testing::Values(Fault::brokenOff, Fault::halved, Fault::notFound,
                                         Fault::error, Fault::page, Fault::silence),
                         testing::PrintToStringParamName());

INSTANTIATE_TEST_SUITE_P(All, LateAnswerTest, testing::Values(Fault::late),
                         testing::PrintToStringParamName());

}  // namespace
