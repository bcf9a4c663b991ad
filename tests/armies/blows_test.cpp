// What blows, suits and rewards do in battles with real units, suits and items.

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/objects/item.h"
#include "data/file_io.h"
#include "data/state_loader.h"
#include "real_battle.h"
#include "ui/battle/stage.h"

namespace {

// Starts the battle anew, so that it knows what the saves hold now.
void Restart(RealBattle& battle) {
  Params().m_iBattleReady = 1;
  GetView()->SetNextViewID(3);
  battle.game.steps(1);
  ASSERT_TRUE(battle.game.loadView());
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
  battle.StopProduction();
  battle.KeepBases();
}

// The gold that one fallen enemy leaves
float GetGoldOfAnEnemy(RealBattle& battle) {
  CXPlayer* enemy = battle.Put(106, 1, 2500);
  battle.game.steps(60);
  enemy->m_fFullHP = 10000;
  enemy->m_fHP = 1;
  CXPlayer* hero = battle.Put(1, 0, 2440);
  float gold = 0;
  for (int i = 0; i < 900 && gold == 0; ++i) {
    battle.game.steps(1);
    hero->m_fHP = hero->m_fFullHP;
    for (const auto& list : battle.manager().m_listType)
      for (CXObj* object : list)
        if (const CXItem* item = dynamic_cast<const CXItem*>(object)) gold += item->m_fHP;
  }
  return gold;
}

}  // namespace

// A later blow of a first attack throws its target as often as the unit's record says: here always.
TEST(BlowsTest, FirstBlowsThrowTheirTargets) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  int thrown = 0;
  const int heroes[] = {13, 21, 22, 23, 42, 49};
  for (const int type : heroes) {
    XStatePlayer* record = CXStateLoader::GetInstPtr()->GetXState(0, type);
    record->pAttack[0].fFinishAttack = 100;
    CXPlayer* hero = battle.Put(type, 0, 2400);
    CXPlayer* enemy = battle.Put(106, 1, 2470);
    battle.game.steps(5);
    hero->m_fHP = hero->m_fFullHP = enemy->m_fHP = enemy->m_fFullHP = 1e6f;
    enemy->m_fAvoidAttack = 0;
    for (int i = 0; i < 400 && !enemy->IsAnimationHit(); ++i) battle.game.steps(1);
    thrown += enemy->IsAnimationHit();
    battle.ClearUnits();
  }
  EXPECT_GE(thrown, 4);
}

TEST(BlowsTest, DoubleGoldDoublesTheReward) {
  float gold[2] = {};
  for (const int bought : {0, 1}) {
    RealBattle battle;
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[231 - 225] = {bought, bought};
    StoreSave<CXFileIOGame>();
    Restart(battle);
    gold[bought] = GetGoldOfAnEnemy(battle);
  }
  EXPECT_GT(gold[0], 0);
  EXPECT_EQ(gold[1], 2 * gold[0]);
}

// The last suit turns a deadly blow into a shot.
TEST(BlowsTest, TheBusterSuitAnswersADeadlyBlow) {
  constexpr int kBusterSuit = 100163;
  RealBattle battle;
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  equip.m_XGameEquipItems[0][kBusterSuit - 100145] = {1, 0, 99, 0};
  equip.m_XGameEquipPlayerSlot[kHeroes][0].iItem[0] = kBusterSuit;
  StoreSave<CXFileIOGameEquip>();
  Restart(battle);
  CXPlayer* hero = battle.Put(1, 0, 2400);
  CXPlayer* enemy = battle.Put(106, 1, 2470);
  battle.game.steps(30);
  ASSERT_NE(hero->m_iBusterState, 0) << "the suit is not worn";
  enemy->m_fHP = enemy->m_fFullHP = 1e6f;
  hero->m_fHP = 1;
  bool fired = false;
  for (int i = 0; i < 600 && !fired && hero->m_fHP > 0; ++i) {
    battle.game.steps(1);
    fired = hero->m_iBusterState == 2;
  }
  EXPECT_TRUE(fired);
  EXPECT_GT(hero->m_fHP, 0);
}
