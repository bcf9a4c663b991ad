// What the power-ups of a side do for its units, in battles with real units and walkers.

#include <gtest/gtest.h>

#include "data/file_io.h"
#include "real_battle.h"
#include "ui/battle/items/item.h"

namespace {

// A battle that begins with what the saves hold now.
struct PowerUpBattle : RealBattle {
  template <class Function>
  explicit PowerUpBattle(Function prepareSaves) {
    prepareSaves();
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameEquip>();
    Restart();
  }

  CXGameUIItem* Add(int side, int kind) {
    return scene().m_pXGameUIItemManager->Add(side, kind, 50);
  }
  void UseByTap(int kind) {
    const CXGameUIItem* item = Add(0, kind);
    game.steps(2);
    platform::tap(item->m_vPos.x, item->m_vPos.y);
    game.steps(10);
    EXPECT_TRUE(scene().m_pXGameUIItemManager->m_listItem[0].empty()) << "not used";
  }
};

constexpr int kWalker = 140000;

void GiveWalker() {
  constexpr int kWalkerSlot = 4;
  GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem[kWalkerSlot] = kWalker;
}

}  // namespace

TEST(PowerUpsTest, HelpAHeroInAWalker) {
  PowerUpBattle battle(GiveWalker);
  battle.Put(1, 0, 1500);
  battle.game.steps(200);  // its own strong start is over
  CXPlayer* walker = GetObjManager()->m_vecUnits[0].front()->m_ppTarget[ID_TARGET_BOX_VEHICLE];
  ASSERT_NE(walker, nullptr);

  walker->m_fHP = walker->m_fFullHP * 0.3f;
  battle.UseByTap(ID_COUNTITEM_HEAL);
  EXPECT_NEAR(walker->m_fHP / walker->m_fFullHP, 0.8f, 0.01f);

  const struct {
    int kind, frames;
    float (*figure)(const CXPlayer& walker);
    float value;
  } kBoosts[] = {
      {ID_COUNTITEM_CRITICAL, 300, [](const CXPlayer& unit) { return unit.m_fCritical; }, 100},
      {ID_COUNTITEM_SKILL, 300, [](const CXPlayer& unit) { return unit.m_fCritical; }, 100},
      {ID_COUNTITEM_SHIELD, 210, [](const CXPlayer& unit) { return 1.0f * unit.m_iInvincible; }, 1},
      {ID_COUNTITEM_STIMPACK, 600, [](const CXPlayer& unit) { return unit.m_fAPRate; }, 10},
  };
  for (const auto& boost : kBoosts) {
    SCOPED_TRACE(boost.kind);
    const float before = boost.figure(*walker);
    battle.UseByTap(boost.kind);
    EXPECT_EQ(boost.figure(*walker), boost.value);
    battle.game.steps(boost.frames + 10);
    EXPECT_EQ(boost.figure(*walker), before);
  }

  // Automatic play knows that the walker is hurt, not its pilot.
  GetSave<CXFileIOGame>()->iAutoControl = 1;
  walker->m_fHP = walker->m_fFullHP * 0.3f;
  battle.Add(0, ID_COUNTITEM_HEAL);
  battle.game.steps(200);
  EXPECT_GT(walker->m_fHP, walker->m_fFullHP * 0.7f);
}

