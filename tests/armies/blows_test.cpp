// What blows, suits and rewards do in battles with real units, suits and items.

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/objects/item.h"
#include "battle/objects/render_camera.h"
#include "data/file_io.h"
#include "data/state_loader.h"
#include "real_battle.h"
#include "render/geometry.h"
#include "ui/battle/items/item.h"
#include "ui/battle/joystick.h"
#include "ui/battle/joystick_layout.h"
#include "ui/battle/stage/stage.h"

namespace {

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
        if (const CXItem* item = dynamic_cast<const CXItem*>(object))
          if (item->m_iBoxType == kItemGold) gold += item->m_fHP;
  }
  return gold;
}

}  // namespace

// After the first one, blows throw their target as often as the attacker's record says: here
// always.
TEST(BlowsTest, FirstAttacksThrowTheirTargets) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  for (const int type : {1, 13, 21, 30, 42, 53}) {
    SCOPED_TRACE(type);
    CXStateLoader::GetInstPtr()->GetXState(0, type)->pAttack[0].fFinishAttack = 100;
    CXPlayer* hero = battle.Put(type, 0, 2400);
    CXPlayer* enemy = battle.Put(106, 1, 2470);
    battle.game.steps(5);
    hero->m_fHP = hero->m_fFullHP = enemy->m_fHP = enemy->m_fFullHP = 1e6f;
    enemy->m_fAvoidAttack = 0;
    for (int i = 0; i < 400 && !enemy->IsAnimationHit(); ++i) battle.game.steps(1);
    EXPECT_TRUE(enemy->IsAnimationHit());
    battle.ClearUnits();
  }
}

// Skills throw their targets and reach those that lie down. Whoever holds the attack button strikes
// on at once.
TEST(BlowsTest, ABlowAfterASkillHasOnlyItsOwnForce) {
  constexpr int kStand = 1, kBlow = 6, kSkill = 7;
  RealBattle battle;
  battle.StopProduction();
  CXPlayer* hero = battle.Put(2, 0, 1900);
  battle.game.steps(40);
  hero->SetMotion(kSkill);
  battle.game.steps(5);
  EXPECT_NE(hero->m_bAttackMark, 0);
  for (int i = 0; i < 300 && hero->m_XRenderDESC.iCurMotion != kStand; ++i) battle.game.steps(1);
  hero->SetMotion(kBlow);
  battle.game.steps(1);
  ASSERT_EQ(hero->m_XRenderDESC.iCurMotion, kBlow);
  EXPECT_EQ(hero->m_bAttackMark, 0);
  EXPECT_EQ(hero->m_bAttackExcept, 0);
}

// Hero 49 throws his bomb over the foe, into whatever stands behind.
TEST(BlowsTest, ABombSparesTheThrowersOwnSide) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  CXPlayer* near = battle.Put(1, 0, 1900);
  CXPlayer* far = battle.Put(1, 0, 1530);
  CXPlayer* comrade = battle.Put(106, 1, 1530);
  CXPlayer* thrower = battle.Put(49, 1, 2300);
  float losses[2] = {};
  for (int i = 0; i < 200; ++i) {  // two bombs
    for (CXPlayer* unit : {near, far, comrade, thrower}) unit->m_fHP = unit->m_fFullHP = 1e6f;
    near->m_bHold = far->m_bHold = comrade->m_bHold = 1;
    battle.game.steps(1);
    losses[0] += far->m_fFullHP - far->m_fHP;
    losses[1] += comrade->m_fFullHP - comrade->m_fHP;
  }
  EXPECT_GT(losses[0], 0);
  EXPECT_EQ(losses[1], 0);
}

// However long the player holds its button, the stronger skill comes a few times in a minute.
TEST(BlowsTest, TheSecondSkillTakesItsTime) {
  constexpr int kSecondSkill = 8, kMinute = 60 * 30;
  RealBattle battle;
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][0].fLV = 20;  // opens the skills
  battle.Restart();
  CXPlayer* hero = battle.Put(1, 0, 1500);
  battle.game.steps(30);
  const float depth = hero->m_vTransform.z;
  const PVRTVec3 at = hero->m_vTransform - GetCamera()->m_vWorld;
  platform::tap(CXGeometry::PROJ_X(at.x, depth),
                CXGeometry::PROJ_Y(at.y - hero->m_vCollide.y / 2, depth));
  battle.game.steps(30);
  ASSERT_TRUE(GetGameUIJoyStick()->IsControlPlayer(hero));
  platform::press(kJoyAttacks[2].vPos.x, kJoyAttacks[2].vPos.y);
  int uses = 0;
  for (int frame = 0, last = 0; frame < kMinute; ++frame) {
    battle.game.steps(1);
    uses += hero->m_XRenderDESC.iCurMotion == kSecondSkill && last != kSecondSkill;
    last = hero->m_XRenderDESC.iCurMotion;
  }
  EXPECT_GE(uses, 4);
  EXPECT_LE(uses, 12);
}

