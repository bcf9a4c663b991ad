#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/game_in_buy.h"
#include "net/network.h"
#include "net/url_download.h"
#include "platform/files.h"
#include "platform/picture.h"
#include "render/texture_loader.h"
#include "support/http_server.h"
#include "support/running_game.h"
#include "support/server_test.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

using testing::ElementsAre;

namespace {

// What the server may bring for a time; nothing asks for it yet.
class EventFilesTest : public testing::Test {
 protected:
  EventFilesTest() : server(files.path("")) {
    platform::Settings settings;
    settings.server = server.url;
    settings.assets = files.path("no assets");
    game = std::make_unique<RunningGame>(settings);
    EXPECT_TRUE(game->loadView());
    std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "Code");
  }

  TempFolder files;
  HttpServer server;
  std::unique_ptr<RunningGame> game;
};

TEST_F(EventFilesTest, HeroesOnSaleAreRankedByTheirStart) {
  std::string text = "1 0 ";
  for (const char* hero : {"50 1.5 4 10 2024 ", "51 1 2 10 2024 ", "52 1 4 10 2024 ",
                           "53 0 1 25 2024 ", "54 0 4 25 2024 "})
    text += hero;
  for (int i = 5; i < 20; ++i) text += "0 0 0 0 0 ";
  XGameEventParams& event = Params().m_XGameEventParams;
  event.m_XEventHeroes[3].m_iRank = 9;
  EXPECT_FALSE(GetNetwork()->OnDownloadGameEvent01(text));  // cut before its mark
  EXPECT_EQ(event.m_iEventLoaded, 0);
  EXPECT_TRUE(GetNetwork()->OnDownloadGameEvent01(text + "#"));
  std::vector<int> ranks, ends;
  for (int i = 0; i < 5; ++i) {
    ranks.push_back(event.m_XEventHeroes[i].m_iRank);
    ends.push_back(event.m_XEventHeroes[i].m_iEndDay);
  }
  EXPECT_THAT(ranks, ElementsAre(2, 1, 3, 9, 0));
  EXPECT_THAT(ends, ElementsAre(19, 19, 19, 31, 34));
}

TEST_F(EventFilesTest, DaysAndAdSettingsKeepTheirPlaces) {
  CXGameUIParams& params = Params();
  EXPECT_TRUE(
      GetNetwork()->OnDownloadGameEvent02("2024 3 1, 2024 3 2, 2024 3 3, 2024 3 4, 2024 3 5 #"));
  EXPECT_THAT(params.m_iGameMiniShopPaidDay, ElementsAre(0, 2024062, 2024063, 2024064, 2024065));
  EXPECT_TRUE(GetNetwork()->OnDownloadGameADV("1 2 3 4 5 6 7 11 12 13 14 15 16 17 #"));
  EXPECT_THAT(params.m_iGameADV, ElementsAre(11, 12, 13, 14, 15, 16, 0));
  EXPECT_EQ(params.GetGameADV(6), 0);
}

TEST_F(EventFilesTest, APlayersFileIsTheWholeAnswer) {
  Registry().m_iVIP = 1;
  EXPECT_TRUE(GetNetwork()->OnDownloadGameHakerList("x"));
  EXPECT_EQ(Registry().m_iAdsFlag, 0);
  Registry().m_iVIP = 0;
  EXPECT_TRUE(GetNetwork()->OnDownloadGameHakerList("x"));
  EXPECT_EQ(Registry().m_iAdsFlag, 1);
  CXGameInBuy::GetInstPtr()->m_iDisableAds = 0;
  EXPECT_TRUE(GetNetwork()->OnDownloadGameConsent("x"));
  EXPECT_EQ(CXGameInBuy::GetInstPtr()->m_iDisableAds, 1);
}

TEST_F(EventFilesTest, ACloudMessageBringsAGiftToTheGiftBox) {
  int(&numbers)[8] = Params().m_iCloudMessage;
  EXPECT_FALSE(GetNetwork()->OnDownloadCloudMessage("gold"));
  EXPECT_TRUE(GetNetwork()->OnDownloadCloudMessage("-5 0 0 4 5 6 7 8 9"));
  EXPECT_THAT(numbers, ElementsAre(-5, 0, 0, 4, 5, 6, 7, 8));
  EXPECT_TRUE(GetNetwork()->OnDownloadCloudMessage("gold 0, gems 0, stones 500 #"));
  EXPECT_EQ(numbers[2], 0);
  const XGameNetworkValue& slot = GetNetwork()->m_XNetworkValue[130];
  EXPECT_TRUE(WaitUntil(*game, [&] { return slot.m_iDone != 0; }));
  EXPECT_EQ(platform::readFile(files.path("ad/vornadelkastrin/game_gift/Code.txt")),
            "Code\n0, 0, 0, 0, 500, \n");
}

TEST_F(EventFilesTest, APictureOfAnAdIsKeptForLater) {
  CCUrlDownload download;
  EXPECT_EQ(download.Load("ad1"), nullptr);
  EXPECT_EQ(download.Load("../ad1"), nullptr);
  platform::writePicture(files.path("ad.png"), platform::readFrame());
  std::string bytes;
  ASSERT_EQ(platform::readFile(files.path("ad.png"), bytes), platform::ReadResult::read);
  files.write("ad/vornadelkastrin/ad1.png", bytes);
  EXPECT_NE(MyBitmapPtr(download.Load("ad1")), nullptr);
  server.answer("ad/vornadelkastrin/ad1.png", 500, "no picture");
  EXPECT_NE(MyBitmapPtr(download.Load("ad1")), nullptr);
}

}  // namespace
