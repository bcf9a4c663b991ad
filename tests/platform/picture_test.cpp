#include "platform/picture.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "support/hidden_game.h"
#include "support/painter.h"

using namespace platform;

namespace {

class PictureTest : public testing::Test {
 protected:
  // Writes a picture of one colour, with alpha, that the game can load.
  std::string picture(const std::string& name, int width, int height, Colour colour) {
    std::vector<Colour> pixels(static_cast<size_t>(width) * height, colour);
    const std::string file = game.saves.path(name);
    EXPECT_TRUE(writePicture(file, width, height, pixels.data()));
    return file;
  }

  Image draw(std::function<void()> paint) {
    setScene(std::make_unique<Painter>(std::move(paint)));
    game.steps(1);
    return readFrame();
  }

  HiddenGame game;
};

Quad square(float x, float y, float size, Colour colour = {}) {
  return {{{x, y}, {x + size, y}, {x, y + size}, {x + size, y + size}},
          {{0, 1}, {1, 1}, {0, 0}, {1, 0}},
          colour};
}

void expectNear(Colour is, Colour wanted) {
  EXPECT_NEAR(is.r, wanted.r, 2);
  EXPECT_NEAR(is.g, wanted.g, 2);
  EXPECT_NEAR(is.b, wanted.b, 2);
}

}  // namespace

// A half transparent picture (200, 100, 0, 128) is loaded as (100, 50, 0, 128) and drawn over grey.
TEST_F(PictureTest, MixesInFiveWays) {
  const auto texture = loadTexture(picture("half.png", 4, 4, {200, 100, 0, 128}));
  ASSERT_NE(texture, nullptr);
  const struct {
    Factor source, target;
    Colour wanted;
  } ways[] = {
      {Factor::one, Factor::oneMinusSrcAlpha, {150, 100, 50, 255}},
      {Factor::zero, Factor::oneMinusSrcAlpha, {50, 50, 50, 255}},
      {Factor::srcAlpha, Factor::oneMinusSrcAlpha, {100, 75, 50, 255}},
      {Factor::srcColor, Factor::oneMinusSrcAlpha, {89, 60, 50, 255}},
      {Factor::srcAlpha, Factor::one, {150, 125, 100, 255}},
  };
  const Image frame = draw([&] {
    fillRect({0, 0}, {designWidth, designHeight}, {100, 100, 100, 255});
    for (int i = 0; i < 5; ++i) {
      blend(ways[i].source, ways[i].target);
      drawQuad(*texture, square(100.0f * i, 0, 50));
    }
  });
  for (int i = 0; i < 5; ++i) {
    SCOPED_TRACE(i);
    expectNear(frame.at(100 * i + 25, 640 - 25), ways[i].wanted);
    expectNear(frame.at(100 * i + 75, 640 - 25), {100, 100, 100, 255});
  }
}

