#include "render/sprite.h"

#include <gtest/gtest.h>

#include "platform/files.h"
#include "render/texture_loader.h"
#include "support/sheets.h"

namespace {

std::string TemporaryFile(const std::string& name) { return testing::TempDir() + name; }

void AddEmpty(CXSprite& bank, int id) {
  CXTextureLoader::SetPassPNG();
  bank.Load("", id);
}

std::vector<int> Ids(const std::vector<VXSPRITE*>& sheets) {
  std::vector<int> ids;
  for (const VXSPRITE* sheet : sheets) ids.push_back(sheet->iID);
  return ids;
}

}  // namespace

TEST(SpriteBankTest, AMissingIdGetsTheLastSheet) {
  CXSprite bank;
  EXPECT_EQ(bank.GetAppendSDF(0), nullptr);
  for (const int id : {0, 1, 3}) AddEmpty(bank, id);
  bank.MakeAppendSdf(4);
  EXPECT_EQ(Ids(bank.m_pvXSpriteIndex), (std::vector{0, 1, 3, 3}));
  EXPECT_EQ(bank.GetAppendSDF(1)->iID, 1);
  EXPECT_EQ(bank.GetAppendSDF(-1)->iID, 3);
  EXPECT_EQ(bank.GetAppendSDF(4)->iID, 3);
}

TEST(SpriteBankTest, SheetsAreReadOnceAndStayWhereTheyAre) {
  ASSERT_TRUE(platform::writeFile(TemporaryFile("tower.sdf"), SheetBytes(100, {{100, {{}}}})));
  _MyBitmap bitmap = BlankBitmap(8, 8);
  CXSprite bank;
  EXPECT_EQ(bank.Load(TemporaryFile("tower"), 0, &bitmap), &bitmap);
  const VXSPRITE* tower = &bank.m_pVXSprite[0];
  EXPECT_EQ(tower->bLoaded, 1);
  EXPECT_EQ(tower->pVxAni[0].nFrameCount, 1);
  for (int id = 1; id < 300; ++id) AddEmpty(bank, id);
  EXPECT_EQ(bank.Load("other", 0, &bitmap), nullptr);
  EXPECT_EQ(&bank.m_pVXSprite[0], tower);
  EXPECT_EQ(bank.m_pVXSprite.size(), 300u);
  EXPECT_EQ(bank.Load("no such sheet", 300), nullptr);
  EXPECT_EQ(bank.m_pVXSprite.size(), 300u);
}

TEST(SpriteBankTest, OneCountedSheetLoadsInEachStep) {
  CXSprite bank;
  const auto queue = [&bank](int id, bool ridesAlong) {
    CXTextureLoader::SetPassPNG();
    if (ridesAlong) CXTextureLoader::SetPassProgress();
    bank.Loading("", id);
  };
  queue(0, false);
  queue(1, true);
  queue(2, false);
  queue(2, false);
  EXPECT_EQ(bank.m_pvXSpriteLoading.size(), 3u);
  std::vector<size_t> loaded;
  while (!bank.OnLoading(3)) loaded.push_back(bank.m_pVXSprite.size());
  EXPECT_EQ(loaded, (std::vector<size_t>{1, 3}));
  EXPECT_EQ(bank.OnLoading(3), 1);
  EXPECT_EQ(Ids(bank.m_pvXSpriteIndex), (std::vector{0, 1, 2}));
}

TEST(TextureLoaderTest, SourcesStayInsideTheTexture) {
  const std::string bytes =
      SheetBytes(100, {{0, {{{}, {{{0, -4}, {4, 3}, {8, 256}, {12, 200}}}}}}});
  ASSERT_TRUE(platform::writeFile(TemporaryFile("edge.sdf"), bytes));
  _MyBitmap bitmap = BlankBitmap(256, 128);
  VXSPRITE sheet;
  sheet.Set(&bitmap, 5);
  CXTextureLoader::SetPassSDF();
  EXPECT_EQ(CXTextureLoader::SDF(TemporaryFile("edge"), &sheet), nullptr);
  ASSERT_EQ(CXTextureLoader::SDF(TemporaryFile("edge"), &sheet), &sheet);
  const VXSPRITEMODULE& m = sheet.pVxAni[0].pVxFrame[0].pVxModule[0];
  EXPECT_EQ((std::vector{m.iSrcX1, m.iSrcY1, m.iSrcX2, m.iSrcY2}), (std::vector{0, 3, 255, 127}));

  ASSERT_TRUE(platform::writeFile(TemporaryFile("edge.sdf"), bytes.substr(0, 90)));
  EXPECT_EQ(CXTextureLoader::SDF(TemporaryFile("edge"), &sheet), nullptr);
  EXPECT_EQ(sheet.nSprCount, 0);
  EXPECT_EQ(sheet.pVxAni, nullptr);
}
