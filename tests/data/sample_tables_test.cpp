#include <gtest/gtest.h>

#include <algorithm>

#include "data/map_loader.h"
#include "data/state_global.h"
#include "data/state_loader.h"
#include "platform/files.h"
#include "render/texture_loader.h"
#include "support/hidden_game.h"

// The sample assets, as the game's own loaders read them.
namespace {

struct SampleTables : testing::Test {
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  }
  HiddenGame game;
};

// The farthest point that a blow of this animation reaches; 0 when it strikes nothing itself.
float Reach(const VXSPRITE& sheet, int motion) {
  int reach = 0;
  const VXSPRITEANI& animation = sheet.pVxAni[motion];
  for (int i = 0; i < animation.nFrameCount; ++i)
    reach = std::max(reach, animation.pVxFrame[i].iBox0Right);
  return static_cast<float>(reach);
}

}  // namespace

TEST_F(SampleTables, EveryUnitHasItsRecord) {
  CXStateLoader states;
  for (int hero = 1; hero <= 53; ++hero) {
    const XStatePlayer* state = states.GetXState(kStatePlayer, hero);
    ASSERT_NE(state, nullptr) << hero;
    EXPECT_GE(state->iAttackMax, 2) << hero;
  }
  const struct {
    int first, last;
  } ranges[] = {{1, 17},        {36, 39},       {201, 210},    {301, 315},
                {10002, 10011}, {10201, 10210}, {10301, 10315}};
  for (auto [first, last] : ranges)
    for (int id = first; id <= last; ++id)
      EXPECT_NE(states.GetXState(kStateEnemy, id), nullptr) << id;
  for (int walker = 1; walker <= 3; ++walker)
    EXPECT_NE(states.GetXState(kStateMechanic, walker), nullptr) << walker;
}

// A unit stops to strike at its attack's distance: the blow must reach as far.
TEST_F(SampleTables, BlowsReachAsFarAsTheirAttacks) {
  CXStateLoader states;
  for (int hero = 1; hero <= 53; ++hero) {
    char name[32];
    std::snprintf(name, sizeof name, "player%02d", hero);
    VXSPRITE sheet;
    ASSERT_NE(CXTextureLoader::SDF(name, &sheet), nullptr);
    ASSERT_EQ(sheet.nSprCount, 52) << name;
    const XStatePlayer& state = *states.GetXState(kStatePlayer, hero);
    for (int i = 0; i < state.iAttackMax; ++i) {
      const XStateAttack& attack = *state.GetAttack(i);
      float reach = Reach(sheet, attack.iMotion - 1) * state.fScale;
      if (reach > 0) {
        EXPECT_GE(reach, attack.fMaxDist) << name << " attack " << i;
      }
    }
  }
}

// The rules of some shots act in certain frames of what they show.
TEST_F(SampleTables, ShotsAreShownAsLongAsTheirRulesAct) {
  const struct {
    const char* sheet;
    int motion, lastFrame;
  } shots[] = {{"player29", 9, 20},      {"player46", 39, 11}, {"player49", 31, 1},
               {"player49", 41, 1},      {"player53", 8, 27},  {"fx_particle46", 0, 4},
               {"fx_particle49", 1, 72}, {"shoot09", 1, 25}};
  for (const auto& shot : shots) {
    VXSPRITE sheet;
    ASSERT_NE(CXTextureLoader::SDF(shot.sheet, &sheet), nullptr) << shot.sheet;
    EXPECT_GT(sheet.pVxAni[shot.motion].nFrameCount, shot.lastFrame)
        << shot.sheet << " animation " << shot.motion;
  }
}

TEST_F(SampleTables, BattlefieldHasItsThreeMarkers) {
  CXMapLoader map;
  map.Load("tile_stage01");
  EXPECT_EQ(map.m_iTileY, 40);
  EXPECT_EQ(map.m_iTileX, 110);
  std::vector<int> created;
  for (const XMapTileInfo& tile : map.m_pTileInfo) created.push_back(tile.iCreateID);
  EXPECT_EQ(created, (std::vector<int>{0, 501, 1101, 1102}));
  CXStateGlobalLoader global;
  ASSERT_NE(global.m_pXCameraArea, nullptr);
}
