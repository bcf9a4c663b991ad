/*
 * Each test takes the player's fort away with LoseFort and watches what the following steps bring.
 * What happens depends on the stock of revivals: where a test puts some in before Begin, a new
 * fort comes and one revival is spent, and otherwise the defeat runs on to its buttons. The number
 * of steps after the loss matters, since the buttons don't answer at once.
 */
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/ui_button.h"
#include "data/item_ids.h"
#include "data/object_names.h"
#include "support/whole_battle.h"
#include "ui/battle/items/item.h"
#include "ui/battle/stage/stage_layout.h"

namespace {

using ReviveTest = WholeBattleTest;

// The buttons come up where he orders units, and one of them gives the mission up.
TEST_F(ReviveTest, WhoStillOrdersUnitsDoesNotGiveHisMissionUp) {
  // Twelve taps with 8 steps each cover the first 96 steps after the loss, all on the place of the
  // button that leaves the mission. The next test waits 100 steps before it taps there, and then
  // the tap counts.
  ASSERT_NO_FATAL_FAILURE(Begin(kMission));
  LoseFort();
  for (int i = 0; i < 12; ++i) {
    platform::tap(kRightButton.vPos.x, kRightButton.vPos.y);
    game.steps(8);
  }
  EXPECT_NE(GetGameUIStage()->m_iGameOverTick, 0);  // not the next battle
  EXPECT_FALSE(GetView()->IsNextView());
}

// Again, home, where the mission waits, or on without it
TEST_F(ReviveTest, ALostMissionLeavesThreeWays) {
  // Where to tap, whether a battle follows at once, and whether the mission is still set when the
  // next battle begins.
  struct Way {
    PVRTVec2 vTap;
    bool bBattle, bMission;
  };
  for (const auto& [tap, battle, mission] :
       {Way{kOKButton.vPos, true, true}, Way{{568, 240}, false, true},
        Way{kRightButton.vPos, true, false}}) {
    ASSERT_NO_FATAL_FAILURE(Begin(kMission));
    LoseFort();
    game.steps(100);
    platform::tap(tap.x, tap.y);
    game.steps(5);
    ASSERT_TRUE(game.loadView());
    game.steps(5);
    EXPECT_EQ(scene().m_iBattleTick != 0, battle);
    // The way home shows only the hub, so a battle has to be started from there to see if the
    // mission has waited. Notices are closed first, as they could take the tap.
    if (!battle) {
      CloseNotices();
      Tap(kBattleButton);
      ASSERT_TRUE(game.loadView());
    }
    EXPECT_EQ(Params().m_iStageKind != MISSION_NONE, mission);
  }
}

// Returns the saved entry itself, so a test can fill it before a battle and read the count
// afterwards. The list begins with the first factory item, hence the subtraction.
XGameItemStock& GetRevivals() {
  return GetSave<CXFileIOGame>()->m_XFactoryItemIO[kFactoryRevival - kFirstFactoryItem];
}

// "A lost battle goes on with a new fort", once, and a march from where the old one fell.
TEST_F(ReviveTest, AMissionGoesOnWithANewFort) {
  for (const int stage : {kMission, kMarch}) {
    XGameItemStock& stock = GetRevivals() = {1, 3};
    ASSERT_NO_FATAL_FAILURE(Begin(stage));
    const float place = GetLiveBase(0)->m_vTransform.x;
    const int way = Params().m_iBaseMovementShark;
    // Only a march has moved its fort by now; for a mission the way is 0, and the comparison of
    // ways below is met trivially.
    EXPECT_EQ(way > 0, stage == kMarch);
    LoseFort();
    game.steps(100);
    ASSERT_NE(GetLiveBase(0), nullptr);
    EXPECT_GE(GetLiveBase(0)->m_vTransform.x, place);
    EXPECT_GE(Params().m_iBaseMovementShark, way);
    EXPECT_FALSE(IsBattleEnding());
    EXPECT_EQ(stock.iCount, 2);
    game.steps(600);
    EXPECT_NE(Params().m_iStageKind, MISSION_NONE);
    // Two revivals are still in stock at the second loss, yet no fort may come: the limit is one
    // for each battle, not the stock.
    LoseFort();
    game.steps(200);
    EXPECT_EQ(GetLiveBase(0), nullptr);
    EXPECT_FALSE(GetView()->IsNextView());  // he is asked what to do
  }
}

// The bomb is called 2 steps before the fort is lost, so it is still to come at that time. The
// shots are searched after each single step, because the bomb may be gone again soon. When it is
// found, the new fort must be standing.
TEST_F(ReviveTest, ABombThatWasCalledFallsBeforeTheNewFort) {
  GetRevivals() = {1, 3};
  ASSERT_NO_FATAL_FAILURE(Begin(20));
  scene().m_pXGameUIItemManager->Add(0, ID_COUNTITEM_NUCLEAR, 100)->OnUseItem();
  game.steps(2);
  LoseFort();
  bool fell = false;
  for (int i = 0; i < 800 && !fell; ++i) {
    game.steps(1);
    for (const CXObj* shot : GetObjManager()->m_listType[kGroupPlayerShoot])
      fell = fell || shot->GetNameID() == objectName("Shoot-ID_SPRITE_NUCLEARBOMB");
  }
  EXPECT_TRUE(fell);
  EXPECT_NE(GetLiveBase(0), nullptr);
}

// Nobody is left to win by.
TEST_F(ReviveTest, WhoFellsTheBossesAfterHisOwnFortWins) {
  // The boss dies directly after the loss, with no step between them. The battle must end in a
  // result, and one of the three revivals is spent nevertheless.
  const XGameItemStock& stock = GetRevivals() = {1, 3};
  ASSERT_NO_FATAL_FAILURE(Begin(kBosses));
  LoseFort();
  CXPlayer* boss = Params().m_llBattleValues[0];
  boss->m_fHP = 0;
  boss->OnMotionDead(GetLiveBase(1), 0);
  game.steps(250);
  EXPECT_EQ(GetGameUIStage()->m_bResultShown, 1);
  EXPECT_FALSE(GetView()->IsNextView());
  EXPECT_EQ(stock.iCount, 2);
}

// The group can hold other kinds of objects as well; the cast gives null for those, and they add
// 0.
int CountGunButtons(int side) {
  int count = 0;
  for (CXObj* obj : GetObjManager()->m_listType[kGroupButton]) {
    const auto* button = dynamic_cast<const CXUIButton*>(obj);
    count += button != nullptr && button->m_iGroupBase == side;
  }
  return count;
}

// Side 2 is the ally. His number of buttons before the loss is the measure for both forts
// afterwards: the new one must get as many, and his own must be neither taken away nor doubled.
TEST_F(ReviveTest, AnAllysFortKeepsItsGuns) {
  GetRevivals() = {1, 3};
  Params().m_iZombiesModeType = 1;
  ASSERT_NO_FATAL_FAILURE(Begin(20, MODE_ZOMBIES));
  const int guns = CountGunButtons(2);
  EXPECT_GT(guns, 0);
  LoseFort();
  game.steps(120);
  ASSERT_NE(GetLiveBase(0), nullptr);
  EXPECT_EQ(CountGunButtons(0), guns);
  EXPECT_EQ(CountGunButtons(2), guns);
}

}  // namespace
