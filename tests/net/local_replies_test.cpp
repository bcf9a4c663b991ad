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

TEST(LocalReplies, WithoutThemTheGameIsOfflineAndPlays) {
  platform::Settings settings = SmallPicture();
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
