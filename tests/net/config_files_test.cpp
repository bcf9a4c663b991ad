#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/game_in_buy.h"
#include "net/device_list.h"
#include "net/network.h"
#include "platform/clock.h"
#include "support/running_game.h"

using testing::ElementsAre;

namespace {

platform::Settings WithoutAssets() {
  static const TempFolder empty;
  platform::Settings settings = NoPicture();
  settings.assets = empty.path();
  return settings;
}

class ConfigFilesTest : public testing::Test {
 protected:
  ConfigFilesTest() { EXPECT_TRUE(game.loadView()); }
  static CCNetwork& network() { return *GetNetwork(); }

  RunningGame game{WithoutAssets()};
};

TEST_F(ConfigFilesTest, AVersionAboveOurOwnTellsOfAnUpdate) {
  CXGameUIParams& params = Params();
  int& newer = Registry().m_iNewVersion;
  EXPECT_TRUE(network().OnDownloadGameVersion("1173, 1172 #"));
  EXPECT_EQ(newer, 0);
  EXPECT_TRUE(network().OnDownloadGameVersion("iOS 1172\nAndroid 1173 #"));
  EXPECT_EQ(newer, 1);
  newer = 2;  // told
  EXPECT_TRUE(network().OnDownloadGameVersion("1172 1174 #"));
  EXPECT_EQ(newer, 2);

  for (const char* text : {"", " .\n", "1172", "1172 1173", "1.2.3"})
    EXPECT_FALSE(network().OnDownloadGameVersion(text)) << text;
  EXPECT_EQ(params.m_iGameCodeIOS, 3);
  EXPECT_EQ(params.m_iGameCodeAOS, 2);
}

TEST_F(ConfigFilesTest, GroupsOverwriteEachOtherAndMayHoldBlanks) {
  CXGameUIParams& params = Params();
  EXPECT_TRUE(network().OnDownloadGameAds("a\nb\nc\nd\nthe first\ngame two\n3\n4\n#\n9"));
  EXPECT_THAT(params.m_strGameAds, ElementsAre("the first", "game two", "3", "4"));
  EXPECT_TRUE(network().OnDownloadAdsUpdate("x\ny\nNew heroes\n0.5\n7\n#"));
  EXPECT_EQ(params.m_strAdsUpdate[2], "New heroes");
  EXPECT_EQ(params.m_fAdsUpdate, 0.5f);
  EXPECT_EQ(params.m_iAdsUpdate, 7);
  EXPECT_TRUE(network().OnDownloadGameNewRelease("ios1 ios2 droid1 droid2 #"));
  EXPECT_THAT(params.m_strNewRelease, ElementsAre("ios1", "droid1", "ios2", "droid2"));
  EXPECT_FALSE(network().OnDownloadGameUpdate("ios"));
  EXPECT_EQ(params.m_strGameUpdateIOS, "ios");
}

TEST_F(ConfigFilesTest, ListsKeepWhatTheyDontReach) {
  CXGameUIParams& params = Params();
  std::string thirty;
  for (int i = 0; i < 30; ++i) thirty += std::to_string(i == 14 ? 0 : i) + ",";
  EXPECT_TRUE(network().OnDownloadGameParams(thirty));
  EXPECT_EQ(params.m_iGameParams[21], 21);
  EXPECT_TRUE(network().OnDownloadGameParams("-5 6 # 7"));
  EXPECT_THAT(std::vector<int>(params.m_iGameParams, params.m_iGameParams + 3),
              ElementsAre(-5, 6, 2));
  EXPECT_TRUE(network().OnDownloadGamePlayParams("0.5,1.5"));
  EXPECT_THAT(params.m_fGamePlayParams, ElementsAre(0.5f, 1.5f, 0.6f, 0.6f, 0, 0));
  EXPECT_TRUE(network().OnDownloadGamePlayID("a b # c"));
  EXPECT_EQ(params.m_strGamePlayID[1], "b");
  EXPECT_EQ(params.m_strGamePlayID[2], "");
}

TEST_F(ConfigFilesTest, TheParametersSwitchTheAds) {
  CXGameInBuy& bridge = *CXGameInBuy::GetInstPtr();
  struct Case {
    int mode, provider, system, before;
    int disabled;
  };
  for (const Case& c : {Case{0, 0, 30, 1, 1}, Case{0, 0, 30, 0, 0}, Case{2, 3, 0, 1, 0},
                        Case{1, 1, 0, 1, 0}, Case{1, 2, 30, 0, 1}, Case{1, 4, 30, 1, 0},
                        Case{1, 4, 0, 0, 1}, Case{1, 5, 30, 1, 0}, Case{1, 7, 30, 0, 1}}) {
    SCOPED_TRACE(testing::Message() << c.mode << " " << c.provider << " " << c.system);
    bridge.m_iInitializeAds = 0;
    bridge.m_iDisableAds = c.before;
    CXGameInBilling::m_iInitializeBuildVersionSdk = c.system;
    std::string text;
    for (int i = 0; i < 22; ++i)
      text += std::to_string(i == PARAM_ADS            ? c.mode
                             : i == PARAM_ADS_PROVIDER ? c.provider
                                                       : 0) +
              " ";
    EXPECT_TRUE(network().OnDownloadGameParams(text));
    EXPECT_EQ(bridge.m_iDisableAds, c.disabled);
    EXPECT_EQ(bridge.m_iInitializeAds, 1 - c.disabled);
  }
}

TEST_F(ConfigFilesTest, TheTimeAwayCountsFromTheLastThatWasPaid) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  std::uint64_t& since = GetSave<CXFileIOGameParamsUint64>()->m_ulServerTimeStamp;
  const auto now = static_cast<std::uint64_t>(platform::now());
  options.m_iServerDate = options.m_iServerTime = 0;
  since = 0;
  options.m_iLobbyProgress = 1;
  EXPECT_TRUE(network().OnDownloadGetCurrentTimer("20240101 120000"));
  EXPECT_EQ(options.m_iServerDate, 20240101);
  EXPECT_EQ(since, now);
  EXPECT_EQ(Params().m_ulCurrentTime, 0u);

