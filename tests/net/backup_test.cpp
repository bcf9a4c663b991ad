#include "net/backup.h"

#include <gmock/gmock.h>

#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/messages.h"
#include "net/cloud_save.h"
#include "net/upload.h"
#include "platform/files.h"
#include "platform/hostapp.h"
#include "support/server_test.h"
#include "support/small_disk.h"
#include "support/usual_save.h"
#include "ui/battle/battle_ui.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kCopy = 120, kUpload = 122, kFromBackups = 22, kFromBackups02 = 23;
const std::string kUpdates = "gameserver/tarvolinupdate/", kBackups = "gameserver/tarvolinupload/";

class BackupTest : public ServerTest {
 protected:
  // What the windows send
  void Post(int id) {
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    GetNetwork()->OnPost(id, &update);
  }
  static void Type(const std::string& code) {
    CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID = code;
  }
  void Fetch(const std::string& code, int id = kFromBackups) {
    GetBattleUI()->m_vecPopUp.clear();
    Type(code);
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    GetNetwork()->OnSend(id, &update);
  }

  static std::string Message() {
    const auto& messages = GetBattleUI()->m_vecPopUp;
    return messages.empty() ? "" : messages.back()->m_strMessage1;
  }
  static std::string CopiedText() {
    for (const platform::HostCall& call : platform::hostCalls())
      if (call.method == "SetClipboardText") return std::get<std::string>(call.arguments.at(0));
    return "";
  }
  void Play(int stages) { PlayStages(*game, stages); }
  static std::string WriteSaves() { return CCNetwork::SetGameUploadDatas({}); }
  std::string ReadFile(const std::string& file) const {
    return platform::readFile(files.path(file)).value_or("");
  }
  bool IsThere(const std::string& file) const { return std::filesystem::exists(files.path(file)); }
};

TEST_F(BackupTest, AFilledSaveComesBackByItsCodeAndGoesUpAgainAsTheSameText) {
  Play(30);
  platform::forgetHostCalls();
  for (int id : {kUpload, kCopy}) Post(id);
  const std::string text = WriteSaves();
  wait();
  EXPECT_TRUE(ReadFile(kBackups + "AbC123.txt") == text);
  EXPECT_TRUE(ReadFile(kUpdates + "AbC123.txt") == text);
  EXPECT_TRUE(Message().ends_with("\nAbC123"));
  EXPECT_EQ(CopiedText(), "AbC123");

  Start("Other1");
  Fetch("AbC123");
  wait();
  EXPECT_FALSE(IsThere(kBackups + "AbC123.txt"));
  EXPECT_TRUE(IsThere(kUpdates + "AbC123.txt"));
  ASSERT_TRUE(game->loadView());
  game->steps(1);
  EXPECT_FALSE(GetBattleUI()->m_vecPopUp.empty()) << "the player is told in the new view";
  EXPECT_NE(GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress, 0) << "his hub has all its buttons";
  SetCode("AbC123");
  EXPECT_TRUE(WriteSaves() == text);
}

