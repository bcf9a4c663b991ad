// Bases, their partners and their shields, and the armour of heroes, in battles with real units.

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>

#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/ui_button.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_player.h"
#include "data/object_names.h"
#include "platform/sound.h"
#include "real_battle.h"
#include "render/geometry.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

// Plays another battle than the new player's first one.
void StartBattle(RealBattle& battle, const std::function<void(CXGameUIParams&)>& choose) {
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  choose(params);
  params.m_iBattleReady = 1;
  GetView()->SetNextViewID(3);
  battle.game.steps(1);
  ASSERT_TRUE(battle.game.loadView());
  battle.game.steps(20);
}

int CountBases(RealBattle& battle, int side) {
  int count = 0;
  for (CXObj* object : battle.manager().m_listType[kGroupBox]) {
    const CXBox* box = object->AsBox();
    count += box && !box->IsDeactive() && IsSideBase(box->m_iType) && box->m_iBaseIndex == side;
  }
  return count;
}

// Gives a computer's ship an order that it would think about for minutes.
void Press(RealBattle& battle, int kind) {
  for (CXObj* object : battle.manager().m_listType[kGroupButton]) {
    auto* button = dynamic_cast<CXUIButton*>(object);
    if (button == nullptr || button->m_iButtonKind != kind) continue;
    button->m_XCoolTimeAttack.fCharge = button->m_XCoolTimeAttack.fMax;
    button->Press();
  }
}

int CountFieldButtons(RealBattle& battle, int side) {
  int count = 0;
  for (CXObj* object : battle.manager().m_listType[kGroupButton]) {
    const auto* button = dynamic_cast<CXUIButton*>(object);
    count += button != nullptr && !button->IsDeactive() && button->m_iGroupBase == side;
  }
  return count;
}

void FlyShip(int ship) {
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  ships.m_iShipIndex = ship;
  ships.m_XShipLevelIO[ship].bBuy = 1;
  StoreSave<CXFileIOBattleShip>();
}

// The first hero comes in one.
constexpr int kArmour = 140000;
void GiveArmour(CXGameUIParams&) {
  GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem[4] = kArmour;
  StoreSave<CXFileIOGameEquip>();
}

// A match against one opponent, who flies this ship.
void MeetOpponent(CXGameUIParams& params, int ship) {
  params.m_iResetGameMode = 0;
  params.m_iGameMode = MODE_VS;
  params.m_iBattleTeamMode = 1;
  params.m_XGameVSBase[1][0].iShipIndex = ship;
}

}  // namespace

TEST(BasesTest, AWeakBaseRaisesItsShieldAtOnce) {
  RealBattle battle;
  battle.StopProduction();
  CXBox* base = GetSideBase(1);
  base->m_fHP = base->m_fFullHP = 1e6f;
  const float x = base->m_vTransform.x;
  CXPlayer* hero = battle.Put(1, 0, x - 150);
  for (int i = 0; i < 600 && base->m_fHP == base->m_fFullHP; ++i) battle.game.steps(1);
  ASSERT_LT(base->m_fHP, base->m_fFullHP) << "the hero never struck";
  ASSERT_NE(hero, nullptr);

  base->m_fHP = base->m_fFullHP * 0.19f;
  const float hp = base->m_fHP;
  auto& items = *battle.scene().m_pXGameUIItemManager;
  CXGameUIItem* shield = items.Add(1, ID_COUNTITEM_BASESHIELD, 0);
  battle.game.steps(1);
  for (int i = 0; i < 200 && !items.m_listItem[1].empty(); ++i) {
    shield->m_iTick = 0;  // by itself an item that has only just come waits
    battle.game.steps(1);
  }
  EXPECT_TRUE(items.m_listItem[1].empty());
  EXPECT_EQ(base->m_fHP, hp);
}

