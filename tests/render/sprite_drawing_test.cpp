#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/log.h"
#include "render/geometry.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "support/sheets.h"

using platform::DrawRecord;
using platform::Factor;

namespace platform {
void PrintTo(const Colour& c, std::ostream* out) {
  *out << '(' << +c.r << ", " << +c.g << ", " << +c.b << ", " << +c.a << ')';
}
bool operator==(const Colour& a, const Colour& b) {
  return a.r == b.r && a.g == b.g && a.b == b.b && a.a == b.a;
}
}  // namespace platform

namespace {

VXSPRITEMODULE Module(int code = 0) {
  VXSPRITEMODULE module;
  module.iSrcX2 = 20;
  module.iSrcY2 = 10;
  module.iOffsetX = 30;
  module.iOffsetY = -40;
  module.iCode = code;
  return module;
}

// Draws one frame of a sheet, 100 by 50 texels, and hands back what reached the platform.
class SpriteDrawingTest : public testing::Test {
 protected:
  SpriteDrawingTest() { platform::traceDraws(&drawn); }
  ~SpriteDrawingTest() override { platform::traceDraws(nullptr); }

  const std::vector<DrawRecord>& Draw(const std::vector<VXSPRITEMODULE>& modules) {
    SheetMaker maker(bitmap);
    VXSPRITEANI& animation = maker.AddAnimation(1);
    animation.pVxFrame[0] = std::move(frame);
    SheetMaker::SetModules(animation.pVxFrame[0], modules);
    drawn.clear();
    CXRender2D::DrawSpriteSDF(&maker.sheet, pos, rot, scale, &desc);
    return drawn;
  }

  // Corners in design units, rounded: top left, bottom left, bottom right, top right.
  std::vector<std::pair<int, int>> Corners(const DrawRecord& record) {
    std::vector<std::pair<int, int>> corners;
    for (const int i : {2, 0, 1, 3})
      corners.emplace_back(std::lround(record.corners[i].x),
                           std::lround(640 - record.corners[i].y));
    return corners;
  }

  std::vector<DrawRecord> drawn;
  _MyBitmap bitmap = BlankBitmap(100, 50);
  VXSPRITEFRAME frame;
  XRenderDESC desc;
  PVRTVec3 pos{200, 300, 0}, rot{0, 0, 0}, scale{1, 1, 1};
};

using Box = std::vector<std::pair<int, int>>;
Box Rectangle(int left, int top, int right, int bottom) {
  return {{left, top}, {left, bottom}, {right, bottom}, {right, top}};
}

}  // namespace

TEST_F(SpriteDrawingTest, AModuleBecomesAQuad) {
  const auto& quads = Draw({Module()});
  ASSERT_EQ(quads.size(), 1u);
  EXPECT_EQ(quads[0].texture, "sheet.png");
  EXPECT_EQ(Corners(quads[0]), Rectangle(230, 260, 250, 270));
  const std::vector<PVRTVec2> texels = {{0, 0.2f}, {0.2f, 0.2f}, {0, 0}, {0.2f, 0}};
  EXPECT_EQ(quads[0].texels, texels);
  EXPECT_EQ(quads[0].colour, (platform::Colour{255, 255, 255, 255}));
}

TEST_F(SpriteDrawingTest, PlaceSizeAndTurn) {
  struct Case {
    const char* name;
    std::function<void(SpriteDrawingTest&, VXSPRITEFRAME&, VXSPRITEMODULE&, XRenderDESC&)> set;
    Box corners;
  };
#define SET [](SpriteDrawingTest & t, VXSPRITEFRAME & f, VXSPRITEMODULE & m, XRenderDESC & d)
#define UNUSED (void)t, (void)f, (void)m, (void)d
  const Case cases[] = {{"mirrored about the position", SET{UNUSED;
  d.m_iFlip = 1;
}
, {
  {170, 260}, {170, 270}, {150, 270}, { 150, 260 }
}
}
, {"mirrored by a negative sum", SET{UNUSED;
d.m_iFlip = -1;
}
, {
  {170, 260}, {170, 270}, {150, 270}, { 150, 260 }
}
}
, {"mirrored twice", SET{UNUSED;
d.m_iFlip = 1;
f.iFlip = 1;
}
, Rectangle(230, 260, 250, 270)
}
, {"flipped module", SET{UNUSED;
m.iFlipX = 1;
m.iFlipY = 1;
}
, {
  {250, 270}, {250, 260}, {230, 260}, { 230, 270 }
}
}
, {"frame scale and shift", SET{UNUSED;
f.iScaleAdd = 100;
f.iShiftX = 3;
}
, Rectangle(266, 220, 306, 240)
}
, {"module scale", SET{UNUSED;
m.iScaleAddX = 50;
m.iScaleAddY = -50;
}
, Rectangle(230, 260, 260, 265)
}
, {"module on its side", SET{UNUSED;
m.iRotate = 90;
}
, {
  {245, 255}, {235, 255}, {235, 275}, { 245, 275 }
}
}
, {"whole frame turned about the position", SET{UNUSED;
f.iRotate = 180;
}
, {
  {170, 340}, {170, 330}, {150, 330}, { 150, 340 }
}
}
, {"skewed module", SET{UNUSED;
m.iSkew = 5;
}
, {
  {235, 260}, {230, 270}, {250, 270}, { 255, 260 }
}
}
, {"projected", SET{UNUSED;
CXGeometry::SetProj(200, 300, 400);
d.m_bProjection = 1;
d.m_fProjectionZ = 200;
}
, Rectangle(260, 220, 300, 240)
}
,
}
;
for (const Case& c : cases) {
  frame = {};
  desc = {};
  VXSPRITEMODULE module = Module();
  c.set(*this, frame, module, desc);
  const auto& quads = Draw({module});
  ASSERT_EQ(quads.size(), 1u) << c.name;
  EXPECT_EQ(Corners(quads[0]), c.corners) << c.name;
}
CXGeometry::Reset();
}

