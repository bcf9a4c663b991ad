#include "net/upload.h"
#include "platform/files.h"
#include "platform/input.h"
#include "support/server_test.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kUpload = 122;

class BackupWindowsTest : public ServerTest {
 protected:
  static CXGameUIScene& scene() { return *GetGameUIScene(); }
  static auto& PopUps() { return GetBattleUI()->m_vecPopUp; }

  void Play(int stages) {
    PlayStages(*game, stages);
    GetSave<CXFileIOOptionsExt>()->m_iSettingsNotice = 1;
    wait();
    PopUps().clear();
    scene().m_iGameSettings = 1;
    game->steps(3);
  }
  void Tap(float x, float y) {
    platform::tap(x, y);
    game->steps(3);
  }
  void PressAction() { Tap(568, 458); }
  void OpenDownload() { Tap(718, 350); }
  void Load(const std::string& code) {
    Tap(568, 330);
    platform::type(code);
    game->steps(2);
    PressAction();  // what was typed counts, without the return key too
  }
};

TEST_F(BackupWindowsTest, ASaveGoesUpAndComesBackOnAnotherDevice) {
  Start("AbC123", "");
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  Play(12);
  GetSave<CXFileIOGame>()->m_fGold = 4321;
  const std::string text = CCNetwork::SetGameUploadDatas({});
  Tap(618, 350);
  ASSERT_NE(scene().m_iGameServerUpload, 0);
  server.hold();
  PressAction();
  EXPECT_NE(slot(kUpload).m_iBusy, 0);
  platform::back();
  game->steps(2);
  EXPECT_EQ(scene().m_iGameServerUpload, 0) << "nobody has to wait";
  EXPECT_EQ(slot(kUpload).m_iBusy, 0);
  server.release();
  ASSERT_TRUE(WaitUntil(*game, [] { return !PopUps().empty(); }));
  EXPECT_TRUE(PopUps().back()->m_strMessage1.ends_with("\nAbC123"));

  Start("Other1", "");
  Play(1);
  const std::string fresh = CCNetwork::SetGameUploadDatas({});
  OpenDownload();
  const std::string backups = "gameserver/tarvolinupload/";
  server.answer(backups + "Broken.txt", 500, text);
  server.cutOff(backups + "Half12.txt");
  for (const char* code : {"Wrong1", "../AbC123", "Broken", "Half12"}) {
    Load(code);
    wait();
    ASSERT_FALSE(PopUps().empty()) << code;
    PopUps().clear();
    game->steps(10);
    EXPECT_NE(scene().m_iGameServerDownload, 0) << "it can be tried again";
    EXPECT_TRUE(CCNetwork::SetGameUploadDatas({}) == fresh);
  }
  Load("AbC 123");
  wait();
  ASSERT_TRUE(game->loadView());
  game->steps(1);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 4321);
  SetCode("AbC123");
  EXPECT_TRUE(CCNetwork::SetGameUploadDatas({}) == text);
}

// He reads it in the hub.
TEST_F(BackupWindowsTest, NoBattleStopsForTheCodeOfABackup) {
  Start("AbC123", "");
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  Play(12);
  Tap(618, 350);
  server.hold();
  PressAction();
  platform::back();
  ASSERT_TRUE(game->startStage(11));
  game->steps(200);
  ASSERT_GT(scene().m_iBattleTick, 1);
  PopUps().clear();
  server.release();
  EXPECT_TRUE(WaitUntil(*game, [] { return !GetNetwork()->m_vecNotices.empty(); }));
  EXPECT_TRUE(PopUps().empty());
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game->loadView());
  game->steps(3);
  ASSERT_EQ(scene().m_iBattleTick, 0);
  ASSERT_FALSE(PopUps().empty());
  EXPECT_TRUE(PopUps().back()->m_strMessage1.ends_with("\nAbC123"));
}

// A slow answer to what he has thought better of, or to another code, must not cost him his game.
TEST_F(BackupWindowsTest, ARestoreThatWasGivenUpNeverComes) {
  Start("AbC123", "");
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  const std::string backups = "gameserver/tarvolinupload/";
  Play(5);
  files.write(backups + "Five.txt", CCNetwork::SetGameUploadDatas({}));
  Play(3);
  files.write(backups + "Three.txt", CCNetwork::SetGameUploadDatas({}));
  Play(12);
  const std::string text = CCNetwork::SetGameUploadDatas({});
  const auto answerLate = [&] {
    server.release();
    for (int i = 0; i < 300; ++i) {
      game->steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  };
  const auto loadThreeSlowly = [&] {
    server.spoil(HttpServer::Fault::late, backups + "Three.txt");
    OpenDownload();
    Load("Three");
  };
  loadThreeSlowly();
  ASSERT_NE(slot(22).m_iBusy, 0);
  platform::back();
  game->steps(3);
  ASSERT_EQ(scene().m_iGameServerDownload, 0);
  answerLate();
  EXPECT_TRUE(CCNetwork::SetGameUploadDatas({}) == text);
  EXPECT_TRUE(PopUps().empty());
  EXPECT_FALSE(GetView()->IsNextView());

  loadThreeSlowly();
  platform::back();
  game->steps(3);
  OpenDownload();
  Load("Five");
  wait();
  ASSERT_TRUE(game->loadView());
  answerLate();
  EXPECT_EQ(GetClearedStages(), 5);
  EXPECT_TRUE(std::filesystem::exists(files.path(backups + "Three.txt")));
  EXPECT_FALSE(std::filesystem::exists(files.path(backups + "Five.txt")));
}

}  // namespace
