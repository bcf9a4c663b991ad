/*
 * Runs the game on the replies that ship with it in place of a server. The tests look at the hub's
 * shop, at the server time known after a second start, and at a game whose folder of replies does
 * not exist.
 */
#include "app/game_in_buy.h"
#include "platform/request.h"
#include "support/hub_test.h"
#include "ui/shop/shop.h"

namespace {

// Without a server the replies that come with the game make its screens complete.
TEST_F(HubTest, LocalRepliesBringAdsAndTheFreeGems) {
  EnterHub(30);
  EXPECT_FALSE(platform::sentRequests().empty());
  EXPECT_EQ(CXGameInBuy::GetInstPtr()->m_iDisableAds, 0);
  EXPECT_EQ(GetBattleUI()->m_pGameUIShop->IsPlayGameVersion(), 1);
  EXPECT_EQ(GetBattleUI()->m_pGameUIShop->IsNewGameVersion(), 0);
  Tap(262);
  EXPECT_EQ(GetBattleUI()->m_pGameUIShop->m_iShopTab, CXGameUIShop::kFreeGems);
}

// The parameters ask for the server's time; its reply comes while the hub still loads.
TEST(LocalReplies, TheTimeAwayIsKnownWhenTheHubOpens) {
  const TempFolder saves;
  platform::Settings settings = NoPicture();
  settings.saves = saves.path("");
  {
    // This run just prepares the saves. Its block ends the game before the second one is built,
    // and the folder carries the progress over.
    RunningGame game(settings);
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    SetUsualSave(30);
    GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 1;
    StoreSave<CXFileIOOptionsExt>();
  }
  // The second start lies 10800 after kStart, and the parameters must hold that within 60 as soon
  // as loading ends, before any step.
  settings.startTime = HiddenGame::kStart + 10800;
  RunningGame game(settings);
  ASSERT_TRUE(game.loadView());
  EXPECT_NEAR(static_cast<double>(Params().m_ulCurrentTime), 10800, 60);
}

TEST(LocalReplies, WithoutThemTheGameIsOfflineAndPlays) {
  platform::Settings settings = NoPicture();
  // With no replies to read the game counts as not connected, so it must send nothing and still
  // play a stage.
  settings.replies = "no such folder";
  RunningGame game(settings);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(CXGameInBuy::GetInstPtr()->IsConnectedNetwork(), 0);
  EXPECT_TRUE(platform::sentRequests().empty());
  ASSERT_TRUE(game.startStage());
  game.steps(60);
  EXPECT_GT(GetGameUIScene()->m_iBattleTick, 1);
}

}  // namespace