TEST(BlowsTest, DoubleGoldDoublesTheReward) {
  float gold[2] = {};
  for (const int bought : {0, 1}) {
    RealBattle battle;
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[231 - 225] = {bought, bought};
    StoreSave<CXFileIOGame>();
    battle.Restart();
    gold[bought] = GetGoldOfAnEnemy(battle);
  }
  EXPECT_GT(gold[0], 0);
  EXPECT_EQ(gold[1], 2 * gold[0]);
}

// With a tenth of its HP left, whoever wears the last suit answers a blow from its cockpit.
TEST(BlowsTest, TheBusterSuitAnswersWhenItGetsTight) {
  constexpr int kBusterSuit = 100163;
  RealBattle battle;
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  equip.m_XGameEquipItems[0][kBusterSuit - 100145] = {1, 0, 99, 0};
  equip.m_XGameEquipPlayerSlot[kHeroes][0].iItem[0] = kBusterSuit;
  StoreSave<CXFileIOGameEquip>();
  battle.Restart();
  CXPlayer* hero = battle.Put(1, 0, 2400);
  CXPlayer* enemy = battle.Put(106, 1, 2470);
  battle.game.steps(5);  // the first blow would kill
  ASSERT_NE(hero->m_iBusterState, 0) << "the suit is not worn";
  enemy->m_fHP = enemy->m_fFullHP = hero->m_fFullHP = 1e6f;
  hero->m_fHP = 1e5f;
  constexpr int kHeld = 3;
  for (int i = 0; i < 600 && hero->m_iBusterState != kHeld; ++i) battle.game.steps(1);
  ASSERT_EQ(hero->m_iBusterState, kHeld);
  const float before = enemy->m_fHP;
  for (int i = 0; i < 100 && enemy->m_fHP == before; ++i) battle.game.steps(1);
  EXPECT_EQ(hero->m_iBusterState, kHeld) << "the wearer struck, not the suit";
  EXPECT_LT(enemy->m_fHP, before);
}

// A shot keeps the next ones off for a moment, but not for as long as they come.
TEST(BlowsTest, NobodyIsSafeUnderSteadyFire) {
  constexpr int kArcher = 3;
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  for (int i = 0; i < 60; ++i) battle.Put(kArcher, 0, 2000);
  CXPlayer* foe = battle.Put(106, 1, 2250);
  int hits = 0;
  for (int i = 0; i < 900; ++i) {
    foe->m_fHP = foe->m_fFullHP = 1e6f;
    foe->m_bHold = 1;
    battle.game.steps(1);
    hits += i >= 600 && foe->m_fHP < 1e6f;
  }
  EXPECT_GE(hits, 20);
}

// The bomb falls into the middle of the view.
TEST(BlowsTest, TheInfectedSurviveTheNuclearBomb) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  const float middle = GetCamera()->m_pTarget->m_vTransform.x;
  CXPlayer* well = battle.Put(106, 1, middle + 100);
  CXPlayer* infected = battle.Put(106, 1, middle + 200);
  battle.game.steps(60);
  well->m_bHold = infected->m_bHold = infected->m_bZombieMark = 1;
  battle.scene().m_pXGameUIItemManager->Add(0, ID_COUNTITEM_NUCLEAR, 100)->OnUseItem();
  const float full = well->m_fHP = infected->m_fHP = well->m_fFullHP;
  for (int i = 0; i < 600 && infected->m_fHP == full; ++i) battle.game.steps(1);
  EXPECT_LT(well->m_fHP, 0.1f * full);
  EXPECT_LT(infected->m_fHP, full);
  EXPECT_GT(infected->m_fHP, 0.9f * full);
}
