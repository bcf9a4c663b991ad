#include <climits>

#include "battle/structures/box.h"
#include "data/game_gift.h"
#include "net/cloud_save.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "net/upload.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/input.h"
#include "support/save_services.h"
#include "support/saves_at_kills.h"
#include "support/server_test.h"
#include "support/small_disk.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"

namespace {

using enum XCloudField;

constexpr int kGift = 15, kVSGift = 16, kDeleteGift = 128;
const std::string kFile = "ad/vornadelkastrin/game_gift/AbC123.txt",
                  kVSFile = "ad/vornadelkastrin/game_giftpvp/AbC123.txt";

struct Gift {
  int kind, amount, type;
  bool operator==(const Gift&) const = default;
};
std::ostream& operator<<(std::ostream& out, const Gift& gift) {
  return out << gift.amount << " of kind " << gift.kind << ", type " << gift.type;
}

// What the gift box's file holds
std::vector<Gift> SavedGifts() {
  LoadSave<CXFileIOGameGift>();
  std::vector<Gift> gifts;
  for (const XFileGameGift& gift : GetSave<CXFileIOGameGift>()->m_XFileGameGift)
    if (gift.m_iGiftUse != 0)
      gifts.push_back({gift.m_iGiftKind, gift.m_iGiftAmount, gift.m_iGiftType});
  return gifts;
}

class GiftsTest : public ServerTest {
 protected:
  GiftsTest() { PlayStages(*game, 0); }

  // One player's gift as the server keeps it
  static std::string Write(const std::function<void(XGameUploadDatas&)>& fill) {
    const auto gift = std::make_unique<XGameUploadDatas>();
    gift->strUserID = gift->strName = "gift";
    fill(*gift);
    return WriteCloudText(*gift);
  }

  // Asks for the gift, and says whether its file is gone.
  bool Take(int id, const std::string& text, float atStart = 0) {
    const std::string& file = id == kGift ? kFile : kVSFile;
    files.write(file, text);
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    update.m_vValue.x = atStart;
    GetNetwork()->OnSend(id, &update);
    wait();
    return !std::filesystem::exists(files.path(file));
  }

  CXFileIOGame& saved() { return *GetSave<CXFileIOGame>(); }
};

TEST_F(GiftsTest, MoneyWaitsInTheGiftBoxAndItsFileIsGone) {
  for (int id : {kGift, kVSGift}) {
    EXPECT_TRUE(Take(id, "Friend\n0, 0, 5000, 20, 0, \n"));
    EXPECT_EQ(SavedGifts(), (std::vector<Gift>{{GIFT_GOLD, 5000, 7}, {GIFT_GEMS, 20, 7}}));
    *GetSave<CXFileIOGameGift>() = {};
    StoreSave<CXFileIOGameGift>();
  }
}

TEST_F(GiftsTest, UnitsAndLevelsAreAddedToThePlayersOwn) {
  XPlayerLevelIO& hero = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][3];
  hero.fLV = 10;
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][1].fLV =
      GetUnitCap(kHeroes, 1).iBase - 1;
  int& extraLevel = GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV[kHeroes][1].iExtraLV = 1;
  saved().m_XFactoryItemIO[2].iCount = 4;
  GetSave<CXFileIOOptionsExt>()->m_iUniform = 1;
  StoreProgress();
  EXPECT_TRUE(Take(kGift, Write([](XGameUploadDatas& gift) {
                     gift.iProgress = 2000;
                     gift.uiBlackStone = 30;
                     gift.tLevelHeroes[3] = {.fLV = 1, .bBuy = 1};
                     gift.tGamePairs[2] = {1, 6};
                     gift.tCostumeID[7].fValue = 3;
                     gift.tShipLevels[2].bBuy = 1;
                     gift.tShipLevels[60].bBuy = 1;
                   })));
  ASSERT_TRUE(game->loadView()) << "in a view that is built anew";
  GetFileIO()->LoadForBattleView();
  EXPECT_EQ(saved().m_iStageProgress[0], 999);
  EXPECT_EQ(hero.fLV, 11);
  EXPECT_EQ(hero.bBuy, 1);
  EXPECT_EQ(saved().m_XFactoryItemIO[2].iCount, 10);
  EXPECT_EQ(GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][7].XCostume[1].bBuy, 1);
  EXPECT_EQ(GetSave<CXFileIOBattleShip>()->m_iShipIndex, 2);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iUniform, 1) << "no gift takes anything away";
  EXPECT_EQ(extraLevel, 1) << "which is bought, but not reached yet";
  EXPECT_EQ(SavedGifts(), (std::vector<Gift>{{GIFT_BLACKSTONE, 30, 0}}));
}

