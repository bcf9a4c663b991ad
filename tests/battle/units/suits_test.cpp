#include <gtest/gtest.h>

#include <cmath>

#include "battle/units/attack_damage.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "support/battlefield.h"
#include "support/unit_record.h"

namespace {

class SuitsTest : public testing::Test {
 protected:
  SuitsTest() {
    hero = Make(1);
    enemy = Make(106);
    field.step();
  }
  CXPlayer* Make(int type) {
    CXPlayer* unit = CXCreateObj::SetPlayer(type);
    unit->SetParam(&record);
    unit->m_vTransform = {1000, kFloorLine, 600};
    return unit;
  }
  XSuitsAbility& Suit() { return field.params.m_fSuitsAbility[kHeroes][0]; }
  CXPlayer* Suited() {
    CXPlayer* unit = Make(1);
    field.step();
    return unit;
  }

  XStatePlayer record = PlainUnit();
  Battlefield field;
  CXPlayer* hero;
  CXPlayer* enemy;
};

}  // namespace

TEST_F(SuitsTest, RaiseStatsAndSwitchOn) {
  Suit()[0] = 0.5f;
  Suit()[1] = 1;
  Suit()[7] = -0.5f;  // suits slow nobody down
  Suit()[17] = 0.1f;
  Suit()[19] = 12;
  Suit()[21] = 40;
  CXPlayer* unit = Suited();
  EXPECT_FLOAT_EQ(unit->m_fHP, hero->m_fHP * 1.5f * 1.1f);
  EXPECT_FLOAT_EQ(unit->m_fAP, hero->m_fAP * 2);
  EXPECT_FLOAT_EQ(unit->m_vSpeed.x, hero->m_vSpeed.x);
  EXPECT_EQ(unit->m_iInvincibleSuitsTime, 30);
  EXPECT_EQ(unit->m_iShadowSuitsTime, 40);
}

TEST_F(SuitsTest, ACostumeWorksByItsExperience) {
  XPlayerLevelIO& saved = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][0];
  saved.XParts[ID_PARTS06] = {.fValue = 1, .fLV = 1};
  const float bonus = CXGameRosters::GetCostumeBonus(0, 1)[0];
  EXPECT_FLOAT_EQ(Suited()->m_fHP, hero->m_fHP * (1 + bonus));
  GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][0].XCostume[1].fExp = 100;
  EXPECT_FLOAT_EQ(Suited()->m_fHP, hero->m_fHP * (1 + bonus) * 1.5f);
}

// Saves can hold any number.
TEST_F(SuitsTest, APilotHasAShareOfTheWholeHPByHisLevel) {
  constexpr int kMachine = 38;
  float& level = GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachine - 1].fLV;
  const struct {
    float fLevel, fShare;
  } cases[] = {{0, 0.3f}, {4, 0.5f}, {14, 1}, {1e9f, 1}, {-100, 0.3f}, {NAN, 0.3f}};
  for (const auto& row : cases) {
    level = row.fLevel;
    hero->m_iPilotMainBodyID = kMachine;
    hero->m_fFullHP = 1000;
    int shield = 0;
    hero->SetCreateSuitsID(shield);
    EXPECT_FLOAT_EQ(hero->m_fHP, 1000 * row.fShare) << row.fLevel;
  }
}

TEST_F(SuitsTest, TheInvincibleSuitTakesItsStrengthAlong) {
  hero->m_bInvincibleSuitsEquip = 1;
  hero->m_iInvincibleSuitsTime = 300;
  float damage = 100;
  hero->SetInvincibleSuitsEnable(enemy, damage);
  EXPECT_EQ(hero->m_fAPRate, 2);
  hero->OnMotionDead(enemy, kMessageHit);
  EXPECT_EQ(hero->m_fAPRate, 0) << "it may rise again, also on the other side";
}

TEST_F(SuitsTest, TheInvincibleSuitLetsMoreThroughWithTime) {
  hero->m_bInvincibleSuitsEquip = 1;
  hero->m_iInvincibleSuitsTime = 300;
  const auto hit = [&](int tick) {
    hero->m_iSuitsInvincible = tick;
    float damage = 10000;
    hero->SetInvincibleSuitsEnable(enemy, damage);
    return damage;
  };
  enemy->m_fAPRate = 0;
  EXPECT_FLOAT_EQ(hit(0), 4);
  EXPECT_EQ(hero->m_iSuitsInvincible, 1) << "the first hit starts it";
  EXPECT_EQ(hero->m_fAPRate, 2);
  EXPECT_FLOAT_EQ(hit(59), 4);
  EXPECT_FLOAT_EQ(hit(60), 10);
  EXPECT_FLOAT_EQ(hit(150), 20);
  EXPECT_FLOAT_EQ(hit(200), 30);
  enemy->m_fAPRate = 1;
  EXPECT_FLOAT_EQ(hit(200), 45);
  EXPECT_FLOAT_EQ(hit(10), 4) << "strength does not count at first";

  field.scene().m_XBattleGAS[0].iUnitCount2 = 7;
  EXPECT_EQ(hit(0), 10000) << "seven of the side wear one already";
  field.scene().m_XBattleGAS[0].iUnitCount2 = 0;
  field.stage().m_iGameOverTick = 1;
  EXPECT_EQ(hit(10), 10000);
}

TEST_F(SuitsTest, MechanicsComeFromKnownNumbersOnly) {
  int& mechanic = GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][0].iItem[4];
  for (auto [saved, mode] : {std::pair{140002, 140002}, {140003, 0}, {7, 0}, {-1, 0}}) {
    mechanic = saved;
    EXPECT_EQ(Suited()->m_bMechanicMode, mode);
  }
  hero->m_bMechanicMode = 140000;
  float damage = 50;
  hero->SetMechanicModeEnable(enemy, damage);
  EXPECT_EQ(damage, 0);
}

TEST_F(SuitsTest, StrongBossesStartInvincible) {
  enemy->m_iType = 419;
  enemy->SetInvinciblePlayer(100000);
  EXPECT_EQ(enemy->m_iInvincibleTime, 220);
  EXPECT_EQ(enemy->m_iInvincibleTimeSaved, 3000);
}
