/*
 * Starts a battle in each listed mode without going through a lobby: the values a lobby would
 * leave are written straight into the shared CXGameUIParams, then view 3 is requested and stepped.
 * Every row runs the same body on a fresh RunningGame, so the rows differ just in mode, team, kind
 * and shark. After 300 steps both bases must stand and the mode must be unchanged.
 */
#include <gtest/gtest.h>

#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

struct Battle {
  const char* name;
  int mode;
  int team = 0;
  int kind = 0;  // mission
  int shark = 0;
};

// GoogleTest prints the parameter through this operator, which it finds because it shares Battle's
// namespace.
std::ostream& operator<<(std::ostream& out, const Battle& battle) { return out << battle.name; }

class EveryModeTest : public testing::TestWithParam<Battle> {
 protected:
  void SetUp() override {
    // A skip in SetUp keeps the test body from running at all.
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  }
  RunningGame game;
};

}  // namespace

// The lobbies that lead here come later: what they leave in the shared state starts the battle.
TEST_P(EveryModeTest, ABattleStartsAndRuns) {
  const Battle& battle = GetParam();
  ASSERT_TRUE(game.loadView());
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  params.m_iBattleReady = 1;
  params.m_iResetGameMode = 0;
  params.m_iGameMode = battle.mode;
  params.m_iBattleTeamMode = battle.team;
  params.m_iStageKind = battle.kind;
  params.m_iCurrentShark = battle.shark;
  // The parameters have to be complete before this request, as the next step acts on it.
  GetView()->SetNextViewID(3);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(300);  // a far march soon beats who owns nothing
  EXPECT_GT(GetGameUIScene()->m_iBattleTick, 1);
  EXPECT_EQ(params.m_iGameMode, battle.mode);
  EXPECT_NE(GetGameUIScene()->m_pXBase[0], nullptr);
  EXPECT_NE(GetGameUIScene()->m_pXBase[1], nullptr);
  const bool hasDecks = battle.team != 0 || battle.mode == MODE_COLONY;  // of the lobbies
  // Rows with neither a team nor the colony mode, such as stage with team 0, must have enemy units
  // of their own.
  EXPECT_TRUE(hasDecks || !GetGameUIScene()->m_vecEnemyUnits.empty());
}

// Fields left out of a row are zero. The names become test name suffixes, so they must be unique
// and free of spaces.
INSTANTIATE_TEST_SUITE_P(
    All, EveryModeTest,
    testing::Values(Battle{"stage", MODE_STAGE}, Battle{"VS", MODE_VS, 1},
                    Battle{"VS2", MODE_VS, 2}, Battle{"VS3", MODE_VS, 3}, Battle{"wave", MODE_WAVE},
                    Battle{"combat", MODE_COMBAT, 1}, Battle{"colony", MODE_COLONY, 1},
                    Battle{"colonyTime", MODE_COLONY, 0, 3}, Battle{"zombies", MODE_ZOMBIES},
                    Battle{"showdown", MODE_SHOWDOWN, 1}, Battle{"shark", MODE_SHARK},
                    Battle{"sharkBoss", MODE_SHARK, 0, 0, 99},
                    Battle{"farShark", MODE_SHARK, 0, 0, 1000}),
    [](const auto& info) { return info.param.name; });