TEST_F(GiftsTest, AGamePackAndAnOfferAreThereAtOnce) {
  uint64_t(&starts)[4] = GetSave<CXFileIOGameParamsUint64>()->m_uPackMonthly;
  starts[2] = 1000;
  StoreProgress();
  const float gems = saved().m_fGems, gold = saved().m_fGold;
  EXPECT_TRUE(Take(kGift, Write([](XGameUploadDatas& gift) {
                     gift.iVersion = 4;
                     gift.uiParams[2] = 1;
                   })));
  LoadSave<CXFileIOGame>();
  LoadSave<CXFileIOGameParamsUint64>();
  EXPECT_EQ(saved().m_fGems - gems, 3000 + 6000);
  EXPECT_EQ(saved().m_fGold - gold, 8000000);
  EXPECT_NEAR(static_cast<double>(starts[2]), static_cast<double>(platform::now()), 60);
  EXPECT_TRUE(Take(kGift, "support\n40, 0, 0, 0, 0, \n")) << "the last pack has no money";
}

// Its units have sheets of their own, which come with the view.
TEST_F(GiftsTest, AGamePackBuildsTheViewAnewHoweverShortTheGift) {
  for (const auto& [text, anew] : {std::pair("gift\n0, 2, 500, 0, 0, \n", false),
                                   std::pair("support\n4, 0, 0, 0, 0, \n", true)}) {
    XReply reply;
    reply.strText = text;
    EXPECT_TRUE(GetNetwork()->OnDownloadGameGiftServer(reply));
    EXPECT_EQ(GetView()->IsNextView() != 0, anew) << text;
  }
}

// It stands in the hub and would fight the next battle as it was.
TEST_F(GiftsTest, AFortAndLevelsForItOrItsGunsBuildTheViewAnew) {
  constexpr std::pair<const char*, void (*)(XGameUploadDatas&)> kGifts[] = {
      {"a level", [](XGameUploadDatas& gift) { gift.tShipLevels[0].fLV = 3; }},
      {"a gun's", [](XGameUploadDatas& gift) { gift.tShipLevels[0].XParts[0].fLV = 3; }},
      {"a new fort", [](XGameUploadDatas& gift) { gift.tShipLevels[2].bBuy = 1; }}};
  for (const auto& [name, fill] : kGifts) {
    ASSERT_TRUE(game->loadView());
    XReply reply;
    reply.strText = Write(fill);
    EXPECT_TRUE(GetNetwork()->OnDownloadGameGiftServer(reply));
    EXPECT_NE(GetView()->IsNextView(), 0) << name;
  }
}

// Anybody could write a file into this folder.
TEST_F(GiftsTest, OtherPlayersGiveOnlyMoney) {
  const std::string before = CCNetwork::SetGameUploadDatas({});
  EXPECT_TRUE(Take(kVSGift, Write([](XGameUploadDatas& gift) {
                     gift.iVersion = 4;
                     gift.iProgress = -3;
                     gift.uiGold = static_cast<uint64_t>(-500);
                     gift.uiGems = uint64_t{1} << 40;
                     gift.tLevelHeroes[0].fLV = -5;
                   })));
  EXPECT_EQ(SavedGifts(), (std::vector<Gift>{{GIFT_GEMS, INT_MAX, 6}}));
  *GetSave<CXFileIOGameGift>() = {};
  EXPECT_TRUE(CCNetwork::SetGameUploadDatas({}) == before);
}

