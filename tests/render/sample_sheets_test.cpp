#include <gtest/gtest.h>

#include <filesystem>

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
