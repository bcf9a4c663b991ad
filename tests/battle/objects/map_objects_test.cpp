#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "app/systems.h"
#include "battle/objects/map_tile.h"
#include "battle/objects/obj_manager.h"
#include "data/map_loader.h"
#include "support/hidden_game.h"

namespace {

struct MapObjects : testing::Test {
  MapObjects() {
    systems.Create(CXSystems::kGames);
    GetGames()->Create(CXGames::kObjManager);
  }

  HiddenGame game;
  CXSystems systems;

  // Tiles of a map with one definition and one cell in each layer.
  std::vector<const CXMapTile*> tiles(const std::string& definition, const char* layers) {
    CXMapLoader map;
    map.LoadData("2 0 0 0 0 0 0 0 0 0 0 0 0 0  1 0 0 0 " + definition +
                 " 0 0 0 0 0  0 1 2  0 0  0 0 0 " + layers);
    map.SetMap();
    GetObjManager()->OBM_ListAddProc();
    std::vector<const CXMapTile*> found;
    for (CXObj* obj : GetObjManager()->m_listType[kGroupTile])
      found.push_back(static_cast<CXMapTile*>(obj));
    return found;
  }
};

TEST_F(MapObjects, TilesCollideOnTheFirstLayerOnly) {
  const auto found = tiles("3 0 0 0", "0 1  0 0 0  0 1");
  ASSERT_EQ(found.size(), 2u);
  EXPECT_EQ(found[0]->m_iAttribute, 3);
  EXPECT_EQ(found[0]->m_vTransform, PVRTVec3(54, 0, 600.5f));
  EXPECT_EQ(found[1]->m_iAttribute, 0);
  EXPECT_EQ(found[1]->m_vTransform, PVRTVec3(54, 0, 599.8f));
}

TEST_F(MapObjects, MarkersHideOrBecomeOthers) {
  const struct {
    const char* definition;
    int attribute, invisible;
  } cases[] = {{"20 0 0 0", 20, 1}, {"41 0 0 0", 41, 1}, {"17 0 0 0", 1, 0}, {"0 1500 0 0", 9, 0}};
  for (const auto& [definition, attribute, invisible] : cases) {
    const auto found = tiles(definition, "1 0  0 0 0  0 0");
    ASSERT_FALSE(found.empty()) << definition;
    EXPECT_EQ(found.back()->m_iAttribute, attribute) << definition;
    EXPECT_EQ(found.back()->m_iInvisible, invisible) << definition;
  }
}

TEST_F(MapObjects, ObjectsReplaceTheirTile) {
  EXPECT_TRUE(tiles("3 12 5 0", "1 0  0 0 0  0 0").empty());
  EXPECT_EQ(GetObjManager()->m_listType[kGroupMap].size(), 1u);
}

}  // namespace
