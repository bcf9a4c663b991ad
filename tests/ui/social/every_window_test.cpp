#include <ostream>
#include <vector>

#include "platform/hostapp.h"
#include "platform/node.h"
#include "platform/request.h"
#include "support/hub_test.h"
#include "support/memory.h"

namespace {

constexpr PVRTVec2 kSettings{1111, 35}, kRankings{55, 160}, kVersus{1030, 420}, kFriends{330, 120};
constexpr PVRTVec2 kCross{1080, 75}, kArrow{23, 43};

struct Window {
  const char* name;
  std::vector<PVRTVec2> way;   // tapped once, from the hub on
  std::vector<PVRTVec2> open;  // each time
  PVRTVec2 cross;              // closes it, as the back key does
  int CXGameUIScene::*word;
};

std::ostream& operator<<(std::ostream& out, const Window& window) { return out << window.name; }

// Sheets come and go while a hub stands open, so only means can be compared; a text box that a
// window leaves is counted.
class EveryWindowTest : public HubTest, public testing::WithParamInterface<Window> {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(HubTest::SetUp());
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(40));
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iSettingsNotice = options.m_iDailyBonusDays = options.m_iSharkTutorialShown = 1;
    options.m_iVSHintCount = 3;
    platform::offer("IsPlayGameSignedIn",
                    [](const platform::HostArgs&) { return platform::HostValue{true}; });
    TapAll(GetParam().way, 60);
  }

  void TapAll(const std::vector<PVRTVec2>& places, int frames) {
    for (const PVRTVec2& at : places) {
      platform::tap(at.x, at.y);
      game.steps(frames);
    }
  }

  void OpenAndClose(bool byCross) {
    int& word = scene().*GetParam().word;
    TapAll(GetParam().open, 6);
    ASSERT_NE(word, 0);
    const PVRTVec2 cross = GetParam().cross;
    for (int i = 0; i < 2 && word != 0; ++i) {  // the first key may be the text box's
      byCross ? platform::tap(cross.x, cross.y) : platform::back();
      game.steps(40);  // a hasty tap would still be meant for the cross
    }
    ASSERT_EQ(word, 0);
  }

  // While the window is opened and closed some times
  size_t GetMeanMemory(int openings) {
    size_t sum = 0;
    for (int i = 0; i < openings && !HasFatalFailure(); ++i) {
      OpenAndClose(i % 2 == 0);
      platform::forgetHostCalls();
      platform::forgetRequests();
      sum += GetUsedMemory() / static_cast<size_t>(openings);
    }
    return sum;
  }

  static int CountBoxes() {
    int count = 0;
    for (int tag = 1; tag < 10; ++tag)
      count += CXEngine::GetInstPtr()->m_pLayer->child(tag) != nullptr;
    return count;
  }
};

TEST_P(EveryWindowTest, FiftyOpeningsLeaveNothing) {
  constexpr size_t kAnySheets = 50'000'000;
  GetMeanMemory(3);
  const int boxes = CountBoxes();
  const size_t first = GetMeanMemory(12);
  GetMeanMemory(23);
  EXPECT_LT(GetMeanMemory(12), first + kAnySheets);
  EXPECT_EQ(CountBoxes(), boxes);
}

INSTANTIATE_TEST_SUITE_P(
    All, EveryWindowTest,
    testing::Values(
        Window{"settings", {}, {kSettings}, kCross, &CXGameUIScene::m_iGameSettings},
        Window{"upload", {kSettings}, {{618, 350}}, kCross, &CXGameUIScene::m_iGameServerUpload},
        Window{"download",
               {kSettings},
               {{718, 350}, {568, 330}},
               kCross,
               &CXGameUIScene::m_iGameServerDownload},
        Window{"nation", {kSettings}, {{418, 350}}, {1095, 35}, &CXGameUIScene::m_iNationChange},
        Window{
            "calendar", {kSettings}, {{718, 245}}, {1030, 52}, &CXGameUIScene::m_iGameEventDaily},
        Window{"rankings", {}, {kRankings}, {853, 160}, &CXGameUIScene::m_iUIRanking},
        Window{"sharks", {kRankings}, {{638, 440}}, kArrow, &CXGameUIScene::m_iUISharkRankings},
        Window{"friends", {kVersus}, {kFriends}, kArrow, &CXGameUIScene::m_iUIPVPFriends},
        Window{"addFriend",
               {kVersus, kFriends},
               {{820, 100}},
               {850, 170},
               &CXGameUIScene::m_iUIAddFriend}),
    [](const auto& info) { return info.param.name; });

}  // namespace
