#include "ui/panels/list_panel.h"

#include "support/panels.h"
#include "ui/panels/coupons.h"

namespace {

using ListPanelTest = PanelTest;
constexpr PVRTVec2 kInside{500, 400};

// Coupons with these keys
void Fill(CXGameUICouponsManager& panel, std::initializer_list<int> keys) {
  for (const int key : keys) panel.Queue(std::make_unique<CXGameUICoupons>())->m_iSortKey = key;
  panel.OBM_ListAddProc();
  panel.SetCouponsSort();
}

float Offset(const CXGameUICouponsManager& panel) { return panel.m_scroll[0].vOffset.y; }

TEST_F(ListPanelTest, RowsAreSortedAndKeepTheirOrderWithinARank) {
  CXGameUICouponsManager panel;
  Fill(panel, {1, 3, 1, 2});
  const auto& rows = panel.m_listItem[0];
  std::vector<int> keys;
  for (const auto& row : rows) keys.push_back(row->m_iSortKey);
  EXPECT_EQ(keys, (std::vector{3, 2, 1, 1}));
  EXPECT_EQ(rows.back()->m_vPos.x, 275);
  EXPECT_EQ(rows.back()->m_vPos.y, 175 + 3 * 238);
}

TEST_F(ListPanelTest, AFingerDragsAndThrowsTheList) {
  CXGameUICouponsManager panel;
  Fill(panel, {1, 2, 3, 4, 5});
  Step(panel, ID_TOUCH_MOVED, kInside, -3);  // too slow
  EXPECT_EQ(Offset(panel), 0);
  Step(panel, ID_TOUCH_MOVED, kInside, -100 / 1.65f);
  EXPECT_NEAR(Offset(panel), -100, 0.01);
  Step(panel, ID_TOUCH_ENDED, kInside);
  EXPECT_NEAR(Offset(panel), -198.5, 0.01);
  for (int i = 0; i < 100; ++i) Step(panel);
  EXPECT_EQ(Offset(panel), -4 * 238 + 119);  // the last row stays in view
  panel.m_scroll[0].fTarget = 50;
  for (int i = 0; i < 40; ++i) Step(panel, ID_TOUCH_MOVED, kInside, -100);
  EXPECT_NEAR(Offset(panel), 50, 0.1);
}

TEST_F(ListPanelTest, EndsDependOnTheRows) {
  const struct {
    std::initializer_list<int> keys;
    float least, most;
  } cases[] = {{{}, 238, 294}, {{1}, 0, 294}, {{1, 2}, -119, 294}};
  for (const auto& c : cases) {
    CXGameUICouponsManager panel;
    Fill(panel, c.keys);
    panel.m_scroll[0].vOffset.y = -9999;
    Step(panel);
    EXPECT_EQ(Offset(panel), c.least);
    panel.m_scroll[0].vOffset.y = 9999;
    Step(panel);
    EXPECT_EQ(Offset(panel), c.most);
  }
}

TEST_F(ListPanelTest, AnEntryLeavesOnceAndAfterTheDrawing) {
  CXGameUICouponsManager panel;
  Fill(panel, {1, 2, 3});
  const auto& rows = panel.m_listItem[0];
  CXGameUICoupons* first = rows.front().get();
  panel.OBM_SendDelObjMsg(first);
  panel.OBM_SendDelObjMsg(first);
  panel.OBM_SendDelObjMsg(nullptr);
  panel.OnTransform();
  EXPECT_EQ(rows.size(), 3u);
  panel.OnRender2D();
  EXPECT_EQ(rows.size(), 2u);
  panel.OBM_SendDelObjMsg(rows.front().get());
  panel.SetList();  // takes what waits along
  EXPECT_TRUE(rows.empty());
  Step(panel);
}

}  // namespace