TEST(BasesTest, AHeroWhoHasFoughtDoesTheBaseLittleHarm) {
  RealBattle battle;
  battle.StopProduction();
  CXBox* base = GetSideBase(1);
  float loss[2] = {};
  for (const int fights : {0, 1}) {
    battle.KeepBases();
    const float x = base->m_vTransform.x;
    CXPlayer* enemy = fights != 0 ? battle.Put(106, 1, x - 500) : nullptr;
    CXPlayer* hero = battle.Put(1, 0, x - 700);
    battle.game.steps(5);
    hero->m_fHP = hero->m_fFullHP = 1e5f;
    if (enemy != nullptr) enemy->m_fHP = enemy->m_fFullHP = 1000;  // more than one blow takes
    for (int i = 0; i < 1500 && base->m_fHP == base->m_fFullHP; ++i) battle.game.steps(1);
    loss[fights] = base->m_fFullHP - base->m_fHP;
    ASSERT_GT(loss[fights], 0) << "the hero never struck";
    battle.ClearUnits();
  }
  EXPECT_LT(loss[1], loss[0] / 4);
}

TEST(BasesTest, AMissionHasOnePartnerBase) {
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams& params) {
    constexpr int kStage = 105;
    GetSave<CXFileIOGame>()->m_iStageProgress[0] = params.m_iCurrentStage = kStage;
    StoreSave<CXFileIOGame>();
    params.m_iGameParams[PARAM_MISSIONS] = 1;
    GetGameUIScene()->SetBattleMissionStage(kStage);
  });
  ASSERT_EQ(CXGameUIParams::GetInstPtr()->m_iBattleTeamMode, 2);
  EXPECT_EQ(CountBases(battle, 1), 1);
  EXPECT_EQ(CountBases(battle, 3), 1);

  battle.scene().m_pXGameUIItemManager->Add(1, ID_COUNTITEM_BASESHIELD, 0)->OnUseItem();
  battle.game.steps(2);
  for (const int side : {1, 3}) {
    int shields = 0;
    for (CXObj* fx : battle.manager().m_listType[kGroupFx])
      shields += fx->GetNameID() == objectName("Fx-ID_SPRITE_FX_PARTICLE12") &&
                 fx->AsPlayer()->m_ppTarget[ID_TARGET_LINK] == GetSideBase(side);
    EXPECT_EQ(shields, 1) << side;
  }
}

TEST(BasesTest, AHeroOutOfHisArmourIsSafeForAWhile) {
  RealBattle battle;
  StartBattle(battle, GiveArmour);
  battle.StopProduction();
  CXPlayer* hero = battle.Put(1, 0, 1500);
  battle.game.steps(3);
  CXPlayer* armour = hero->m_ppTarget[ID_TARGET_BOX_VEHICLE];
  ASSERT_NE(armour, nullptr);
  EXPECT_EQ(armour->m_fAPAdd01, CXGameUIPlayer::GetAbilitiesAP(hero, 0) / 2);
  CXPlayer* enemy = battle.Put(106, 1, 1500);
  battle.game.steps(3);
  armour->OnSendMessage(kMessageRelease, enemy);
  const auto fight = [&](int frames, bool hits) {
    for (; frames > 0; --frames) {
      enemy->m_fHP = enemy->m_fFullHP;  // the hero strikes back
      battle.game.steps(1);
      if (hits) hero->OnSendMessage(kMessageHit, enemy);
    }
  };
  fight(60, true);
  ASSERT_EQ(hero->m_fHP, hero->m_fFullHP);
  fight(60, false);
  fight(60, true);
  EXPECT_LT(hero->m_fHP, hero->m_fFullHP);
}

// Power-ups are bought for the hero; the first droid has the same number.
TEST(BasesTest, ItsLevelAndItsHerosPowerUpsStrengthenAnArmour) {
  RealBattle battle;
  const auto strength = [&battle](int family, float level) {
    StartBattle(battle, [&](CXGameUIParams& params) {
      GiveArmour(params);
      XPlayerLevelIO& unit = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family][0];
      unit.XParts[ID_PARTS01].fLV = unit.XParts[ID_PARTS02].fLV = level;
      StoreSave<CXFileIOGameExt>();
    });
    battle.StopProduction();
    const CXPlayer* hero = battle.Put(1, 0, 1500);
    battle.game.steps(3);
    const CXPlayer* armour = hero->m_ppTarget[ID_TARGET_BOX_VEHICLE];
    return armour != nullptr ? PVRTVec2(armour->m_fFullHP, armour->m_fAPAdd01) : PVRTVec2(0);
  };
  const PVRTVec2 plain = strength(kLevelDroids, 0);
  EXPECT_EQ(strength(kLevelDroids, 10), plain);
  const PVRTVec2 strong = strength(kLevelHeroes, 10);
  EXPECT_GT(strong.x, plain.x);
  EXPECT_GT(strong.y, plain.y);
  GetEquipment(kMechanicKind, kArmour).iLV = 9;
  StoreSave<CXFileIOGameEquip>();
  EXPECT_GT(strength(kLevelHeroes, 10).x, strong.x);
}