// Large pictures are drawn in parts: an opaque middle isn't mixed, a clear one left out. Nobody
// sees that.
TEST_F(PictureTest, ALargePictureLooksLikeItsSmallParts) {
  constexpr int kSize = 96;
  std::vector<Colour> pixels(kSize * kSize);
  for (int i = 0; i < kSize * kSize; ++i) {
    const int x = i % kSize, y = i / kSize;
    const bool corner = x + y < 20 || x - y > 80;
    const auto alpha = static_cast<uint8_t>(corner ? 0 : y > 85 ? 90 : 255);
    pixels[i] = {static_cast<uint8_t>(2 * x), static_cast<uint8_t>(2 * y), 200, alpha};
  }
  const std::string file = game.saves.path("large.png");
  ASSERT_TRUE(writePicture(file, kSize, kSize, pixels.data()));
  const std::string frame = game.saves.path("frame.png");
  for (int i = 0; i < kSize * kSize; ++i)
    if (const int x = i % kSize, y = i / kSize; std::min({x, y, kSize - 1 - x, kSize - 1 - y}) > 9)
      pixels[i].a = 0;
  ASSERT_TRUE(writePicture(frame, kSize, kSize, pixels.data()));
  for (const auto& [texture, mirrored] : {std::pair{loadTexture(file), false},
                                          {loadTexture(file), true},
                                          {loadTexture(frame), false}}) {
    SCOPED_TRACE(testing::Message() << texture->file() << mirrored);
    const auto show = [this, &texture = texture, mirrored = mirrored](int parts) {
      return draw([&texture, mirrored, parts] {
        fillRect({0, 0}, {designWidth, designHeight}, {0, 90, 0, 255});
        const float size = 480.0f / static_cast<float>(parts);
        for (int i = 0; i < parts * parts; ++i) {
          const auto column = static_cast<float>(i % parts), row = static_cast<float>(i / parts);
          Quad quad = square(30 + column * size, 30 + row * size, size);
          for (PVRTVec2& texel : quad.texels) {
            texel.x = (texel.x + column) / static_cast<float>(parts);
            if (mirrored) texel.x = 1 - texel.x;
            texel.y = 1 - (row + 1 - texel.y) / static_cast<float>(parts);
          }
          drawQuad(*texture, quad);
        }
      });
    };
    const Image whole = show(1), inParts = show(6);
    ASSERT_EQ(whole.rgb.size(), inParts.rgb.size());
    int most = 0;
    for (size_t i = 0; i < whole.rgb.size(); ++i)
      most = std::max(most, std::abs(whole.rgb[i] - inParts.rgb[i]));
    EXPECT_LE(most, 2);
  }
}

// Every fourth column is black. Drawn at a quarter of its size the picture is light grey, also when
// it was the last one that was drawn large, and what was drawn and clipped before stays as it was.
TEST_F(PictureTest, ASmallFigureKeepsItsThinLines) {
  constexpr int kSize = 128;
  std::vector<Colour> pixels(kSize * kSize);
  for (int i = 0; i < kSize * kSize; i += 4) pixels[i] = {0, 0, 0, 255};
  const std::string file = game.saves.path("lines.png");
  ASSERT_TRUE(writePicture(file, kSize, kSize, pixels.data()));
  const auto lines = loadTexture(file);
  const Image frame = draw([&] {
    fillRect({0, 0}, {designWidth, designHeight}, {0, 90, 0, 255});
    drawQuad(*lines, square(600, 300, kSize));
    clip(100, 100, 20, 40);
    drawQuad(*lines, square(100, 100, kSize / 4));
  });
  for (int x = 102; x < 118; ++x) expectNear(frame.at(x, 639 - 110), {191, 191, 191, 255});
  expectNear(frame.at(125, 639 - 110), {0, 90, 0, 255});
  expectNear(frame.at(20, 639 - 20), {0, 90, 0, 255});
}

TEST_F(PictureTest, LaterDrawingLiesOnTopAndShapesCountFromTheBottom) {
  const auto white = loadTexture(picture("white.png", 2, 2, {}));
  const Image frame = draw([&] {
    fillRect({0, 0}, {100, 100}, {255, 0, 0, 255});
    drawQuad(*white, square(50, 50, 100, {0, 255, 0, 255}));
    const PVRTVec2 triangle[] = {{140, 140}, {300, 140}, {140, 300}};
    fillPolygon(triangle, 3, {0, 0, 255, 255});
    drawLine({0, 400.5f}, {100, 400.5f}, {255, 255, 0, 255});
  });
  expectNear(frame.at(20, 639 - 20), {255, 0, 0, 255});
  expectNear(frame.at(60, 639 - 60), {0, 255, 0, 255});
  expectNear(frame.at(145, 639 - 145), {0, 0, 255, 255});
  expectNear(frame.at(290, 639 - 290), {0, 0, 0, 255});
  expectNear(frame.at(50, 639 - 400), {255, 255, 0, 255});
}

