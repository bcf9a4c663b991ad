#include <random>

#include "app/game_in_buy.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "support/hub_test.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/daily_bonus.h"
#include "ui/modes/reward_parts.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kGoldForGem = 965;  // what a player away chooses between
constexpr int kBoosters[] = {235, 236, 239};

struct Wealth {
  double money = 0;  // gold, and gems as gold
  double stones = 0;
  int boosters = 0;

  void Add(int kind, double amount) {
    if (kind == GIFT_GOLD) money += amount;
    if (kind == GIFT_GEMS) money += kGoldForGem * amount;
    if (kind == GIFT_BLACKSTONE) stones += amount;
    if (kind > GIFT_BLACKSTONE) boosters += static_cast<int>(amount);
  }
};

// A player who gets rewards of every kind, presses whatever their windows show, and leaves the view
// at any time. Odd seeds show ads, which double some rewards.
class AnyRewardTest : public HubTest, public testing::WithParamInterface<unsigned> {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(HubTest::SetUp());
    if (IsSkipped()) return;
    CXGameInBuy::GetInstPtr()->m_iDisableAds = showsAds ? 0 : 1;
    Params().m_iGameCodeAOS = 2000;  // the server allows rewards for ads and for time away
    GetSave<CXFileIOOptions>()->m_bReviewDone = 1;
    StoreSave<CXFileIOOptions>();
    ASSERT_NO_FATAL_FAILURE(EnterHub(30));
    start = GetWealth();
  }

  int Roll(int range) { return static_cast<int>(random() % static_cast<unsigned>(range)); }

  // What the saves hold
  static Wealth GetWealth() {
    LoadSave<CXFileIOGame>();
    LoadSave<CXFileIOGameEquip>();
    Wealth wealth;
    wealth.Add(GIFT_GOLD, GetSave<CXFileIOGame>()->m_fGold);
    wealth.Add(GIFT_GEMS, GetSave<CXFileIOGame>()->m_fGems);
    wealth.Add(GIFT_BLACKSTONE, GetSave<CXFileIOGameEquip>()->m_fBlackStone);
    for (int item : kBoosters)
      wealth.boosters += GetSave<CXFileIOGame>()->m_XFactoryItemIO[item - 225].iCount;
    return wealth;
  }

  static bool IsRewardOpen() {
    const CXGameUIScene& s = scene();
    return s.m_iGameEventDaily != 0 || s.m_iGameVideoDaily != 0 || s.m_iGameVideoTimer != 0 ||
           s.m_iGameRewardOpen != 0 || s.m_iGameServerGift != 0 || s.m_iConfirmLevelUp != 0 ||
           !GetBattleUI()->m_vecPopUp.empty();
  }

  // --- Rewards ---

  void GiveGifts() {
    for (int count = 1 + Roll(Roll(4) == 0 ? 60 : 4); count > 0; --count) {
      const int kind = Roll(3), amount = 1 + Roll(500);
      Registry().AddGameUIGift(kind, amount, Roll(8));
      owed.Add(kind, amount);
    }
    if (Roll(2) != 0) scene().OnSetGameGift();  // else the box takes them in its next frame
  }

  // As for an ad in the shop
  void GiveAtOnce() {
    if (scene().m_iGameRewardOpen != 0) return;
    scene().m_iGameRewardOpen = 1;
    scene().m_iGameRewardKind = Roll(3);
    scene().m_iGameRewardBonus = 1 + Roll(500);
    owed.Add(scene().m_iGameRewardKind, scene().m_iGameRewardBonus);
  }

  void WinTenthStage() {
    const int stage = 10 * (1 + Roll(3));
    GetGameUIStage()->SetRewardStageMode(stage);
    GetGameUIStage()->OpenStageGift();
    owed.Add(GIFT_GOLD, 3000 * stage + 10000);
  }

  void BeAway() {
    if (Params().m_ulCurrentTime != 0) return;
    const int gems = 10 + Roll(200);
    Params().m_ulCurrentTime = static_cast<uint64_t>(500 * gems);
    owed.Add(GIFT_GEMS, gems);
    doubled.Add(GIFT_GEMS, gems);
  }

  void EndDay() {
    const int day = GetSave<CXFileIOOptionsExt>()->m_iDailyBonusDays;
    GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 0;
    StoreSave<CXFileIOOptionsExt>();
    const XDailyReward& reward = c_iGameEventDaily[day % kDailyCycle];
    const auto amount =
        static_cast<double>(CXRenderBattleUI::GetGameGoldEventDaily(static_cast<uint64_t>(day)));
    owed.Add(reward.iKind, amount);
    if (reward.iKind <= GIFT_BLACKSTONE) doubled.Add(reward.iKind, amount);
    ASSERT_NO_FATAL_FAILURE(ChangeView());
  }

  void ChangeView() {
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
  }

  void Offer() {
    switch (Roll(8)) {
      case 0:
      case 1: return GiveGifts();
      case 2: return GiveAtOnce();
      case 3: return WinTenthStage();
      case 4: return BeAway();
      case 5: return EndDay();
      case 6: return ChangeView();
      default: scene().m_iConfirmLevelUp = 221;
    }
  }

  // --- Presses ---

  void Step(int frames) {
    auto& questions = GetBattleUI()->m_vecPopUp;
    if (!questions.empty() && questions.back()->m_iKind == kPopUpExitGame) questions.clear();
    game.steps(frames);
    ASSERT_EQ(GetView()->GetViewID(), 3);
    ASSERT_EQ(GetView()->IsNextView(), 0) << "a press went through the windows";
  }

  void Press() {
    constexpr PVRTVec2 kButtons[] = {
        {568, 480}, {458, 480}, {678, 480},              // claim, or watch an ad
        {855, 163}, {855, 257}, {855, 359}, {975, 70},   // gift box
        {463, 255}, {673, 255}, {463, 505}, {673, 505},  // time away
        {801, 85},  {1030, 52},                          // close
    };
    const PVRTVec2& at = kButtons[Roll(std::size(kButtons))];
    Roll(8) == 0 ? platform::back() : platform::tap(at.x, at.y);
  }

  void TakeAll() {
    ASSERT_NO_FATAL_FAILURE(ChangeView());  // tells of the time away
    for (int i = 0; i < 400; ++i) {
      if (!IsRewardOpen() && scene().m_iGameServerGiftWait == 0 &&
          scene().m_iGameVideoDailyWait == 0) {
        if (CountGifts() == 0) return;
        scene().m_iGameServerGift = 1;
      }
      const PVRTVec2 places[] = {{568, 480}, {458, 480}, kAcceptAll.vPos};
      i % 4 == 3 ? platform::back() : platform::tap(places[i % 4].x, places[i % 4].y);
      ASSERT_NO_FATAL_FAILURE(Step(5));
    }
    FAIL() << CountGifts() << " gifts are left";
  }

  std::mt19937 random{GetParam()};
  const bool showsAds = GetParam() % 2 != 0;
  Wealth start, owed, doubled;
};

TEST_P(AnyRewardTest, IsPaidOnce) {
  for (int round = 0; round < 30; ++round) {
    SCOPED_TRACE(testing::Message() << "round " << round);
    ASSERT_NO_FATAL_FAILURE(Offer());
    for (int presses = Roll(12); presses > 0; --presses) {
      if (IsRewardOpen()) Press();
      ASSERT_NO_FATAL_FAILURE(Step(1 + Roll(12)));
    }
  }
  ASSERT_NO_FATAL_FAILURE(TakeAll());
  const Wealth paid = GetWealth();
  const double money = paid.money - start.money - owed.money;
  const double stones = paid.stones - start.stones - owed.stones;
  constexpr double kRounding = 1;
  EXPECT_EQ(paid.boosters - start.boosters, owed.boosters);
  EXPECT_GE(money, -kRounding);
  EXPECT_LE(money, (showsAds ? doubled.money : 0) + kRounding);
  EXPECT_GE(stones, -kRounding);
  EXPECT_LE(stones, (showsAds ? doubled.stones : 0) + kRounding);
}

INSTANTIATE_TEST_SUITE_P(Seeds, AnyRewardTest, testing::Range(0u, 3u));

}  // namespace
