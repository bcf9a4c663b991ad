#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>

#include "app/self_play.h"
#include "battle/units/player.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

float GetFortShare() {
  CXObj* fort = GetGameUIScene()->m_pXBase[0];
  const CXPlayer* base = fort != nullptr ? fort->AsPlayer() : nullptr;
  return base != nullptr && base->m_fFullHP > 0 ? base->m_fHP / base->m_fFullHP : 1;
}

// One career from the first battle on, with the missions on its way: between battles the player
// buys the cheapest next thing with what he has earned. Nowhere may he be stuck, but his fort must
// need him.
TEST(CareerTest, ABeginnerIsInDangerAtTimesAndGoesOnAllTheSame) {
  constexpr int kStages = 40, kFirst = 10, kLongest = 20000, kMostTries = 5;
  constexpr float kHurt = 0.9f;
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  UsualPlayer player(0);
  const int& cleared = GetSave<CXFileIOGame>()->m_iStageProgress[0];
  int dangers = 0, tries = 0;
  for (int battle = 1; cleared < kStages; ++battle) {
    const int stage = cleared;
    player.SpendSavedGold();
    ASSERT_TRUE(game.startStage(stage));
    platform::seedRandom(battle);
    const bool mission = Params().m_iStageKind != MISSION_NONE;
    float least = 1;
    const XBattleReport report =
        PlayBattle(game.runtime, kLongest, [&](int) { least = std::min(least, GetFortShare()); });
    ShowResult(game.runtime);
    std::printf("stage %d%s: %d frames, fort %.0f%%, enemy's %.0f%%\n", stage + 1,
                mission ? " (mission)" : "", report.iTicks, 100 * least, 100 * report.fEnemyBase);
    ASSERT_NE(report.eEnd, XBattleReport::kUndecided) << "stage " << stage + 1;
    dangers += least < kHurt;
    tries = report.eEnd == XBattleReport::kWon ? 0 : tries + 1;
    ASSERT_LT(tries, stage < kFirst ? 1 : kMostTries) << "stage " << stage + 1;
  }
  EXPECT_GT(dangers, 0);
}

}  // namespace
