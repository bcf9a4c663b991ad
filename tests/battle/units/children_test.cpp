#include <gtest/gtest.h>

#include "battle/objects/fx.h"
#include "battle/objects/item.h"
#include "battle/structures/box.h"
#include "battle/units/attack_damage.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "support/battlefield.h"
#include "support/unit_record.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/production/create_button.h"

namespace {

class ChildrenTest : public testing::Test {
 protected:
  ChildrenTest() {
    hero = Make(1);
    enemy = Make(106);
    field.step(2);
    hero->m_vScale = {1, 1, 1};
    hero->m_iCurTick = 3;  // odd, and a third one
    hero->m_iHitRecent = 1;
  }
  CXPlayer* Make(int type) {
    CXPlayer* unit = CXCreateObj::SetPlayer(type);
    unit->SetParam(&record);
    unit->m_vTransform = {1000, kFloorLine, 600};
    return unit;
  }
  int Count(int group) { return static_cast<int>(field.manager().m_listType[group].size()); }
  CXObj* Last(int group) {
    CXObj* last = nullptr;
    for (CXObj* obj : field.manager().m_listType[group]) last = obj;
    return last;
  }
  CXFx* Fx(CXPlayer* made) { return made != nullptr ? made->AsFx() : nullptr; }

  XStatePlayer record = PlainUnit();
  Battlefield field;
  CXPlayer* hero;
  CXPlayer* enemy;
};

}  // namespace

// Every id, from units and from effects, with and without a record, on even and odd ticks: nothing
// may fail, whatever sheets are missing.
TEST_F(ChildrenTest, EveryIdIsSafe) {
  for (int pass = 0; pass < 4; ++pass) {
    XAttackDamage hit;
    hit.m_pAttacker = enemy;
    hit.m_fAP = 20;
    hit.m_iParam = pass;
    hit.m_iCritical = pass;
    for (int id = -1; id <= 83; ++id) {
      if (id == 76) continue;  // for vehicles
      hero->m_iHitRecent = 1;
      hero->m_iCurTick = 3 + pass;
      hero->m_bIced = 1;
      hero->m_bControl = hero->m_bControlHero = pass % 2;
      hero->OnCreateID(id, pass < 2 ? nullptr : &hit);
    }
    field.step(60);
  }
}

TEST_F(ChildrenTest, IdsWithoutAnObject) {
  for (const int id : {-1, 9, 10, 20, 36, 37, 61, 62, 64, 67, 82})
    EXPECT_EQ(hero->OnCreateID(id), nullptr) << id;
}

TEST_F(ChildrenTest, TheFirstHitShowsItsNumber) {
  XAttackDamage hit;
  hit.m_fAP = 1234.4f;
  CXFx* number = Fx(hero->OnCreateID(2, &hit));
  ASSERT_NE(number, nullptr);
  EXPECT_EQ(number->m_strFont, "1,234");
  EXPECT_FLOAT_EQ(number->m_vDelta.x, 4);
  EXPECT_FLOAT_EQ(number->m_vSpeed.y, 12);

  hit.m_fAP = 0.4f;
  EXPECT_EQ(hero->OnCreateID(2, &hit), nullptr);
  hit.m_fAP = 10;
  hero->m_iCurTick = 4;
  EXPECT_EQ(hero->OnCreateID(2, &hit), nullptr);
  EXPECT_NE(hero->OnCreateID(3, &hit), nullptr);
  hero->m_iHitRecent = 2;
  EXPECT_EQ(hero->OnCreateID(3, &hit), nullptr);
}

TEST_F(ChildrenTest, ATrailFadesCopyByCopy) {
  XAttackDamage kind;
  std::snprintf(kind.m_szName, sizeof kind.m_szName, "MotionBlur-Attack2");
  CXFx* last = Fx(hero->OnCreateID(1, &kind));
  ASSERT_NE(last, nullptr);
  float alpha = 47;
  for (CXFx* copy = last; copy != nullptr; copy = Fx(copy->m_ppTarget[ID_TARGET_LINK])) {
    EXPECT_EQ(copy->m_XRenderDESCFX.m_fAlpha, alpha);
    alpha += 20;
  }
}

TEST_F(ChildrenTest, ACoinIsWorthTheStrengthOfItsGiver) {
  XAttackDamage order;
  const struct { float HP, value; } cases[] = {{20000, 50}, {400, 5}, {2000, 10}};
  for (const auto& row : cases) {
    hero->m_fFullHP = row.HP;
    EXPECT_FLOAT_EQ(hero->OnCreateID(46, &order)->m_fHP, row.value);
  }
  EXPECT_EQ(hero->OnCreateID(46), nullptr);
}

