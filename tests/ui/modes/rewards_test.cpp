#include <cmath>

#include "data/game_gift.h"
#include "data/game_params.h"
#include "platform/clock.h"
#include "support/hub_test.h"
#include "support/last_ad.h"
#include "support/saves_at_kills.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/reward_parts.h"

namespace {

CXFileIOGame& Saved() { return *GetSave<CXFileIOGame>(); }

class RewardsTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    if (!IsSkipped()) EnterHub(30);
  }

  // The next view of a day that has not been counted
  void BeginDay() {
    GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 0;
    StoreSave<CXFileIOOptionsExt>();
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
  }

  void Press(float x, float y) {
    platform::tap(x, y);
    game.steps(4);
  }

  static void Give(int kind, int amount) {
    Registry().AddGameUIGift(kind, amount, 1);
    scene().OnSetGameGift();
  }
};

TEST_F(RewardsTest, ADayBringsItsCalendarAndItsRewardOnce) {
  const float gold = Saved().m_fGold;
  BeginDay();
  game.steps(2);
  EXPECT_NE(scene().m_iGameEventDaily, 0);
  platform::back();  // neither leaves the game nor the reward
  game.steps(90);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
  ASSERT_NE(scene().m_iGameVideoDaily, 0);
  EXPECT_EQ(Saved().m_fGold, gold);
  Press(IsDoublingOffered() ? 458 : 568, 480);
  EXPECT_EQ(Saved().m_fGold, gold + 5000);
  game.steps(260);
  EXPECT_EQ(scene().m_iGameEventDaily, 0);
  EXPECT_EQ(Saved().m_fGold, gold + 5000);

  BeginDay();
  game.steps(90);
  ASSERT_NE(scene().m_iGameVideoDaily, 0);
  platform::back();
  game.steps(4);
  EXPECT_EQ(Saved().m_fGold, gold + 5000 + 10047) << "the back key takes it, too";
}

TEST_F(RewardsTest, TheLastAdStillDoubles) {
  Params().m_iGameCodeAOS = 2000;  // the server allows it
  const float gold = Saved().m_fGold, gems = Saved().m_fGems;
  BeginDay();
  OfferLastAd();
  game.steps(92);
  Press(678, 480);
  EXPECT_EQ(Saved().m_fGold, gold + 2 * 5000);

  Params().m_ulCurrentTime = 10000;
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  OfferLastAd();
  game.steps(3);
  Press(673, 505);
  EXPECT_EQ(Saved().m_fGems, gems + 2 * 20);
}

TEST_F(RewardsTest, ARewardThatNobodyTakesIsNotLost) {
  const float gold = Saved().m_fGold;
  BeginDay();
  game.steps(20);
  CXEngine::GetInstPtr()->CreateView(3);  // the view ends while the reward is awaited
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(Saved().m_fGold, gold + 5000);
  BeginDay();
  game.steps(1000);
  EXPECT_EQ(scene().m_iGameVideoDaily, 0);  // it was taken by itself
  EXPECT_EQ(Saved().m_fGold, gold + 5000 + 10047);
}

// Of the calendar, of a pack that was bought, and of a run against waves that was left
TEST_F(RewardsTest, ADayIsPaidOnceWheneverTheGameIsKilled) {
  GetSave<CXFileIOGameParamsUint64>()->m_uPackMonthly[2] = static_cast<uint64_t>(platform::now());
  StoreSave<CXFileIOGameParamsUint64>();
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iDailyLastDate = 0;
  options.m_iWaveSaved = 1;
  options.m_iWaveSavedGold = 70000;
  StoreSave<CXFileIOOptionsExt>();
  const float gold = Saved().m_fGold;
  const auto open = [this] {
    for (int view = 0; view < 2; ++view) {  // whatever the first one leaves is paid by its end
      CXEngine::GetInstPtr()->CreateView(3);
      ASSERT_TRUE(game.loadView());
      game.steps(3);
    }
  };
  SavesAtKills kills(game.saves);
  open();
  int states = 0;
  kills.ForEach([&] {
    if (++states % 2 == 0) return;  // each takes a second
    SCOPED_TRACE(states);
    CXFileIO();  // as the next start begins
    ASSERT_NO_FATAL_FAILURE(open());
    EXPECT_EQ(Saved().m_fGold, gold + 4000000 + 5000 + 70000);
  });
  EXPECT_GT(states, 5);
}