TEST_F(SpriteDrawingTest, RenderModes) {
  struct Case {
    int mode;
    PVRTVec4 colour;
    float alpha;
    platform::Colour drawn;
    Factor source, target;
  };
  constexpr PVRTVec4 red{1, 0, 0, 0.5f}, black{0, 0, 0, 1}, white{1, 1, 1, 1};
  constexpr auto rest = Factor::oneMinusSrcAlpha;
  const Case cases[] = {
      {0, red, 255, {255, 255, 255, 255}, Factor::one, rest},
      {1, red, 255, {255, 255, 255, 127}, Factor::srcAlpha, rest},
      {2, red, 255, {255, 0, 0, 127}, Factor::srcColor, rest},
      {2, black, 255, {0, 0, 0, 255}, Factor::zero, rest},
      {3, red, 128, {255, 255, 255, 128}, Factor::srcAlpha, Factor::one},
      {3, red, 999, {255, 255, 255, 255}, Factor::srcAlpha, Factor::one},
      {4, red, 255, {255, 0, 0, 127}, Factor::srcColor, rest},
      {4, white, 255, {255, 255, 255, 255}, Factor::srcAlpha, Factor::one},
      {4, black, 255, {0, 0, 0, 255}, Factor::zero, rest},
      {4, {2, -1, 0, 1}, 255, {255, 0, 0, 255}, Factor::srcColor, rest},
      {8, red, 255, {255, 255, 255, 51}, Factor::srcAlpha, rest},
      {19, red, 255, {255, 255, 255, 238}, Factor::srcAlpha, rest},
      {20, red, 255, {255, 0, 0, 127}, Factor::one, rest},
  };
  for (const Case& c : cases) {
    desc.m_iRenderMode = c.mode;
    desc.m_vColor = c.colour;
    desc.m_fAlpha = c.alpha;
    const auto& quads = Draw({Module()});
    ASSERT_EQ(quads.size(), 1u);
    EXPECT_EQ(quads[0].colour, c.drawn) << c.mode;
    EXPECT_EQ(quads[0].source, c.source) << c.mode;
    EXPECT_EQ(quads[0].target, c.target) << c.mode;
  }
}

TEST_F(SpriteDrawingTest, ModuleCodes) {
  struct Case {
    int code;
    platform::Colour colour;
    Factor target;
  };
  const Case cases[] = {{1, {255, 255, 255, 127}, Factor::oneMinusSrcAlpha},
                        {5, {255, 255, 255, 255}, Factor::oneMinusSrcAlpha},
                        {10, {242, 242, 242, 255}, Factor::oneMinusSrcAlpha},
                        {11, {255, 255, 255, 255}, Factor::one},
                        {2003, {255, 255, 255, 51}, Factor::oneMinusSrcAlpha},
                        {3200, {255, 255, 255, 200}, Factor::one},
                        {3999, {255, 255, 255, 255}, Factor::one},
                        {9357, {76, 127, 178, 255}, Factor::oneMinusSrcAlpha}};
  for (const Case& c : cases) {
    const auto& quads = Draw({Module(c.code)});
    ASSERT_EQ(quads.size(), 1u);
    EXPECT_EQ(quads[0].colour, c.colour) << c.code;
    EXPECT_EQ(quads[0].target, c.target) << c.code;
  }
  desc.m_iEffectFilter = 20;
  EXPECT_EQ(Draw({Module(2003), Module(), Module(3200), Module(9357)}).size(), 2u);
}

