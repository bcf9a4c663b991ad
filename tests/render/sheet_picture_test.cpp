#include <gtest/gtest.h>

#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/texture_loader.h"
#include "support/hidden_game.h"
#include "support/painter.h"
#include "support/sheets.h"

namespace {

constexpr platform::Colour red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255},
    white{255, 255, 255, 255};

// Which of the four colours lies at a point.
char ColourAt(const platform::Image& image, int x, int y) {
  const platform::Colour c = image.at(x, y);
  if (c.r > 200 && c.g > 200 && c.b > 200) return 'w';
  return c.r > 200 ? 'r' : c.g > 200 ? 'g' : c.b > 200 ? 'b' : '.';
}

}  // namespace

// A picture with a red, a green, a blue and a white quarter, loaded with its description and drawn
// in several ways side by side.
TEST(SheetPictureTest, QuartersLieWhereTheyBelong) {
  constexpr int size = 64;
  HiddenGame game;
  std::vector<platform::Colour> pixels;
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x)
      pixels.push_back(y < size / 2 ? (x < size / 2 ? red : green) : (x < size / 2 ? blue : white));
  ASSERT_TRUE(platform::writePicture(game.saves.path("quarters.png"), size, size, pixels.data()));
  const SheetRecord module{{8, size}, {12, size}, {16, -size / 2}, {20, -size / 2}};
  game.saves.write("quarters.sdf",
                   SheetBytes(100, {{100, {{{}, {module}}, {{{40, 90}}, {module}}}}}));

  MyBitmapPtr bitmap(CXTextureLoader::Load(game.saves.path("quarters"), -1));
  ASSERT_NE(bitmap, nullptr);
  VXSPRITE sheet;
  sheet.Set(bitmap.get(), 0);
  ASSERT_NE(CXTextureLoader::SDF(game.saves.path("quarters"), &sheet), nullptr);

  struct Way {
    const char* name;
    int frame, flip;
    PVRTVec3 rot;
    const char* quarters;  // top left, top right, bottom left, bottom right
  };
  const Way ways[] = {{"plain", 0, 0, {0, 0, 0}, "rgbw"},
                      {"mirrored", 0, 1, {0, 0, 0}, "grwb"},
                      {"turned by its frame", 1, 0, {0, 0, 0}, "brwg"},
                      {"turned by the caller", 0, 0, {0, 0, 180}, "wbgr"}};
  platform::setScene(std::make_unique<Painter>([&] {
    float x = 100;
    for (const Way& way : ways) {
      XRenderDESC desc;
      desc.iAniCurFrame = way.frame;
      desc.m_iFlip = way.flip;
      CXRender2D::DrawSpriteSDF(&sheet, {x, 200, 0}, way.rot, {1, 1, 1}, &desc);
      x += 100;
    }
  }));
  game.steps(1);
  const platform::Image image = platform::readFrame();
  int x = 100;
  for (const Way& way : ways) {
    const std::string found{ColourAt(image, x - 16, 184), ColourAt(image, x + 16, 184),
                            ColourAt(image, x - 16, 216), ColourAt(image, x + 16, 216)};
    EXPECT_EQ(found, way.quarters) << way.name;
    x += 100;
  }
}
