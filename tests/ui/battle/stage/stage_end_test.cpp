/*
 * Checks what the end of a battle pays, costs and leads to, for victory, defeat, revival and
 * leaving. One group sets the tick of a clear or a game over to 1 on a bare battlefield and counts
 * the frames of the stage alone; the other plays whole battles with taps, view changes and a trip
 * to the background. Rewards must be granted once, whichever way the end is reached again. Many
 * checks load the save from storage first, to see what would survive the end of the program.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/view_entry.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "platform/hostapp.h"
#include "support/battlefield.h"
#include "support/running_game.h"
#include "support/whole_battle.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/stage/stage_layout.h"

namespace {

// Factory items are stored from index 0 while their ids start at 225, so item 236 is at index 11.
constexpr int kRevivalItem = 236 - 225;

// The ends of a battle, frame by frame.
class StageEndTest : public testing::Test {
 protected:
  // The view entry lets the tests ask whether a next view was requested. No revival is left by
  // default, so a defeat runs to its end unless a test grants one.
  StageEndTest() {
    engine.m_pViewEntry = std::make_unique<CXViewEntry>();
    field.saves.Create(2);
    field.saves.Create(3);
    stage.m_iReviveCount = 0;
  }

  // One frame of the stage, then the lists and messages of the objects, so that what the stage has
  // just added or sent is handled before its next frame.
  void run(int frames) {
    while (frames-- > 0) {
      stage.OnTransform();
      field.manager().OBM_ListAddProc();
      field.manager().OBM_MessageProc();
    }
  }

  // What the save's gold has grown by.
  float earned() const { return GetSave<CXFileIOGame>()->m_fGold - start; }
  static int progress() { return GetSave<CXFileIOGame>()->m_iStageProgress[0]; }

  CXEngine engine;  // outlives what it would otherwise end
  CXMusic music;
  Battlefield field;
  CXGameUIStage& stage = field.stage();
  // Initialized after the field, whose saves it reads; members are built in the order of their
  // declaration.
  const float start = GetSave<CXFileIOGame>()->m_fGold;
};

TEST_F(StageEndTest, AGameOverPaysHalfOnceAndRestarts) {
  stage.m_XGameResult.fGetGold = 1000;
  stage.m_iGameOverTick = 1;
  // Ninety frames pay nothing; the 91st pays half of the 1000 and asks for the next view.
  run(90);
  EXPECT_EQ(earned(), 0);
  run(1);
  EXPECT_NEAR(earned(), 500, 0.1);
  EXPECT_TRUE(engine.m_pViewEntry->IsNextView());
  EXPECT_EQ(field.params.m_iBattleReady, 1);
  // The defeat is already paid: neither a late clear nor a second game over may add gold or
  // progress.
  stage.m_iStageClearTick = 1;  // the enemy's base falls while the view fades
  stage.OnSetGameOver();
  run(200);
  EXPECT_NEAR(earned(), 500, 0.1);
  EXPECT_EQ(progress(), 0);
}

TEST_F(StageEndTest, AClearPaysOnceAndOpensTheNextStage) {
  stage.m_iStageClearTick = 1;
  run(89);
  EXPECT_EQ(stage.m_bResultShown, 0);
  // Binds a reference to the counter and sets it to its highest value; one more win must leave it
  // there and not overflow.
  int& wins = GetSave<CXFileIOGame>()->m_XGameRecords.iWins = INT_MAX;
  run(1);
  EXPECT_EQ(stage.m_bResultShown, 1);
  EXPECT_EQ(wins, INT_MAX);
  EXPECT_EQ(progress(), 1);
  // A copy to compare with after both ends have been called again.
  const float paid = earned();
  EXPECT_GT(paid, 0);
  stage.OnSetStageClear();
  stage.OnSetGameOver();  // by the pause's retry
  run(200);
  EXPECT_EQ(earned(), paid);
  EXPECT_EQ(progress(), 1);
}

TEST_F(StageEndTest, TheGoldOfATenthStageIsInTheGiftBoxWithTheResult) {
  // Index 9 is the tenth stage. Progress is set to the same number so that the clear counts as new
  // and raises it to 10.
  GetSave<CXFileIOGame>()->m_iStageProgress[0] = field.params.m_iCurrentStage = 9;
  const float gems = GetSave<CXFileIOGame>()->m_fGems;
  stage.m_iStageClearTick = 1;
  run(90);
  EXPECT_GE(stage.m_XGameResult.iGems, 10);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, gems + static_cast<float>(stage.m_XGameResult.iGems));
  EXPECT_EQ(progress(), 10);
  // Drops what is in memory: the gift must already be in storage in the frame that shows the
  // result.
  LoadSave<CXFileIOGameGift>();
  const XFileGameGift& gift = GetSave<CXFileIOGameGift>()->m_XFileGameGift[0];
  EXPECT_EQ(gift.m_iGiftUse, 1);
  EXPECT_EQ(gift.m_iGiftKind, GIFT_GOLD);
  EXPECT_EQ(gift.m_iGiftAmount, 40000);
}

TEST_F(StageEndTest, TheNextStageStartsByItself) {
  // Marks the review question as already asked, so that it can't come between the result and the
  // next stage.
  stage.m_bReviewAsked = 1;
  stage.m_iStageClearTick = 1;
  // The view is requested in frame 90 + 599 = 689, and not one frame earlier.
  run(90 + 598);  // the buttons count from the frame of the result
  EXPECT_FALSE(engine.m_pViewEntry->IsNextView());
  run(1);
  EXPECT_TRUE(engine.m_pViewEntry->IsNextView());
  EXPECT_EQ(field.params.m_iCurrentStage, 1);
  EXPECT_EQ(field.params.m_iBattleReady, 1);
}

// An ad follows every third stage that is won, counted by the stage itself: the next one is chosen
// before the view goes.
TEST(StageAds, FollowTheStageThatWasWon) {
  RunningGame game;
  CXGameInBuy& ads = *CXGameInBuy::GetInstPtr();
  // Winning 5 shows no ad and winning 6 shows one. Had the count used the next stage, 5 would lead
  // to 6 and give the ad too early.
  for (const auto& [index, shown] : {std::pair{5, 0}, {6, 1}}) {
    GetSave<CXFileIOGame>()->m_iStageProgress[0] = index;
    StoreSave<CXFileIOGame>();
    ASSERT_TRUE(game.startStage(index));
    game.steps(10);
    ads.m_iDisableAds = 0;
    ads.m_iInitializeAds = 1;
    GetGameUIStage()->m_bReviewAsked = 1;
    GetGameUIStage()->m_iStageClearTick = 1;
    // Clears the log, so the count below holds just the calls made after this victory.
    platform::forgetHostCalls();
    for (int i = 0; i < 1000 && GetView()->IsNextView() == 0; ++i) game.steps(1);
    game.steps(3);
    ASSERT_EQ(Params().m_iCurrentStage, index + 1);
    const auto& calls = platform::hostCalls();
    EXPECT_EQ(std::count_if(calls.begin(), calls.end(),
                            [](const auto& call) { return call.method == "OnInterstitial"; }),
              shown)
        << index;
  }
}

TEST_F(StageEndTest, TheRevivalItemBringsTheBaseBackOnce) {
  // Builds a base by hand and registers it for side 0; the position and full health give the
  // revival something to restore.
  CXBox* base = CXCreateObj::SetBox(528);
  base->m_vTransform = {500, kFloorLine, 600};
  base->SetBaseIndex(0);
  base->m_fHP = base->m_fFullHP = 1000;
  field.scene().m_pXBase[0] = base;
  field.params.m_XBattleFactoryItem[0][kRevivalItem].iLV = 1;
  XGameItemStock& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO[kRevivalItem];
  // A single item in stock: the first defeat uses it up, and the second finds none.
  stock.bOwned = stock.iCount = 1;
  stage.m_iReviveCount = 1;

  base->OnSendMessage(kMessageRelease, CXCreateObj::SetPlayer(115));
  ASSERT_EQ(field.scene().m_pXBase[0], nullptr);
  ASSERT_EQ(stage.m_iGameOverTick, 1);
  // After 71 frames, before the payment of frame 91, the game over is taken back and a base stands
  // in the scene again.
  run(71);
  EXPECT_EQ(stage.m_iGameOverTick, 0);
  ASSERT_NE(field.scene().m_pXBase[0], nullptr);
  EXPECT_EQ(stock.bOwned, 0);
  EXPECT_EQ(field.params.m_iSharkGameOver, 0) << "the next march has no chest";

  // Goes through the scene and not through the old pointer, since the first base has been
  // released.
  field.scene().m_pXBase[0]->OnSendMessage(kMessageRelease, CXCreateObj::SetPlayer(115));
  ASSERT_EQ(stage.m_iGameOverTick, 1);
  run(91);
  EXPECT_EQ(stage.m_bGameOverDone, 1);
}

TEST_F(StageEndTest, ALostMarchCostsAStageUnlessThePlayerIsRevived) {
  field.params.m_iGameMode = MODE_SHARK;
  field.params.m_iStageKind = MISSION_TIME;
  int& cleared = GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared;
  // The assignment yields the field itself, so this reference follows the current march while the
  // test runs.
  const int& next = field.params.m_iCurrentShark = 5;
  cleared = 5;
  const int& way = field.params.m_iBaseMovementShark = 251;
  const std::uint64_t& total = GetSave<CXFileIOGameParamsUint64>()->m_uTotalShark;
  // With a revival left, the defeat may not cost anything yet: 5 stages stay cleared and the way
  // stays 251.
  stage.m_iReviveCount = 1;
  stage.m_iGameOverTick = 1;
  run(10);
  EXPECT_EQ(cleared, 5);
  EXPECT_EQ(way, 251);  // he marches on from there
  // Without one, the stage is lost within ten frames. The way of 251 is added to the total and
  // reset to 0 later, when the game over completes.
  stage.m_iReviveCount = stage.m_iGameOverWaitTick = 0;
  stage.m_iGameOverTick = 1;
  run(10);
  EXPECT_EQ(cleared, 4);
  EXPECT_EQ(next, 4);
  run(90);
  EXPECT_EQ(total, 251u);
  EXPECT_EQ(way, 0);
}

// Who has lost can arm himself first; who doesn't touch the screen tries again, and so does who is
// still fighting.
TEST_F(WholeBattleTest, ATouchOnTheDefeatLeadsToTheHub) {
  constexpr PVRTVec2 kTitle{568, 240}, kAnywhere{700, 600}, kUnitCard{215, 575}, kGun{150, 340};
  constexpr int kEvery = 12;  // taps of a hurried player
  // A defeat and what the player does during it: repeated taps as if still fighting up to one
  // frame, then at most one deliberate touch.
  struct Case {
    int iMode;
    PVRTVec2 vFight;  // where he taps until this frame of the defeat
    int iFightsUntil;
    PVRTVec2 vTap;  // what he touches then
    int iTap;       // 0: nothing
    bool bHub;
  };
  // A touch at frame 50 on the title, or at 85 elsewhere, leads to the hub. No touch, or fighting
  // taps up to frame 120, starts the same mode again, even where those taps hit the title.
  for (const Case& way : {Case{MODE_STAGE, kUnitCard, 0, kTitle, 50, true},
                          {MODE_SHARK, kUnitCard, 0, kTitle, 50, true},
                          {MODE_STAGE, kUnitCard, 0, kTitle, 0, false},
                          {MODE_SHARK, kUnitCard, 0, kTitle, 0, false},
                          {MODE_STAGE, kUnitCard, 40, kTitle, 50, true},
                          {MODE_STAGE, kUnitCard, 0, kAnywhere, 85, true},
                          {MODE_STAGE, kUnitCard, 120, kTitle, 0, false},
                          {MODE_STAGE, kGun, 120, kTitle, 0, false},
                          {MODE_SHARK, kTitle, 120, kTitle, 0, false}}) {
    SCOPED_TRACE(testing::Message() << way.iMode << ' ' << way.iFightsUntil << ' ' << way.iTap);
    ASSERT_NO_FATAL_FAILURE(Begin(20, way.iMode));
    LoseFort();
    // Ends early once the view is no longer running, so no further tap falls into the change of
    // views.
    for (int frame = 1; frame < 120 && GetView()->GetState() == CXViewEntry::kRunning; ++frame) {
      if (frame == way.iTap) platform::tap(way.vTap.x, way.vTap.y);
      // With iFightsUntil 40 the taps fall on frames 12, 24 and 36; with 0 there are none.
      if (frame < way.iFightsUntil && frame % kEvery == 0)
        platform::tap(way.vFight.x, way.vFight.y);
      game.steps(1);
    }
    ASSERT_TRUE(game.loadView());
    game.steps(5);
    // A battle tick that is still 0 after five frames tells the hub from a battle that has started
    // again.
    EXPECT_EQ(scene().m_iBattleTick == 0, way.bHub);
    EXPECT_EQ(Params().m_iGameMode, way.bHub ? MODE_STAGE : way.iMode);
  }
}

// The rules of a march say where its world lies, and go with it.
TEST_F(WholeBattleTest, TheEndOfAMarchIsSeenBehindItsResult) {
  ASSERT_NO_FATAL_FAILURE(Begin(kMarch));
  // Places the base far along the march so that the camera has to follow. A view that fell back to
  // the start would then show as a smaller x.
  GetLiveBase(0)->m_vTransform.x = 9000;
  game.steps(100);
  const float seen = GetCamera()->m_vWorld.x;
  EXPECT_GT(seen, 8000);
  GetGameUIStage()->m_iStageClearTick = 1;
  game.steps(200);
  ASSERT_NE(GetGameUIStage()->m_bResultShown, 0);
  EXPECT_GE(GetCamera()->m_vWorld.x, seen);
}

// Else he would gather what its foes drop, again and again, and never win.
TEST_F(WholeBattleTest, AMissionPaysNothingToWhoLeavesIt) {
  // The mission pays nothing to who leaves it, the ordinary stage after it half of gold and gems.
  for (const auto& [stage, share] : {std::pair{kMission, 0.0f}, {kMission + 1, 0.5f}}) {
    ASSERT_NO_FATAL_FAILURE(Begin(stage));
    GetGameUIStage()->m_XGameResult.fGetGold = 10000;
    GetGameUIStage()->m_XGameResult.iGems = 100;
    // A reference, so it shows the save after the payment too, while gold and gems below are
    // copies from before.
    const CXFileIOGame& saved = *GetSave<CXFileIOGame>();
    const float gold = saved.m_fGold, gems = saved.m_fGems;
    platform::back();
    game.steps(40);                           // what has just come up takes no press
    // The mission asks as soon as back is pressed; refusing leaves the pause, from which both
    // cases then go home the same way.
    if (share == 0) platform::tap(465, 405);  // no, he stays
    game.steps(40);
    platform::tap(718, 375);  // home
    game.steps(40);
    platform::tap(671, 405);  // yes
    game.steps(5);
    ASSERT_TRUE(game.loadView());
    EXPECT_EQ(scene().m_iBattleTick, 0);
    EXPECT_EQ(saved.m_fGold - gold, 10000 * share);
    EXPECT_EQ(saved.m_fGems - gems, 100 * share);
  }
}

// Before it says so, and once only
TEST_F(WholeBattleTest, ALostBattlePaysAlsoWhoGoesAtOnce) {
  for (const int mode : {MODE_STAGE, MODE_COMBAT}) {
    SCOPED_TRACE(mode);
    ASSERT_NO_FATAL_FAILURE(Begin(20, mode));
    // References into the save objects, which are read again after each LoadSave; the two copies
    // keep the starting amounts.
    const float& gold = GetSave<CXFileIOGame>()->m_fGold;
    const int& points = GetSave<CXFileIOOptionsExt>()->m_iScoreCombat;
    const float goldBefore = gold;
    const int pointsBefore = points;
    GetGameUIStage()->m_iReviveCount = 0;
    GetGameUIStage()->m_XGameResult.fGetGold = 1000;
    Params().m_iCurrentScore = 70;
    LoseFort();
    game.steps(20);
    // Makes sure that the game over isn't complete yet; otherwise the test wouldn't show that the
    // payment comes first.
    ASSERT_EQ(GetGameUIStage()->m_bGameOverDone, 0);
    platform::toBackground();  // where the game may end
    // The first round reads what was stored on going to the background. Then the defeat plays to
    // its end, and the second round must find the same sums, not twice as much.
    for (const bool ends : {true, false}) {
      LoadSave<CXFileIOGame>();
      LoadSave<CXFileIOOptionsExt>();
      // Half of 1000 gold in the stage mode; in combat the 70 points count and no gold.
      EXPECT_EQ(gold - goldBefore, mode == MODE_STAGE ? 500 : 0) << ends;
      EXPECT_EQ(points - pointsBefore, mode == MODE_COMBAT ? 70 : 0) << ends;
      if (!ends) break;
      platform::toForeground();
      game.steps(400);
      ASSERT_TRUE(game.loadView());
    }
  }
}

// However it ends
TEST_F(WholeBattleTest, ALostBattleHasUsedItsFastTime) {
  for (const auto& [stage, mode] : {std::pair{20, MODE_STAGE}, std::pair{kMission, MODE_STAGE},
                                    std::pair{20, MODE_COMBAT}, std::pair{20, MODE_COLONY}}) {
    ASSERT_NO_FATAL_FAILURE(Begin(stage, mode));
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iGameSpeed = 2;
    options.m_iGameSpeed3XSeconds = 1000;
    // Puts the full 1000 seconds into storage, so that a reload without saving the used time would
    // bring them back.
    StoreSave<CXFileIOOptionsExt>();
    game.steps(300);
    const int left = options.m_iGameSpeed3XSeconds;
    EXPECT_LT(left, 1000);
    LoseFort();
    game.steps(100);
    platform::tap(673, 535);
    game.steps(100);
    ASSERT_TRUE(game.loadView());
    game.steps(5);
    // The new view may have used some more time, hence less or equal; more than what was left
    // would mean that the defeat gave time back.
    EXPECT_LE(options.m_iGameSpeed3XSeconds, left) << mode << ' ' << stage;
  }
}

TEST_F(StageEndTest, OnlyTheLastStageOfAllIsFollowedByNone) {
  for (const int number : {998, 999, 1000}) {
    // Number 999 alone has no successor among these; 1000 has one again, so a simple upper limit
    // would be wrong.
    field.params.m_iCurrentStage = number;
    EXPECT_EQ(HasNextStage(), number != 999) << number;
  }
}

TEST_F(StageEndTest, AConqueredBuildingPaysNothingThatWasPickedUp) {
  field.params.m_iGameMode = MODE_COLONY;
  stage.m_XGameResult.fGetGold = 1000;
  stage.m_iStageClearTick = 1;
  run(90);
  // A fixed 300, although 1000 had been gathered.
  EXPECT_EQ(earned(), 300);
}

TEST_F(StageEndTest, ARunThatIsLeftIsPaidOnceByTheNextView) {
  constexpr int kDoubleGold = 231;
  // Id 231 is index 6 of the items. The reference stays on the stock, which starts at a count of
  // 5.
  XGameItemStock& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO[kDoubleGold - 225] = {1, 5};
  StoreSave<CXFileIOGame>();
  stage.ResetFactoryItemsResult(kDoubleGold);
  field.params.m_iDamagedWave = field.params.m_iDamagedZombies = 500;
  stage.m_XGameResult.fGetGold = 1000;
  stage.m_XGameResult.iGems = 30;
  const float& gems = GetSave<CXFileIOGame>()->m_fGems;
  const float gemsBefore = gems;
  for (const int mode : {MODE_WAVE, MODE_ZOMBIES}) {
    const float goldBefore = earned();
    field.params.m_iGameMode = mode;
    field.scene().SetWaveModeSaved();  // now and then while the run goes on
    // Opens the game over again for the second mode; the first run has already completed it.
    stage.m_bGameOverDone = 0;
    stage.OnSetGameOver();
    // The end of the run itself pays nothing; the gold comes from the two calls of the battle UI
    // below.
    EXPECT_EQ(earned(), goldBefore) << mode;
    LoadSave<CXFileIOGame>();
    // The count falls from 5 to 4 in the first run and stays at 4 in the second: one item is used,
    // not one for each mode.
    EXPECT_EQ(stock.iCount, 4);
    // Earnings add up over both modes, so 1000 gold and 30 gems are expected after the first and
    // twice that after the second.
    const float runs = mode == MODE_WAVE ? 1 : 2;
    // Two views in a row call both payments; the second must find nothing left to pay, also after
    // the save has been loaded again.
    for (int view = 0; view < 2; ++view) {
      GetBattleUI()->SetGameWaveModeSaved();
      GetBattleUI()->SetGameZombiesModeSaved();
      LoadSave<CXFileIOGame>();
      LoadSave<CXFileIOOptionsExt>();
      EXPECT_EQ(earned(), 1000 * runs) << mode;
      EXPECT_EQ(gems, gemsBefore + 30 * runs) << mode;
    }
  }
}

}  // namespace
