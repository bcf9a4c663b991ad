#include "app/game_in_buy.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/java_natives.h"
#include "app/sharing.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/hostapp.h"
#include "support/running_game.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class GameInBuyTest : public testing::Test {
 protected:
  GameInBuyTest() { platform::forgetHostCalls(); }

  void enableAds() {
    buy.m_iDisableAds = 0;
    buy.m_iInitializeAds = 1;
  }
  void loadBanner(bool loaded) {
    platform::offer("IsBannerViewAdRequest",
                    [=](const platform::HostArgs&) { return platform::HostValue{loaded}; });
  }
  // Names of the Java methods called since the last time.
  std::vector<std::string> calls() {
    std::vector<std::string> names;
    for (const platform::HostCall& call : platform::hostCalls()) names.push_back(call.method);
    platform::forgetHostCalls();
    return names;
  }

  RunningGame game;
  CXGameInBuy& buy = *CXGameInBuy::GetInstPtr();
};

TEST_F(GameInBuyTest, AdsRestUntilTheyAreEnabled) {
  buy.OnInitializeAdmobAds(1);
  buy.OnVisibleAdView(1);
  buy.OnVisibleAdVideo();
  EXPECT_EQ(buy.IsRewardedVideoAdRequest(), 0);
  EXPECT_THAT(calls(), IsEmpty());
  buy.DrawTextToast("text");
  EXPECT_THAT(calls(), ElementsAre("DrawTextToast"));

  java_natives::SetDisableCountryCode(0);
  buy.OnInitializeAdmobAds(1);
  buy.OnInitializeAdmobAds(0);
  EXPECT_THAT(calls(), ElementsAre("OnInitializeAdmobAds"));
  EXPECT_EQ(buy.IsRewardedVideoAdRequest(), 1);
  game.steps(1);  // the Java part reports that ads can be loaded
  EXPECT_EQ(buy.OnLoadAdmobAds(), 1);
  EXPECT_EQ(buy.OnLoadAdmobAds(), 0);
  java_natives::SetInitializeAdmobAds(0);
  EXPECT_EQ(buy.m_iDisableAds, 1);
}

TEST_F(GameInBuyTest, ABannerOnShowCanAlwaysBeHidden) {
  enableAds();
  buy.OnVisibleAdView(1);
  EXPECT_EQ(buy.m_iVisibleAdView, 0);  // none is loaded
  loadBanner(true);
  buy.OnVisibleAdView(1);
  EXPECT_EQ(buy.m_iVisibleAdView, 1);
  buy.m_iDisableAds = 1;
  calls();
  buy.OnVisibleAdView(1);
  EXPECT_EQ(buy.m_iVisibleAdView, 0);
  EXPECT_THAT(calls(), ElementsAre("OnShowBanner"));
}

TEST_F(GameInBuyTest, ARewardedAdIsCompletedLater) {
  enableAds();
  buy.ResetVideoParams();
  buy.OnVisibleAdFullReward();
  EXPECT_EQ(CXGameInBilling::m_bFullRewardCompleted, 0);
  game.steps(1);
  EXPECT_EQ(CXGameInBilling::m_bFullRewardCompleted, 1);
}

TEST_F(GameInBuyTest, LeaderboardsNeedASignIn) {
  XGameUISharing::PlayGameSetScore("board", 5);
  XGameUISharing::PlayGameShowLeaderBoards("board");
  EXPECT_THAT(calls(),
              ElementsAre("IsPlayGameSignedIn", "IsPlayGameSignedIn", "PlayGameGoogleSignIn"));
  platform::offer("IsPlayGameSignedIn", [](const platform::HostArgs&) { return true; });
  XGameUISharing::PlayGameSetScore("board", 5);
  XGameUISharing::PlayGameShowLeaderBoards("");
  EXPECT_THAT(calls(), ElementsAre("IsPlayGameSignedIn", "PlayGameSetScore"));
  EXPECT_EQ(XGameUISharing::GetLeaderBordsID(9), "");
  EXPECT_EQ(XGameUISharing::GetLeaderBordsID(-1), "");
}

TEST_F(GameInBuyTest, WithoutAStoreNothingIsBought) {
  EXPECT_EQ(buy.OnRequest(3), 0);
  game.steps(2);
  EXPECT_LT(CXGameUIParams::GetInstPtr()->m_iInAppProductIndex, 0);
}

TEST(PracticeStore, CompletesAPurchaseInTheNextFrame) {
  platform::Settings settings;
  settings.store = platform::Store::practice;
  RunningGame game(settings);
  EXPECT_EQ(CXGameInBuy::GetInstPtr()->OnRequest(3), 1);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iPendingProduct, 3);
  EXPECT_LT(CXGameUIParams::GetInstPtr()->m_iInAppProductIndex, 0);
  game.steps(1);
  EXPECT_EQ(CXGameUIParams::GetInstPtr()->m_iInAppProductIndex, 3);
}

TEST(JavaReports, WaitForTheObjectsTheyNeed) {
  java_natives::SetDisableCountryCode(0);
  java_natives::GetOfferwallEarn(5);
  java_natives::OnContentShow(1);
  java_natives::GetUsingVideoAdsID();
  RunningGame game;
  EXPECT_EQ(CXGameInBuy::GetInstPtr()->m_iDisableAds, 1);
}

}  // namespace
