#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "battle/units/cockpit.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "platform/files.h"
#include "platform/picture.h"
#include "platform/settings.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/texture_loader.h"
#include "support/hidden_game.h"

// The sheets that the build makes: each has its picture, animations with frames, and modules that
// show something.
TEST(SampleSheetsTest, AllAreWhole) {
  HiddenGame game;
  int sheets = 0;
  for (const auto& entry : std::filesystem::directory_iterator(platform::settings().assets)) {
    if (entry.path().extension() != ".sdf") continue;
    ++sheets;
    const std::string name = entry.path().stem();
    MyBitmapPtr bitmap(CXTextureLoader::Load(name, -1));
    VXSPRITE sheet;
    sheet.Set(bitmap.get(), 0);
    ASSERT_NE(CXTextureLoader::SDF(name, &sheet), nullptr) << name;
    int frames = 0, empty = 0;
    for (int a = 0; a < sheet.nSprCount; ++a)
      for (int f = 0; f < sheet.pVxAni[a].nFrameCount; ++f) {
        const VXSPRITEFRAME& frame = sheet.pVxAni[a].pVxFrame[f];
        ++frames;
        for (int m = 0; m < frame.nModuleCount; ++m)
          empty += frame.pVxModule[m].iSrcX2 <= frame.pVxModule[m].iSrcX1 ||
                   frame.pVxModule[m].iSrcY2 <= frame.pVxModule[m].iSrcY1;
      }
    EXPECT_GT(frames, 0) << name;
    EXPECT_EQ(empty, 0) << name;
  }
  if (sheets == 0) GTEST_SKIP() << "no sheets have been built";
}

// The game chooses these frames by number: each must show what it means there.
TEST(SampleSheetsTest, FramesMeanWhatTheGameShowsThemFor) {
  HiddenGame game;
  if (!platform::assetExists("fx_particle03.sdf")) GTEST_SKIP() << "no sheets have been built";
  const struct {
    const char *sheet, *meaning;
    std::vector<int> animations;
    int narrowest, widest;
  } kFrames[] = {
      {"fx_particle03", "highest and lowest roll, miss", {1, 2, 3}, 50, 120},
      {"fx_particle03", "critical hits", {4, 7, 11, 12, 13, 14, 15, 16, 17}, 150, 300},
      {"fx_particle03", "a spark", {9}, 10, 50},
      {"ui_battle01", "the lock beside a mode's name", {24}, 30, 70},
  };
  for (const auto& c : kFrames) {
    MyBitmapPtr bitmap(CXTextureLoader::Load(c.sheet, -1));
    VXSPRITE sheet;
    sheet.Set(bitmap.get(), 0);
    ASSERT_NE(CXTextureLoader::SDF(c.sheet, &sheet), nullptr) << c.sheet;
    for (const int animation : c.animations) {
      SCOPED_TRACE(std::string(c.meaning) + ", animation " + std::to_string(animation));
      ASSERT_GT(sheet.pVxAni[animation].nFrameCount, 0);
      const VXSPRITEFRAME& frame = sheet.pVxAni[animation].pVxFrame[0];
      ASSERT_GT(frame.nModuleCount, 0);
      const int width = frame.pVxModule[0].iSrcX2 - frame.pVxModule[0].iSrcX1;
      EXPECT_GE(width, c.narrowest);
      EXPECT_LE(width, c.widest);
    }
  }
}

// The game shows a unit in a cockpit by a cut from its texture: all of the face must lie there, and
// no piece of anything else.
TEST(SampleSheetsTest, EveryUnitShowsItsFaceInACockpit) {
  constexpr int kLeastFace = 1500, kMostOnRim = 40;  // points
  HiddenGame game;
  if (!platform::assetExists("player01.png")) GTEST_SKIP() << "no sheets have been built";
  game.steps(1);
  CXGameUIPlayType sheets;
  for (const XUnitFamily& family : kUnitFamilies)
    for (int type = family.iFirstObject; type < family.iFirstObject + family.iCount; ++type) {
      const PVRTVec4 cut = GetBusterCockpit(type).vRect;
      if (cut.z == 0) continue;  // as large as the cockpit's own part
      sheets.CreateBattlePlayer(0, type, 0);
      XRenderDESC desc;
      desc.m_pBitmap = sheets.m_vecBattlePlayer[0].Find(type)->pBitmap;
      CXRender2D::DrawRectFull({0, 1, 0, 1});
      CXRender2D::DrawSprite(0, 0, cut.z, cut.w, cut.x, cut.y, cut.z, cut.w, &desc);
      const platform::Image image = platform::readFrame();
      const int right = static_cast<int>(cut.z) - 1, bottom = static_cast<int>(cut.w) - 1;
      int shown = 0, onRim = 0;
      for (int y = 0; y <= bottom; ++y)
        for (int x = 0; x <= right; ++x) {
          const platform::Colour colour = image.at(x, y);
          if (colour.r == 0 && colour.g == 255 && colour.b == 0) continue;
          ++shown;
          onRim += x == 0 || y == 0 || x == right || y == bottom;
        }
      EXPECT_GT(shown, kLeastFace) << type;
      EXPECT_LT(onRim, kMostOnRim) << type;
    }
}