// The factory sells a guard against the opponent's shield: a hit breaks through it.
TEST(PowerUpsTest, TheShieldGuardBreaksTheOpponentsShield) {
  constexpr int kShieldGuard = 237 - 225;
  const struct {
    bool guarded, inWalker;
  } kCases[] = {{false, false}, {true, false}, {false, true}, {true, true}};
  for (const auto& [guarded, inWalker] : kCases) {
    SCOPED_TRACE(inWalker);
    PowerUpBattle battle([guarded = guarded, inWalker = inWalker] {
      if (guarded) GetSave<CXFileIOGame>()->m_XFactoryItemIO[kShieldGuard] = {1, 3};
      if (inWalker)
        Params().m_XGameVSPlayer[1][0].iMechanicID = Params().m_XGameGetSuits[1][0].iMechanicSlot =
            kWalker;
    });
    CXPlayer* unit = battle.Put(inWalker ? 1 : 106, 1, 1560);
    CXPlayer* hero = battle.Put(1, 0, 1500);
    const auto fight = [&](int frames) {
      for (; frames > 0; --frames) {
        battle.game.steps(1);
        hero->m_fHP = hero->m_fFullHP = 1e6f;
      }
    };
    fight(inWalker ? 200 : 10);  // a walker begins invincible
    CXPlayer* enemy = inWalker ? unit->m_ppTarget[ID_TARGET_BOX_VEHICLE] : unit;
    ASSERT_NE(enemy, nullptr);
    battle.Add(1, ID_COUNTITEM_SHIELD);
    const auto& items = battle.scene().m_pXGameUIItemManager->m_listItem[1];
    for (int frame = 0; frame < 900 && !items.empty(); ++frame) {
      enemy->m_fHP = enemy->m_fFullHP = 1e6f;
      fight(1);
    }
    ASSERT_TRUE(items.empty()) << "the enemy never used it";
    int shielded = 0;
    for (int frame = 0; frame < 200; ++frame) {
      fight(1);
      shielded += enemy->m_iInvincible != 0;
    }
    EXPECT_EQ(shielded < 100, guarded) << shielded;
    if (!inWalker) {
      EXPECT_EQ(enemy->m_fHP < enemy->m_fFullHP, guarded);
    }
    EXPECT_EQ(unit->m_bCountIceHits, 0) << "the next shield would break, too";
    EXPECT_EQ(GetSave<CXFileIOGame>()->m_XFactoryItemIO[kShieldGuard].iCount, guarded ? 2 : 0);
  }
}

// It gives every unit speed and strength for a while, and takes back no more than it gave.
TEST(PowerUpsTest, AStimpackEndsAsItBegan) {
  constexpr float kCoolingTime = 1.7f;  // a base sends stronger units while that runs
  PowerUpBattle battle([] {});
  for (const int type : {1, 39, 735}) {
    SCOPED_TRACE(type);
    CXPlayer* unit = battle.Put(type, 0, 1300);
    unit->m_fAPRate = kCoolingTime;
    battle.game.steps(30);
    const float speed = unit->m_fMoveSpeedSaved;
    battle.UseByTap(ID_COUNTITEM_STIMPACK);
    EXPECT_EQ(unit->m_fAPRate, 10);
    EXPECT_FLOAT_EQ(unit->m_fMoveSpeedSaved, 1.5f * speed);
    battle.game.steps(600);
    EXPECT_FLOAT_EQ(unit->m_fAPRate, kCoolingTime);
    EXPECT_FLOAT_EQ(unit->m_fMoveSpeedSaved, speed);
    battle.ClearUnits();
  }
}

// However little time the second one gives: whoever is helped by two has the longer one's time.
TEST(PowerUpsTest, NoneCutsAnotherOnesTimeShort) {
  constexpr int kDroid = 715;
  const auto isSafe = [](const CXPlayer& unit) { return unit.m_iInvincible != 0; };
  const auto isStrong = [](const CXPlayer& unit) { return unit.m_fCritical == 100; };
  const struct {
    int unit;  // 0: the base
    int first, wait, second, frames;
    bool (*helps)(const CXPlayer& unit);
  } kCases[] = {
      {1, ID_COUNTITEM_SHIELD, 100, ID_COUNTITEM_STIMPACK, 285, isSafe},
      {1, ID_COUNTITEM_SHIELD, 100, ID_COUNTITEM_SHIELD, 195, isSafe},
      {0, ID_COUNTITEM_BASESHIELD, 300, ID_COUNTITEM_COOLINGTIME, 225, isSafe},
      {0, ID_COUNTITEM_BASESHIELD, 100, ID_COUNTITEM_BASESHIELD, 435, isSafe},
      {0, ID_COUNTITEM_COOLINGTIME, 20, ID_COUNTITEM_ZOMBIEBOMB, 190, isSafe},
      {kDroid, ID_COUNTITEM_SKILL, 20, ID_COUNTITEM_CRITICAL, 850, isStrong},
  };
  PowerUpBattle battle([] {});
  for (const auto& row : kCases) {
    SCOPED_TRACE(row.first * 100 + row.second);
    const CXPlayer* unit = battle.Put(row.unit != 0 ? row.unit : 1, 0, 1300);
    battle.Put(106, 1, 3000)->m_bHold = 1;  // without foes nobody throws a bomb
    battle.game.steps(200);                 // a unit's own strong start is over
    if (row.unit == 0) unit = GetLiveBase(0);
    battle.UseByTap(row.first);
    battle.game.steps(row.wait);
    battle.UseByTap(row.second);
    int left = 0;
    while (left < row.frames && row.helps(*unit)) {
      battle.game.steps(1);
      ++left;
    }
    EXPECT_EQ(left, row.frames);
    battle.game.steps(700);
    EXPECT_FALSE(row.helps(*unit));
    battle.ClearUnits();
  }
}