  struct Case {
    const char* name;
    int limit;
    std::uint64_t away, counted;
  };
  for (const Case& c : {Case{"twenty minutes", 0, 1200, 0}, Case{"three hours", 0, 10800, 10800},
                        Case{"five days", 0, 432000, 120000}, Case{"a lower limit", 2, 3600, 2000},
                        Case{"clock set back", 0, static_cast<std::uint64_t>(-60), 120000}}) {
    SCOPED_TRACE(c.name);
    Params().m_iGameParams[PARAM_TIME_AWAY] = c.limit;
    since = now - c.away;
    EXPECT_TRUE(network().OnDownloadGetCurrentTimer("20240202"));
    EXPECT_EQ(Params().m_ulCurrentTime, c.counted);
    EXPECT_EQ(since, now - c.away);
  }
  EXPECT_EQ(options.m_iServerDate, 20240202);
  EXPECT_EQ(options.m_iServerTime, 0);
  options.m_iLobbyProgress = 0;
  since = now - 10800;
  EXPECT_TRUE(network().OnDownloadGetCurrentTimer("20240303 1"));
  EXPECT_EQ(Params().m_ulCurrentTime, 0u);
  EXPECT_FALSE(network().OnDownloadGetCurrentTimer("\b\n"));
}

TEST_F(ConfigFilesTest, AListedDeviceGetsItsGiftOnce) {
  std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "my device");
  const float gems = GetSave<CXFileIOGame>()->m_fGems;
  EXPECT_TRUE(network().OnDownloadGameDeviceID("1/2000000000/70/900/0/other device/"));
  EXPECT_THAT(CXGameDeviceIDLoader::GetInstPtr()->m_pXLoad->strDeviceID,
              ElementsAre("other device"));
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, gems);
  EXPECT_TRUE(network().OnDownloadGameDeviceID("1/1/1/1/0/x/1/2/70/900/0/other/my device/#"));
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 70);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 900);
  EXPECT_TRUE(network().OnDownloadGameDeviceID("1/1/71/900/0/my device/#"));
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 70);
}

}  // namespace
