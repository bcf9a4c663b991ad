#include "ui/widgets/list_scroll.h"

#include <gtest/gtest.h>

#include "app/mouse.h"

namespace {

constexpr XListRules kRules{{200, 128}, {736, 512}, 5, 7, 75, 300};

class ListScrollTest : public testing::Test {
 protected:
  // A frame in which the finger moves by `way`; `state` 0 leaves the list alone.
  bool Frame(int state = 0, float way = 0, int rows = 8) {
    // Touches come from the engine, whose y runs upwards
    if (state != 0) mouse.Set(state, {500, 340 - way}, {500, 340});
    const bool dragged = DragList(mouse, kRules, list);
    RestList(kRules, list, rows);
    mouse.Release();
    return dragged;
  }

  CXMouse mouse;
  PVRTVec3 scroll{0, 0, 0}, motion{0, 0, 0};
  int touched = 0;
  XListScroll list{scroll, motion, touched};
};

TEST_F(ListScrollTest, FollowsTheFingerAndCoasts) {
  Frame(ID_TOUCH_BEGAN);
  EXPECT_FALSE(Frame(ID_TOUCH_MOVED, -1));
  EXPECT_EQ(scroll.y, 0);
  EXPECT_TRUE(Frame(ID_TOUCH_MOVED, -4));
  EXPECT_EQ(scroll.y, -20);
  EXPECT_EQ(scroll.z, 1);  // rows don't take this finger's lift for a tap
  Frame(ID_TOUCH_ENDED);
  EXPECT_EQ(scroll.y, -38.5f);
  for (int i = 0; i < 20; ++i) Frame();
  EXPECT_EQ(motion.x, 0);
  EXPECT_LT(scroll.y, -120);
}

TEST_F(ListScrollTest, AFingerThatRestsStopsTheList) {
  Frame(ID_TOUCH_BEGAN);
  Frame(ID_TOUCH_MOVED, -4);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(motion.x, 0);
  Frame(ID_TOUCH_ENDED);
  EXPECT_EQ(scroll.y, -20);
}

TEST_F(ListScrollTest, BothEndsSpringBack) {
  for (const auto& [pulled, rest] : {std::pair{1000.0f, 0.0f}, std::pair{-1000.0f, -225.0f}}) {
    scroll.y = pulled;
    Frame();
    EXPECT_EQ(scroll.y, pulled > 0 ? 285 : -435);
    for (int i = 0; i < 30; ++i) Frame();
    EXPECT_EQ(scroll.y, rest);
  }
  scroll.y = 100;
  for (int i = 0; i < 30; ++i) Frame(0, 0, 2);
  EXPECT_EQ(scroll.y, 0);  // a short list has one place
}

}  // namespace