TEST_F(RewardsTest, AGiftStaysInItsBoxUntilItIsCredited) {
  Give(GIFT_GOLD, 700);
  Give(GIFT_GEMS, 20);
  game.steps(10);
  ASSERT_NE(scene().m_iGameServerGift, 0);  // it opens by itself
  const float gold = Saved().m_fGold, gems = Saved().m_fGems;
  Press(855, 257);
  ASSERT_NE(scene().m_iGameRewardOpen, 0);
  EXPECT_EQ(CountGifts(), 2);
  EXPECT_EQ(Saved().m_fGold, gold);
  Press(568, 480);
  EXPECT_EQ(CountGifts(), 1);
  EXPECT_EQ(Saved().m_fGold, gold + 700);
  Press(855, 163);  // all others
  EXPECT_EQ(CountGifts(), 0);
  EXPECT_EQ(Saved().m_fGems, gems + 20);
  EXPECT_EQ(Saved().m_fGold, gold + 700);
  platform::back();
  game.steps(4);
  EXPECT_EQ(scene().m_iGameServerGift, 0);
}

// Wins a battle on the tenth stage.
class TenthStageTest : public RewardsTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    if (IsSkipped()) return;
    SetUsualSave(9);
    ASSERT_TRUE(game.startStage(9));
    game.steps(10);
    GetGameUIStage()->m_iStageClearTick = 1;
    game.steps(91);
    EXPECT_EQ(scene().m_iGameServerGift, 0);  // first the victory
    EXPECT_EQ(CountGifts(), 1);
    for (int i = 0; i < 200 && scene().m_iGameServerGift == 0; ++i) game.steps(1);
    ASSERT_NE(scene().m_iGameServerGift, 0);
    EXPECT_NE(GetGameUIStage()->m_iResultCountTick, 0);
    tick = scene().m_iBattleTick;
    gold = Saved().m_fGold;
  }

  int tick = 0;
  float gold = 0;
};

TEST_F(TenthStageTest, ItsGoldComesOverThePausedBattle) {
  game.steps(100);
  EXPECT_EQ(scene().m_iBattleTick, tick);
  Press(855, 257);
  EXPECT_EQ(scene().m_iGameRewardBonus, 40000);
  Press(568, 480);
  EXPECT_EQ(Saved().m_fGold, gold + 40000);
  Press(975, 70);
  game.steps(20);
  EXPECT_GT(scene().m_iBattleTick, tick);
  EXPECT_EQ(scene().m_iGameServerGift, 0);
  EXPECT_EQ(CountGifts(), 0);
}

TEST_F(TenthStageTest, ItsBoxClosesByItselfOnce) {
  game.steps(890);
  EXPECT_EQ(scene().m_iBattleTick, tick);
  game.steps(40);
  EXPECT_GT(scene().m_iBattleTick, tick);
  EXPECT_EQ(scene().m_iGameServerGift, 0);
  EXPECT_EQ(CountGifts(), 1);
  scene().SetUIPause();
  scene().m_iGameServerGift = 1;  // by its button
  game.steps(10);
  EXPECT_NE(scene().m_iGameServerGift, 0);
  EXPECT_EQ(scene().m_bPause, 3);
}

TEST_F(RewardsTest, TimeAwayPaysGoldOrGems) {
  Params().m_ulCurrentTime = 10000;
  Params().m_iGameCodeAOS = 2000;  // the server allows it
  ASSERT_TRUE(game.startStage(3));
  EXPECT_EQ(scene().m_iGameVideoTimer, 0);  // the battle would not show it
  Params().m_iBattleReady = 0;
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  ASSERT_NE(scene().m_iGameVideoTimer, 0);
  const float gems = Saved().m_fGems, gold = Saved().m_fGold;
  Press(463, 255);
  const auto getStamp = [] { return GetSave<CXFileIOGameParamsUint64>()->m_ulServerTimeStamp; };
  const auto before = getStamp();
  SavesAtKills kills(game.saves);
  platform::back();
  game.steps(4);
  kills.ForEach([&] {
    CXFileIO();
    GetFileIO()->LoadForBattleView();
    EXPECT_EQ(Saved().m_fGold != gold, getStamp() != before) << "killed in between";
  });
  EXPECT_EQ(Saved().m_fGold, gold + 20 * 965);
  EXPECT_EQ(Saved().m_fGems, gems);
  EXPECT_EQ(scene().m_iGameVideoTimer, 0);
  EXPECT_EQ(Params().m_ulCurrentTime, 0u);
  LoadSave<CXFileIOGameParamsUint64>();  // the next absence counts from here
  EXPECT_NEAR(static_cast<double>(GetSave<CXFileIOGameParamsUint64>()->m_ulServerTimeStamp),
              static_cast<double>(platform::now()), 2);
}

TEST_F(RewardsTest, ASaleShowsItsHeroesOnceInARun) {
  Params().m_iGameMiniShopPaidDay[CXGameUIParams::ID_PAID_DAY_01] = 2024004;
  Params().m_iGameEventPaidShown = 0;
  game.steps(10);
  ASSERT_NE(scene().m_iGameEventPaid, 0);
  for (const int hero : {34, 35}) EXPECT_NE(GetGameUIStage()->GetSpritePlayerBodyID(hero), nullptr);
  platform::back();
  game.steps(20);
  EXPECT_EQ(scene().m_iGameEventPaid, 0);
}

}  // namespace
