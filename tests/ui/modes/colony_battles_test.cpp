#include "app/self_play.h"
#include "data/game_params.h"
#include "data/level_caps.h"
#include "platform/clock.h"
#include "support/colony_test.h"

namespace {

struct Siege {
  int iBuilding;
  int iStages;          // that a player has cleared who takes it
  bool bGrown = false;  // he owns the highest levels of all that he uses
};

std::ostream& operator<<(std::ostream& out, const Siege& siege) {
  return out << "building " << siege.iBuilding << " after " << siege.iStages << " stages";
}

class ColonyBattleTest : public ColonyTest, public testing::WithParamInterface<Siege> {
 protected:
  static constexpr int kHeroCount = 8, kGuns = 6;

  bool Fight(int building) {
    constexpr int kLongest = 30000;
    OpenMap();
    Choose(building);
    EXPECT_EQ(scene().m_pSelectBuilding, Find(building));
    Press();
    game.steps(30);
    EXPECT_TRUE(game.loadView());
    EXPECT_EQ(Params().m_iGameMode, MODE_COLONY);
    const XBattleReport report = PlayBattle(game.runtime, kLongest);
    std::printf(
        "building %d, level %.0f: end %d after %d frames, own base %.0f%%, enemy's %.0f%%\n",
        building, Saved(building).fEarnLV, report.eEnd, report.iTicks, 100 * report.fBase,
        100 * report.fEnemyBase);
    return report.eEnd == XBattleReport::kWon;
  }

  static void RaiseAll() {
    CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
    for (int hero = 0; hero < kHeroCount; ++hero)
      units.m_XPlayerLevelIO[kLevelHeroes][hero].fLV = GetHighestLevel(GetUnitCap(kHeroes, hero));
    CXFileIOGame& game = *GetSave<CXFileIOGame>();
    for (int part = 0; part < kBaseParts; ++part)
      game.m_XBaseLevelIO[part] = {.fLV = GetHighestLevel(GetPartCap(part)), .bBuy = 1};
    CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
    XPlayerLevelIO& ship = ships.m_XShipLevelIO[0];
    ship.fLV = GetHighestLevel(GetShipCap(0));
    for (int gun = 0; gun < kGuns; ++gun)
      ship.XParts[gun].fLV = GetHighestLevel(GetWeaponCap(gun, 0));
    StoreSave<CXFileIOGameExt>();
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOBattleShip>();
  }

  // What buildings earn: gold or stones
  static float GetMoney() {
    return GetSave<CXFileIOGame>()->m_fGold + GetSave<CXFileIOGameEquip>()->m_fBlackStone;
  }

  bool IsConqueredSoon(int building) {
    for (int frame = 0; frame < 1000 && Saved(building).iConquered == 0; ++frame) game.steps(1);
    return Saved(building).iConquered != 0;
  }
};

// Guards the levels of the map against those of its players. Whoever loses finds another enemy in
// the building when he comes back: some of them are weaker.
TEST_P(ColonyBattleTest, AutomaticPlayTakesTheBuildingWithinSomeTries) {
  constexpr int kTries = 30, kHalfHour = 1800;
  const auto [building, stages, grown] = GetParam();
  bool won = false;
  for (int seed = 1; seed <= kTries && !won; ++seed) {
    platform::seedRandom(seed);
    EnterHub(stages);
    if (grown) RaiseAll();
    won = Fight(building);
  }
  ASSERT_TRUE(won);
  ASSERT_TRUE(IsConqueredSoon(building));

  EnterHub(stages);
  platform::addSeconds(kHalfHour);
  const float before = GetMoney();
  game.steps(3);
  EXPECT_GT(GetMoney(), before);
}

INSTANTIATE_TEST_SUITE_P(First, ColonyBattleTest, testing::Values(Siege{0, 290}));
#ifndef __SANITIZE_ADDRESS__  // later battles would take too long
INSTANTIATE_TEST_SUITE_P(EveryKind, ColonyBattleTest,
                         testing::Values(Siege{9, 1000, true}, Siege{13, 1000, true},
                                         Siege{20, 1000, true}, Siege{24, 1000, true},
                                         Siege{33, 1000, true}, Siege{44, 1000, true},
                                         Siege{50, 1000, true}, Siege{111, 1000, true},
                                         Siege{113, 1000, true}));
#endif

}  // namespace