// He is invincible again and again, longer each time.
TEST(PowerUpsTest, AShieldLeavesABossHisOwnProtection) {
  constexpr int kBoss = 408;
  PowerUpBattle battle([] {});
  int safe[2] = {};
  for (const int shields : {0, 1}) {
    const CXPlayer* boss = battle.Put(kBoss, 1, 3000);
    battle.game.steps(5);
    if (shields != 0) battle.Add(1, ID_COUNTITEM_SHIELD)->OnUseItem();
    for (int i = 0; i < 1500; ++i) {
      battle.game.steps(1);
      safe[shields] += boss->m_iInvincible != 0;
    }
    battle.ClearUnits();
  }
  EXPECT_GT(safe[0], 300);
  EXPECT_GT(safe[1], safe[0]);
}

// One suit protects its wearer at first, and so does the cooling time, for longer.
TEST(PowerUpsTest, ASuitDoesntCutTheCoolingTimesProtectionShort) {
  constexpr int kSkillSuit = 100158;
  PowerUpBattle battle([] {
    GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem[0] = kSkillSuit;
  });
  ASSERT_TRUE(battle.game.startStage());
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
  battle.UseByTap(ID_COUNTITEM_COOLINGTIME);
  CXGameUIBattleCreateButton& button = *battle.scene().m_vecDeckButtons[0].front();
  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
  battle.scene().m_XBattleGAS[0].fGAS = 1000;
  battle.game.steps(1);
  platform::tap(button.m_vPos.x, button.m_vPos.y);
  battle.game.steps(5);
  ASSERT_FALSE(battle.manager().m_vecUnits[0].empty());
  const CXPlayer* hero = battle.manager().m_vecUnits[0].front();
  EXPECT_GT(hero->m_iSuitsSkillCount, 0);
  battle.game.steps(150);
  EXPECT_NE(hero->m_iInvincible, 0);
}

TEST(PowerUpsTest, APilotStaysProtectedWhenHisWalkerFalls) {
  PowerUpBattle battle(GiveWalker);
  const CXPlayer* hero = battle.Put(1, 0, 1500);
  battle.game.steps(200);
  CXPlayer* walker = hero->m_ppTarget[ID_TARGET_BOX_VEHICLE];
  ASSERT_NE(walker, nullptr);
  battle.UseByTap(ID_COUNTITEM_STIMPACK);
  walker->OnSendMessage(kMessageRelease, nullptr);
  battle.game.steps(150);
  EXPECT_EQ(hero->m_bMechanicMode, 0);
  EXPECT_NE(hero->m_iInvincible, 0);
}

// What falls is the broken shot, not a second picture of the hero who threw it.
TEST(PowerUpsTest, IceBreaksShotsThatFly) {
  constexpr int kBurst = 11;
  PowerUpBattle battle([] {});
  for (const int type : {11, 29}) {
    SCOPED_TRACE(type);
    CXPlayer* hero = battle.Put(type, 1, 1900);
    CXPlayer* target = battle.Put(1, 0, 1600);
    target->m_bHold = 1;
    const auto& shots = battle.manager().m_listType[kGroupEnemyShoot];
    for (int i = 0; i < 900 && shots.size() == 0; ++i) {
      hero->m_fHP = hero->m_fFullHP = target->m_fHP = target->m_fFullHP = 1e6f;
      battle.game.steps(1);
    }
    battle.UseByTap(ID_COUNTITEM_ICE);
    int fallen = 0;
    for (const CXObj* effect : battle.manager().m_listType[kGroupFx])
      fallen +=
          effect->m_pXSprite == hero->m_pXSprite && effect->m_XRenderDESC.iCurMotion == kBurst;
    EXPECT_GT(fallen, 0);
    battle.ClearUnits();
  }
}
