/*
 * Plays battles without a picture and checks who wins, how long it takes and what is paid. The
 * usual course is to write a save with SetUsualSave, open a stage or another mode, seed the random
 * numbers and let PlayBattle run up to a limit of frames. Its report tells the end and the length;
 * pay and scores are read afterwards from the game's global objects. Saves and Params() are shared
 * by whatever runs in the process, so a test sets what it depends on before the view is made.
 */
#include <gtest/gtest.h>

#include <optional>

#include "app/self_play.h"
#include "data/game_params.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/popup.h"

namespace {

// One line of BalanceTest's tables. iLongest is the limit given to PlayBattle, while iShortest is
// not asked of lost battles.
struct Course {
  int iStage;  // from 1
  int iBattles;
  int iShortest, iLongest;  // frames that a battle may take
};

// GoogleTest finds this through the namespace of Course and names the parameter with it; otherwise
// it would print raw bytes.
std::ostream& operator<<(std::ostream& out, const Course& course) {
  return out << "stage " << course.iStage;
}

// The usual player has bought what the stages and missions before have really paid.
void ExpectUsualPay(platform::Runtime& runtime, int stage,
                    const std::optional<XStageMission>& mission = {}) {
  ShowResult(runtime);
  const XGameResult& result = GetGameUIStage()->m_XGameResult;
  // The gold tool is element 161 of the lobby and the tools begin at 158, which gives index 3, the
  // same as kGoldTool in UsualPlayer.
  const float tool = GetSave<CXFileIOGame>()->m_XBaseLevelIO[161 - 158].fLV;
  const float paid = result.fClearGold + result.fGetGold;
  // The stage counts from 0 here. For stage 0 with the tool at 0, GetStagePay gives 500 for the
  // victory and 300 for foes, 800 in all, so the check below accepts 480 to 1,120. With a mission
  // only the mission's pay is expected, not the stage's own.
  const float usual = mission ? GetMissionPay(stage, *mission, tool) : GetStagePay(stage, tool);
  std::printf("           gold %.0f for foes and %.0f, usually %.0f (tool %.0f)\n", result.fGetGold,
              result.fClearGold, usual, tool);
  EXPECT_NEAR(paid / usual, 1, 0.4);
}

class BalanceTest : public testing::TestWithParam<Course> {};

// Guards the numbers of units, line-ups and bases: who owns what is usual for the stage wins it by
// automatic play, neither at once nor after an endless stand-off. Each battle has its own luck, and
// from the stages on in which forts are in danger up to half may be lost.
TEST_P(BalanceTest, AutomaticPlayWinsInGoodTime) {
  // Counts from 1, like Course::iStage.
  constexpr int kDanger = 43;
  const auto [stage, battles, shortest, longest] = GetParam();
  int lost = 0;
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  for (int seed = 1; seed <= battles; ++seed) {
    // Written anew for each seed, as a battle changes the save; thus each one starts with the same
    // levels. To play stage 20, the player has cleared 19.
    SetUsualSave(stage - 1);
    ASSERT_TRUE(game.startStage(stage - 1));
    platform::seedRandom(seed);  // each view seeds from the clock, which is always the same here
    const XBattleReport report = PlayBattle(game.runtime, longest);
    std::printf("stage %3d, seed %d: %5d frames, own base %3.0f%%, enemy's %3.0f%%\n",
                report.iStage + 1, seed, report.iTicks, 100 * report.fBase,
                100 * report.fEnemyBase);
    EXPECT_EQ(report.iStage, stage - 1);
    EXPECT_NE(report.eEnd, XBattleReport::kUndecided) << "seed " << seed;
    // Losses are only counted here, and the checks of length and pay are skipped for them.
    if (report.eEnd == XBattleReport::kLost) {
      ++lost;
      continue;
    }
    // The upper limit needs no check of its own: a battle that reaches it comes back as undecided
    // and has failed above.
    EXPECT_GE(report.iTicks, shortest) << "seed " << seed;
    ExpectUsualPay(game.runtime, stage - 1);
  }
  // Before stage 43 no battle may be lost. From there on the division rounds down: one of three,
  // two of four.
  EXPECT_LE(lost, stage < kDanger ? 0 : battles / 2);
}

// Sets the progress but buys nothing for it, in contrast to SetUsualSave.
TEST(SmallPurseTest, WhoBuysNothingIsSoonStopped) {
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  for (const int stage : {1, 3, 11}) {
    GetSave<CXFileIOGame>()->m_iStageProgress[0] = stage - 1;
    StoreSave<CXFileIOGame>();
    ASSERT_TRUE(game.startStage(stage - 1));
    // Has to follow startStage, since the new view seeds the random numbers itself.
    platform::seedRandom(1);
    const XBattleReport report = PlayBattle(game.runtime, 10000);
    // Compares two truths: stages 1 and 3 must be won, and 11 must not. A loss and a battle still
    // undecided after 10,000 frames both count as not won.
    EXPECT_EQ(report.eEnd == XBattleReport::kWon, stage < 11) << "stage " << stage;
  }
}

// Callers set the save and the mode's own numbers, such as the current wave, before this call. A
// seed has to be set after it, because loading the view would replace it.
bool StartMode(RunningGame& game, int mode) {
  Params().m_iBattleReady = 1;
  Params().m_iGameMode = mode;
  Registry().m_iTutorial = 0;
  CXEngine::GetInstPtr()->CreateView(3);
  return game.loadView();
}

#ifndef __SANITIZE_ADDRESS__  // takes minutes there
// The march ends in the first moment without a foe ahead: the enemy's fort must leave one, also
// when it is rich. Some are lost.
TEST(MarchBalanceTest, NobodyIsHeldUpAtTheFort) {
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  int lost = 0;
  for (const int stage : {308, 608, 788, 908, 1100, 1235}) {
    for (int seed = 1; seed <= 2; ++seed) {
      SetUsualSave(stage);
      GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared = stage;
      Params().m_iCurrentShark = stage;
      ASSERT_TRUE(StartMode(game, MODE_SHARK));
      platform::seedRandom(seed);
      const XBattleReport report = PlayBattle(game.runtime, 16000);
      // Makes sure that the march was really played and the game hasn't gone over to another mode.
      EXPECT_EQ(Params().m_iGameMode, MODE_SHARK);
      EXPECT_NE(report.eEnd, XBattleReport::kUndecided) << "march " << stage + 1 << ", " << seed;
      lost += report.eEnd == XBattleReport::kLost;
    }
  }
  // Two of twelve battles: six marches with two seeds each.
  EXPECT_LE(lost, 2);
}
#endif

// Modes without an end, at the stage where they open
struct EndlessRun {
  // iStages is both the number of cleared stages for the save and the value for m_iCurrentZombies.
  int iMode, iStages;
  int iKills, iScore;  // in the first minute, at least
};

TEST(RunsBalanceTest, TheUsualPlayerHoldsOutKillsAndScores) {
  // In frames, at 60 a second.
  constexpr int kMinute = 3600;
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  for (const EndlessRun& run :
       {EndlessRun{MODE_WAVE, 100, 50, 1}, EndlessRun{MODE_ZOMBIES, 200, 50, 0}}) {
    SCOPED_TRACE(run.iMode);
    SetUsualSave(run.iStages);
    CXGameUIParams& params = Params();
    params.m_iCurrentZombies = run.iStages;
    params.m_iCurrentWave = params.m_iGameParams[PARAM_WAVE_START];
    params.m_iDamagedWave = 0;
    ASSERT_TRUE(StartMode(game, run.iMode));
    const int before = GetSave<CXFileIOGame>()->m_iKillTotal;
    const XBattleReport report = PlayBattle(game.runtime, kMinute);
    EXPECT_EQ(params.m_iGameMode, run.iMode);
    // Here undecided is the wanted end: the player must still be holding out when the minute is
    // over.
    EXPECT_EQ(report.eEnd, XBattleReport::kUndecided);
    // The save's total runs on from battle to battle, so only the difference belongs to this run.
    // Exactly 50 kills would not be enough.
    EXPECT_GT(GetSave<CXFileIOGame>()->m_iKillTotal - before, run.iKills);
    EXPECT_GE(params.m_iDamagedWave, run.iScore);
  }
}

#ifndef __SANITIZE_ADDRESS__  // takes minutes there
// Whole runs against waves. Gold and gems of a minute hold against those of new stages, which pay
// some 170,000 and 30.
struct WaveRun {
  // Season 0 starts at the wave in PARAM_WAVE_START, another one at that in PARAM_SEASON_WAVE.
  int iStages, iSeason;
  int iShortest, iLongest;  // minutes
  int iScore;               // in the end, at least
};

std::ostream& operator<<(std::ostream& out, const WaveRun& run) {
  return out << run.iStages << " stages, season " << run.iSeason;
}

class WavesBalanceTest : public testing::TestWithParam<WaveRun> {};

TEST_P(WavesBalanceTest, EndAndPayHardlyMoreThanStages) {
  // The limits for a minute: about one and a half times the gold of new stages, and four times
  // their gems.
  constexpr float kMinute = 3600, kGold = 260000, kGems = 120;
  const WaveRun& run = GetParam();
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  SetUsualSave(run.iStages);
  GetSave<CXFileIOOptionsExt>()->m_iWaveSeason = run.iSeason;
  StoreSave<CXFileIOOptionsExt>();
  CXGameUIParams& params = Params();
  params.m_iCurrentWave =
      params.m_iGameParams[run.iSeason == 0 ? PARAM_WAVE_START : PARAM_SEASON_WAVE];
  params.m_iDamagedWave = 0;
  ASSERT_TRUE(StartMode(game, MODE_WAVE));
  platform::seedRandom(1);
  // The longest run of 45 minutes makes 162,000 frames.
  const XBattleReport report = PlayBattle(game.runtime, run.iLongest * static_cast<int>(kMinute));
  EXPECT_EQ(Registry().m_iSeasonWave, run.iSeason);
  // A run has to end by defeat within its limit; one that still goes on would be undecided.
  EXPECT_EQ(report.eEnd, XBattleReport::kLost);
  // Pay is judged by the minute, so a long run may bring more in all. 108,000 frames are 30
  // minutes, just enough for the first two runs.
  const float minutes = static_cast<float>(report.iTicks) / kMinute;
  EXPECT_GE(minutes, run.iShortest);
  EXPECT_GE(params.m_iDamagedWave, run.iScore);
  const XGameResult& result = GetGameUIStage()->m_XGameResult;
  EXPECT_LT(result.fGetGold / minutes, kGold);
  EXPECT_LT(static_cast<float>(result.iGems) / minutes, kGems);
}

constexpr int kSecondSeason = 100000;  // opens it
// The third run plays season 1, may end after 4 minutes and has no score to reach.
INSTANTIATE_TEST_SUITE_P(Runs, WavesBalanceTest,
                         testing::Values(WaveRun{500, 0, 30, 45, kSecondSeason},
                                         WaveRun{999, 0, 30, 45, kSecondSeason},
                                         WaveRun{500, 1, 4, 20, 0}));

TEST(RunsBalanceTest, ZombiesEndAndPayNoMoreGemsThanWaves) {
  constexpr float kMinute = 3600, kGems = 120;
  constexpr int kShortest = 3, kLongest = 20;  // minutes
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  for (const int stages : {300, 800}) {
    SCOPED_TRACE(stages);
    SetUsualSave(stages);
    CXGameUIParams& params = Params();
    // Both players start at the same point, so the two runs differ in what the player owns and not
    // in where he begins.
    params.m_iCurrentZombies = params.m_iGameParams[PARAM_ZOMBIES_START];
    params.m_iDamagedZombies = 0;
    ASSERT_TRUE(StartMode(game, MODE_ZOMBIES));
    platform::seedRandom(1);
    const XBattleReport report = PlayBattle(game.runtime, kLongest * static_cast<int>(kMinute));
    EXPECT_EQ(report.eEnd, XBattleReport::kLost);
    const float minutes = static_cast<float>(report.iTicks) / kMinute;
    EXPECT_GE(minutes, kShortest);
    EXPECT_LT(static_cast<float>(GetGameUIStage()->m_XGameResult.iGems) / minutes, kGems);
  }
}
#endif

#ifndef __SANITIZE_ADDRESS__  // its bases stand for minutes
TEST(SecondRunBalanceTest, TheUsualPlayerWinsItsStages) {
  constexpr int kLongest = 30000;
  RunningGame game(NoPicture());
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  SetUsualSave(1001);
  // This stage is opened only for that effect and isn't played. The battles that count follow in
  // the loop, each with a fresh save.
  ASSERT_TRUE(game.startStage(1001));  // the first view after a thousand stages sets them back
  for (const int stage : {1005, 1085, 1566}) {
    SetUsualSave(stage - 1);
    ASSERT_TRUE(game.startStage(stage - 1));
    platform::seedRandom(1);
    const XBattleReport report = PlayBattle(game.runtime, kLongest);
    EXPECT_EQ(report.iStage, stage - 1);
    EXPECT_EQ(report.eEnd, XBattleReport::kWon) << "stage " << stage;
  }
}
#endif

// Stages with missions (from 0): bosses, fires, clouds, marches, and holding out.
class MissionBalanceTest : public testing::TestWithParam<int> {
 protected:
  // Opens the stage with its mission, as the victory before does.
  bool Start() {
    // A view has to be loaded first, because the mission is set on its scene, and the mission has
    // to be set before the stage starts. The last condition makes a stage that opened without its
    // mission fail. The parameter counts from 0, unlike Course::iStage.
    if (!game.loadView()) return false;
    SetUsualSave(GetParam());
    GetGameUIScene()->SetBattleMissionStage(GetParam());
    return game.startStage(GetParam()) && Params().m_iStageKind != MISSION_NONE;
  }
  RunningGame game{NoPicture()};
};

TEST_P(MissionBalanceTest, AutomaticPlayWinsInGoodTime) {
  constexpr int kShortest = 1500, kLongest = 18000;
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(Start());
  platform::seedRandom(1);
  const XBattleReport report = PlayBattle(game.runtime, kLongest);
  std::printf("           %d frames, own base %3.0f%%\n", report.iTicks, 100 * report.fBase);
  EXPECT_EQ(report.eEnd, XBattleReport::kWon);
  EXPECT_GE(report.iTicks, kShortest);
  // For a march at stage 83 with the gold tool at level 10, the usual pay is min(42,000 * 2,
  // 37,000) * 3.6 + 16,600 * 6 = 232,800.
  ExpectUsualPay(game.runtime, GetParam(), FindStageMission(GetParam()));
}

// Inherits Start() but not the test above: GoogleTest ties a TEST_P to the fixture it names, so
// stages listed for this class run only its own test.
class HoldOutTest : public MissionBalanceTest {};

TEST_P(HoldOutTest, WhoDoesNothingLoses) {
  // 99 seconds are 5,940 frames, so about 1,000 remain for what comes before and after.
  constexpr int kLonger = 7000;  // than the 99 seconds
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(Start());
  CXGameUIStage& stage = *GetGameUIStage();
  for (int frame = 0; frame < kLonger && !stage.IsGameStageEnd(); ++frame) {
    // Repeated in each frame, as further notices may open. It is all that is done for the player;
    // no tap is sent.
    for (const auto& notice : GetBattleUI()->m_vecPopUp) notice->m_iAutoTick = 600;  // read
    game.steps(1);
  }
  // Stays 0 if the stage was won or is still running, so only a defeat passes.
  EXPECT_NE(stage.m_iGameOverTick, 0);
}

#ifdef __SANITIZE_ADDRESS__
constexpr int kBattles = 1;  // more would take too long, as would the late stages
#else
// Used by FirstStages at the end; the other tables carry their own numbers of battles.
constexpr int kBattles = 3;
INSTANTIATE_TEST_SUITE_P(EveryTenthStage, BalanceTest,
                         testing::Values(Course{20, 2, 1000, 8000}, Course{30, 2, 2000, 12000},
                                         Course{40, 2, 4000, 15000}, Course{50, 3, 4000, 16000},
                                         Course{60, 3, 4000, 16000}, Course{70, 3, 4000, 16000},
                                         Course{80, 3, 4000, 16000}, Course{90, 3, 4000, 16000},
                                         Course{100, 3, 4000, 16000}));
INSTANTIATE_TEST_SUITE_P(LaterSeasons, BalanceTest,
                         testing::Values(Course{150, 4, 4000, 18000}, Course{250, 4, 4000, 18000},
                                         Course{350, 4, 4000, 18000}, Course{550, 4, 4000, 24000}));
INSTANTIATE_TEST_SUITE_P(Bosses, MissionBalanceTest,
                         testing::Values(27, 74, 137, 202, 354, 451, 594, 727, 847, 965));
// The name Late may appear twice because the fixtures differ.
INSTANTIATE_TEST_SUITE_P(Late, MissionBalanceTest, testing::Values(423, 464, 545));
INSTANTIATE_TEST_SUITE_P(Late, HoldOutTest, testing::Values(464, 694, 744));
#endif
// From here on the tables also run with the address sanitizer, so they hold early stages and one
// or two of each kind.
INSTANTIATE_TEST_SUITE_P(EachKind, MissionBalanceTest, testing::Values(13, 64, 83, 105, 634));
INSTANTIATE_TEST_SUITE_P(First, HoldOutTest, testing::Values(105));
INSTANTIATE_TEST_SUITE_P(
    FirstStages, BalanceTest,
    testing::Values(Course{1, kBattles, 600, 4000}, Course{2, kBattles, 700, 7200},
                    Course{3, kBattles, 700, 7200}, Course{4, kBattles, 700, 7200},
                    Course{5, kBattles, 700, 7200}, Course{6, kBattles, 700, 7200},
                    Course{7, kBattles, 700, 20000}, Course{8, kBattles, 700, 20000},
                    Course{9, kBattles, 700, 20000}, Course{10, kBattles, 700, 20000}));

}  // namespace
