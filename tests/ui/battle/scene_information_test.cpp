/*
 * Checks the buttons, windows and timers over a battle by tapping fixed screen positions and
 * reading the scene, the options and the saves afterwards. The fixture waits until the fight has
 * begun and the controls have slid into place, since a tap at a fixed position would miss them
 * before that. Taps and the back key step a few frames themselves, so their effect can be checked
 * at once. Tests that start another stage or view must fetch the scene pointer again.
 */
#include <gtest/gtest.h>

#include "app/engine.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "platform/input.h"
#include "support/running_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

// The first battle, with the HUD in its place.
class HudTest : public testing::Test {
 protected:
  // SetUp and not a constructor, because GTEST_SKIP and ASSERT return from the function; a skip
  // here also keeps the test body from running.
  void SetUp() override {
    if (!platform::assetExists("ui_battle20.sdf")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.startStage());
    scene = GetGameUIScene();
    for (int i = 0; i < 200 && scene->m_XGetReadyFight.bFight == 0; ++i) game.steps(1);
    // Twenty more frames let the controls arrive; the checks after it stop the test if the battle
    // isn't counting or the left controller isn't at 0 yet.
    game.steps(20);
    ASSERT_NE(scene->m_iBattleTick, 0);
    ASSERT_EQ(scene->m_XPlayerControllerAction.vLeft.x, 0);
  }

  void tap(float x, float y) {
    platform::tap(x, y);
    game.steps(3);
  }
  // Fills the charge first, so that minerals and whatever covers the button decide whether a unit
  // is made.
  void tapUnit() {
    CXGameUIBattleCreateButton& button = *scene->m_vecDeckButtons[0].at(0);
    button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
    tap(button.m_vPos.x, button.m_vPos.y);
  }
  void back() {
    platform::back();
    game.steps(2);
  }
  static CXFileIOOptionsExt& options() { return *GetSave<CXFileIOOptionsExt>(); }

  RunningGame game;
  CXGameUIScene* scene = nullptr;
};

TEST_F(HudTest, AutoButtonTurnsTheAutomaticBattleOnAndOff) {
  const int before = GetSave<CXFileIOGame>()->iAutoControl;
  tap(1104, 33);
  EXPECT_EQ(GetSave<CXFileIOGame>()->iAutoControl, 1 - before);
  // Reads the save from storage again: the tap must have stored the choice, not just changed it in
  // memory.
  LoadSave<CXFileIOGame>();
  EXPECT_EQ(GetSave<CXFileIOGame>()->iAutoControl, 1 - before);
}

TEST_F(HudTest, SpeedButtonGoesThroughTheSpeedsThatThePlayerHas) {
  options().m_iGameSpeed2XBought = 1;
  // With the double speed bought, the taps go from 0 to 1, back to 0 and to 1 again. Time for the
  // third speed then opens level 2 after level 1.
  const int two[] = {1, 0, 1};
  for (const int level : two) {
    tap(1030, 33);
    EXPECT_EQ(options().m_iGameSpeed, level);
  }
  options().m_iGameSpeed3XSeconds = 1000;
  tap(1030, 33);
  EXPECT_EQ(options().m_iGameSpeed, 2);
}

TEST_F(HudTest, WithoutASpeedTheButtonOffersOne) {
  options().m_iGameSpeed2XBought = 0;
  tap(1030, 33);
  EXPECT_EQ(options().m_iGameSpeed, 0);
  EXPECT_NE(scene->m_bPause, 0);
}

TEST_F(HudTest, TimedSpeedRunsOut) {
  options().m_iGameSpeed = 1;
  options().m_iGameSpeed2XSeconds = 2;
  // A second is 60 frames: with 2 seconds the speed still holds after 60 and has ended after 120.
  game.steps(60);
  EXPECT_EQ(options().m_iGameSpeed, 1);
  game.steps(60);
  EXPECT_EQ(options().m_iGameSpeed, 0);
  EXPECT_EQ(options().m_iGameSpeed2XSeconds, 0);
  EXPECT_NE(scene->m_bSpeedEnd, 0);
}

TEST_F(HudTest, ABoughtSpeedOutlastsATimedOne) {
  options().m_iGameSpeed2XBought = 1;
  options().m_iGameSpeed2XSeconds = 1;
  options().m_iGameSpeed = 1;
  // Three seconds, well past the one that was timed; the purchase must keep the level at 1.
  game.steps(180);
  EXPECT_EQ(options().m_iGameSpeed, 1);
}

TEST_F(HudTest, BackKeyPauses) {
  back();
  EXPECT_NE(scene->m_bPause, 0);
  EXPECT_EQ(options().m_iPauseUsed, 1);
}

