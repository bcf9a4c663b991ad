#include "app/mouse.h"

#include <gtest/gtest.h>

namespace {

const PVRTVec2 kPos{100, 100};
const PVRTVec2 kSize{50, 30};

class MouseTest : public testing::Test {
 protected:
  // A touch in design units from the top left, of a finger that came from `way` further left.
  void touch(int state, float x, float y, float way = 0) {
    mouse.Set(state, {x, 640 - y}, {x - way, 640 - y});
  }
  // One frame's test of the button.
  int click(float radius = 0) {
    const int clicked = mouse.IsButton(&button, kPos, kSize, 1, radius);
    mouse.Release();
    return clicked;
  }

  CXMouse mouse;
  CXButton button;
};

TEST_F(MouseTest, ATouchIsInsideUpToItsOwnSize) {
  struct Case {
    float x, y;
    int inside;
  };
  for (const Case& c : {Case{99, 99, 1}, Case{98.9f, 110, ID_TOUCH_OUTSIDE}, Case{150, 130, 1},
                        Case{150.1f, 130, ID_TOUCH_OUTSIDE}}) {
    touch(ID_TOUCH_BEGAN, c.x, c.y);
    EXPECT_EQ(mouse.IsTouched(ID_TOUCH_BEGAN, kPos, kSize), c.inside) << c.x << " " << c.y;
    mouse.Release();
  }
  touch(ID_TOUCH_BEGAN, 100, 100);
  EXPECT_EQ(mouse.IsTouched(ID_TOUCH_BEGAN, kPos, {0, 30}), ID_TOUCH_OUTSIDE);
  EXPECT_EQ(mouse.IsTouchedEx(ID_TOUCH_BEGAN, {110, 100}, 10), ID_TOUCH_OUTSIDE);
  EXPECT_EQ(mouse.IsTouchedEx(ID_TOUCH_BEGAN, {110, 100}, 10.1f), 1);
}

TEST_F(MouseTest, HandsOutTheFirstTouchInsideOrTheLastOutside) {
  XTouchControl out;
  EXPECT_EQ(mouse.IsTouched(ID_TOUCH_MOVED, kPos, kSize, &out), 0);
  touch(ID_TOUCH_MOVED, 1, 1);
  touch(ID_TOUCH_MOVED, 2, 2);
  EXPECT_EQ(mouse.IsTouched(ID_TOUCH_MOVED, kPos, kSize, &out), ID_TOUCH_OUTSIDE);
  EXPECT_EQ(out.m_vPos.x, 2);
  touch(ID_TOUCH_MOVED, 110, 110);
  touch(ID_TOUCH_MOVED, 120, 110);
  EXPECT_EQ(mouse.IsTouched(ID_TOUCH_MOVED, kPos, kSize, &out), 1);
  EXPECT_EQ(out.m_vPos.x, 110);
  touch(8, 110, 110);
  EXPECT_EQ(mouse.IsTouched(ID_TOUCH_BEGAN, kPos, kSize), 0);  // unknown phases match nothing
}

TEST_F(MouseTest, AButtonClicksOnceForAPressAndRelease) {
  touch(ID_TOUCH_BEGAN, 110, 110);
  EXPECT_EQ(click(), 0);
  EXPECT_EQ(button.m_iPress, 1);
  button.m_iHold = 5;
  EXPECT_EQ(click(), 0);
  touch(ID_TOUCH_ENDED, 200, 110, 90);
  EXPECT_EQ(click(), 1);
  EXPECT_EQ(button.m_iHold, 0);
  touch(ID_TOUCH_BEGAN, 110, 110);
  touch(ID_TOUCH_ENDED, 110, 110);
  EXPECT_EQ(click(), 0);  // the next test only resets
  touch(ID_TOUCH_BEGAN, 110, 110);
  touch(ID_TOUCH_ENDED, 110, 110);
  EXPECT_EQ(click(), 1);
  EXPECT_EQ(mouse.IsButton(nullptr, kPos, kSize, 1, 0), 0);
}

TEST_F(MouseTest, SlidingAwayCancelsAPress) {
  for (const auto& [radius, distance, clicks] :
       {std::tuple{0.0f, 100.0f, 0}, {0.0f, 99.0f, 1}, {-1.0f, 99.0f, 1}, {50.0f, 51.0f, 0}}) {
    button = {};
    touch(ID_TOUCH_BEGAN, 110, 110);
    touch(ID_TOUCH_ENDED, 110 + distance, 110, distance);
    EXPECT_EQ(click(radius), clicks) << radius << " " << distance;
  }
}

TEST_F(MouseTest, APressBelongsToItsFinger) {
  touch(ID_TOUCH_BEGAN, 110, 110);
  touch(ID_TOUCH_BEGAN, 160, 110);
  click();
  touch(ID_TOUCH_ENDED, 160, 110);
  EXPECT_EQ(click(), 0);
  EXPECT_EQ(button.m_iPress, 1);
  touch(ID_TOUCH_MOVED, 120, 110, 10);
  touch(ID_TOUCH_ENDED, 130, 110, 10);
  EXPECT_EQ(click(), 1);

  click();
  touch(ID_TOUCH_BEGAN, 110, 110);
  click();
  touch(ID_TOUCH_ENDED, 110, 110);
  mouse.Release();  // somebody else took it
  touch(ID_TOUCH_ENDED, 110, 110);
  EXPECT_EQ(click(), 0);
  EXPECT_EQ(button.m_iPress, 0);
}

}  // namespace
