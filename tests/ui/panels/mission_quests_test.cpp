#include "ui/panels/mission_quests.h"

#include <limits>

#include "support/panels.h"

namespace {

class MissionQuestsTest : public PanelTest {
 protected:
  MissionQuestsTest() {
    AddSheet(902, 6);
    saved().m_fGold = saved().m_fGems = 0;
  }

  static XGameQuestIO& Record(int kind) { return saved().m_XQuest[kind]; }
  void Reach(int kind, int counter) {
    Record(kind).iCounter = counter;
    panel.SetMissionQuest();
  }
  // The button is tapped in every frame.
  void Press(int kind) {
    for (int i = 0; i < 5; ++i)
      Step(panel, ID_TOUCH_ENDED, {81 + 823, 107 + 150 * static_cast<float>(kind) + 73});
  }

  CXGameUIMissionQuestManager panel;
};

TEST_F(MissionQuestsTest, AReachedStepIsPaidOnce) {
  Reach(0, 99);
  Press(0);
  EXPECT_EQ(saved().m_fGold, 0);
  Reach(0, 100);
  Press(0);
  EXPECT_EQ(saved().m_fGold, 1000);
  EXPECT_EQ(Record(0).bCompleted, 1);
  Reach(0, 1000);
  Press(0);
  EXPECT_EQ(saved().m_fGold, 1000);
  EXPECT_EQ(Record(0).iState, 2);
}

TEST_F(MissionQuestsTest, AStepThatAShortQuestDoesntHavePaysNothing) {
  Record(0).iStep = 1;
  Reach(0, 99);
  Press(0);
  EXPECT_EQ(saved().m_fGold, 0);
  Reach(0, 100);
  Press(0);
  EXPECT_EQ(saved().m_fGold, 1000);
}

TEST_F(MissionQuestsTest, LongQuestsPayThreeSteps) {
  constexpr int kGuard = 6;
  saved().m_XQuest[kGuard] = {};
  const struct {
    int counter;
    float gold;
    int step;
  } steps[] = {{500, 2000, 1}, {3000, 7000, 2}, {15000, 17000, 3}, {90000, 17000, 3}};
  for (const auto& step : steps) {
    Reach(kGuard, step.counter);
    panel.m_scroll[0].fTarget = -150 * kGuard;
    for (int i = 0; i < 40; ++i) Step(panel);
    panel.m_scroll[0].fTarget = 0;
    Press(0);  // where the scrolled row stands
    EXPECT_EQ(saved().m_fGold, step.gold);
    EXPECT_EQ(Record(kGuard).iStep, step.step);
    EXPECT_EQ(Record(kGuard).bCompleted, step.step == 3);
  }
}

TEST_F(MissionQuestsTest, RecordsOutsideTheTableDoNoHarm) {
  for (const int value : {-1, 4, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()})
    for (int kind = 0; kind < 13; ++kind) {
      Record(kind) = {};
      Record(kind).iState = Record(kind).iStep = Record(kind).iProgress = value;
      panel.SetMissionQuest();
      Press(0);
    }
  GetGames()->m_pXSprite->Release();
  Step(panel);
}

}  // namespace