TEST(BasesTest, PowerUpsSpareWhoRidesAnArmour) {
  RealBattle battle;
  StartBattle(battle, GiveArmour);
  battle.StopProduction();
  for (const int kind : {ID_COUNTITEM_NUCLEAR, ID_COUNTITEM_METEOR, ID_COUNTITEM_ZOMBIEBOMB}) {
    battle.KeepBases();
    const CXBox* base = GetSideBase(kind == ID_COUNTITEM_ZOMBIEBOMB ? 1 : 0);
    const CXPlayer* hero = battle.Put(1, 0, base->m_vTransform.x + 50 * base->GetRotateY());
    battle.game.steps(3);
    ASSERT_NE(hero->m_ppTarget[ID_TARGET_BOX_VEHICLE], nullptr);
    battle.scene().m_pXGameUIItemManager->Add(1, kind, 0)->OnUseItem();
    for (int i = 0; i < 160 && hero->m_fHP == hero->m_fFullHP; ++i) battle.game.steps(1);
    EXPECT_EQ(hero->m_fHP, hero->m_fFullHP) << kind;
    battle.ClearUnits();
  }
}

// Blades and other shots of a unit's skills do as little to a base as the skills themselves.
TEST(BasesTest, ShotsOfSkillsDoLittleToABase) {
  RealBattle battle;
  battle.StopProduction();
  battle.KeepBases();
  CXBox* base = GetSideBase(1);
  CXPlayer* hero = battle.Put(2, 0, base->m_vTransform.x - 600);
  battle.game.steps(5);
  hero->SetMotion(7);
  float power = 0, loss = 0;
  for (int i = 0; i < 60 && loss == 0; ++i) {
    const float before = base->m_fHP;
    power = 0;
    for (CXObj* shot : battle.manager().m_listType[kGroupPlayerShoot])
      power = std::max(power, shot->AsPlayer()->m_fAP);
    battle.game.steps(1);
    loss = before - base->m_fHP;
  }
  EXPECT_GT(loss, 0);
  EXPECT_NEAR(loss, power * 0.3f, 0.5f);
}

// Where every hero starts, the stick lies over the buttons of the base's guns.
TEST(BasesTest, SteeringAHeroBuysNoGun) {
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams& params) { params.m_iCurrentStage = 4; });
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
  battle.StopProduction();
  CXPlayer* hero = battle.Put(1, 0, GetSideBase(0)->m_vTransform.x + 100);
  battle.game.steps(3);
  GetCamera()->m_pSaved = hero;
  battle.game.steps(90);
  ASSERT_EQ(GetCamera()->m_pTarget, hero);

  const auto fillUp = [&battle] {
    battle.scene().m_XBattleGAS[0].fGAS = battle.scene().m_XBattleGAS[0].fGASMax = 5000;
    for (CXObj* object : battle.manager().m_listType[kGroupButton])
      if (auto* button = dynamic_cast<CXUIButton*>(object))
        button->m_XCoolTimeAttack.fCharge = button->m_XCoolTimeAttack.fMax;
  };
  const size_t buttons = battle.manager().m_listType[kGroupButton].size();
  ASSERT_GT(buttons, 0u);
  for (float x = 70; x <= 190; x += 20)
    for (float y = 340; y <= 440; y += 20) {
      fillUp();
      platform::tap(x, y);
      battle.game.steps(2);
      ASSERT_EQ(battle.manager().m_listType[kGroupButton].size(), buttons) << x << ", " << y;
    }
}

