#include <string>
#include <vector>

#include "app/system_basic.h"
#include "render/sprite_sheet.h"
#include "support/hub_test.h"
#include "support/memory.h"
#include "ui/social/guide_pages.h"

namespace {

constexpr PVRTVec2 kPrevious{118, 320}, kNext{1018, 320}, kCross{1080, 75};

// What stands on a page while its picture shows a frame.
std::string GetTexts(int page, int frame) {
  std::string all;
  for (const XGuideText& text : GetGuidePages()[page].texts)
    if (frame >= text.iFirst && frame <= text.iLast) all += text.strText + "|";
  return all;
}

class GameGuideTest : public HubTest {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(HubTest::SetUp());
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  }

  void Open() {
    Tap(kGuideButton);
    ASSERT_GT(scene().m_iGameTutorial, 2);
  }
  void TapAt(const PVRTVec2& at) {
    platform::tap(at.x, at.y);
    game.steps(6);
  }
  // The picture doesn't run on into frames that its page has no texts for.
  static void ExpectEveryFrameExplained(int page) {
    const XGuidePage& shown = GetGuidePages()[page];
    const VXSPRITE& sheet = *scene().m_pGameTutorialSprite[shown.iSheet];
    ASSERT_LT(shown.iMotion, sheet.nSprCount);
    for (int frame = 0; frame < sheet.pVxAni[shown.iMotion].nFrameCount; ++frame)
      EXPECT_NE(GetTexts(page, frame), "") << page << " " << frame;
  }
  // Nothing of the guide is left.
  static void ExpectClosed() {
    EXPECT_EQ(scene().m_iGameTutorial, 0);
    for (const VXSPRITE* sheet : scene().m_pGameTutorialSprite) EXPECT_EQ(sheet, nullptr);
    for (const int table : {kTextGuideBattle, kTextGuideTips, kTextShop, kTextTools})
      EXPECT_EQ(GameText(table, 7), "") << table;
  }
};

TEST_F(GameGuideTest, OpensFromTheHubAndClosesByCrossAndBackKey) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iGameTutorialRead = 0;
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_NE(GameText(kTextGuideBattle, 0), "");
  EXPECT_NE(scene().m_pGameTutorialSprite[0], nullptr);
  TapAt(kCross);
  ExpectClosed();
  EXPECT_EQ(options.m_iGameTutorialRead, 1);

  ASSERT_NO_FATAL_FAILURE(Open());
  platform::back();
  game.steps(6);
  ExpectClosed();
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty()) << "the back key asked to leave the game as well";
}

TEST_F(GameGuideTest, TurnsItsPagesRoundBothWaysAndKeepsTheLast) {
  ASSERT_NO_FATAL_FAILURE(Open());
  std::vector<int> pages;
  for (int i = 0; i < 17; ++i) {
    pages.push_back(scene().m_iGameTutorialPage);
    ExpectEveryFrameExplained(pages.back());
    TapAt(kNext);
  }
  EXPECT_EQ(pages, (std::vector<int>{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16}));
  EXPECT_EQ(scene().m_iGameTutorialPage, 0);
  TapAt(kPrevious);
  EXPECT_EQ(scene().m_iGameTutorialPage, 16);
  TapAt(kCross);
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_EQ(scene().m_iGameTutorialPage, 16);
}

// A reply of the server may take the window away at any time, the view may be left with it open.
TEST_F(GameGuideTest, LeavesNothingBehindHoweverItEnds) {
  ASSERT_NO_FATAL_FAILURE(Open());
  scene().m_iGameTutorial = 0;
  game.steps(1);
  ExpectClosed();
  ASSERT_NO_FATAL_FAILURE(Open());
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  ExpectClosed();

  ASSERT_TRUE(game.startStage());
  scene().SetUIPause();
  scene().m_iGameTutorial = 1;  // as the first touch of a deck does
  game.steps(10);
  ASSERT_NE(scene().m_pGameTutorialSprite[0], nullptr);
  platform::back();
  game.steps(3);
  ExpectClosed();
}

TEST_F(GameGuideTest, ManyOpeningsKeepTheMemoryOfTheThird) {
  constexpr int kOpenings = 15;
  constexpr size_t kDriver = 60'000'000;  // what the driver has not yet let go
  size_t third = 0;
  for (int opening = 1; opening <= kOpenings; ++opening) {
    ASSERT_NO_FATAL_FAILURE(Open());
    TapAt(kCross);
    if (opening == 3) third = GetUsedMemory();
  }
  EXPECT_LT(GetUsedMemory(), third + kDriver);  // less than the smaller sheet each time
}

TEST(GuidePagesTest, TextsFollowTheFramesOfThePicture) {
  const struct {
    int page, frame;
    const char* texts;
  } cases[] = {
      {0, 99, "[23:0]|"},
      {1, 4, "[23:1]|"},
      {1, 10, "[28:11]|[28:7]|[28:3]|[15:1]|[28:4]|[15:1]|[28:5]|[15:1]|[28:6]|[23:2]|"},
      {1, 20, "[10:5]|[1:40]|[1:41]|03:00:00|[23:2]|"},
      {1, 26, "[23:2]|"},
      {1, 27, "[23:1]|"},
      {3, 3, "[23:4]\n[23:6]|[10:6]|[1:40]|[1:41]|"},
      {4, 20, "[23:10]|[8:13]|[12:8]|10|[10:0]|"},
      {4, 21, "[23:10]|[8:13]|[12:8]|9|[10:0]|"},
      {4, 24, ""},
      {5, 13, "[23:17]|[15:20]|[0:11]|[15:10]|[15:10]|"},
      {5, 20, ""},
      {7, 8, "[23:22]|[15:20]|[0:11]|[15:11] 3|[15:0]|[15:13]|1,105|[15:14]|73|[15:15]|184|"},
      {8, 9, "[23:24]|[15:21]|[15:11] 2|[15:2]|1,946|2,276|"},
      {9, 13, "[23:27]|[15:31]|10.0%|"},
      {10, 16, "[23:29]|[15:8]|[15:7]|[15:0]|"},
      {10, 23, "[23:29]|"},
      {11, 10, "[23:31]|[15:0]|[15:11] 2|MAX: 1,700|[31:9]|"},
      {15, 0, "[23:45]|[12:8]|[12:6]|[12:7]|[12:5]|[12:4]|[12:11]|"},
  };
  for (const auto& c : cases) EXPECT_EQ(GetTexts(c.page, c.frame), c.texts) << c.page;
}

}  // namespace
