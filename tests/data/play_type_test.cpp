#include "data/play_type.h"

#include <gtest/gtest.h>

#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/clock.h"
#include "platform/runtime.h"
#include "render/sprite_sheet.h"
#include "support/hidden_game.h"
#include "support/save_services.h"

namespace {

struct PlayTypes : testing::Test {
  HiddenGame game;
  SaveServices services;
  CXGameUIParams params;
  CXGameUIPlayType types;

  static double frameRate() { return 1 / platform::frameInterval(); }
};

TEST_F(PlayTypes, FillTheNumbersOfTheirTeam) {
  params.m_iBattleTeamMode = 1;
  types.m_XPlayTypes[1] = {2, 1};
  XBattlePlayType record;
  types.OnSetPlayType(1, record);
  EXPECT_EQ(record[0], 0);
  EXPECT_EQ(record[39], 0);
  EXPECT_GE(record[40], 90);
  EXPECT_EQ(record[42], 17);
  EXPECT_EQ(record[44], 3);  // as the own team's 3
  EXPECT_EQ(record[48], 35);
  EXPECT_EQ(record[50], 4);  // and from here on 44 places higher
  EXPECT_GE(record[81], 0.5f);
  EXPECT_LT(record[81], 0.8f);
  EXPECT_EQ(record[84], 0.9f);
  EXPECT_EQ(record[105], 0.03f);

  // Without another player's team only the player's own side has a choice.
  params.m_iBattleTeamMode = 0;
  types.OnSetPlayType(1, record);
  EXPECT_EQ(record[105], 0.01f);
  types.m_XPlayTypes[0] = {9, 0};
  types.OnSetPlayType(0, record);
  EXPECT_EQ(record[105], 0.03f);
  EXPECT_EQ(record[1], 5);
}

TEST_F(PlayTypes, SpeedIsTheFrameRate) {
  const std::pair<int, double> speeds[] = {{0, 31.5}, {1, 45.75}, {2, 60}, {7, 60}, {-1, 60}};
  for (const auto& [speed, rate] : speeds) {
    types.SetGameSpeed(speed);
    EXPECT_NEAR(frameRate(), rate, 1e-4) << speed;
  }
}

TEST_F(PlayTypes, SpeedGlidesFromTheSavedOne) {
  types.SetGameSpeed(0);
  types.SetGameSpeedEx(0);
  EXPECT_EQ(types.m_bGameSpeedChange, 0);

  types.SetGameSpeedEx(2);
  for (int frame = 0; frame < 56; ++frame) types.OnGameSpeedChange();
  EXPECT_NEAR(frameRate(), 59.5, 1e-4);
  types.OnGameSpeedChange();
  EXPECT_NEAR(frameRate(), 60, 1e-4);
  EXPECT_EQ(types.m_bGameSpeedChange, 0);

  GetSave<CXFileIOOptionsExt>()->m_iGameSpeed = 2;
  types.SetGameSpeedEx(0);
  for (int frame = 0; frame < 57; ++frame) types.OnGameSpeedChange();
  EXPECT_NEAR(frameRate(), 31.5, 1e-4);
}

TEST_F(PlayTypes, UnitsBringTheirCompanionsSheets) {
  types.CreateBattlePlayer(1, 34, 0);
  types.CreateBattlePlayer(1, 34, 0);
  EXPECT_EQ(types.m_vecBattlePlayer[1].size(), 6u);
  EXPECT_NE(types.m_vecBattlePlayer[1].Find(29), nullptr);
  types.ReleaseBattlePlayer();
  EXPECT_EQ(types.m_vecBattlePlayer[1].size(), 0u);
}

TEST_F(PlayTypes, CostumesAreKeptBySide) {
  types.CreateBattleCostume(0, 3, 0);
  EXPECT_EQ(types.m_vecBattleCostume[0].size(), 0u);
  types.CreateBattleCostume(0, 0, 4);
  types.CreateBattleCostume(0, 1, 2);  // the same key
  ASSERT_EQ(types.m_vecBattleCostume[0].size(), 1u);
  types.SetBattleCostume(types.m_vecBattleCostume[0].Find(4), 2, 1, 1);
  types.ResetBattleCostume(0, 1, 2);
  EXPECT_EQ(types.m_vecBattleCostume[0].size(), 0u);
  EXPECT_EQ(types.m_vecBattleCostume[2].size(), 1u);
}

}  // namespace