TEST_F(GiftsTest, WhatIsNoGiftChangesNothingAndStays) {
  const std::string before = CCNetwork::SetGameUploadDatas({});
  for (int id : {kGift, kVSGift})
    for (const char* text : {"", "<html>1 2 3 4 5 6</html>", "log in 1 2 3 4 5", "a\n0, 0, 5"}) {
      EXPECT_FALSE(Take(id, text)) << text;
      EXPECT_EQ(slot(id).m_iDone, 0);
    }
  EXPECT_TRUE(CCNetwork::SetGameUploadDatas({}) == before);
  EXPECT_TRUE(SavedGifts().empty());
}

// Start, hub and gift box all ask for gifts.
TEST_F(GiftsTest, AGiftIsNotAskedForWhileItIsOnItsWay) {
  server.hold();
  files.write(kFile, "gift\n0, 0, 500, 0, 0, \n");
  GetNetwork()->OnSend(kGift);
  GetNetwork()->OnSend(kGift);
  server.release();
  ASSERT_TRUE(WaitUntil(*game, [] { return slot(kDeleteGift).m_iBusy != 0; }));
  EXPECT_EQ(SavedGifts().size(), 1u) << "stored before its file goes";
  GetNetwork()->OnSend(kGift);
  EXPECT_EQ(slot(kGift).m_iBusy, 0);
  wait();
  EXPECT_EQ(SavedGifts().size(), 1u);
  EXPECT_EQ(slot(kDeleteGift).m_iDone, 1);
}

// It builds the view anew, and the battle would be lost.
TEST_F(GiftsTest, WhatChangesTheViewWaitsForTheEndOfABattle) {
  Start("AbC123", "");
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  PlayStages(*game, 5);
  ASSERT_TRUE(game->startStage());
  game->steps(60);
  EXPECT_FALSE(Take(kGift, Write([](XGameUploadDatas& gift) { gift.iProgress = 1; })));
  EXPECT_FALSE(GetView()->IsNextView());
  EXPECT_GT(GetGameUIScene()->m_iBattleTick, 60);

  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game->loadView());
  game->steps(1);  // the view's first frame asks for it again
  wait();
  EXPECT_FALSE(std::filesystem::exists(files.path(kFile)));
  EXPECT_EQ(saved().m_iStageProgress[0], 6);
}

TEST_F(GiftsTest, WhatChangesTheViewWaitsUntilTheCalendarAndNoticesAreRead) {
  const auto isRead = [] {
    return GetGameUIScene()->m_iGameEventDaily == 0 && GetBattleUI()->m_vecPopUp.empty();
  };
  GetGameUIScene()->m_iGameEventDaily = 1;
  GetBattleUI()->AddNotice("A run was paid.");
  EXPECT_FALSE(Take(kGift, Write([](XGameUploadDatas& gift) { gift.iProgress = 1; })));
  for (int i = 0; i < 50 && !isRead(); ++i) {
    ASSERT_FALSE(GetView()->IsNextView());
    platform::back();
    game->steps(5);
  }
  EXPECT_TRUE(isRead());
  wait();
  EXPECT_FALSE(std::filesystem::exists(files.path(kFile)));
  EXPECT_EQ(saved().m_iStageProgress[0], 1);
}

