#include "render/font_manager.h"

#include <gtest/gtest.h>

#include "app/system_basic.h"
#include "app/systems.h"
#include "data/game_params.h"
#include "platform/label.h"
#include "render/render_font.h"
#include "render/sprite.h"
#include "render/system_font.h"
#include "support/hidden_game.h"
#include "support/sheets.h"

namespace {

class FontManagerTest : public testing::Test {
 protected:
  FontManagerTest() {
    services.Create(0);
    services.Create(1);
    params = std::make_unique<CXGameUIParams>();
    platform::traceDraws(&drawn);
  }
  ~FontManagerTest() override { platform::traceDraws(nullptr); }

  CXFontManager& Fonts() { return *services.m_pXFontManager; }
  void Draw(int font, float size, const PVRTVec3& colour = {1, 1, 1}) {
    Fonts().DrawString(font, "Hi", {100, 200}, size, colour, TextHAlignment::left,
                       TextVAlignment::top);
  }

  std::vector<platform::DrawRecord> drawn;
  HiddenGame game;
  CXSystemBasic services;
  std::unique_ptr<CXGameUIParams> params;
};

}  // namespace

TEST_F(FontManagerTest, TheLabelFollowsTheLanguage) {
  const auto& labels = Fonts().m_pXSystemFont->m_pLabel;
  const auto regular = [this](int language) {
    params->SetLanguageCode(language);
    return Fonts().GetLabel(ID_FONT_REGULAR);
  };
  EXPECT_EQ(regular(LANGUAGE_KOREAN), labels[1].get());
  EXPECT_EQ(regular(LANGUAGE_VIETNAMESE), labels[2].get());
  EXPECT_EQ(regular(LANGUAGE_PORTUGUESE), labels[0].get());
  EXPECT_EQ(Fonts().GetLabel(ID_FONT_SYSTEM), labels[2].get());
  EXPECT_EQ(Fonts().GetLabel(ID_FONT_BOLD), labels[3].get());
  EXPECT_EQ(Fonts().GetLabel(7), nullptr);
}

TEST_F(FontManagerTest, KoreanIsSmallerWithWiderLines) {
  const CXSystemFont& font = *Fonts().m_pXSystemFont;
  params->SetLanguageCode(LANGUAGE_KOREAN);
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
  Fonts().DrawStringEx(ID_FONT_REGULAR, "Hi", {0, 0}, 40, {1, 1, 1}, TextHAlignment::left,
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
  CXRenderFont& font = *Fonts().m_pXRenderFont[2];
  Draw(2, 50, {1, 0, 0});
  EXPECT_EQ(font.m_vColor, PVRTVec3(1, 0, 0));
  EXPECT_EQ(font.m_iRenderMode, 0);
  EXPECT_EQ(font.m_fSizePercentW, 100);
  EXPECT_EQ(font.m_fSrcGapW, 0);
  Draw(9, 50);  // no such font
}

TEST_F(FontManagerTest, TheLoadingSheetsAreKeptOnce) {
  Fonts().m_bKeepLoadingSprite = 1;
  Fonts().ReleaseSprite();
  EXPECT_NE(Fonts().m_pVXSpriteLoading[0], nullptr);
  Fonts().ReleaseSprite();
  EXPECT_EQ(Fonts().m_pVXSpriteLoading[0], nullptr);
  Fonts().DrawLoading();
  ASSERT_EQ(drawn.size(), 1u);
  EXPECT_EQ(drawn[0].texture, "Loading");
}

TEST_F(FontManagerTest, TheLoadingScreenShowsHowFarItIs) {
  CXSystems systems;
  systems.Create(CXSystems::kGames);
  CXSprite& bank = *systems.m_pXGames->m_pXSprite;
  for (const auto& sheet : Fonts().m_pVXSpriteLoading) {
    CXTextureLoader::FreeMyBitmap(sheet->pBitmap);
    sheet->pBitmap = new _MyBitmap(BlankBitmap(400, 20, "bar"));
  }
  Fonts().DrawLoading();
  EXPECT_TRUE(drawn.empty());  // nothing is queued
  for (int id = 0; id < 40; ++id) bank.Loading("sheet", id);
  bank.m_iLoadingIndex = 10;
  Fonts().DrawLoading();
  ASSERT_GE(drawn.size(), 2u);
  const auto& bar = drawn[drawn.size() - 2];
  EXPECT_EQ(bar.corners[2], PVRTVec2(368, 108));
  EXPECT_EQ(bar.corners[1], PVRTVec2(468, 88));
  EXPECT_EQ(bar.texels[1], PVRTVec2(0.25f, 1));
  EXPECT_EQ(drawn.back().texture, "Loading... 25%");
}
