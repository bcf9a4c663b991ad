#include "render/font_manager.h"

#include <gtest/gtest.h>

#include "data/game_params.h"
#include "platform/label.h"
#include "render/render_font.h"
#include "render/system_font.h"
#include "support/sheets.h"

namespace {

class FontManagerTest : public testing::Test {
 protected:
  FontManagerTest() { platform::traceDraws(&drawn); }
  ~FontManagerTest() override { platform::traceDraws(nullptr); }

  void Draw(int font, float size, const PVRTVec3& colour = {1, 1, 1}) {
    fonts.DrawString(font, "Hi", {100, 200}, size, colour, TextHAlignment::left,
                     TextVAlignment::top);
  }

  std::vector<platform::DrawRecord> drawn;
  CXGameUIParams params;
  CXFontManager fonts;
};

}  // namespace

TEST_F(FontManagerTest, TheLabelFollowsTheLanguage) {
  const auto& labels = fonts.m_pXSystemFont->m_pLabel;
  const auto regular = [this](int language) {
    params.SetLanguageCode(language);
    return fonts.GetLabel(ID_FONT_REGULAR);
  };
  EXPECT_EQ(regular(LANGUAGE_KOREAN), labels[1].get());
  EXPECT_EQ(regular(LANGUAGE_VIETNAMESE), labels[2].get());
  EXPECT_EQ(regular(LANGUAGE_PORTUGUESE), labels[0].get());
  EXPECT_EQ(fonts.GetLabel(ID_FONT_SYSTEM), labels[2].get());
  EXPECT_EQ(fonts.GetLabel(ID_FONT_BOLD), labels[3].get());
  EXPECT_EQ(fonts.GetLabel(7), nullptr);
}

TEST_F(FontManagerTest, KoreanIsSmallerWithWiderLines) {
  const CXSystemFont& font = *fonts.m_pXSystemFont;
  params.SetLanguageCode(LANGUAGE_KOREAN);
  for (const int id : {ID_FONT_REGULAR, ID_FONT_SYSTEM_NO_OUTLINE}) {
    Draw(id, 20 / 0.55f);
    EXPECT_FLOAT_EQ(font.m_fFontSize, 18.4f);
    EXPECT_FLOAT_EQ(font.m_fLineSize, 24);
  }
  Draw(ID_FONT_BOLD, 20 / 0.55f);
  EXPECT_FLOAT_EQ(font.m_fFontSize, 20);
  EXPECT_FLOAT_EQ(font.m_fLineSize, 20);
}

TEST_F(FontManagerTest, LabelsAreDrawnInOrderWithTheRest) {
  Draw(ID_FONT_BOLD, 40, {1, 0.5f, 0});
  fonts.DrawStringEx(ID_FONT_REGULAR, "Hi", {0, 0}, 40, {1, 1, 1}, TextHAlignment::left,
                     TextVAlignment::top, nullptr, {0, 0, 0});
  ASSERT_EQ(drawn.size(), 3u);
  EXPECT_EQ(drawn[0].kind, platform::DrawRecord::label);
  EXPECT_EQ(drawn[0].texture, "Hi");
  EXPECT_EQ(drawn[0].corners[0], PVRTVec2(100, 440));
  EXPECT_EQ(drawn[0].colour.g, 127);
  EXPECT_EQ(drawn[1].corners[0], PVRTVec2(2, 638));
  EXPECT_EQ(drawn[1].colour.r, 0);
  EXPECT_EQ(drawn[2].corners[0], PVRTVec2(0, 640));
}

TEST_F(FontManagerTest, ABitmapFontGoesBackToPlain) {
  CXRenderFont& font = *fonts.m_pXRenderFont[2];
  Draw(2, 50, {1, 0, 0});
  EXPECT_EQ(font.m_vColor, PVRTVec3(1, 0, 0));
  EXPECT_EQ(font.m_iRenderMode, 0);
  EXPECT_EQ(font.m_fSizePercentW, 100);
  EXPECT_EQ(font.m_fSrcGapW, 0);
  Draw(9, 50);  // no such font
}

TEST_F(FontManagerTest, TheLoadingSheetsAreKeptOnce) {
  fonts.m_bKeepLoadingSprite = 1;
  fonts.ReleaseSprite();
  EXPECT_NE(fonts.m_pVXSpriteLoading[0], nullptr);
  fonts.ReleaseSprite();
  EXPECT_EQ(fonts.m_pVXSpriteLoading[0], nullptr);
  fonts.DrawLoading();
  ASSERT_EQ(drawn.size(), 1u);
  EXPECT_EQ(drawn[0].texture, "Loading");
}