// The bosses of a march can neither be seen nor hurt before the base has come to them.
TEST(BasesTest, BossesOfAMarchWaitForTheBase) {
  int stage = 0;
  while (!FindSharkMission(stage) || FindSharkMission(stage)->iMission != MISSION_BOSSES) ++stage;
  RealBattle battle;
  StartBattle(battle, [stage](CXGameUIParams& params) {
    params.m_iResetGameMode = 0;
    params.m_iGameMode = MODE_SHARK;
    params.m_iCurrentShark = stage;
  });
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const CXPlayer* boss = params.m_llBattleValues[0];
  ASSERT_NE(boss, nullptr);
  battle.StopProduction();
  battle.KeepBases();
  for (CXObj* foe : battle.manager().m_listType[kGroupEnemy])  // nobody would fight him
    if (foe != boss) foe->OnSendMessage(kMessageRelease, nullptr);
  for (int i = 0; i < 4000 && params.m_iBaseDistanceShark != 0; ++i) {
    ASSERT_EQ(boss->m_bEnable + boss->m_bDamageEnable, 0);
    battle.game.steps(1);
  }
  battle.game.steps(1);
  EXPECT_EQ(boss->m_bEnable + boss->m_bDamageEnable, 2);
}

// However soon one follows the other.
TEST(BasesTest, EveryStrikeOfLightningHurtsTheBase) {
  constexpr int kLightning = 240 - 225;
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams&) {
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[kLightning] = {1, 1};
    StoreSave<CXFileIOGame>();
  });
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
  battle.StopProduction();
  battle.KeepBases();
  const CXBox* base = GetSideBase(1);
  platform::tap(568, 107);  // the only item of the row
  const float whole = base->m_fHP;
  int strikes = 0;
  for (int i = 0; i < 120; ++i) {
    const float before = base->m_fHP;
    battle.game.steps(1);
    strikes += base->m_fHP < before;
  }
  EXPECT_GE(strikes, 12);
  EXPECT_LT(whole - base->m_fHP, 1000) << "it stuns a base and doesn't raze it";
}

// The ship takes the plain base's place a frame later, when the enemy's base has its buttons.
TEST(BasesTest, TheOwnShipLeavesTheEnemyHisButtons) {
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams& params) {
    FlyShip(3);
    MeetOpponent(params, 1);
  });
  EXPECT_EQ(CountFieldButtons(battle, 1), 4);
}

TEST(BasesTest, AShipsShotsFlyForItsSide) {
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams& params) { MeetOpponent(params, 1); });
  battle.StopProduction();
  battle.KeepBases();
  CXPlayer* hero = battle.Put(1, 0, GetSideBase(1)->m_vTransform.x - 500);
  battle.scene().m_XBattleGAS[1].fGAS = 1e5f;
  Press(battle, kButtonWeapon1);
  std::map<int, int> shots;
  for (int i = 0; i < 300; ++i) {
    hero->m_fHP = hero->m_fFullHP;
    battle.game.steps(1);
    for (const int group : {kGroupPlayerShoot, kGroupEnemyShoot})
      for (CXObj* shot : battle.manager().m_listType[group])
        shots[group] += shot->AsPlayer()->m_ppTarget[ID_TARGET_OWNER] == GetSideBase(1);
  }
  EXPECT_GT(shots[kGroupEnemyShoot], 0);
  EXPECT_EQ(shots[kGroupPlayerShoot], 0);
}

TEST(BasesTest, AMarchWaitsBehindAWindow) {
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams& params) {
    params.m_iResetGameMode = 0;
    params.m_iGameMode = MODE_SHARK;
    params.m_iCurrentShark = 0;
  });
  const CXBox* base = GetSideBase(0);
  const auto march = [&] {
    const float from = base->m_vTransform.x;
    battle.game.steps(30);
    return base->m_vTransform.x - from;
  };
  EXPECT_GT(march(), 0);
  GetBattleUI()->AddNotice("A word before you go on");
  battle.game.steps(2);
  EXPECT_EQ(march(), 0);
  platform::back();
  battle.game.steps(5);
  EXPECT_GT(march(), 0);
}

