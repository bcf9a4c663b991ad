/*
 * Plays the opening battle frame by frame and checks how units, minerals and enemies are produced.
 * The fixture brings the game to the moment the hold on the fight ends; each test then writes
 * charge, minerals or save data directly and either steps frames, taps a button or calls a single
 * check of the scene. Calling a check directly gives exact amounts, while stepped frames need
 * tolerances because income goes on meanwhile. The scene, the parameters and the saves are reached
 * through global getters, so tests that switch the game mode set MODE_STAGE again at their end.
 */
#include <gtest/gtest.h>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/unit_families.h"
#include "platform/input.h"
#include "support/draws.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/lineup.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"

namespace {

using Button = CXGameUIBattleCreateButton;

// The first battle of a new player, from the moment in which both sides may move.
class ProductionTest : public testing::Test {
 protected:
  // EXPECT is used because the ASSERT macros return from the function, which a constructor doesn't
  // allow. A failure here therefore doesn't keep the test body from running.
  ProductionTest() {
    EXPECT_TRUE(game.startStage());
    // The limit of 300 frames turns a hold that never ends into a failed check instead of an
    // endless loop.
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    game.steps(1);
    EXPECT_FALSE(IsFightOnHold());
  }

  CXGameUIScene& scene() { return *GetGameUIScene(); }
  XBattleGAS& gas(int side) { return scene().m_XBattleGAS[side]; }
  // Needs a filled first row: front() of an empty vector is undefined.
  Button& unitButton() { return *scene().m_vecDeckButtons[0].front(); }
  Button& mineralButton() { return *scene().m_vecPlayerButtons.front(); }
  size_t units(int team) { return GetObjManager()->m_vecUnits[team].size(); }
  // Reads the position at the moment of the tap, so it also hits a button that has moved, and
  // steps two frames so that callers can check the result at once.
  void tap(const Button& button) {
    platform::tap(button.m_vPos.x, button.m_vPos.y);
    game.steps(2);
  }

