// For which side of a match a kill counts: one for a unit, 100 for a base.

#include <gtest/gtest.h>

#include "battle/structures/ui_button.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "real_battle.h"

namespace {

class KillsTest : public testing::Test {
 protected:
  static void PressGun(RealBattle& battle, int side) {
    battle.scene().m_XBattleGAS[side].fGAS = 1e5f;
    for (CXObj* object : battle.manager().m_listType[kGroupButton]) {
      auto* button = dynamic_cast<CXUIButton*>(object);
      if (button == nullptr || button->m_iGroupBase != side ||
          button->m_iButtonKind != kButtonWeapon1)
        continue;
      button->m_XCoolTimeAttack.fCharge = button->m_XCoolTimeAttack.fMax;
      button->Press();
    }
  }

  RealBattle battle{1};
  // Refers to the registry's own counters, so every read gives the present count, indexed by the
  // side that made the kill.
  const int (&kills)[6] = Registry().m_iKillCount;
};

}  // namespace

TEST_F(KillsTest, ABaseCountsForTheOneThatShotItDown) {
  battle.Restart();
  CXBox* own = GetLiveBase(0);
  const float x = GetLiveBase(1)->m_vTransform.x - 500;
  CXPlayer* hero = battle.Put(1, 0, x);  // guns wait for a foe
  PressGun(battle, 1);
  own->m_fHP = 1;
  for (int i = 0; i < 600 && GetLiveBase(0) != nullptr; ++i) {
    // The base is set back to the hero's x in each frame, 500 short of the opponent's base, so
    // that fire meant for him can strike it. With 1 HP one hit is enough.
    own->m_vTransform.x = x;
    hero->m_fHP = hero->m_fFullHP = 1e6f;
    battle.game.steps(1);
  }
  EXPECT_EQ(GetLiveBase(0), nullptr);
  // Both counters are checked: the points must go to the side that shot, and the side that lost
  // the base gets none.
  EXPECT_EQ(kills[1], 100);
  EXPECT_EQ(kills[0], 0);
}

TEST_F(KillsTest, ABaseCountsForAHeroInAWalker) {
  constexpr int kWalkerSlot = 4, kWalker = 140000;
  GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem[kWalkerSlot] = kWalker;
  StoreSave<CXFileIOGameEquip>();
  battle.Restart();
  CXBox* base = GetLiveBase(1);
  const CXPlayer* hero = battle.Put(1, 0, base->m_vTransform.x - 300);
  battle.game.steps(5);
  // Without this a hero on foot could bring the base down and the test would say nothing about
  // walkers.
  ASSERT_NE(hero->m_bMechanicMode, 0);
  base->m_fHP = 1;
  for (int i = 0; i < 900 && GetLiveBase(1) != nullptr; ++i) battle.game.steps(1);
  EXPECT_EQ(kills[0], 100);
}

// Who was infected fights on for the other side.
TEST_F(KillsTest, TheInfectedKillForTheirNewSide) {
  // Index 17 in the saved factory items.
  constexpr int kZombieBomb = 242 - 225;
  GetSave<CXFileIOGame>()->m_XFactoryItemIO[kZombieBomb] = {1, 1};
  StoreSave<CXFileIOGame>();
  battle.Restart();
  for (int i = 0; i < 4; ++i) battle.Put(106, 1, 2500);
  battle.game.steps(30);
  platform::tap(568, 107);  // the only item of the row
  const XObjList& own = battle.manager().m_listType[kGroupPlayer];
  const XObjList& foes = battle.manager().m_listType[kGroupEnemy];
  for (int i = 0; i < 1500 && foes.size() != 0; ++i) {
    // A fighter joins after 150 frames, so foes whom the bomb left on their side have someone
    // against them.
    if (i == 150) battle.Put(4, 0, 2300);
    battle.game.steps(1);
  }
  // Everyone who wasn't infected leaves the field, so the kill counted below can only come from an
  // infected unit. Two frames follow for the release to take effect.
  for (CXObj* unit : own)
    if (unit->AsPlayer()->m_bZombieState == 0) unit->OnSendMessage(kMessageRelease, nullptr);
  battle.game.steps(2);
  ASSERT_NE(own.size(), 0u);
  // The fight so far may have brought kills already; only growth from here on counts.
  const int before = kills[0];
  battle.Put(106, 1, (*own.begin())->m_vTransform.x + 150);
  for (int i = 0; i < 900 && kills[0] == before; ++i) {
    battle.game.steps(1);
    for (CXObj* unit : own) unit->AsPlayer()->m_fHP = 1e6f;
  }
  EXPECT_GT(kills[0], before);
  EXPECT_EQ(kills[1], 0);
}