TEST_F(SpriteDrawingTest, TheDescriptorsModuleModeAndItsPolicies) {
  desc.m_iModuleMode = 1;
  desc.m_fAlpha = 80;  // goes before the alpha of code 3100
  const auto alphas = [this](int policy) {
    desc.m_iModulePolicy = policy;
    std::vector<int> result;
    for (const DrawRecord& quad : Draw({Module(0), Module(3100), Module(2003)}))
      result.push_back(quad.colour.a);
    return result;
  };
  EXPECT_EQ(alphas(0), (std::vector{127, 127, 127}));
  EXPECT_EQ(alphas(1), (std::vector{127, 80, 51}));
  EXPECT_EQ(alphas(2), (std::vector{127}));
  EXPECT_EQ(alphas(3), (std::vector{127, 80, 127}));

  // Code 12 ends the module mode for the rest of the frame.
  desc.m_iModulePolicy = 2;
  const auto& quads = Draw({Module(0), Module(10), Module(12), Module(10)});
  ASSERT_EQ(quads.size(), 3u);
  EXPECT_EQ(quads[0].colour.a, 127);
  EXPECT_EQ(quads[1].colour, (platform::Colour{255, 255, 255, 255}));
  EXPECT_EQ(quads[2].colour, (platform::Colour{242, 242, 242, 255}));
}

TEST_F(SpriteDrawingTest, PartsReplaceModules) {
  _MyBitmap armour = BlankBitmap(40, 40, "armour.png");
  VXSPRITEMODULE other = Module();
  other.iSrcX1 = 10;
  desc.AppendModule({10, 0}, &armour, nullptr);
  XPartsModule& part = desc.m_pPartsModule[0];

  auto quads = Draw({Module(), other});
  ASSERT_EQ(quads.size(), 2u);
  EXPECT_EQ(quads[0].texture, "sheet.png");
  EXPECT_EQ(quads[1].texture, "armour.png");
  EXPECT_EQ(quads[1].texels[3], (PVRTVec2{0.5f, 0}));

  part.m_vTexelRect = {20, 20, 20, 20};
  part.m_vScale = {2, 0.5f};
  quads = Draw({other});
  EXPECT_EQ(quads[0].texels[2], (PVRTVec2{0.5f, 0.5f}));
  EXPECT_EQ(Corners(quads[0]), Rectangle(220, 270, 260, 280));  // wider about its centre

  part.m_pBitmap = nullptr;
  EXPECT_TRUE(Draw({other}).empty());
  desc.m_iPartsRenderMode = 8;
  EXPECT_EQ(Draw({other})[0].colour.a, 51);

  desc.m_bPartsOnly = 1;
  EXPECT_TRUE(Draw({Module(), other}).empty());
  part.m_iRenderMode = 2;
  part.m_vColor = {1, 0, 0, 1};
  quads = Draw({Module(), other});
  ASSERT_EQ(quads.size(), 1u);
  EXPECT_EQ(quads[0].colour, (platform::Colour{255, 0, 0, 255}));
  desc.Release();
}

TEST_F(SpriteDrawingTest, WhatIsNotThereDrawsNothing) {
  const auto drawsNothing = [this](int motion, int number, const std::string& line) {
    desc.iCurMotion = motion;
    desc.iAniCurFrame = number;
    platform::clearLog();
    EXPECT_TRUE(Draw({Module()}).empty());
    EXPECT_EQ(platform::logLines(), line.empty() ? std::vector<std::string>{} : std::vector{line});
  };
  std::snprintf(desc.m_cDebugName, sizeof desc.m_cDebugName, "tower");
  drawsNothing(-1, 0, "tower, 1, Current(0) ");
  drawsNothing(1, 0, "tower, 1, Current(2) ");
  drawsNothing(0, 1, "nFrameCount = 1 (1) 2 ");
  drawsNothing(0, -1, "");
  const VXSPRITE empty;
  CXRender2D::DrawSpriteSDF(&empty, pos, rot, scale, &desc);
  CXRender2D::DrawSpriteSDF(nullptr, pos, rot, scale, &desc);
  EXPECT_TRUE(drawn.empty());
}

TEST_F(SpriteDrawingTest, UsersOfASheetShareItsFrameCounter) {
  SheetMaker maker(bitmap);
  maker.AddAnimation(3, 2.5f);
  maker.AddAnimation(1);
  const auto tick = [&](int motion, int now) {
    desc.iCurMotion = motion;
    CXDraw2D::DrawSpriteAnimation(&maker.sheet, pos, rot, scale, &desc, now);
    return maker.sheet.iCurFrame;
  };
  EXPECT_EQ(tick(0, 6), 1);
  EXPECT_EQ(desc.iAniCurFrame, 0);
  EXPECT_EQ(tick(0, 7), 1);
  EXPECT_EQ(tick(0, 8), 2);
  EXPECT_EQ(tick(5, 10), 2);  // no such animation
  EXPECT_EQ(tick(1, 10), 0);  // shorter than the counter
}