// The pause leads home, where a victory that hasn't paid yet would be lost.
TEST_F(HudTest, ABattleThatIsDecidedIsNotPaused) {
  options().m_iGameSpeed2XBought = 0;  // its button offers one
  // Loser 1 is a victory and loser 0 a defeat. The loop variable is also the expected
  // m_bResultShown, as just the victory shows a result here.
  for (const int loser : {1, 0}) {
    ASSERT_TRUE(game.startStage());
    scene = GetGameUIScene();
    for (int i = 0; i < 200 && IsFightOnHold(); ++i) game.steps(1);
    GetLiveBase(loser)->OnSendMessage(kMessageRelease, GetLiveBase(1 - loser));
    ASSERT_TRUE(IsBattleEnding());
    // A round takes 2 + 3 + 3 = 8 frames, so ten rounds press through 80 frames of the ending, and
    // ten more bring the result.
    for (int i = 0; i < 10; ++i) {
      back();
      tap(60, 40);
      tap(1030, 33);
      EXPECT_EQ(scene->m_bPause, 0) << loser;
    }
    EXPECT_FALSE(GetBattleUI()->m_pGameUIShop->IsOpen());
    game.steps(10);
    EXPECT_EQ(GetGameUIStage()->m_bResultShown, loser);
  }
}

TEST_F(HudTest, AMissionAsksWhetherToLeaveIt) {
  CXGameUIParams::GetInstPtr()->m_iStageKind = 1;
  back();
  EXPECT_NE(scene->m_bPause, 0);  // nobody fights on meanwhile
  // A reference to the live list, which is why it can be found empty after the answer.
  const auto& popups = GetBattleUI()->m_vecPopUp;
  ASSERT_EQ(popups.size(), 1u);
  EXPECT_EQ(popups[0]->m_iKind, kPopUpLeaveMission);
  game.steps(40);  // what has just come up takes no press
  tap(465, 405);   // no
  game.steps(5);
  EXPECT_TRUE(popups.empty());
  // Refusing closes the question but not the pause below it.
  EXPECT_NE(scene->m_bPause, 0);
  EXPECT_FALSE(GetView()->IsNextView());
}

TEST_F(HudTest, TheAnswerCountsAlsoAfterAPhoneCall) {
  CXGameUIParams::GetInstPtr()->m_iStageKind = 1;
  back();
  platform::toBackground();
  platform::toForeground();
  game.steps(2);
  ASSERT_NE(scene->m_bPause, 0);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  // Sets the answer directly, so the test depends on the pop-up having survived the background and
  // not on where its button is.
  GetBattleUI()->m_vecPopUp[0]->m_iResult = 1;  // yes
  game.steps(3);
  EXPECT_TRUE(GetView()->IsNextView());
}

// They open by themselves, whenever the server brings something.
TEST_F(HudTest, WindowsOverAMarchTakeTheTouches) {
  Params().m_iGameMode = MODE_SHARK;
  Params().m_iBattleReady = 1;
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  // The new view has its own scene; the pointer from SetUp must not be used any more.
  scene = GetGameUIScene();
  game.steps(100);
  GetBattleUI()->m_vecPopUp.clear();
  // A reference that follows the minerals, next to a copy of their maximum: a unit made through
  // the window would show as a difference.
  float& minerals = scene->m_XBattleGAS[0].fGAS;
  const float most = scene->m_XBattleGAS[0].fGASMax;
  // Pointers to members let both windows go through the same checks: neither pause nor unit button
  // answers, yet the battle tick goes on.
  for (int CXGameUIScene::*window :
       {&CXGameUIScene::m_iGameServerGift, &CXGameUIScene::m_iGameEventDaily}) {
    scene->*window = 1;
    minerals = most;
    const int tick = scene->m_iBattleTick;
    tap(60, 40);  // pause
    tapUnit();
    EXPECT_EQ(scene->m_bPause, 0);
    EXPECT_EQ(minerals, most);
    EXPECT_GT(scene->m_iBattleTick, tick);
    EXPECT_NE(scene->*window, 0);
    scene->*window = 0;
  }
  game.steps(40);  // what the window uncovers takes no press at once
  Registry().AddGameUIGift(GIFT_GOLD, 700, 4);
  game.steps(40);
  // Taken before collecting. The check allows more than 700 on top, since the march runs on and
  // may earn as well.
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  tap(855, 257);  // collect
  game.steps(40);
  tap(568, 480);
  EXPECT_GE(GetSave<CXFileIOGame>()->m_fGold, gold + 700);
  game.steps(40);
  tap(975, 70);
  EXPECT_EQ(scene->m_iGameServerGift, 0);
  // The counterpart of the loop above: with the window closed the same taps must again spend
  // minerals and pause.
  tapUnit();
  EXPECT_LT(minerals, most);
  tap(60, 40);
  EXPECT_NE(scene->m_bPause, 0);
}

TEST_F(HudTest, TipsCloseByThemselves) {
  // Tick 1 starts the count; the tip is still there after 140 frames and gone by 180, when both
  // fields are 0 again.
  scene->m_iTipsTick = 1;
  scene->m_iTipsKind = 1;
  game.steps(140);
  EXPECT_NE(scene->m_iTipsTick, 0);
  game.steps(40);
  EXPECT_EQ(scene->m_iTipsTick, 0);
  EXPECT_EQ(scene->m_iTipsKind, 0);
}

TEST_F(HudTest, CutInEndsWithAFlash) {
  scene->m_iCutSceneIn = 1;
  game.steps(2);
  EXPECT_EQ(scene->IsCutScene(), 1);
  // After 42 frames in all both the cut-in and its effect must be over.
  game.steps(40);
  EXPECT_EQ(scene->IsCutScene(), 0);
  EXPECT_EQ(scene->m_iCutSceneFx, 0);
}

}  // namespace