// Its box would hide how the battle ends. After a defeat the next battle begins by itself.
TEST_F(GiftsTest, AMessagesGiftThatComesWhileABattleIsDecidedOpensInTheHub) {
  Start("AbC123", "");
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  PlayStages(*game, 5);
  // Answered within the 90 frames that the end takes, however slow the machine is
  platform::answer("game_cloudmessage.txt", 200, "gold 0, gems 0, stones 500 #");
  platform::answer("game_gift/_Create_File.php", 200, "stored");
  const auto decide = [this](int loser) {
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game->steps(1);
    GetLiveBase(loser)->OnSendMessage(kMessageRelease, GetLiveBase(1 - loser));
    ASSERT_TRUE(IsBattleEnding());
  };
  const auto stepUndisturbed = [this] {
    game->steps(1);
    EXPECT_FALSE(GetGameUIScene()->IsMenuOpen());
    EXPECT_EQ(GetGameUIScene()->m_bPause, 0);
  };
  for (const bool lost : {false, true}) {
    SCOPED_TRACE(lost);
    ASSERT_TRUE(game->startStage(5));
    ASSERT_NO_FATAL_FAILURE(decide(lost ? 0 : 1));
    slot(kPostGift).Reset();
    SendNow(kGetCloudMessage);
    for (int i = 0; i < 80 && slot(kPostGift).m_iDone == 0; ++i) stepUndisturbed();
    ASSERT_EQ(slot(kPostGift).m_iDone, 1);
    files.write(kFile, "AbC123\n0, 0, 0, 0, 500, \n");  // as it was posted
    if (lost) {
      for (int i = 0; i < 200 && GetView()->IsNextView() == 0; ++i) stepUndisturbed();
      ASSERT_TRUE(game->loadView());
      game->steps(1);
      wait();
      stepUndisturbed();
      ASSERT_NO_FATAL_FAILURE(decide(1));
    }
    for (int i = 0; i < 200 && GetGameUIStage()->m_bResultShown == 0; ++i) stepUndisturbed();
    for (int i = 0; i < 30; ++i) stepUndisturbed();
    EXPECT_TRUE(SavedGifts().empty());
    platform::tap(GetOKButton().vPos.x, GetOKButton().vPos.y);
    game->steps(2);
    ASSERT_TRUE(game->loadView());
    game->steps(1);
    wait();
    game->steps(5);
    EXPECT_EQ(GetGameUIScene()->m_iBattleTick, 0);
    EXPECT_NE(GetGameUIScene()->m_iGameServerGift, 0);
    EXPECT_EQ(SavedGifts(), (std::vector<Gift>{{GIFT_BLACKSTONE, 500, 7}}));
    *GetSave<CXFileIOGameGift>() = {};
    StoreSave<CXFileIOGameGift>();
  }
}

TEST_F(GiftsTest, AMessagesGiftThatComesAsTheViewChangesOpensInTheNextOne) {
  files.write(kFile, "gift\n0, 0, 500, 0, 0, \n");
  GetView()->SetNextViewID(3);
  XReply reply;
  reply.bAccepted = true;
  OpenGiftBox(*GetNetwork(), reply);
  ASSERT_TRUE(game->loadView());
  game->steps(1);
  wait();
  game->steps(5);
  EXPECT_NE(GetGameUIScene()->m_iGameServerGift, 0);
  EXPECT_EQ(SavedGifts(), (std::vector<Gift>{{GIFT_GOLD, 500, 7}}));
}

TEST_F(GiftsTest, AGiftThatCantBeStoredWaitsOnTheServer) {
  const std::string obstacle = game->saves.path("xfileio_gamegift.csv.new");
  for (int id : {kGift, kVSGift}) {
    std::filesystem::create_directory(obstacle);
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(Take(id, "gift\n0, 0, 500, 0, 0, \n"));
    std::filesystem::remove(obstacle);
    EXPECT_TRUE(Take(id, "gift\n0, 0, 500, 0, 0, \n"));
    EXPECT_EQ(SavedGifts().size(), id == kGift ? 1u : 2u);
  }
}