// The older one would come, and the newest be deleted.
TEST_F(BackupTest, WhoLoadsHisOwnCodeGetsWhatIsStillOnItsWayThere) {
  Play(3);
  Post(kUpload);
  wait();
  Play(9);
  server.hold();
  Post(kUpload);
  Play(5);
  Fetch("AbC123");
  for (int i = 0; i < 100; ++i) {
    game->steps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_THAT(server.asked(), testing::Not(testing::Contains("GET " + kBackups + "AbC123.txt")));
  server.release();
  wait();
  EXPECT_EQ(GetClearedStages(), 9);
}

// Nor does the older one come when the newest doesn't arrive. Other players' backups do.
TEST_F(BackupTest, AFailedUploadEndsTheRestoreThatWaitsForIt) {
  Play(3);
  Post(kUpload);
  wait();
  files.write(kBackups + "Other1.txt", ReadFile(kBackups + "AbC123.txt"));
  server.answer(kBackups + "_Create_File.php", 500, "full");
  for (const auto& [code, stages] : {std::pair("AbC123", 9), {"Other1", 3}}) {
    Play(9);
    Post(kUpload);
    Type(code);
    AskForRestore();
    wait();
    EXPECT_EQ(GetClearedStages(), stages) << code;
    EXPECT_EQ(IsThere(kBackups + code + ".txt"), stages == 9);
  }
}

TEST_F(BackupTest, AFailedUploadIsToldAndCanBeTriedAgain) {
  Play(3);
  server.answer(kBackups + "_Create_File.php", 500, "full");
  platform::forgetHostCalls();
  Post(kUpload);
  wait();
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_EQ(slot(kUpload).m_iDone, 0);
  EXPECT_EQ(CopiedText(), "");
}

// Whatever comes in place of a backup changes nothing.
TEST_F(BackupTest, EachFailedRestoreEndsItsRequestsAndTellsItsNumber) {
  Play(3);
  wait();  // for what the hub asks when it opens
  const std::string before = WriteSaves();
  struct Case {
    int id, status;
    std::string text;
    int copyStatus;
    std::string copy, number;
    size_t requests;
  };
  for (const Case& c : {
           Case{kFromBackups, 404, "", 404, "", "No.01 ", 2},
           {kFromBackups, 404, "", 200, "a b c d e f g", "No.02 ", 2},
           {kFromBackups, 404, "", 200, "<html>1 2 3 4 5 6 7</html>", "No.01 ", 2},
           {kFromBackups, 500, "", 200, before, "No.03 ", 1},
           {kFromBackups, 200, "", 200, before, "No.03 ", 1},
           {kFromBackups, 200, "code 1 2 3", 200, before, "No.04 ", 1},
           {kFromBackups02, 500, "", 200, before, "No.05 ", 1},
           {kFromBackups02, 200, "code 1 2 3", 200, before, "No.05 ", 1},
       }) {
    SCOPED_TRACE(testing::Message() << c.number << c.status << " " << c.text);
    server.answer(kBackups + "Code1.txt", c.status, c.text);
    server.answer("gameserver/tarvolinupload02/Code1.txt", c.status, c.text);
    server.answer(kUpdates + "Code1.txt", c.copyStatus, c.copy);
    server.forget();
    Fetch("Code1", c.id);
    wait();
    EXPECT_EQ(Message(), c.number + GameText(kTextButtons, 28));
    EXPECT_EQ(server.asked().size(), c.requests) << "no delete";
    EXPECT_EQ(slot(c.id).m_iDone, 0);
    EXPECT_TRUE(WriteSaves() == before);
    EXPECT_FALSE(GetView()->IsNextView());
  }
}

// A right code is in vain then.
TEST_F(BackupTest, ARestoreWithoutAnyAnswerTellsOfTheConnection) {
  const auto isTold = [](const platform::HostCall& call) { return call.method == "DrawTextToast"; };
  for (const int status : {404, 0}) {
    platform::answer("Code1.txt", status, "");
    platform::forgetHostCalls();
    Fetch("Code1");
    wait();
    EXPECT_EQ(std::ranges::any_of(platform::hostCalls(), isTold), status == 0);
  }
}

// The window takes another code while the second folder is asked.
TEST_F(BackupTest, TheBackupThatWasAskedForIsLoadedAndDeleted) {
  Play(9);
  files.write(kUpdates + "Mine.txt", WriteSaves());
  files.write(kUpdates + "Typed.txt", "another player's");
  files.write(kBackups + "Typed.txt", "another player's");
  Play(1);
  Fetch("Mine");
  Type("Typed");
  wait();
  EXPECT_EQ(GetClearedStages(), 9);
  EXPECT_FALSE(IsThere(kUpdates + "Mine.txt"));
  EXPECT_TRUE(IsThere(kUpdates + "Typed.txt"));
  EXPECT_TRUE(IsThere(kBackups + "Typed.txt"));
}

// The rest may have been lost on its way.
TEST_F(BackupTest, AShortBackupIsLoadedAndKept) {
  Play(9);
  const std::string text = WriteSaves();
  files.write(kBackups + "Mine.txt", text.substr(0, text.find('\n', text.size() / 2) + 1));
  Play(1);
  Fetch("Mine");
  wait();
  EXPECT_EQ(GetClearedStages(), 9);
  EXPECT_TRUE(IsThere(kBackups + "Mine.txt"));
}

TEST_F(BackupTest, ABackupThatTheDeviceCouldNotStoreIsNotDeleted) {
  Play(9);
  files.write(kBackups + "Mine.txt", WriteSaves());
  std::filesystem::create_directory(game->saves.path("xfileio_battleship.csv.new"));
  Fetch("Mine");
  wait();
  EXPECT_TRUE(IsThere(kBackups + "Mine.txt"));
  EXPECT_EQ(slot(kFromBackups).m_iBusy, 0);
  ASSERT_TRUE(game->loadView());
  game->steps(1);
  EXPECT_EQ(Message(), GetAlertText(g_strAlertUnsaved, 0)) << "the player is told in the new view";
}

// The files of a new installation would grow, some of them.
TEST_F(BackupTest, AFullDiskKeepsTheGameThatItHas) {
  Play(300);
  files.write(kBackups + "Mine.txt", WriteSaves());
  const TempFolder saves;
  const SmallDisk disk(saves.path(""), 1000);
  if (!disk.isMounted()) GTEST_SKIP() << "no disk can be mounted";
  StartWith(saves);
  game->steps(1);
  const std::string before = WriteSaves();
  for (int i = 0; i < 2; ++i) {
    GetBattleUI()->m_vecPopUp.clear();
    Type("Mine");
    AskForRestore();
    wait();
    EXPECT_TRUE(IsThere(kBackups + "Mine.txt"));
    EXPECT_EQ(WriteSaves(), before);
    EXPECT_FALSE(GetView()->IsNextView());
    EXPECT_EQ(Message(), GetAlertText(g_strAlertUnsaved, 0))
        << "and nothing is wrong with the code";
  }
}

// A device may keep its code when the game is installed anew.
TEST_F(BackupTest, ANewInstallationLeavesTheLastAutomaticCopyAlone) {
  files.write(kUpdates + "AbC123.txt", "copy");
  Post(kCopy);
  wait();
  EXPECT_TRUE(platform::sentRequests().empty());
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iUploaded, 0);
  Play(1);
  Post(kCopy);
  wait();
  EXPECT_TRUE(ReadFile(kUpdates + "AbC123.txt") == WriteSaves());
}

TEST_F(BackupTest, TheFirstCopyIsSentAtEachStartUntilItArrives) {
  const TempFolder saves;
  StartWith(saves);
  Play(3);
  for (const int status : {500, 200}) {
    server.answer(kUpdates + "_Create_File.php", status, "told");
    StartWith(saves);
    EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iUploaded, status == 200 ? 1 : 0);
  }
}

}  // namespace
