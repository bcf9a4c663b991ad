#include "battle/objects/collide.h"

#include <gtest/gtest.h>

namespace {

TEST(Collide, RectanglesThatTouchOverlap) {
  EXPECT_TRUE(CXCollide::IsRect2D(0, 0, 10, 10, 10, 0, 10, 10));
  EXPECT_FALSE(CXCollide::IsRect2D(0, 0, 10, 10, 10.5f, 0, 10, 10));
  EXPECT_FALSE(CXCollide::IsRect2D(0, 0, 0, 10, 0, 0, 0, 10));
}

TEST(Collide, TurnedRectanglesReachFurther) {
  XRectOBB a, b;
  a.Set({0, 0, 0}, {10, 10, 0}, {0, 0, 0});
  b.Set({12, 0, 0}, {10, 10, 0}, {0, 0, 0});
  EXPECT_FALSE(CXCollide::IsRect2D(&a, &b));
  a.vRotate.z = b.vRotate.z = 45;
  EXPECT_TRUE(CXCollide::IsRect2D(&a, &b));
}

TEST(Collide, DistanceWindow) {
  const PVRTVec3 origin{0, 0, 0}, away{60, 80, 500};  // 100 apart in the plane
  EXPECT_TRUE(CXCollide::IsDistance(origin, away, 100, 50));
  EXPECT_TRUE(CXCollide::IsDistance(origin, away, 50, 101));
  EXPECT_FALSE(CXCollide::IsDistance(origin, away, 50, 100));
  EXPECT_FALSE(CXCollide::IsDistance(origin, origin, 0, 0));
}

}  // namespace
