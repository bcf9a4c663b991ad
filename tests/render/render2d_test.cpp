#include "render/render2d.h"

#include <gtest/gtest.h>

#include "render/geometry.h"
#include "render/render_desc.h"
#include "support/sheets.h"

using platform::DrawRecord;

namespace {

class Render2DTest : public testing::Test {
 protected:
  Render2DTest() { platform::traceDraws(&drawn); }
  ~Render2DTest() override { platform::traceDraws(nullptr); }
  std::vector<DrawRecord> drawn;
};

}  // namespace

TEST_F(Render2DTest, ARectangleOfABitmapIsCutToTheTexture) {
  _MyBitmap bitmap = BlankBitmap(64, 64);
  XRenderDESC desc;
  desc.m_pBitmap = &bitmap;
  CXRender2D::DrawSprite(10, 20, 100, 50, -4, -4, 74, 74, &desc);
  desc.m_iFlip = 2;
  CXRender2D::DrawSprite(10, 20, 100, 50, 0, 0, 32, 32, &desc);
  ASSERT_EQ(drawn.size(), 2u);
  EXPECT_EQ(drawn[0].texels[2], (PVRTVec2{0, 0}));
  EXPECT_EQ(drawn[0].texels[1], (PVRTVec2{1, 1}));
  EXPECT_EQ(drawn[0].corners[0], (PVRTVec2{10, 570}));
  EXPECT_EQ(drawn[0].corners[3], (PVRTVec2{110, 620}));
  EXPECT_EQ(drawn[1].corners[0], (PVRTVec2{110, 570}));  // mirrored by any flip
  CXRender2D::DrawSprite(0, 0, 1, 1, 0, 0, 1, 1, nullptr);
  EXPECT_EQ(drawn.size(), 2u);
}

TEST_F(Render2DTest, Shapes) {
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  CXRender2D::DrawLine(0, 0, 10, 20, {1, 0, 0, 1});
  CXRender2D::DrawRectLine(0, 0, 10, 20, {1, 0, 0, 1});
  CXRender2D::DrawRectGradient(0, 0, 5, 2, {0, 0, 0, 0}, {99, 199, 255, 255});
  PVRTVec3 points[3] = {{0, 0, 0}, {10, 0, 0}, {0, 10, 0}};
  CXRender2D::DrawPoly(points, 3, {1, 1, 1, 1});
  ASSERT_EQ(drawn.size(), 9u);
  EXPECT_EQ(drawn[0].kind, DrawRecord::rectangle);
  EXPECT_EQ(drawn[0].corners, (std::vector<PVRTVec2>{{0, 0}, {1137, 640}}));
  EXPECT_EQ(drawn[0].colour.a, 178);
  EXPECT_EQ(drawn[1].corners, (std::vector<PVRTVec2>{{0, 640}, {10, 620}}));
  EXPECT_EQ(drawn[7].colour.g, 100);  // second row, half way
  EXPECT_EQ(drawn[8].corners[2], (PVRTVec2{0, 630}));
}

TEST_F(Render2DTest, BoxesOfAFrame) {
  _MyBitmap bitmap = BlankBitmap(64, 64);
  SheetMaker maker(bitmap);
  VXSPRITEFRAME& frame = maker.AddAnimation(1).pVxFrame[0];
  frame.iBox0Left = 10, frame.iBox0Top = 20, frame.iBox0Right = 40, frame.iBox0Bottom = 80;
  frame.iBox1Left = -5, frame.iBox1Right = 5;
  PVRTVec4 box{1, 2, 3, 4};
  CXRender2D::GetCollideBox(&maker.sheet, 0, 1, {1, 1, 1}, box);
  CXRender2D::GetCollideBox(&maker.sheet, 1, 0, {1, 1, 1}, box);
  CXRender2D::GetCollideBox(nullptr, 0, 0, {1, 1, 1}, box);
  EXPECT_EQ(box, PVRTVec4(1, 2, 3, 4));
  CXRender2D::GetCollideBox(&maker.sheet, 0, 0, {2, 0.5f, 1}, box);
  EXPECT_EQ(box, PVRTVec4(20, 10, 60, 30));
  CXRender2D::GetCollideBox(&maker.sheet, 0, 0, {1, 1, 1}, box, 1);
  EXPECT_EQ(box, PVRTVec4(-5, 0, 10, 0));
}

TEST(GeometryTest, ProjectionAndItsInverse) {
  CXGeometry::m_fWorldProjectionZ = 400;
  CXGeometry::Reset();
  EXPECT_FLOAT_EQ(CXGeometry::PROJ_X(668, 400), 668);
  EXPECT_FLOAT_EQ(CXGeometry::PROJ_X(668, 200), 768);
  EXPECT_FLOAT_EQ(CXGeometry::PROJ_X(668, 800), 618);
  EXPECT_FLOAT_EQ(CXGeometry::PROJ_X(569, -5), 568 + 400);
  EXPECT_FLOAT_EQ(CXGeometry::PROJ_Y(40, 200), 140);
  EXPECT_FLOAT_EQ(CXGeometry::UNPROJ_Y(CXGeometry::PROJ_Y(321, 123), 123), 321);
  CXGeometry::SetProj(0, 0, 0);
  EXPECT_FLOAT_EQ(CXGeometry::UNPROJ_X(5, 10), 0);
  CXGeometry::Reset();
}