// Gift box and mark are small, the rest of the progress isn't: a gift would come at every start.
TEST_F(GiftsTest, IsPaidOnceOnAFullDiskToo) {
  const TempFolder saves;
  const SmallDisk disk(saves.path(""), 2000);
  if (!disk.isMounted()) GTEST_SKIP() << "no disk can be mounted";
  StartWith(saves);
  SetCode("AbC123");
  PlayStages(*game, 0);
  for (const char* folder : {"game_gift", "game_giftpvp"})
    server.spoil(HttpServer::Fault::error,
                 std::string("ad/vornadelkastrin/") + folder + "/_Delete_File.php");
  for (const size_t kilobytes : {100, 100, 350, 350, 700, 700}) {
    SCOPED_TRACE(kilobytes);
    std::filesystem::remove(saves.path("others"));
    saves.write(
        "others",
        std::string(std::filesystem::space(saves.path("")).available - 1024 * kilobytes, 'x'));
    // The player's first: once the progress has found no room, nothing else is stored.
    for (const int id : {kVSGift, kGift}) Take(id, "gift\n0, 2, 500, 0, 0, \n");
    GetGameUIScene()->OnSetGameGift();
    StoreSave<CXFileIOGameGift>();  // as the box does when it opens
    ASSERT_NO_FATAL_FAILURE(StartWith(saves));
    EXPECT_EQ(SavedGifts().size(), kilobytes > 208 ? 2u : 0u);
  }
}

// The files still lie on the server when the game starts again.
TEST_F(GiftsTest, EachIsPaidOnceWheneverTheGameIsKilled) {
  const auto take = [this] {
    files.write(kFile, "gift\n0, 2, 500, 0, 0, \n");
    files.write(kVSFile, "gift\n0, 0, 700, 0, 0, \n");
    for (const int id : {kGift, kVSGift}) {
      SendNow(id);
      wait();
    }
  };
  const TempFolder saves;
  StartWith(saves);
  SetCode("AbC123");
  PlayStages(*game, 0);
  server.spoil(HttpServer::Fault::error);
  for (const std::string& file : {kFile, kVSFile}) server.spoil(HttpServer::Fault::none, file);
  SavesAtKills kills(saves);
  take();
  server.spoil(HttpServer::Fault::none);
  int states = 0;
  kills.ForEach([&] {
    if (++states % 3 != 0) return;  // each takes a second
    SCOPED_TRACE(states);
    ASSERT_NO_FATAL_FAILURE(StartWith(saves));
    take();
    EXPECT_EQ(SavedGifts(), (std::vector<Gift>{{GIFT_GOLD, 500, 7}, {GIFT_GOLD, 700, 7}}));
    EXPECT_EQ(saved().m_iStageProgress[0], 2);
    EXPECT_FALSE(std::filesystem::exists(files.path(kFile)));
  });
  EXPECT_GT(states, 10);
}

TEST(Gifts, WaitOnTheServerUntilThereIsAHub) {
  SaveServices services;
  CCNetwork network;
  XReply reply;
  reply.strText = "gift\n0, 0, 500, 0, 0, \n";
  EXPECT_FALSE(network.OnDownloadGameGiftServer(reply));
  EXPECT_FALSE(network.OnDownloadGameGiftPVP(reply));
}

TEST_F(GiftsTest, OnlyGiftsOfTheStartLeaveTheBoxClosed) {
  const std::string text = "gift\n0, 0, 500, 0, 0, \n";
  const auto opens = [] {
    const CXGameUIScene& scene = *GetGameUIScene();
    return scene.m_iGameServerGiftWait != 0 || scene.m_iGameServerGift != 0;
  };
  EXPECT_TRUE(Take(kGift, text, 1));
  EXPECT_FALSE(opens());
  EXPECT_TRUE(Take(kGift, "gift\n0, 0, 0, 0, 0, \n", 1));  // nothing for the box
  EXPECT_TRUE(Take(kGift, text));
  EXPECT_TRUE(opens());
}

}  // namespace
