/*
 * Follows gifts from the registry's queue into the saved gift box and out again as currency. The
 * plain tests call the scene directly through a BattleHub and then reload the save, so they judge
 * what was stored and not what is in memory. The fixture tests drive a running game with taps and
 * steps, and two of them replay the saves recorded along the way to show that a gift and its
 * effect are never stored apart.
 */
#include <gtest/gtest.h>

#include "data/game_gift.h"
#include "support/battle_hub.h"
#include "support/hub_test.h"
#include "support/saves_at_kills.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/reward_parts.h"
#include "ui/widgets/popup.h"

namespace {

// What the file knows
const XFileGameGift (&SavedGifts())[64] {
  LoadSave<CXFileIOGameGift>();
  return GetSave<CXFileIOGameGift>()->m_XFileGameGift;
}

std::vector<int> AmountsInBox() {
  std::vector<int> amounts;
  for (const XFileGameGift& gift : SavedGifts())
    if (gift.m_iGiftUse != 0) amounts.push_back(gift.m_iGiftAmount);
  return amounts;
}

// Assigning a whole record also resets its other fields, which is why a place filled here has bNew
// at 0.
void FillBox(std::initializer_list<int> places) {
  for (int place : places)
    GetSave<CXFileIOGameGift>()->m_XFileGameGift[place] = {.m_iGiftUse = 1, .m_iGiftAmount = 7};
  StoreSave<CXFileIOGameGift>();
}

// The braces choose the list overload, so this does not call itself. The condition has already
// lowered count: FillBox(3) fills places 2, 1 and 0.
void FillBox(int count) {
  while (count-- > 0) FillBox({count});
}

// Queues the gifts first and hands them over in one call, so the scene sees them as one delivery.
void Bring(std::initializer_list<int> gems) {
  for (int amount : gems) Registry().AddGameUIGift(GIFT_GEMS, amount, 2);
  GetGameUIScene()->OnSetGameGift();
}

}  // namespace

TEST(GiftBox, GiftsTakeTheFreePlacesOfTheSave) {
  BattleHub hub;
  FillBox({0, 2});
  // Places 0 and 2 are taken, so 10 goes to place 1 and 20 to place 3.
  Bring({10, 20});
  EXPECT_EQ(SavedGifts()[1].m_iGiftAmount, 10);
  EXPECT_EQ(SavedGifts()[3].m_iGiftAmount, 20);
  EXPECT_EQ(SavedGifts()[3].bNew, 1);
  EXPECT_EQ(SavedGifts()[0].bNew, 0);
  EXPECT_EQ(AmountsInBox().size(), 4u);
  EXPECT_TRUE(hub.singletons->m_pvXGameUIGift.empty());
  EXPECT_EQ(hub.scene->m_iGameServerGiftWait, 1) << "the box opens by itself";
}

TEST(GiftBox, WhatWaitedOnTheServerAtTheStartDoesNotOpenTheBox) {
  BattleHub hub;
  // The hold covers a single delivery: the first Bring uses it up and the second opens the box.
  hub.scene->m_bGameServerGiftHold = 1;
  Bring({10});
  EXPECT_EQ(hub.scene->m_iGameServerGiftWait, 0);
  Bring({10});
  EXPECT_EQ(hub.scene->m_iGameServerGiftWait, 1);
}

TEST(GiftBox, TheLastPlaceIsUsed) {
  BattleHub hub;
  // Fills places 0 to 48. The array has 64 entries, but place 49 is the last one the box uses.
  FillBox(49);
  Bring({10});
  EXPECT_EQ(SavedGifts()[49].m_iGiftAmount, 10);
  EXPECT_TRUE(hub.ui->m_vecPopUp.empty());
}

TEST(GiftBox, GiftsWithoutAPlaceArePaidAtOnce) {
  BattleHub hub;
  FillBox(48);
  GetSave<CXFileIOGame>()->m_fGems = 0;
  // Two places are left for three gifts, and none of them is put in the box: the count stays 48
  // and 1500 + 20 + 3 gems are paid. One general message and one for each gift make four.
  Bring({1500, 20, 3});
  EXPECT_EQ(AmountsInBox().size(), 48u);
  LoadSave<CXFileIOGame>();
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 1523);
  ASSERT_EQ(hub.ui->m_vecPopUp.size(), 4u);
  EXPECT_EQ(hub.ui->m_vecPopUp[0]->m_strMessage1, GameText(kTextButtons, 10));
  EXPECT_EQ(hub.ui->m_vecPopUp[1]->m_strMessage1, GameText(kTextButtons, 19) + "\n" +
                                                      GameText(kTextButtons, 12) + "1,500\n" +
                                                      GameText(kTextButtons, 18));
}

class GiftBoxTest : public HubTest {
 protected:
  GiftBoxTest() : HubTest(PracticeStore()) {}
};

// Players end the game while the message still thanks them.
TEST_F(GiftBoxTest, TheBonusOfAPurchaseIsSavedWhileItsMessageIsOpen) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGems);
  game.steps(20);
  // Entering the hub may leave gifts in the box, so the purchase is measured as a difference.
  const size_t before = AmountsInBox().size();
  platform::tap(170 + 438, 320 - 23);
  for (int frame = 0; frame < 60 && GetBattleUI()->m_vecPopUp.empty(); ++frame) game.steps(1);
  game.steps(1);
  ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
  EXPECT_EQ(AmountsInBox().size(), before + 1);
}

TEST_F(GiftBoxTest, GiftsAreTakenOnceWheneverTheGameIsKilled) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  FillBox(3);
  scene().m_iGameServerGift = 1;
  game.steps(3);
  // Three gifts of 7 add 21 to the gold. The sum is taken before the tap, and recording starts
  // after it, so the recorded saves all belong to the taking.
  const float all = GetSave<CXFileIOGame>()->m_fGold + 3 * 7;
  SavesAtKills kills(game.saves);
  platform::tap(kAcceptAll.vPos.x, kAcceptAll.vPos.y);
  game.steps(3);
  ASSERT_TRUE(AmountsInBox().empty());
  kills.ForEach([all] {
    CXFileIO saves;
    saves.LoadForBattleView();
    float gold = saves.Get<CXFileIOGame>().GetClass()->m_fGold;
    // Amounts are added without looking at m_iGiftUse, so a taken gift must lose its amount in the
    // same save that gains the gold.
    for (const XFileGameGift& gift : saves.Get<CXFileIOGameGift>().GetClass()->m_XFileGameGift)
      gold += static_cast<float>(gift.m_iGiftAmount);
    EXPECT_EQ(gold, all);
  });
}

TEST_F(GiftBoxTest, ATenthStageIsWonWithItsGiftWheneverTheGameIsKilled) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(9));
  ASSERT_TRUE(game.startStage(9));
  game.steps(5);
  SavesAtKills kills(game.saves);
  GetGameUIStage()->m_iStageClearTick = 1;
  game.steps(300);
  ASSERT_FALSE(AmountsInBox().empty());
  kills.ForEach([] {
    CXFileIO saves;
    saves.LoadForBattleView();
    // Progress 10 and a used place 0 must appear together. Either one alone would mean a win
    // without its gift or a gift that could be won again.
    const bool isWon = saves.Get<CXFileIOGame>().GetClass()->m_iStageProgress[0] == 10;
    EXPECT_EQ(saves.Get<CXFileIOGameGift>().GetClass()->m_XFileGameGift[0].m_iGiftUse, isWon);
  });
}
