#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "platform/files.h"
#include "platform/settings.h"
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
