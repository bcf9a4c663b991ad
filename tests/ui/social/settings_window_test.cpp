#include "app/system_basic.h"
#include "app/system_files.h"
#include "platform/node.h"
#include "support/hub_test.h"
#include "support/saves_at_kills.h"

namespace {

constexpr PVRTVec2 kNextLanguage{688, 150}, kMusic{418, 245}, kSound{518, 245}, kMail{618, 245},
    kNation{418, 350}, kPage{518, 350}, kUpload{618, 350}, kDownload{718, 350}, kCross{1080, 75},
    kCorner{1095, 35};

class SettingsWindowTest : public HubTest {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(HubTest::SetUp());
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(20));
    GetSave<CXFileIOOptionsExt>()->m_iSettingsNotice = 1;
    Tap(kSettingsButton);
    ASSERT_NE(scene().m_iGameSettings, 0);
  }
  void TapAt(const PVRTVec2& at) {
    platform::tap(at.x, at.y);
    game.steps(4);
  }
  bool HasCodeBox() { return CXEngine::GetInstPtr()->m_pLayer->child(5) != nullptr; }
};

TEST_F(SettingsWindowTest, LanguageSoundAndNationChangeAtOnceAndOutliveARestart) {
  const std::string english = GameText(kTextOrders, 1);
  const int nation = GetSave<CXFileIOOptionsExt>()->m_iCurrentNation;
  TapAt(kNextLanguage);
  EXPECT_EQ(Params().GetLanguageCode(), LANGUAGE_KOREAN);
  EXPECT_NE(GameText(kTextOrders, 1), english);
  TapAt(kMusic);
  TapAt(kSound);
  TapAt(kNation);
  TapAt({267, 85});  // the first flag of the page
  TapAt(kCorner);
  const int chosen = GetSave<CXFileIOOptionsExt>()->m_iCurrentNation;
  EXPECT_NE(chosen, nation);

  Params().SetLanguageCode(LANGUAGE_ENGLISH);
  *GetSave<CXFileIOOptions>() = {};
  *GetSave<CXFileIOOptionsExt>() = {};
  LoadSave<CXFileIOOptions>();
  Params().SetCurrentLanguage();  // reads the other record, as the start does
  EXPECT_EQ(Params().GetLanguageCode(), LANGUAGE_KOREAN);
  EXPECT_EQ(GetSave<CXFileIOOptions>()->m_iMusic, 0);
  EXPECT_EQ(GetSave<CXFileIOOptions>()->m_iSound, 0);
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iCurrentNation, chosen);
}

// The opponents on the field are known by what a new nation forgets.
TEST_F(SettingsWindowTest, TheNationStaysInTheBattlesPause) {
  for (const int mode : {MODE_STAGE, MODE_SHARK}) {
    ASSERT_TRUE(game.startStage());
    Params().m_iGameMode = mode;
    Params().m_iBattleReady = 1;
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(5);
    scene().SetUIPause();
    game.steps(5);
    Tap(kSettingsButton);
    ASSERT_NE(scene().m_iGameSettings, 0) << mode;
    TapAt(kNation);
    EXPECT_EQ(scene().m_iNationChange, 0) << mode;
  }
}

TEST_F(SettingsWindowTest, ItsWindowsCloseByCrossAndBackKeyAndLeaveNothing) {
  constexpr struct {
    PVRTVec2 button, cross;
    int CXGameUIScene::*open;
  } kWindows[] = {{kUpload, kCross, &CXGameUIScene::m_iGameServerUpload},
                  {kDownload, kCross, &CXGameUIScene::m_iGameServerDownload},
                  {kNation, kCorner, &CXGameUIScene::m_iNationChange}};
  for (const auto& window : kWindows) {
    for (const bool byKey : {false, true}) {
      TapAt(window.button);
      ASSERT_NE(scene().*window.open, 0);
      EXPECT_EQ(HasCodeBox(), scene().m_iGameServerDownload != 0);
      byKey ? platform::back() : platform::tap(window.cross.x, window.cross.y);
      game.steps(4);
      EXPECT_EQ(scene().*window.open, 0);
      EXPECT_NE(scene().m_iGameSettings, 0) << "it stays below";
      EXPECT_FALSE(HasCodeBox());
      EXPECT_TRUE(GameText(kTextBackups, 0).empty());
    }
  }
  TapAt(kDownload);
  scene().m_iGameServerDownload = 0;  // a reply ends it
  game.steps(1);
  EXPECT_FALSE(HasCodeBox());
  platform::back();
  game.steps(4);
  EXPECT_EQ(scene().m_iGameSettings, 0);
}

TEST_F(SettingsWindowTest, NobodyIsThankedForALetterThatCannotBeWritten) {
  Params().m_iDeviceListed = 1;  // letters are welcome
  TapAt(kMail);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
}

TEST_F(SettingsWindowTest, TheFirstVisitOfThePageIsPaid) {
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  SavesAtKills kills(game.saves);
  for (int visit = 0; visit < 2; ++visit) {
    TapAt(kPage);
    game.steps(10);
    if (visit == 0) {
      ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
      platform::back();
      game.steps(10);
    }
    EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold + 9000);
  }
  kills.ForEach([&] {
    CXFileIO();
    GetFileIO()->LoadForBattleView();
    const int isPaid = GetSave<CXFileIOOptionsExt>()->m_iPageLinkReward;
    EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, isPaid != 0 ? gold + 9000 : gold);
  });
}

}  // namespace