// An opponent without a battle ship has his family's base. It goes ahead when he is lucky.
TEST(BasesTest, AnOpponentHasHisFamilysBase) {
  constexpr PVRTVec2 kSizes[] = {{300, 300}, {300, 400}, {300, 200}, {300, 360}};
  RealBattle battle;
  for (int family = 0; family < 4; ++family) {
    for (const int advances : {0, 1}) {
      StartBattle(battle, [&](CXGameUIParams& params) {
        MeetOpponent(params, 0);
        params.m_XGameVSPlayer[1][0].iType = family;
        params.m_XGameVSPlayer[1][0].iShipValue = advances;
      });
      const CXBox* base = GetSideBase(1);
      EXPECT_EQ(PVRTVec2(base->m_vCollide), kSizes[family]) << family;
      EXPECT_EQ(CountFieldButtons(battle, 1), 2 * advances) << family;
    }
    battle.StopProduction();
    const CXBox* base = GetSideBase(1);
    const float home = base->m_vTransform.x;
    Press(battle, kButtonAdvance);
    battle.game.steps(10);
    EXPECT_LT(base->m_vTransform.x, home) << family;
    for (int i = 0; i < 3000 && base->m_bBaseAdvance != 0; ++i) battle.game.steps(1);
    ASSERT_EQ(base->m_bBaseAdvance, 0) << family;
    Press(battle, kButtonRetreat);
    for (int i = 0; i < 3000 && base->m_vTransform.x < home; ++i) battle.game.steps(1);
    EXPECT_EQ(base->m_vTransform.x, home) << family;
  }
}

// The weapon that gives a ship HP gives it to every ship.
TEST(BasesTest, EachShipsWeaponRaisesItsHP) {
  RealBattle battle;
  for (const int ship : {0, 1, 3, 5}) {
    float hp[2] = {};
    for (const int level : {0, 5}) {
      StartBattle(battle, [&](CXGameUIParams&) {
        GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[ship].XParts[ID_PARTS06].fLV =
            static_cast<float>(level);
        FlyShip(ship);
      });
      hp[level != 0] = GetSideBase(0)->m_fFullHP;
    }
    EXPECT_GT(hp[1], hp[0] * 1.01f) << ship;
  }
}

// In a row of foes before a fort, each gun strikes all that stand near enough, small ones too.
TEST(BasesTest, GunsStrikeWhoStandsBeforeTheFort) {
  constexpr int kFoes[] = {406, 106, 407, 109, 406, 112, 407, 115, 406, 118};
  RealBattle battle;
  for (const int ship : {0, 1, 2}) {
    StartBattle(battle, [&](CXGameUIParams& params) {
      params.m_iCurrentStage = 10;
      FlyShip(ship);
    });
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
    battle.StopEnemy();
    const float x = GetSideBase(0)->m_vTransform.x;
    for (const int gun : {0, 1}) {
      std::vector<CXPlayer*> foes;
      for (const int type : kFoes) foes.push_back(battle.Put(type, 1, x + 1000));
      std::vector<bool> hurt(foes.size());
      const auto stand = [&](int frames) {
        for (; frames > 0; --frames) {
          battle.KeepBases();
          for (size_t i = 0; i < foes.size(); ++i) {
            foes[i]->m_fHP = foes[i]->m_fFullHP = 1e6f;
            foes[i]->m_fAvoidAttack = foes[i]->m_iInvincible = foes[i]->m_iInvincibleTick = 0;
            foes[i]->m_vTransform.x = x + 150 + 50 * static_cast<float>(i);
          }
          battle.game.steps(1);
          for (size_t i = 0; i < foes.size(); ++i)
            if (foes[i]->m_fHP < 1e6f) hurt[i] = true;
        }
      };
      stand(60);
      hurt.assign(foes.size(), false);
      for (const auto& button : battle.scene().m_vecPlayerButtons)
        if (button->m_iButtonKind == CXGameUIBattleCreateButton::kSkill && button->m_iID == gun) {
          battle.scene().m_XBattleGAS[0].fGAS = battle.scene().m_XBattleGAS[0].fGASMax = 5000;
          button->m_XCoolTime.fCharge = button->m_XCoolTime.fMax;
          platform::tap(button->m_vPos.x, button->m_vPos.y);
        }
      stand(60);
      EXPECT_GE(std::ranges::count(hurt, true), gun == 0 ? 4 : 9) << ship;
      battle.ClearUnits();
    }
  }
}