TEST_F(PictureTest, ClipsInFramePixelsFromTheBottomLeft) {
  const Image frame = draw([] {
    clip(200, 500, 400, 100);
    fillRect({0, 0}, {designWidth, designHeight}, {255, 255, 255, 255});
    clipOff();
    fillRect({0, 0}, {10, 10}, {255, 255, 255, 255});
  });
  const struct {
    int x, y;
    bool inside;
  } points[] = {{201, 501, true},  {598, 598, true},  {198, 550, false}, {602, 550, false},
                {300, 498, false}, {300, 602, false}, {5, 5, true}};
  for (const auto& point : points)
    EXPECT_EQ(frame.at(point.x, 639 - point.y).r > 128, point.inside) << point.x << " " << point.y;
}

TEST_F(PictureTest, OneFileIsOneTextureUntilItsLastHolderGoes) {
  const std::string file = picture("one.png", 3, 5, {});
  auto first = loadTexture(file);
  auto second = loadTexture(file);
  ASSERT_NE(first, nullptr);
  EXPECT_EQ(first, second);
  EXPECT_EQ(first->width(), 3);
  EXPECT_EQ(first->height(), 5);
  first.reset();
  EXPECT_NE(second->handle(), nullptr);
}

TEST_F(PictureTest, ABrokenOrMissingPictureIsNoTexture) {
  game.saves.write("broken.png", "no picture");
  EXPECT_EQ(loadTexture(game.saves.path("broken.png")), nullptr);
  EXPECT_EQ(loadTexture("missing.png"), nullptr);
}

TEST_F(PictureTest, TellsWhatWasDrawn) {
  const auto white = loadTexture(picture("white.png", 2, 2, {}));
  std::vector<DrawRecord> records;
  traceDraws(&records);
  draw([&] {
    blend(Factor::srcAlpha, Factor::one);
    drawQuad(*white, square(10, 20, 30, {1, 2, 3, 4}));
  });
  traceDraws(nullptr);
  ASSERT_EQ(records.size(), 1u);
  EXPECT_EQ(records[0].texture, white->file());
  EXPECT_EQ(records[0].source, Factor::srcAlpha);
  EXPECT_EQ(records[0].target, Factor::one);
  EXPECT_EQ(records[0].corners[3], PVRTVec2(40, 50));
  EXPECT_EQ(records[0].colour.b, 3);
}

// Objects that live as long as the program may hold textures of an earlier runtime.
TEST(PictureLifeTest, ATextureMayOutliveItsRuntime) {
  std::shared_ptr<Texture> kept;
  TempFolder folder;
  const Colour pixel{10, 20, 30, 255};
  const std::string file = folder.path("dot.png");
  {
    HiddenGame game;
    ASSERT_TRUE(writePicture(file, 1, 1, &pixel));
    kept = loadTexture(file);
    ASSERT_NE(kept, nullptr);
  }
  EXPECT_EQ(kept->handle(), nullptr);
  HiddenGame game;
  setScene(std::make_unique<Painter>([&] { drawQuad(*kept, square(0, 0, 10)); }));
  game.steps(1);
  EXPECT_NE(loadTexture(file), kept);
}

TEST(PictureSizeTest, IsAllThatAPictureHasWithoutAScreen) {
  Settings settings;
  settings.width = 0;
  const HiddenGame game(settings);
  const std::vector<Colour> pixels(300 * 5);
  const std::string file = game.saves.path("wide.png");
  ASSERT_TRUE(writePicture(file, 300, 5, pixels.data()));
  const auto texture = loadTexture(file);
  ASSERT_NE(texture, nullptr);
  EXPECT_EQ(texture->width(), 300);
  EXPECT_EQ(texture->height(), 5);
  game.saves.write("broken.png", "no picture");
  EXPECT_EQ(loadTexture(game.saves.path("broken.png")), nullptr);
  EXPECT_EQ(loadTexture("missing.png"), nullptr);
}