// Maps may name models that there aren't.
TEST_F(ChildrenTest, EveryParkedVehicleCanBeBoarded) {
  for (const auto& [code, variant] : {std::pair{1003, 2}, {2005, 4}, {0, 0}, {9000, 0}}) {
    CXBox* parked = CXCreateObj::SetBox(480);
    parked->m_iRegenID = code;
    hero->m_ppTarget[ID_TARGET_BOX_VEHICLE] = parked;
    CXPlayer* vehicle = hero->OnCreateID(73);
    ASSERT_NE(vehicle, nullptr) << code;
    EXPECT_EQ(vehicle->m_iType, 638);
    EXPECT_EQ(vehicle->m_fGrade, variant);
  }
}

TEST_F(ChildrenTest, ACarriedObjectWearsOff) {
  hero->m_XObjectState.iID = 12;
  hero->m_XObjectState.SetHP(2);
  hero->m_XRenderDESC.iCurMotion = 229;
  enemy->OnObjectItemHit(hero);
  EXPECT_EQ(hero->m_XObjectState.fHP, 1);
  enemy->OnObjectItemHit(hero);
  EXPECT_EQ(hero->m_XObjectState.iID, -1);
}

TEST_F(ChildrenTest, PartsBreakOnceBelowTheirMark) {
  record.iPartsMax = 1;
  record.pParts = {{32, 5, 6, 50}};
  hero->CreateModule(1);
  hero->m_fFullHP = 100;
  hero->m_fHP = 51;
  hero->SetXParts();
  EXPECT_EQ(hero->m_pXPartsModule[0].m_iTag, 0);
  hero->m_fHP = 49;
  const int before = Count(kGroupFx);
  for (int i = 0; i < 3; ++i) hero->SetXParts();
  field.step();
  EXPECT_EQ(hero->m_pXPartsModule[0].m_vPos, PVRTVec2(5, 6));
  EXPECT_EQ(Count(kGroupFx), before + 1);
}

TEST_F(ChildrenTest, AMachinesPilotFightsOn) {
  CXPlayer* machine = Make(38);
  field.step();
  const int before = Count(kGroupPlayer);
  machine->SetCreatePilotID();
  EXPECT_NE(machine->m_bEnable, 0);  // the side has no pilot
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][37].bBuy = 1;
  machine->SetCreatePilotID();
  EXPECT_EQ(machine->m_bEnable, 0);
  field.step();
  EXPECT_EQ(Count(kGroupPlayer), before + 1);
  EXPECT_EQ(Last(kGroupPlayer)->m_iType, 37);
}

TEST_F(ChildrenTest, SomeUnitsDontShrink) {
  hero->m_iHulkState = 1;
  hero->SetSmallerMode();
  EXPECT_EQ(hero->m_iSmallerState, 0);
  hero->m_iHulkState = 0;
  hero->SetSmallerMode();
  EXPECT_EQ(hero->m_iSmallerState, 1);
  EXPECT_EQ(hero->m_fAPRate, -0.5f) << "half its damage";
}

// Rolls of a few percent: many deaths are needed, with all else given.
TEST_F(ChildrenTest, ADeathMayWinAUnitCard) {
  field.scene().m_iBattleTick = 1000;
  field.scene().m_XBattleGAS[0].fGAS = 1000;
  field.stage().m_XBaseLevelIO[0][170 - 158].fLV = 3;
  CXFileIOGameExt& saved = *GetSave<CXFileIOGameExt>();
  saved.m_XBattleSlot[kLevelHeroes][2] = {1, 45 + 4};
  saved.m_XPlayerLevelIO[kLevelHeroes][4].bBuy = 1;
  auto button = std::make_unique<CXGameUIBattleCreateButton>();
  button->m_iButtonKind = CXGameUIBattleCreateButton::kPlayerUnit;
  button->m_iID = 5;
  button->m_fBattleGAS = 800;
  field.scene().m_vecPlayerButtons.push_back(std::move(button));
  const auto die = [&](int tick) {
    enemy->m_iCurTick = tick;
    for (int i = 0; i < 3000; ++i) enemy->SetItemCoolTimeCreate(kGroupEnemy, 100, 0);
    field.step();
    return Count(kGroupItem);
  };
  EXPECT_EQ(die(149), 0);  // too young
  EXPECT_EQ(die(150), 1);  // and never a second card for a slot whose card still runs
  const auto* item = dynamic_cast<CXItem*>(Last(kGroupItem));
  ASSERT_NE(item, nullptr);
  EXPECT_EQ(item->m_iBoxCoolTime, 240);
  EXPECT_EQ(item->m_iMapValue, 5);
  EXPECT_EQ(field.scene().m_vecPlayerButtons.back()->m_bDoubleBoost, 1);
}
