#include "ui/panels/inventory.h"

#include "support/panels.h"

namespace {

class InventoryTest : public PanelTest {
 protected:
  InventoryTest() {
    AddSheet(900, 40);
    saved().ResetInventory();
    for (int item = 0; item < 30; ++item) Record(item).bOwned = 1;
    panel.OnLoadObjects();
  }
  static XGameInvenIO& Record(int item) { return saved().m_XInven[item / 10][item % 10]; }
  static PVRTVec2 PlaceOf(int item) {
    return {137 + 96 * static_cast<float>(item % 10), 277 + 96 * static_cast<float>(item / 10)};
  }
  void Select(int item) {
    Step(panel, ID_TOUCH_BEGAN, PlaceOf(item));
    Step(panel);
  }
  int GetSelectedItem() const {
    const CXGameUIInventory* selected = panel.GetSelected();
    return selected != nullptr ? selected->m_XRenderDESC.iCurMotion : -1;
  }

  CXGameUIInvenManager panel;
};

TEST_F(InventoryTest, AClaimedItemStaysComplete) {
  Record(13).bQuestDone = 1;
  EXPECT_EQ(panel.OnGetQuestDone(), 1);
  Select(13);
  TapOn(panel, {983, 590});
  EXPECT_EQ(Record(13).bComplete, 1);
  EXPECT_EQ(panel.OnGetQuestDone(), 0);
  panel.OnSaveDatas();
  EXPECT_EQ(panel.GetSelected(), nullptr);

  panel.OnLoadObjects();
  panel.OnSaveDatas();
  EXPECT_EQ(Record(13).bComplete, 1) << "lost by opening and closing";
  EXPECT_EQ(panel.m_listItem[kInvenItems].size(), 30u);
  {
    CXGameUIInvenManager later;
    later.OnLoadObjects();
    later.OnSaveDatas();
  }
  EXPECT_EQ(Record(13).bComplete, 1);
  EXPECT_EQ(Record(12).bComplete, 0);
}

TEST_F(InventoryTest, TheFirstSelectionIsAnItemThatCounts) {
  const int& tutorial = GetSave<CXFileIOOptions>()->m_iInvenTutorial;
  Select(4);
  EXPECT_EQ(GetSelectedItem(), -1);
  Record(5).bComplete = 1;
  panel.OnSetInvenList();
  Select(5);
  EXPECT_EQ(GetSelectedItem(), 5);
  EXPECT_EQ(tutorial, 1);
  EXPECT_EQ(panel.m_listItem[kInvenDragged].size(), 1u);
  Select(4);
  EXPECT_EQ(GetSelectedItem(), 4);
  Select(5);
  EXPECT_EQ(panel.m_listItem[kInvenDragged].size(), 1u);
  panel.OnSaveDatas();  // three selections, each goes once
  EXPECT_TRUE(panel.m_listItem[kInvenSelected].empty());
}

TEST_F(InventoryTest, TheSelectionSlidesIn) {
  GetSave<CXFileIOOptions>()->m_iInvenTutorial = 1;
  Step(panel, ID_TOUCH_BEGAN, PlaceOf(0));
  for (int frame = 2; frame <= 8; ++frame) {
    EXPECT_EQ(panel.m_bInfoShown, 0) << frame;
    Step(panel);
  }
  EXPECT_EQ(panel.m_bInfoShown, 1);
}

// Whatever an item can be, drawn once with its sheets and once without.
TEST_F(InventoryTest, EveryKindOfEntryIsDrawn) {
  for (const bool sheets : {true, false}) {
    if (!sheets) {
      panel.Release();
      GetGames()->m_pXSprite->Release();
      panel.OnLoadObjects();
    }
    for (int kind = 28; kind <= 37; ++kind) {
      CXGameUIInventory& entry = *panel.CreateObj(kind);
      entry.m_bOpen = kind % 2;
      entry.m_iAction = kind % 5;
      entry.m_iGold = entry.m_iGems = entry.m_iQuestGoal = kind;
      entry.m_iLifeTime = 30;
    }
    for (int i = 0; i < 40; ++i) {
      panel.OnMovePlayerGetItems();
      Step(panel, i == 3 ? ID_TOUCH_BEGAN : 0, PlaceOf(7));
      panel.OnDrawPlayerGetItems();
    }
    EXPECT_TRUE(panel.m_listItem[kInvenGot].front()->IsDeactive());
    panel.OnSaveDatas();
    EXPECT_TRUE(panel.m_listItem[kInvenGot].empty());
  }
  CXGameUIInventory entry(panel);
  EXPECT_TRUE(entry.GetCompareName(""));
  entry.SetName(std::string(300, 'x'));
  EXPECT_TRUE(entry.GetCompareName(std::string(127, 'x')));
  entry.DrawMask();
}

}  // namespace