  RunningGame game;
};

TEST(ProductionRows, EveryUnitThatCanBeOwnedHasOne) {
  // The ids of a family are consecutive, from iFirstObject up to iFirstObject + iCount - 1; a gap
  // in the table is reported with its id.
  for (const XUnitFamily& family : kUnitFamilies)
    for (int unit = 0; unit < family.iCount; ++unit)
      EXPECT_NE(FindProductionRow(family.iFirstObject + unit), nullptr)
          << family.iFirstObject + unit;
}

// The decks fill them when the battle begins to count.
TEST(ProductionRows, NoEmptyCardFlashesAtTheStart) {
  // Starts its own game, since the fixture would already have run past the first counted frame.
  RunningGame game;
  ASSERT_TRUE(game.startStage(1));
  CXGameUIScene& scene = *GetGameUIScene();
  // Counts the draw calls of the button row; zero means that not even an empty card was drawn.
  const auto row = [&scene] { return Trace([&scene] { scene.OnDrawUICreateButton(); }).size(); };
  scene.m_iBattleTick = 1;
  EXPECT_EQ(row(), 0u);
  game.steps(1);
  EXPECT_GT(row(), 0u);
}

// Three taps, of which just the middle one meets both conditions: full minerals without charge,
// both full, then full charge without minerals.
TEST_F(ProductionTest, ATapMakesAUnitForItsPriceAndCharge) {
  Button& button = unitButton();
  gas(0).fGAS = gas(0).fGASMax;
  button.m_XCoolTime.fCharge = 0;
  tap(button);
  EXPECT_EQ(button.m_iProducedTotal, 0);  // not charged

  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
  game.steps(1);
  tap(button);
  EXPECT_EQ(button.m_iProducedTotal, 1);
  EXPECT_EQ(units(0), 1u);
  // The price is 50; the tolerance of 2 leaves room for what is earned during the frames of the
  // tap.
  EXPECT_NEAR(gas(0).fGAS, gas(0).fGASMax - 50, 2);
  // The purchase empties the charge, which may have begun to grow again by now, hence a bound and
  // not zero.
  EXPECT_LT(button.m_XCoolTime.fCharge, 10);

  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
  gas(0).fGAS = 0;
  game.steps(1);
  tap(button);
  EXPECT_EQ(button.m_iProducedTotal, 1);  // too poor
}

TEST_F(ProductionTest, MineralLevelsRaiseMaximumIncomeAndPrice) {
  Button& button = mineralButton();
  // A copy, not a reference: the expectations below are reckoned from the values before the
  // upgrade.
  const XBattleGAS before = gas(0);
  gas(0).fGAS = gas(0).fGASMax;
  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
  tap(button);
  EXPECT_NEAR(gas(0).fGAS, before.fGASMax - 100, 2);  // its own price, not the next one's
  // Together with the tap this makes two levels: the rate grows by 1.25 twice, the price goes from
  // 100 over 180 to 340, and the base stands at level 2.
  button.SetUpgradeBaseLV(scene().m_pXBase[0]);
  EXPECT_FLOAT_EQ(gas(0).fGASMax, before.fGASMax + 300);
  EXPECT_FLOAT_EQ(gas(0).fGASRate, before.fGASRate * 1.25f * 1.25f);
  EXPECT_FLOAT_EQ(button.m_fBattleGAS, 100 + 80 + 160);
  EXPECT_EQ(scene().m_pXBase[0]->AsBox()->m_iBaseUpgradeLV, 2);
  button.m_iPressCount = 4;
  // The maximum has risen since the first tap, so the minerals are filled again; neither they nor
  // the charge can then be what stops the fifth press.
  gas(0).fGAS = gas(0).fGASMax;
  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
  tap(button);
  EXPECT_EQ(button.m_iPressCount, 4);  // the highest
}

// No frame is stepped here, so each call of OnCheckBattleGAS is one payment and can be compared
// exactly.
TEST_F(ProductionTest, IncomeNeedsABaseAndStaysWithinItsLimits) {
  gas(0).fGAS = 10;
  scene().OnCheckBattleGAS(0);
  EXPECT_FLOAT_EQ(gas(0).fGAS, 10 + gas(0).fGASRate);
  // A running booster adds 2 percent of the maximum to the normal rate. The sum has the rate twice
  // because the payment above is still in it.
  gas(0).iCoolTimeItemTick = 1;
  scene().OnCheckBattleGAS(0);
  EXPECT_FLOAT_EQ(gas(0).fGAS, 10 + 2 * gas(0).fGASRate + gas(0).fGASMax * 0.02f);
  gas(1).fGAS = gas(1).fGASMax / 2;
  scene().OnCheckBattleGAS(1);
  EXPECT_LT(gas(1).fGAS, gas(1).fGASMax / 2 + 1);  // the booster is the player's
  // A full store must stay exactly at its maximum, not rise above it by one payment.
  gas(0).fGAS = gas(0).fGASMax;
  scene().OnCheckBattleGAS(0);
  EXPECT_EQ(gas(0).fGAS, gas(0).fGASMax);

  CXBox& base = *scene().m_pXBase[0]->AsBox();
  // Kept so that the base can be healed again; otherwise the next check would pass because of the
  // dead base and not because of the game over.
  const float health = base.m_fHP;
  gas(0).fGAS = 10;
  base.m_fHP = 0;
  scene().OnCheckBattleGAS(0);
  EXPECT_EQ(gas(0).fGAS, 10);
  base.m_fHP = health;
  GetGameUIStage()->m_iGameOverTick = 1;
  scene().OnCheckBattleGAS(0);
  EXPECT_EQ(gas(0).fGAS, 10);
  GetGameUIStage()->m_iGameOverTick = 0;

  // Combat sides earn only what is left of their reserve.
  CXGameUIParams::GetInstPtr()->m_iGameMode = MODE_COMBAT;
  XBattleGAS& reserve = scene().m_XBattleGASReserve[0];
  // Without the booster the payment is the bare rate, which is what the reserve must lose: 100
  // becomes 100 minus the rate.
  gas(0).iCoolTimeItemTick = 0;
  reserve.fGAS = 100;
  scene().OnCheckBattleGAS(0);
  EXPECT_FLOAT_EQ(reserve.fGAS, 100 - gas(0).fGASRate);
  reserve.fGAS = 0;
  const float before = gas(0).fGAS;
  scene().OnCheckBattleGAS(0);
  EXPECT_EQ(gas(0).fGAS, before);
  CXGameUIParams::GetInstPtr()->m_iGameMode = MODE_STAGE;
}

TEST_F(ProductionTest, WavesRiseInBothSeasons) {
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  params.m_iGameMode = MODE_WAVE;
  for (const int season : {0, 1}) {
    CXGameUISingletons::GetInstPtr()->m_iSeasonWave = season;
    params.m_iCurrentWave = 50;
    game.steps(100);
    // In whole numbers 100 / 2 / 5 is 10, less one for a wave not yet complete: from 50 at least
    // 59 must be reached.
    EXPECT_GE(params.m_iCurrentWave, 50 + 100 / 2 / 5 - 1) << season;
    EXPECT_EQ(GetGameUIStage()->m_XBaseLevelIO[1][0].fLV,
              static_cast<float>(params.m_iCurrentWave));
  }
  params.m_iGameMode = MODE_STAGE;
}

TEST_F(ProductionTest, EnemiesComeWhenTheirTimeHasCome) {
  ASSERT_FALSE(scene().m_vecEnemyUnits.empty());
  // Waits up to 3000 frames for the first spawn, without fixing the frame in which it comes.
  for (int i = 0; i < 3000 && scene().m_iEnemySpawnCount == 0; ++i) game.steps(1);
  EXPECT_GT(scene().m_iEnemySpawnCount, 0);

  Button& button = *scene().m_vecEnemyUnits.front();
  CXBox& base = *scene().m_pXBase[1]->AsBox();
  // The lock holds a kind and a threshold in one number, here kStartByBase plus 300. The
  // comparison is strict: 300 keeps the button locked, 301 clears the lock to 0.
  button.m_iLockValue = kStartByBase + 300;
  base.m_iBaseShieldFx = 300;
  button.OnCheckEnemy();
  EXPECT_NE(button.m_iLockValue, 0);
  base.m_iBaseShieldFx = 301;
  button.OnCheckEnemy();
  EXPECT_EQ(button.m_iLockValue, 0);
}

TEST_F(ProductionTest, TheTrainingShowsNoOtherLesson) {
  scene().m_iDeckCount[1] = 1;  // how to reach them is shown once
  CXGameUISingletons::GetInstPtr()->m_iTutorial = 1;
  for (int i = 0; i < 300 && !scene().IsButtonTutorial(); ++i) game.steps(1);
  ASSERT_TRUE(scene().IsButtonTutorial());
  // Draw counts with the deck lesson at stage 3 and at stage 4. They must be equal, and the first
  // above zero, since two empty traces would be equal as well.
  size_t draws[2];
  for (const int taught : {0, 1}) {
    GetSave<CXFileIOOptionsExt>()->m_iNewDeckStage = 3 + taught;
    draws[taught] = Trace([this] { scene().OnDrawUIButtonTutorial(); }).size();
  }
  EXPECT_GT(draws[0], 0u);
  EXPECT_EQ(draws[0], draws[1]);
}

TEST_F(ProductionTest, AutomaticPlayProducesByItself) {
  GetSave<CXFileIOGame>()->iAutoControl = 1;
  // Waits for two units without a tap, so a single production that doesn't repeat isn't enough.
  for (int i = 0; i < 3000 && unitButton().m_iProducedTotal < 2; ++i) game.steps(1);
  EXPECT_GE(unitButton().m_iProducedTotal, 2);
}

TEST_F(ProductionTest, ChargeFollowsStopsAndArmours) {
  Button& button = unitButton();
  button.m_XCoolTime.fCharge = 3;
  const int tick = button.m_iTick;
  // While the stop counts, OnCheck must leave both the charge and the button's own tick as they
  // are.
  gas(0).iProduceStopTick = 1;
  button.OnCheck();
  EXPECT_EQ(button.m_XCoolTime.fCharge, 3);
  EXPECT_EQ(button.m_iTick, tick);

  // With this special id the price is neither the plain value nor a simple maximum: 50 gives 8000,
  // and 9000 gives 11000.
  button.m_iSpecialID = 140000;
  button.m_fBattleGAS = 50;
  EXPECT_EQ(button.GetPrice(), 8000);
  button.m_fBattleGAS = 9000;
  EXPECT_EQ(button.GetPrice(), 8000 + 3000);
  // Only the part above 5300 is shortened: 7300 is 5300 plus 2000, and 2000 times 0.7 gives 1400,
  // so 6700 remain.
  button.m_XCoolTimeBase.fMax = 7300;
  button.OnCheckPlayer();
  EXPECT_FLOAT_EQ(button.m_XCoolTime.fMax, 5300 + 2000 * 0.7f);
}

TEST_F(ProductionTest, DecksFillTheButtons) {
  CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  save.m_XPlayerLevelIO[kLevelBugs][5].bBuy = 1;
  save.m_XPlayerLevelIO[kLevelHeroes][2].bBuy = 1;
  save.m_XPlayerLevelIO[kLevelHeroes][2].XParts[ID_PARTS04].fLV = 2;
  // Slot number 47 must come out as id 3, whose purchase and parts stand at index 2 of the levels.
  // Among the bugs this test buys just index 5, so 20005 fills its button while 20001 leaves one
  // disabled.
  save.m_XBattleSlot[kLevelHeroes][1] = {1, 47};
  save.m_XBattleSlot[kLevelHeroes][2] = {1, 30};  // before the first hero: counts as him
  save.m_XBattleSlot[kLevelHeroes][3] = {1, 20001};
  save.m_XBattleSlot[5][0] = {1, 20005};
  // The battle has dropped the rows of decks that the player lacks.
  scene().ReleaseBattleCreateButton();
  // The rows are built anew before the reset, because the reset fills buttons that exist from the
  // slots of the save.
  scene().CreateBattleButton();
  scene().m_iBattleTick = 1;  // later it keeps its units
  scene().ResetBattleCreateButtons();
  const auto& deck = scene().m_vecDeckButtons[0];
  EXPECT_EQ(deck[1]->m_iID, 3);
  EXPECT_EQ(deck[1]->m_fBattleGAS, 100);  // half of its price
  EXPECT_EQ(deck[2]->m_iID, 1);
  EXPECT_FALSE(deck[3]->m_bProduceEnabled);
  EXPECT_EQ(CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[0][2].iObjectID, 3);

  // Id 3 is no longer in any slot set here, so its entry at index 2 must go back to 0 and not keep
  // the old hero.
  save.m_XBattleSlot[kLevelHeroes][1] = {1, 45};  // he leaves the deck
  scene().ResetBattleCreateButtons();
  EXPECT_EQ(CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[0][2].iObjectID, 0);

  // A pointer to the button itself, to prove that the same object moves up a row. It is valid
  // until the buttons are released.
  const Button* bug = scene().m_vecDeckButtons[2][0];
  EXPECT_EQ(bug->m_iID, 730);
  // The middle row is empty, so the third moves into its place: the button changes its vector and
  // its m_iRow, and row 2 is left empty.
  scene().ResetNewDeckBattleCreateButtons();
  ASSERT_FALSE(scene().m_vecDeckButtons[1].empty());
  EXPECT_EQ(scene().m_vecDeckButtons[1][0], bug);
  EXPECT_EQ(bug->m_iRow, 1);
  EXPECT_TRUE(scene().m_vecDeckButtons[2].empty());
  scene().SetNewDeckBattleCreateButtons(1);
  EXPECT_EQ(scene().m_iDeckCount[1], 1);
  scene().ResetBattleCreateButtons();
  EXPECT_EQ(bug->m_iID, 730);  // still reads the second deck
}

TEST_F(ProductionTest, ADragBringsTheRowBehindToTheFront) {
  // Gives the row behind a card; the checks below take its front().
  GetSave<CXFileIOGameExt>()->m_XBattleSlot[4][0] = {1, 45};
  scene().ReleaseBattleCreateButton();
  scene().CreateBattleButton();
  scene().ResetBattleCreateButtons();
  for (int row : {1, 2}) scene().SetNewDeckBattleCreateButtons(row);
  Button& front = unitButton();
  // A copy, since the button moves away from here and the other one must arrive at exactly this
  // place.
  const PVRTVec3 place = front.m_vPos;
  platform::press(place.x, place.y);
  game.steps(1);
  platform::drag(place.x, place.y - 25);
  // The finger stays down for 20 frames, 25 above the start, before it is lifted.
  game.steps(20);
  platform::release(place.x, place.y - 25);
  game.steps(2);
  EXPECT_EQ(front.m_iRow, 1);
  // The row behind stands 10 to the right and 10 higher than the front one.
  EXPECT_EQ(front.m_vPos, place + PVRTVec3(10, -10, 0));
  // The vectors keep their buttons: what changes is m_iRow and the position, so the front card is
  // now found in vector 1.
  EXPECT_EQ(scene().m_vecDeckButtons[1].front()->m_iRow, 0);
  EXPECT_EQ(scene().m_vecDeckButtons[1].front()->m_vPos, place);
  EXPECT_EQ(front.m_iProducedTotal, 0);
}

TEST_F(ProductionTest, ValuesGrowWithStageAndDifficulty) {
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  float value = 100;
  params.m_iCurrentStage = 20;
  // 20 stages at 0.01 each add a fifth: 100 becomes 120. Play level 2 at 0.1 does the same to
  // that: 144.
  scene().GetChangedStageLV(value, 0.01f);
  EXPECT_FLOAT_EQ(value, 120);
  GetSave<CXFileIOGame>()->m_iPlayLevel = 2;
  scene().GetChangedModeLV(value, 0.1f);
  EXPECT_FLOAT_EQ(value, 144);
  params.m_iGameMode = MODE_WAVE;
  params.m_iCurrentWave = 50;
  scene().GetChangedModeLV(value, 0.1f);
  EXPECT_FLOAT_EQ(value, 144);
  // In wave mode the wave counts instead of the stage: 1 - 50 * 0.03 is below zero, and the value
  // stops at 0. Stage 20 would still leave 0.4 of it.
  scene().GetChangedStageLV(value, -0.03f);
  EXPECT_EQ(value, 0);
  value = 10;
  scene().m_iBattleTick = 109000;
  scene().SetTimeOverGameLevel(value, 0);
  EXPECT_FLOAT_EQ(value, 20);
  // The value isn't reset between the calls, so this one starts from 20 and multiplies it by 20.
  scene().m_iBattleTick = 999999;
  scene().SetTimeOverGameLevel(value, 0);
  EXPECT_FLOAT_EQ(value, 400);
  params.m_iGameMode = MODE_STAGE;
}

}  // namespace
