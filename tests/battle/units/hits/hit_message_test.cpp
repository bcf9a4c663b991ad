#include <gtest/gtest.h>

#include "battle/objects/fx.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "data/file_io.h"
#include "support/duel.h"

namespace {

struct HitMessageTest : testing::Test, Duel {
  size_t CountNumbers() {
    field.manager().OBM_ListAddProc();
    size_t count = 0;
    for (CXObj* obj : field.manager().m_listType[kGroupFx]) {
      const CXFx* fx = obj->AsFx();
      count += fx != nullptr && !fx->m_strFont.empty();
    }
    return count;
  }
};

}  // namespace

TEST_F(HitMessageTest, NobodyHits) {
  enemy.OnSendMessage(kMessageHit, nullptr);
  EXPECT_EQ(enemy.m_fHP, 1000);
}

TEST_F(HitMessageTest, AppearingUnitsTakePowerUpItemsOnly) {
  enemy.m_bAppear = 1;
  EXPECT_EQ(Hit(enemy, hero), 0);
  CXShoot& item = Place(CXCreateObj::SetShoot(425), enemy);
  item.m_bItemStrike = item.m_bHeavyShoot = 1;
  item.m_fHP = 1;
  item.m_fAP = 40;
  EXPECT_EQ(Hit(enemy, item), 40);
}

TEST_F(HitMessageTest, HeavyShotsShowTheirDamage) {
  for (const bool heavy : {false, true}) {
    CXShoot& shot = Place(CXCreateObj::SetShoot(425), enemy);
    shot.m_fHP = 1;
    shot.m_fAP = 40;
    shot.m_bHeavyShoot = heavy;
    enemy.m_iHitRecent = 0;
    enemy.m_iCurTick = 3;  // a tick in which numbers show
    const size_t before = CountNumbers();
    Hit(enemy, shot);
    EXPECT_EQ(CountNumbers() - before, 1) << heavy;
  }
}

TEST_F(HitMessageTest, AGuardHalvesButNeverBelowOne) {
  for (const auto& [power, loss] : {std::pair{100.0f, 50.0f}, {1.5f, 1.0f}, {0.5f, 1.0f}}) {
    enemy.m_bIced = enemy.m_iIcedState = 1;
    hero.m_fAP = power;
    EXPECT_NEAR(Hit(enemy, hero), loss, 1e-3f) << power;
  }
}

TEST_F(HitMessageTest, AnEmptiedGuardBreaks) {
  record.fGuard = 1;
  enemy.SetParam(&record);
  enemy.m_fLV = 200;
  enemy.m_fHP = enemy.m_fFullHP = 1000;
  enemy.m_fGuardHP = enemy.m_fGuardFullHP = 250;
  hero.m_bAttackMark = 1;
  enemy.m_bHitResist = 1;
  int guarded = 0;
  for (int i = 0; i < 100 && enemy.m_iGuardBreakTick == 0; ++i) {
    enemy.m_iIcedState = enemy.m_bIced = 0;
    enemy.m_fHP = 1000;
    guarded += Hit(enemy, hero) == 50;
  }
  EXPECT_EQ(guarded, 2);  // the third blow breaks it
  EXPECT_EQ(enemy.m_iGuardBreakTick, 200);
  EXPECT_EQ(enemy.m_fGuardHP, 0);
}

TEST_F(HitMessageTest, TheQuestCountsTheGuardsOfThePlayersUnits) {
  record.fGuard = 1;
  int& counter = GetSave<CXFileIOGame>()->m_XQuest[6].iCounter;
  for (const auto& [unit, attacker, counted] : {std::tuple{&hero, &enemy, 1}, {&enemy, &hero, 0}}) {
    counter = 0;
    unit->SetParam(&record);
    unit->m_fLV = 200;
    unit->m_fHP = unit->m_fFullHP = unit->m_fGuardHP = 1e6;
    attacker->m_bAttackMark = 1;
    for (int i = 0; i < 100 && unit->m_iIcedState == 0; ++i) Hit(*unit, *attacker);
    EXPECT_EQ(counter, counted);
  }
}

TEST_F(HitMessageTest, WhoIsHeldOutlivesTheBlow) {
  enemy.m_iTargetAnimation = 1;
  hero.m_fAP = 5000;
  Hit(enemy, hero);
  EXPECT_FLOAT_EQ(enemy.m_fHP, 0.1f);
}

TEST_F(HitMessageTest, AnInvincibleAttackKeepsTheLastThousandth) {
  enemy.m_bInvincibleAttack = 1;
  hero.m_fAP = 5000;
  Hit(enemy, hero);
  EXPECT_FLOAT_EQ(enemy.m_fHP, 1);
}

TEST_F(HitMessageTest, ZombiesAreSafeBehindTheFront) {
  field.params.m_iGameMode = MODE_ZOMBIES;
  for (const auto& [x, loss] : {std::pair{2700.0f, 100.0f}, {2900.0f, 100.0f}, {3400.0f, 0.0f}}) {
    hero.m_vTransform.x = enemy.m_vTransform.x = x;
    EXPECT_EQ(Hit(enemy, hero), loss) << x;
  }
}

TEST_F(HitMessageTest, ARebirthComesOnce) {
  hero.m_iRebirthState = 5;
  enemy.m_fAP = 5000;
  Hit(hero, enemy);
  EXPECT_EQ(hero.m_fHP, hero.m_fFullHP);
  EXPECT_EQ(hero.m_iInvincibleTick, 1);
  hero.m_iInvincible = hero.m_iInvincibleTick = 0;
  Hit(hero, enemy);
  EXPECT_EQ(hero.m_fHP, 0);
}

// The hit has got through the invincibility: the base must not leave a unit with negative HP.
TEST_F(HitMessageTest, TheEnemyBaseLeavesAnInvincibleHeroAlive) {
  CXBox& base = *CXCreateObj::SetBox(528);
  base.m_vTransform = hero.m_vTransform;
  base.m_fHP = 1000;
  field.scene().m_pXBase[1] = &base;
  hero.m_iInvincible = 1;
  hero.m_fHP = -50;
  EXPECT_TRUE(hero.GetEquipmentHP(&base, 100, 150));
  EXPECT_FLOAT_EQ(hero.m_fHP, 10);
}

TEST_F(HitMessageTest, ProtectionAgainstAShipLastsForOneBlow) {
  CXBox& ship = Place(CXCreateObj::SetBox(528), hero);
  ship.m_iBoxType = ID_TYPE_BOX_BATTLESHIP;
  ship.m_fHP = 1000;
  ship.m_fAP = 100;
  hero.m_fShipDamageReduce = 0.1f;
  hero.m_fShipDamageReduceOnce = 0.5f;
  for (const float loss : {50.0f, 90.0f}) EXPECT_NEAR(Hit(hero, ship), loss, 1e-3f);
}

TEST_F(HitMessageTest, OnlyTheOwnHeroSavesHisLevel) {
  auto& heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  hero.m_bControlHero = 1;
  hero.m_fLV = 7;
  hero.SetSaveLevel();
  EXPECT_EQ(heroes[0].fLV, 7);

  heroes[0].fLV = 9;  // bought meanwhile
  hero.SetSaveLevel();
  EXPECT_EQ(heroes[0].fLV, 9);

  heroes[0].fLV = 0;
  for (int* word : {&hero.m_iSideIndex, &hero.m_iPilotMainBodyID}) {
    *word = 2;
    hero.SetSaveLevel();
    EXPECT_EQ(heroes[0].fLV, 0);
    *word = 0;
  }
  hero.m_iType = 715;
  hero.SetSaveLevel();
  EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[5][74].fLV, 0);
}
