#include <gtest/gtest.h>

#include "battle/cool_time.h"
#include "battle/structures/box.h"
#include "battle/units/player.h"
#include "battle/units/stage_danger.h"
#include "battle/units/stage_level.h"
#include "data/file_io.h"
#include "support/battlefield.h"
#include "support/unit_record.h"

namespace {

class UnitSetupTest : public testing::Test {
 protected:
  // A unit with its record, in its first frame.
  CXPlayer* Make(int type, float presetLevel = 0) {
    CXPlayer* unit = CXCreateObj::SetPlayer(type);
    unit->SetParam(&record);
    unit->m_fLV = presetLevel;
    unit->m_vTransform = {1000, kFloorLine, 600};
    return unit;
  }

  XStatePlayer record = PlainUnit();  // outlives the field
  Battlefield field;
};

}  // namespace

TEST_F(UnitSetupTest, StageLevels) {
  const struct {
    int mode, stage, season, offset;
    float rate;
    int wave, shark;
    int level;
  } cases[] = {
      {MODE_STAGE, 20, 0, 0, 0, 0, 0, 4},    {MODE_STAGE, 26, 0, 0, 0, 0, 0, 26},
      {MODE_STAGE, 20, 1, -30, 0, 0, 0, 0},  {MODE_STAGE, 100, 0, 0, -0.7f, 0, 0, 30},
      {MODE_WAVE, 20, 0, 0, 0, 77, 0, 77},   {MODE_VS, 20, 0, 0, 0, 0, 0, 0},
      {MODE_SHARK, 0, 0, 0, 0, 0, 49, 5},    {MODE_SHARK, 0, 0, 0, 0, 0, 150, 58},
      {MODE_SHARK, 0, 0, 0, 0, 0, 200, 120},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << "mode " << c.mode << " stage " << c.stage << c.shark);
    field.params.m_iGameMode = c.mode;
    field.params.m_iCurrentStage = c.stage;
    field.registry.m_iSeasonStage = c.season;
    field.params.m_iGameParams[PARAM_SEASON_LEVEL] = c.offset;
    field.params.m_fMissionValue01 = c.rate;
    field.params.m_iCurrentWave = c.wave;
    field.params.m_iCurrentShark = c.shark;
    CXPlayer* enemy = Make(106);
    EXPECT_EQ(SetStageLevel(*enemy).iLevel, c.level);
    if (c.shark == 150) {
      EXPECT_FLOAT_EQ(enemy->m_fHPRate, -0.25f);
    }
  }
}

TEST_F(UnitSetupTest, EnemiesGrowWithTheirStage) {
  record.fLV = 10;
  const struct {
    int type, level, grade, season, boost;
    float result;
  } cases[] = {{106, 100, 0, 0, 0, 140}, {106, 100, 2, 0, 0, 370}, {147, 100, 0, 1, 0, 3540},
               {420, 50, 0, 1, 0, 875},  {306, 100, 0, 0, 0, 146}, {307, 100, 0, 1, 0, 2540},
               {106, 610, 0, 0, 1, 864}};
  for (const auto& c : cases) {
    field.registry.m_iSeasonStage = c.season;
    CXPlayer* enemy = Make(c.type);
    enemy->m_bLevelBoost = c.boost;
    EXPECT_FLOAT_EQ(GetEnemyLevel(*enemy, {.iLevel = c.level, .iGrade = c.grade}), c.result)
        << c.type << " on level " << c.level;
  }
}

TEST_F(UnitSetupTest, AMissionBossKeepsItsLevelAndMarks) {
  field.params.m_iCurrentStage = 250;
  field.params.m_iStageKind = MISSION_BOSSES;
  field.params.m_iMissionParams[4] = 3;
  CXPlayer* boss = Make(120, 50);
  const XStageLevel stage = SetStageLevel(*boss);
  EXPECT_EQ(stage.iLevel, 50);
  EXPECT_EQ(boss->m_iBossID, 120);
  EXPECT_EQ(boss->m_iBossAttackFactory, 3);
  EXPECT_FLOAT_EQ(boss->m_fHPRate, -0.8f);
}

TEST_F(UnitSetupTest, WhoHoldsOutMeetsWeakFoesWhomPowerUpsStrengthen) {
  field.params.m_iStageKind = MISSION_TIME;
  CXPlayer *plain = Make(106), *boosted = Make(106);
  boosted->m_fAPRate = 1.9f;
  SetStageLevel(*plain);
  SetStageLevel(*boosted);
  EXPECT_NEAR(plain->m_fAPRate, -0.7f, 1e-5f);
  EXPECT_NEAR(boosted->m_fAPRate, -0.7f + 0.3f * 1.9f, 1e-5f);
}

TEST_F(UnitSetupTest, OrdinaryStagesSetHowHardFoesStrikeAndHowLongTheChampionLasts) {
  constexpr int kStage = 140, kChampion = 154;
  field.params.m_iCurrentStage = kStage;
  const float strength = GetFoeStrength(kStage, 0), toughness = GetChampionToughness(kStage, 0);
  ASSERT_NE(strength, 1);
  ASSERT_NE(toughness, 1);
  CXPlayer *foe = Make(106), *champion = Make(kChampion);
  field.step();
  field.params.m_iStageKind = MISSION_FIRES;
  CXPlayer *missionFoe = Make(106), *missionChampion = Make(kChampion);
  field.step();
  EXPECT_FLOAT_EQ(foe->m_fAP, strength * missionFoe->m_fAP);
  EXPECT_FLOAT_EQ(foe->m_fFullHP, missionFoe->m_fFullHP);
  EXPECT_FLOAT_EQ(champion->m_fAP, missionChampion->m_fAP);
  EXPECT_FLOAT_EQ(champion->m_fFullHP, toughness * missionChampion->m_fFullHP);
}

