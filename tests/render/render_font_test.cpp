#include "render/render_font.h"

#include <gtest/gtest.h>

#include "render/render_desc.h"
#include "support/sheets.h"

namespace {

// A grid font with cells of 20 by 10, without gaps; glyph n lies at column n.
class RenderFontTest : public testing::Test {
 protected:
  RenderFontTest() {
    font.Initialize(MyBitmapPtr(new _MyBitmap(BlankBitmap(2000, 10))), 20, 10, 0, 0);
    font.m_fSrcGapH = 0;
    platform::traceDraws(&drawn);
  }
  ~RenderFontTest() override { platform::traceDraws(nullptr); }

  struct Glyph {
    int glyph, x, y;
    bool operator==(const Glyph&) const = default;
  };
  std::vector<Glyph> Drawn() {
    std::vector<Glyph> glyphs;
    for (const auto& quad : drawn)
      glyphs.push_back({static_cast<int>(quad.texels[3].x * 100) - 1,
                        static_cast<int>(std::lround(quad.corners[2].x)),
                        static_cast<int>(std::lround(640 - quad.corners[2].y))});
    drawn.clear();
    return glyphs;
  }
  std::vector<Glyph> Put(std::string_view text, TextHAlignment h = TextHAlignment::left,
                         TextVAlignment v = TextVAlignment::bottom) {
    font.PutString(text, 0, 0, 0, h, v);
    return Drawn();
  }

  CXRenderFont font;
  std::vector<platform::DrawRecord> drawn;
};

}  // namespace

TEST_F(RenderFontTest, GlyphsAndAdvances) {
  using Glyphs = std::vector<Glyph>;
  EXPECT_EQ(Put("Hi"), (Glyphs{{7, 0, 0}, {8, 20, 0}}));
  EXPECT_EQ(Put("AIA"), (Glyphs{{0, 0, 0}, {8, 17, 0}, {0, 30, 0}}));
  EXPECT_EQ(Put("1.~9"), (Glyphs{{27, 0, 0}, {36, 20, 0}, {35, 50, 0}}));
  EXPECT_EQ(Put("A|B"), (Glyphs{{0, 0, 0}, {1, 0, 10}}));
  EXPECT_EQ(Put("ag"), (Glyphs{{0, 0, 0}, {6, 13, 4}}));
  EXPECT_EQ(Put("a b", TextHAlignment::center, TextVAlignment::center),
            (Glyphs{{0, -10, 5}, {1, 13, 5}}));
  EXPECT_EQ(Put("AB", TextHAlignment::right, TextVAlignment::top),
            (Glyphs{{0, -20, 10}, {1, 0, 10}}));
  font.SetCapital(1, 0);
  EXPECT_EQ(Put("A1.ag"), (Glyphs{{26, 0, 0}, {53, 20, 0}, {62, 40, 0}, {0, 50, 0}, {6, 63, 0}}));
  font.PutNumber(105, 100, 0);
  EXPECT_EQ(Drawn(), (Glyphs{{31, 100, 0}, {26, 80, 0}, {27, 60, 0}}));
}

TEST_F(RenderFontTest, ColourCodes) {
  EXPECT_EQ(Put("^1.00.50.0OK").size(), 2u);
  EXPECT_EQ(font.m_vColor, (PVRTVec3{1, 0.5f, 0}));
  EXPECT_EQ(font.m_iRenderMode, 2);
  EXPECT_EQ(Put("A^1.00.5").size(), 1u);  // cut short by the end
}

TEST_F(RenderFontTest, ADrawnTextLeavesThePlainSettings) {
  font.SetColor({1, 0, 0});
  font.SetSizePercent(50, 200);
  XRenderDESC desc;
  desc.m_fProjectionZ = 300;
  font.DrawString("AB", 0, 0, TextHAlignment::left, TextVAlignment::bottom, &desc);
  EXPECT_EQ(Drawn()[1].x, 10);
  EXPECT_EQ(font.m_iRenderMode, 0);
  EXPECT_EQ(font.m_fSizePercentW, 100);
  EXPECT_EQ(font.m_fSrcGapW, 10);
  EXPECT_EQ(font.m_fDepth, 0);
}
