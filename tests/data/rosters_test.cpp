#include "data/rosters.h"

#include <gtest/gtest.h>

#include <array>
#include <memory>

#include "data/file_io.h"
#include "support/hidden_game.h"
#include "support/save_services.h"

namespace {

struct Rosters : testing::Test {
  HiddenGame game;
  SaveServices services;
  std::unique_ptr<CXGameRosters> rosters = std::make_unique<CXGameRosters>();
  std::array<float, 8> f = {100, 100, 100, 100, 100, 100, 100, 100};

  void SetEquipSuits() {
    rosters->SetEquipSuits(2, 3, f[0], f[1], f[2], f[3], f[4], f[5], f[6], f[7]);
  }
  void SetEquipCostumeID(int hero, int costume) {
    rosters->SetEquipCostumeID(hero, costume, f[0], f[1], f[2], f[3], f[4], f[5], f[6], f[7]);
  }
  void SetEquipCostumeExp(int side, int hero, int costume) {
    rosters->SetEquipCostumeExp(side, hero, costume, f[0], f[1], f[2], f[3], f[4], f[5], f[6],
                                f[7]);
  }
};

TEST_F(Rosters, SuitsRaiseFiguresAndLowerTheCost) {
  XSuitsAbility& ability = rosters->m_fSuitsAbility[2][3];
  ability[0] = 0.5f;
  ability[6] = 1;
  ability[17] = 1;
  SetEquipSuits();
  EXPECT_EQ(f, (std::array<float, 8>{300, 100, 100, 100, 100, 100, 200, 100}));

  // Never below 10, but a suit without the ability leaves even less alone.
  f[7] = 5;
  SetEquipSuits();
  EXPECT_EQ(f[7], 5);
  ability[8] = 0.5f;
  f[7] = 15;
  SetEquipSuits();
  EXPECT_EQ(f[7], 10);
}

TEST_F(Rosters, CostumesRaiseFiguresAndRoundTheCostToTens) {
  const auto before = f;
  SetEquipCostumeID(0, 0);
  SetEquipCostumeID(16, 1);
  SetEquipCostumeID(21, 1);
  EXPECT_EQ(f, before);

  f[7] = 95;
  SetEquipCostumeID(7, 1);
  EXPECT_FLOAT_EQ(f[0], 912);
  EXPECT_FLOAT_EQ(f[6], 145);
  EXPECT_EQ(f[7], 90);
}

TEST_F(Rosters, ExperienceOfTheWornCostumeCounts) {
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][3].XParts[ID_PARTS06].fLV = 1;
  GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][3].XCostume[1].fExp = 100;
  SetEquipCostumeExp(0, 3, 1);
  EXPECT_EQ(f, (std::array<float, 8>{150, 150, 150, 150, 150, 150, 150, 90}));

  f.fill(100);
  rosters->m_XGameVSPlayer[1][3].fCostumeExp = 200;
  SetEquipCostumeExp(1, 3, 1);
  EXPECT_EQ(f[0], 200);
}

TEST_F(Rosters, ResetKeepsThePlayersFactoryItems) {
  for (int side = 0; side < 2; ++side) {
    rosters->m_XBattleFactoryItem[side][5].iLV = 3;
    rosters->m_XGameGetSuits[side][5].iPilotLV = 3;
    rosters->m_fVSSuitsLV[side][5] = 3;
  }
  rosters->ResetGetSuits();
  EXPECT_EQ(rosters->m_XBattleFactoryItem[0][5].iLV, 3);
  EXPECT_EQ(rosters->m_XBattleFactoryItem[1][5].iLV, 0);
  EXPECT_EQ(rosters->m_XGameGetSuits[0][5].iPilotLV, 0);
  EXPECT_EQ(rosters->m_fVSSuitsLV[0][5], 0);
}

}  // namespace