// The game sounds and shoots in fixed frames of an attack: none may lie behind the motion's end.
TEST(BasesTest, AFortsAttacksLastUntilItsLastShot) {
  RealBattle battle;
  for (int ship = 0; ship <= 5; ++ship) {
    StartBattle(battle, [ship](CXGameUIParams&) { FlyShip(ship); });
    battle.StopProduction();
    CXBox& base = *GetSideBase(0);
    const auto fire = [&](int motion, int from, int to) {
      const auto fired = [&battle] {
        battle.manager().OBM_ListAddProc();
        return battle.manager().m_listType[kGroupPlayerShoot].size() + platform::playedEffects();
      };
      battle.game.steps(1);  // each sound is played once a frame
      const size_t before = fired();
      base.m_XRenderDESC.iCurMotion = motion;
      base.m_iFrameTick = 0;
      for (int& frame = base.m_XRenderDESC.iAniCurFrame = from; frame < to; ++frame)
        FireBaseWeapons(base);
      return fired() - before;
    };
    for (const int motion : {6, 7, 8, 9, 10, 11, 16, 17, 18, 19}) {
      const int frames = base.m_pXSprite->pVxAni[motion].nFrameCount;
      SCOPED_TRACE(testing::Message() << "ship " << ship << ", motion " << motion);
      EXPECT_EQ(fire(motion, frames, frames + 50), 0u);
      EXPECT_TRUE(motion > 11 || fire(motion, 0, frames) > 0);
    }
  }
}

// The last fort's sheet has its wreck in another place than the others.
TEST(BasesTest, EveryFallenFortBurns) {
  RealBattle battle;
  for (int ship = 0; ship <= 5; ++ship) {
    StartBattle(battle, [ship](CXGameUIParams& params) {
      FlyShip(ship);
      MeetOpponent(params, ship);
    });
    CXBox *own = GetSideBase(0), *enemy = GetSideBase(1);
    own->OnSendMessage(kMessageRelease, enemy);
    enemy->OnSendMessage(kMessageRelease, own);
    battle.game.steps(2);
    int wrecks = 0;
    for (CXObj* obj : battle.manager().m_listType[kGroupFx]) {
      if (obj->GetNameID() != objectName("Fx-Boom-Base")) continue;
      ++wrecks;
      const XRenderDESC& shown = obj->m_XRenderDESC;
      const VXSPRITE& sheet = *obj->m_pXSprite;
      EXPECT_GT(sheet.GetFrame(shown.iCurMotion, shown.iAniCurFrame)->nModuleCount,
                sheet.GetFrame(1, 0)->nModuleCount)
          << ship;
    }
    EXPECT_EQ(wrecks, 2) << ship;
  }
}

TEST(BasesTest, ARevivedBaseStandsAtHome) {
  constexpr int kRevival = 236 - 225;
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams&) {
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[kRevival] = {1, 1};
    StoreSave<CXFileIOGame>();
  });
  battle.StopProduction();
  CXBox* base = GetSideBase(0);
  const float home = base->m_vTransform.x;
  base->m_vTransform.x += 300;  // it has advanced
  base->m_fHP = 1;
  battle.Put(115, 1, base->m_vTransform.x + 200);
  const auto isRevived = [] { return GetSideBase(0) != nullptr && GetSideBase(0)->m_fHP > 1; };
  for (int i = 0; i < 2000 && !isRevived(); ++i) battle.game.steps(1);
  ASSERT_TRUE(isRevived());
  EXPECT_EQ(GetSideBase(0)->m_vTransform.x, home);
}

TEST(BasesTest, ATapSelectsOnlyOnesOwnArmour) {
  RealBattle battle;
  StartBattle(battle, [](CXGameUIParams& params) {
    GiveArmour(params);
    params.m_XGameVSPlayer[1][0].iMechanicID = params.m_XGameGetSuits[1][0].iMechanicSlot = kArmour;
  });
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
  battle.StopProduction();
  battle.KeepBases();
  for (const int side : {1, 0}) {
    CXPlayer* hero = battle.Put(1, side, GetSideBase(0)->m_vTransform.x + 500);
    battle.game.steps(40);
    const CXPlayer* armour = hero->m_ppTarget[ID_TARGET_BOX_VEHICLE];
    ASSERT_NE(armour, nullptr) << side;
    const PVRTVec3 at = armour->m_vTransform - GetCamera()->m_vWorld;
    const float depth = armour->m_vTransform.z;
    platform::tap(CXGeometry::PROJ_X(at.x, depth),
                  CXGeometry::PROJ_Y(at.y - armour->m_vCollide.y / 2, depth));
    battle.game.steps(3);
    EXPECT_EQ(GetCamera()->m_pSaved, side == 0 ? armour : nullptr) << side;
    battle.ClearUnits();
  }
}

