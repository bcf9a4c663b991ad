#include "net/network.h"
#include "support/hub_test.h"
#include "ui/widgets/popup.h"

namespace {

class PrivacyNoticeTest : public HubTest {
 protected:
  // The hub of a player who has agreed or not
  void Enter(int agreed) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(20));
    GetSave<CXFileIOOptionsExt>()->m_iPersonalityAgreed = agreed;
    StoreSave<CXFileIOOptionsExt>();
    Restart();
  }
  void Restart() {
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
  }
};

TEST_F(PrivacyNoticeTest, KeepsEverythingBehindItUntilItIsTickedOnce) {
  ASSERT_NO_FATAL_FAILURE(Enter(0));
  ASSERT_NE(scene().m_iGamePersonality, 0);
  Tap(kBattleButton);
  Tap(kHeroesButton);
  for (int i = 0; i < 2; ++i) {  // asks whether to leave the game, and takes it back
    platform::back();
    game.steps(10);
  }
  EXPECT_EQ(scene().m_iMenuHero, 0);
  EXPECT_EQ(scene().m_iBattleTick, 0);
  ASSERT_NE(scene().m_iGamePersonality, 0);

  platform::tap(568, 320);
  game.steps(9);  // the ticked box can be seen
  EXPECT_NE(scene().m_iGamePersonality, 0);
  game.steps(2);
  EXPECT_EQ(scene().m_iGamePersonality, 0);
  ASSERT_NO_FATAL_FAILURE(Restart());
  EXPECT_EQ(scene().m_iGamePersonality, 0);
}

TEST_F(PrivacyNoticeTest, RestrictedPlayersSeeOneMessageAndNothingElse) {
  ASSERT_NO_FATAL_FAILURE(Enter(1));
  CloseNotices();
  GetNetwork()->OnDownloadGameRestrictions("any");
  game.steps(3);
  auto& popups = GetBattleUI()->m_vecPopUp;
  ASSERT_EQ(popups.size(), 1u);
  EXPECT_EQ(popups[0]->m_iKind, kPopUpRestriction);
  popups.clear();
  Tap(kHeroesButton);
  EXPECT_EQ(scene().m_iMenuHero, 0);
  EXPECT_TRUE(popups.empty()) << "it comes once";
}

}  // namespace