TEST_F(UnitSetupTest, FoesStrikeHarderOnEachDifficulty) {
  record.fAPParam = 0.05f;  // as most foes grow
  for (const int stage : {0, 9, 19, 25, 26, 60, 150}) {
    SCOPED_TRACE(stage);
    field.params.m_iCurrentStage = stage;
    CXPlayer* foes[3];
    for (int grade : {0, 1, 2}) {
      GetSave<CXFileIOGame>()->m_iPlayLevel = grade;
      foes[grade] = Make(106);
      field.step();
    }
    EXPECT_GE(foes[1]->m_fAP, foes[0]->m_fAP);
    EXPECT_GE(foes[2]->m_fAP, foes[0]->m_fAP);
  }
}

TEST_F(UnitSetupTest, FoesOfAMatchGrowAfterTenMinutesOnceTheOwnFortHasFallen) {
  field.params.m_iGameMode = MODE_VS;
  field.scene().m_iBattleTick = 100000;
  record.fLV = 2;
  CXBox* fort = CXCreateObj::SetBox(528);
  field.scene().m_pXBase[0] = fort;
  for (const float hp : {1000, 0}) {
    fort->m_fHP = hp;
    CXPlayer* foe = Make(106);
    foe->OnTransform();
    EXPECT_EQ(foe->m_fLV, hp != 0 ? 2 : 40);
  }
}

TEST(StageDangerTest, ChangesEvenlyAndStaysAtItsEnds) {
  EXPECT_EQ(GetFoeStrength(0, 0), 1);
  EXPECT_EQ(GetChampionToughness(9999, 0), GetChampionToughness(1000, 0));
  const float from = GetChampionToughness(850, 0), to = GetChampionToughness(1000, 0);
  EXPECT_FLOAT_EQ(GetChampionToughness(910, 0), from + 0.4f * (to - from));
}

TEST_F(UnitSetupTest, TheSaveAndTheFactoryStrengthenTheOwnUnits) {
  XPlayerLevelIO& saved = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][0];
  saved.XParts[ID_PARTS01].fLV = 2;  // HP
  saved.XParts[ID_PARTS02].fLV = 3;  // first attack
  CXPlayer* plain = Make(1);
  plain->m_iMoveState = 6;  // not produced by the player: no power-ups
  CXPlayer* own = Make(1);
  own->m_iMoveState = 9;
  field.step();
  EXPECT_FLOAT_EQ(own->m_fFullHP, plain->m_fFullHP + 1000 * 2 * 0.1f);
  EXPECT_FLOAT_EQ(own->m_fAP, plain->m_fAP + 100 * 3 * 0.1f);
  EXPECT_FLOAT_EQ(own->m_fGuardFullHP, 0.8f * own->m_fFullHP);
  ASSERT_TRUE(own->m_pXCoolTimeAttack);
  EXPECT_EQ(own->m_pXCoolTimeAttack[2].fMax, 600);
  EXPECT_EQ(own->m_pXAttackAction.size(), 4u);

  field.params.m_XBattleFactoryItem[0][0].iLV = 1;
  CXPlayer* strong = Make(1);
  strong->m_iMoveState = 9;
  field.step();
  EXPECT_FLOAT_EQ(strong->m_fHP, 1.5f * own->m_fHP);
}

TEST_F(UnitSetupTest, OutsideNumbersFindNoRow) {
  for (int side : {-1, 1, 7, 99}) {
    CXPlayer* unit = Make(749);
    unit->m_iSideIndex = side;
  }
  field.params.m_iGameMode = MODE_ZOMBIES;
  CXPlayer* enemy = Make(420);
  enemy->SetAttackCoolTime(419);
  EXPECT_FALSE(enemy->m_pXCoolTimeAttack);
  field.step(2);
}

TEST_F(UnitSetupTest, AReleasedUnitLeavesItsHolderAndTheMission) {
  field.params.m_iStageKind = MISSION_BOSSES;
  CXPlayer* boss = Make(120);
  CXPlayer* hero = Make(1);
  field.step();
  field.params.m_llBattleValues[2] = boss;
  hero->m_ppTarget[ID_TARGET_GRAP] = hero->m_ppTarget[ID_TARGET_TARGET] = boss;
  hero->m_bAnimation = 0;
  boss->OnSendMessage(kMessageRelease, nullptr);
  boss->Release();
  EXPECT_EQ(hero->m_ppTarget[ID_TARGET_GRAP], nullptr);
  EXPECT_EQ(hero->m_ppTarget[ID_TARGET_TARGET], nullptr);
  EXPECT_EQ(hero->m_bAnimation, 1);
  EXPECT_EQ(field.params.m_llBattleValues[2], nullptr);
  EXPECT_EQ(field.stage().m_iStageClearTick, 1) << "it was the last one";
}
