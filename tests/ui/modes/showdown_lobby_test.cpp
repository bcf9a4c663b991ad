#include "app/edit_boxes.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "platform/node.h"
#include "platform/request.h"
#include "support/hub_test.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kList = 6;

class ShowdownLobbyTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    if (IsSkipped()) return;
    EnterHub(68);
    Open();
  }

  void Open() {
    scene().m_iUIBattleShowdownMode = 1;
    game.steps(2);
  }

  void Back() {
    platform::back();
    game.steps(4);
  }

  void Press(float x, float y) {
    platform::tap(x, y);
    game.steps(4);
  }

  static bool HasNameBox() { return CXEngine::GetInstPtr()->m_pLayer->child(3) != nullptr; }
};

// Its server never answers.
TEST_F(ShowdownLobbyTest, WaitsWithoutARankingAndCanBeLeft) {
  game.steps(100);
  EXPECT_EQ(scene().m_iShowdownLoading, 56);
  EXPECT_TRUE(HasNameBox());
  Press(978, 80);
  EXPECT_EQ(scene().m_iUIBattleShowdownMode, 0);
  EXPECT_FALSE(HasNameBox());
}

TEST_F(ShowdownLobbyTest, TheCrossAndTheBackKeyEndEachStepAndThenTheLobby) {
  Press(883, 103);
  EXPECT_EQ(scene().m_iShowdownStepInfo, 1);
  Press(978, 80);
  EXPECT_EQ(scene().m_iShowdownStepInfo, 0);
  for (int CXGameUIScene::*step :
       {static_cast<int CXGameUIScene::*>(&CXGameUIScene::m_iShowdownStepInfo),
        static_cast<int CXGameUIScene::*>(&CXGameUIScene::m_iShowdownStepReady),
        static_cast<int CXGameUIScene::*>(&CXGameUIScene::m_iShowdownStepReward)}) {
    scene().*step = 1;
    Back();
    EXPECT_EQ(scene().*step, 0);
    EXPECT_NE(scene().m_iUIBattleShowdownMode, 0);
  }
  Back();
  EXPECT_EQ(scene().m_iUIBattleShowdownMode, 0);
}

// The database answers without a record when nobody bears the name.
TEST_F(ShowdownLobbyTest, ANameThatNobodyHasBecomesThePlayers) {
  auto* box = dynamic_cast<CEditBox*>(CXEngine::GetInstPtr()->m_pLayer->child(3));
  ASSERT_NE(box, nullptr);
  box->m_strText = "Nova";
  game.steps(1);
  platform::Response nobody;
  nobody.ok = true;
  nobody.status = 200;
  nobody.body = "nobody";
  GetNetwork()->OnFinishedGameDB(70, nobody);
  game.steps(1);
  EXPECT_STREQ(GetSave<CXFileIODeviceID>()->m_szPlayerName, "Nova");
}

TEST_F(ShowdownLobbyTest, TwoAgainstTwoOpensAfter69Stages) {
  scene().CreateRanking(kList);
  int& team = GetSave<CXFileIOOptionsExt>()->m_iShowdownTeam;
  Press(498, 440);
  EXPECT_EQ(team, 0);
  ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
  GetBattleUI()->m_vecPopUp.clear();
  GetSave<CXFileIOGame>()->m_iStageProgress[0] = 69;
  game.steps(2);
  Press(498, 440);
  EXPECT_EQ(team, 1);
  Press(438, 250);
  EXPECT_EQ(team, 0);
}

}  // namespace
