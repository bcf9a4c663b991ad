// Marches to the enemy's base, with the sample content.

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "battle/structures/base.h"
#include "data/file_io.h"
#include "real_battle.h"
#include "ui/modes/missions.h"

namespace {

// Writes the ship and the march into the save and the settings, changes the view and waits at most
// 300 frames for the fight to be let go. A failed ASSERT leaves only this function, so callers
// wrap it in ASSERT_NO_FATAL_FAILURE to stop as well.
void StartMarch(RealBattle& battle, int stage, int ship = 0) {
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  ships.m_iShipIndex = ship;
  ships.m_XShipLevelIO[ship].bBuy = 1;
  StoreSave<CXFileIOBattleShip>();
  Params().m_iGameMode = MODE_SHARK;
  Params().m_iCurrentShark = stage;
  Params().m_iBattleReady = 1;
  GetView()->SetNextViewID(3);
  battle.game.steps(1);
  ASSERT_TRUE(battle.game.loadView());
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
}

}  // namespace

// A hero doesn't turn back: beyond the foe who stops the fort he would be of no help.
TEST(MarchesTest, HeroesAppearBeforeTheFoeWhoStopsTheFort) {
  RealBattle battle;
  for (const int ship : {0, 1, 2}) {
    ASSERT_NO_FATAL_FAILURE(StartMarch(battle, 1, ship));
    battle.StopEnemy();
    battle.KeepBases();
    const CXBox& fort = *GetSideBase(0);
    const CXPlayer* foe = battle.Put(106, 1, fort.m_vTransform.x + 500);
    battle.game.steps(20);
    battle.scene().m_XBattleGAS[0].fGAS = battle.scene().m_XBattleGAS[0].fGASMax = 5000;
    for (const auto& card : battle.scene().m_vecPlayerButtons) {
      // Other kinds of cards share the row; the first one for a unit is charged and tapped, and
      // one is enough.
      if (card->m_iButtonKind != CXGameUIBattleCreateButton::kPlayerUnit) continue;
      card->m_XCoolTime.fCharge = card->m_XCoolTime.fMax;
      platform::tap(card->m_vPos.x, card->m_vPos.y);
      break;
    }
    battle.game.steps(3);
    ASSERT_FALSE(battle.manager().GetRow(kGroupPlayer).empty()) << ship;
    const CXPlayer* hero = battle.manager().GetRow(kGroupPlayer).back();
    // Fort and foe are read now, not from where they began, since both may have moved in the 23
    // frames between.
    EXPECT_GT(hero->m_vTransform.x, fort.m_vTransform.x) << ship;
    EXPECT_LT(hero->m_vTransform.x, foe->m_vTransform.x) << ship;
  }
}

// Some marches name a base of their own.
TEST(MarchesTest, EveryMarchEndsAtABaseThatCanBeSeen) {
  std::set<int> seen;
  RealBattle battle;
  for (int stage = 0; stage < 1000; ++stage) {
    const auto mission = FindSharkMission(stage);
    if (!mission || mission->iMission != MISSION_OTHER_BASE) continue;
    // The set refuses an object it already holds, so each base is tried once, at the first march
    // that names it.
    if (!seen.insert(mission->iObject).second) continue;
    ASSERT_NO_FATAL_FAILURE(StartMarch(battle, stage));
    const auto& forts = battle.scene().m_vecBattleShipSprite;
    // Compares sheet pointers: the base must show one of the scene's own ship sheets, and that
    // sheet must be listed once.
    EXPECT_EQ(std::ranges::count(forts, GetSideBase(1)->m_pXSprite), 1) << stage;
  }
  // Also guards the loop itself: if the filters let no march through, nothing above would have
  // been checked.
  EXPECT_EQ(seen.size(), 3u);
}
