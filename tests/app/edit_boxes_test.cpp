#include "app/edit_boxes.h"

#include <gtest/gtest.h>

#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/device.h"
#include "platform/input.h"
#include "platform/log.h"
#include "support/running_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/popup.h"

namespace {

class EditBoxTest : public testing::Test {
 protected:
  template <class T, class... Args>
  T& open(Args... args) {
    auto layer = T::create();
    layer->Initialize(args...);
    T& shown = *layer;
    CXEngine::GetInstPtr()->m_pLayer->add(std::move(layer), 1, 3);
    game.steps(1);  // a box that is drawn takes the keyboard
    return shown;
  }
  // Types a text into a shown layer; answers the alert that follows, if any.
  std::string enter(XEditLayer& layer, const std::string& text) {
    const size_t messages = platform::shownMessages().size();
    layer.visible = true;
    layer.GetBox()->text("");
    game.steps(1);
    if (!text.empty()) platform::type(text);
    platform::enter();
    game.steps(1);
    EXPECT_FALSE(layer.visible);
    return platform::shownMessages().size() > messages ? platform::shownMessages().back() : "";
  }

  RunningGame game;
};

TEST_F(EditBoxTest, ChecksNicknames) {
  auto& layer = open<CEditBox>(0.0f, 0.0f);
  EXPECT_EQ(enter(layer, "a b"), "");
  EXPECT_EQ(layer.m_strText, "ab");
  EXPECT_EQ(enter(layer, ""), "");
  EXPECT_EQ(layer.m_strText, "ab");
  // Fifteen letters fit into the box, but some count twice.
  std::string faces;
  for (int i = 0; i < 8; ++i) faces += "\xF0\x9F\x98\x80";
  EXPECT_NE(enter(layer, faces).find("exceeded"), std::string::npos);
  EXPECT_NE(enter(layer, "xshitx").find("already exists"), std::string::npos);
  EXPECT_EQ(layer.m_strText, "ab");
  EXPECT_EQ(enter(layer, "SHIT"), "");
  EXPECT_EQ(layer.m_strText, "SHIT");
}

TEST_F(EditBoxTest, EditingBeginsWithTheFirstTouchOrKey) {
  auto& layer = open<CEditBox>(0.0f, 0.0f);
  game.steps(5);
  EXPECT_EQ(layer.m_iEditing, 0);  // it only waits for the player
  platform::tap(520, 545);
  game.steps(2);
  EXPECT_EQ(layer.m_iEditing, 1);

  layer.Initialize(0, 0);
  game.steps(1);
  EXPECT_EQ(layer.m_iEditing, 0);
  platform::type("a");
  game.steps(1);
  EXPECT_EQ(layer.m_iEditing, 1);
  EXPECT_EQ(layer.GetBox()->text(), "a");
}

TEST_F(EditBoxTest, KeepsARestoreCodeOutOfTheLog) {
  auto& layer = open<CEditBoxLoad>();
  platform::clearLog();
  EXPECT_EQ(enter(layer, "c0de 1234"), "");
  EXPECT_EQ(layer.m_strText, "c0de1234");
  EXPECT_EQ(CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID,
            "c0de1234");
  for (const std::string& line : platform::logLines())
    EXPECT_EQ(line.find("c0de"), std::string::npos) << line;
}

TEST_F(EditBoxTest, ABoxGivesWayToANotice) {
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  GetBattleUI()->m_vecPopUp.clear();
  auto& layer = open<CEditBoxLoad>();
  GetBattleUI()->AddNotice("text", 0);
  game.steps(2);
  platform::type("a");
  platform::tap(568, 420);  // "OK", where the box lies
  game.steps(3);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
  EXPECT_EQ(layer.GetBox()->text(), "");
  platform::type("b");
  game.steps(1);
  EXPECT_EQ(layer.GetBox()->text(), "b");
}

// Its sale may begin at any time, but in a battle's pause the offer stays away.
TEST_F(EditBoxTest, ABoxGivesWayToTheOfferOfAPackInTheHubOnly) {
  ASSERT_TRUE(game.loadView());
  for (const bool fights : {false, true}) {
    if (fights) {
      ASSERT_TRUE(game.startStage());
      game.steps(60);
      GetGameUIScene()->SetUIPause();
    }
    GetBattleUI()->m_vecPopUp.clear();
    GetGameUIScene()->m_iGameEventPremiumPack = 1;
    auto& layer = open<CEditBoxLoad>();
    game.steps(1);
    platform::type("a");
    game.steps(1);
    EXPECT_EQ(layer.GetBox()->text(), fights ? "a" : "");
    layer.remove();
  }
}

TEST_F(EditBoxTest, StoresIdentifiersWholeOrNotAtAll) {
  auto& search = open<CEditBoxSearching>();
  EXPECT_EQ(enter(search, std::string(63, 'a')), "");
  EXPECT_NE(enter(search, std::string(64, 'b')), "");
  EXPECT_EQ(search.m_strText, std::string(63, 'a'));
  EXPECT_STREQ(GetSave<CXFileIODeviceID>()->m_szFriendSearchID, std::string(63, 'a').c_str());
  search.remove();

  auto& add = open<CEditBoxAddFriend>();
  EXPECT_EQ(enter(add, "friend"), "");
  EXPECT_EQ(enter(add, "a friend"), "User ID has spaces.");
  EXPECT_EQ(add.m_strText, "friend");
  EXPECT_STREQ(CXGameUIParams::GetInstPtr()->m_cAddFriendID, "friend");
}

}  // namespace
