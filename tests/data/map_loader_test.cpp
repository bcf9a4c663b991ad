#include "data/map_loader.h"

#include <gtest/gtest.h>

#include "platform/files.h"
#include "support/hidden_game.h"

namespace {

const char* const kMap =
    "3\n"
    "0 0 0 0  0 0 0 0     0 0 0 0 0\n"
    "1 9 9 9  3 0 0 0     9 9 9 9 9\n"
    "2 9 9 9  0 12 0 1001 9 9 9 9 9\n"
    "Layer: 0 2 3\n 1 1 1\n 2 2 2\n"
    "Layer: 1 8 8\n 0 1 2\n 3 -1 1\n"
    "Layer: 2 8 8\n 2 0 0\n";

TEST(Map, IsReadInLayers) {
  const HiddenGame game;
  CXMapLoader map;
  map.LoadData(kMap);
  EXPECT_EQ(map.m_iTileY, 2);
  EXPECT_EQ(map.m_iTileX, 3);
  EXPECT_EQ(map.m_pBlock.Get(1, 2), 2);
  EXPECT_EQ(map.m_pBlockAtt[0].Get(0, 2), 2);
  EXPECT_EQ(map.m_pBlockAtt[1].Get(0, 0), 2);
  EXPECT_EQ(map.m_pBlockAtt[1].Get(1, 2), 0);  // the text ends before it
  EXPECT_EQ(map.GetTileInfo(1)->iAttribute, 3);
  EXPECT_EQ(map.GetTileInfo(2)->iCreateID, 12);
  EXPECT_EQ(map.GetTileInfo(2)->iCurMotion, 1001);
  for (const int cell : {0, 3, -1}) EXPECT_EQ(map.GetTileInfo(cell), nullptr) << cell;

  map.Release();
  EXPECT_EQ(map.m_iTileX, 3);
  EXPECT_EQ(map.m_pBlockAtt[0].Get(0, 2), 0);
}

TEST(Map, RefusesSizesThatNoMapHas) {
  const HiddenGame game;
  for (const char* text :
       {"-1", "2000000000", "0 0 -5 -5", "0 0 70000 70000", "0 0 -1 5", "0 0 2000000000 0"}) {
    CXMapLoader map;
    map.LoadData(text);
    EXPECT_EQ(map.m_iTileX, 0) << text;
    EXPECT_EQ(map.m_iTileY, 0) << text;
  }
}

TEST(Map, PackagedOneIsWhole) {
  const HiddenGame game;
  if (!platform::assetExists("tile_stage01.txt")) GTEST_SKIP() << "no assets";
  CXMapLoader map;
  map.SetTile("tile_stage01");
  ASSERT_GT(map.m_iTileX, 0);
  int cells = 0;
  for (const XMapLayer& layer : map.m_pBlockAtt)
    for (int row = 0; row < map.m_iTileY; ++row)
      for (int column = 0; column < map.m_iTileX; ++column)
        if (const int cell = layer.Get(row, column)) {
          EXPECT_NE(map.GetTileInfo(cell), nullptr) << row << " " << column;
          ++cells;
        }
  EXPECT_GT(cells, 0);
}

}  // namespace