// Raised while it catches fire, a base is whole again.
TEST(BasesTest, ARaisedBaseStopsBurning) {
  RealBattle battle;
  battle.StopProduction();
  CXBox* base = GetSideBase(0);
  CXPlayer* enemy = battle.Put(106, 1, base->m_vTransform.x + 200);
  base->m_fHP = base->m_fFullHP * 0.59f;
  for (int i = 0; i < 1000 && base->m_XRenderDESC.iCurMotion != 14; ++i) battle.game.steps(1);
  ASSERT_EQ(base->m_XRenderDESC.iCurMotion, 14) << "nobody struck it";
  enemy->OnSendMessage(kMessageRelease, nullptr);
  CXGameUIPlayer::ResetBattleShipLV(base, base->m_fLV + 1, 0);
  battle.game.steps(60);
  EXPECT_EQ(base->m_XRenderDESC.iCurMotion, 1);
}

// A hero who loses his armour meanwhile has his own strength again when the power-up ends.
TEST(BasesTest, PowerUpsEndOutsideTheArmour) {
  RealBattle battle;
  for (const int kind : {ID_COUNTITEM_CRITICAL, ID_COUNTITEM_STIMPACK}) {
    StartBattle(battle, GiveArmour);
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
    battle.StopProduction();
    battle.KeepBases();
    CXPlayer* hero = battle.Put(1, 0, 1500);
    battle.game.steps(3);
    hero->m_fHP = hero->m_fFullHP = 1e6f;
    const auto strength = [hero] {
      return std::vector{hero->m_fCritical, hero->m_fAG, hero->m_fMoveSpeed, hero->m_vSpeed.x,
                         hero->m_fAnimationSpeed};
    };
    const std::vector<float> before = strength();
    battle.scene().m_pXGameUIItemManager->Add(0, kind, 100);
    battle.game.steps(1);
    platform::tap(568, 107);
    battle.game.steps(5);
    EXPECT_NE(strength(), before) << "the power-up did nothing";
    CXPlayer* armour = hero->m_ppTarget[ID_TARGET_BOX_VEHICLE];
    ASSERT_NE(armour, nullptr);
    armour->OnSendMessage(kMessageRelease, GetSideBase(1));
    battle.game.steps(620);
    EXPECT_EQ(strength(), before) << kind;
  }
}

// A fort may come forward among those who fight. Whoever then stands behind it turns to strike it.
TEST(BasesTest, NobodyStrikesWithTheBackToAFort) {
  constexpr float kPlace = 2800;
  RealBattle battle{1};
  battle.StopProduction();
  CXBox* fort = GetLiveBase(1);
  const float edge = kPlace + fort->m_vCollide.x / 2;
  int strikes = 0;
  for (const int type : {9, 16, 19}) {
    CXPlayer* hero = battle.Put(type, 0, edge);
    CXPlayer* foe = battle.Put(106, 1, edge + 900);
    for (int i = 0; i < 300; ++i) {
      battle.KeepBases();
      fort->m_vTransform.x = kPlace;
      foe->m_bHold = 1;
      hero->m_fHP = hero->m_fFullHP = foe->m_fHP = foe->m_fFullHP = 1e6f;
      const bool struck = hero->IsAnimationAttack() != 0;
      battle.game.steps(1);
      const float behind = hero->m_vTransform.x - edge;
      if (struck || !hero->IsAnimationAttack() || behind < 0 || behind > 300) continue;
      ++strikes;
      EXPECT_EQ(hero->m_XRenderDESC.m_iFlip, 1) << type << " at " << behind;
    }
    battle.ClearUnits();
  }
  EXPECT_GT(strikes, 0);
}
