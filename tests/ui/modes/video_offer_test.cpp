#include "app/game_in_buy.h"
#include "app/java_natives.h"
#include "data/game_gift.h"
#include "platform/hostapp.h"
#include "support/hub_test.h"
#include "support/saves_at_kills.h"
#include "ui/shop/free_offers.h"
#include "ui/widgets/popup.h"

namespace {

constexpr float kPlaces[kFreeOffers] = {325, 570, 815};

class VideoOfferTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    if (IsSkipped()) return;
    EnterHub(20);
    CXGameInBuy::GetInstPtr()->m_iDisableAds = 0;
    CXGameInBuy::GetInstPtr()->m_iInitializeAds = 1;
    Open();
  }

  void Open() {
    scene().m_iGameVideo = 1;
    game.steps(3);
  }

  void Press(float x, float y) {
    platform::tap(x, y);
    game.steps(12);
  }

  static float Money(int offer) {
    const CXFileIOGame& saved = *GetSave<CXFileIOGame>();
    return offer == kFreeGemsOffer ? saved.m_fGems : saved.m_fGold;
  }

  // What waits in the gift box, as it stands in its file
  static int GiftsWaiting(int kind) {
    LoadSave<CXFileIOGameGift>();
    int sum = 0;
    for (const XFileGameGift& gift : GetSave<CXFileIOGameGift>()->m_XFileGameGift)
      if (gift.m_iGiftUse != 0 && gift.m_iGiftKind == kind) sum += gift.m_iGiftAmount;
    return sum;
  }
};

TEST_F(VideoOfferTest, EachOfferPaysOneAdAndWaits) {
  for (int offer = 0; offer < kFreeOffers; ++offer) {
    SCOPED_TRACE(offer);
    const float before = Money(offer);
    const int amount = GetFreeAmount(offer);
    for (int press = 0; press < 2; ++press) {
      Press(kPlaces[offer], 465);
      EXPECT_EQ(scene().m_iGameRewardOpen, press == 0);
      EXPECT_NE(GetFreeWait(offer), 0);
      if (press == 0) Press(568, 480);
      EXPECT_EQ(Money(offer), before + static_cast<float>(amount));
    }
    EXPECT_GT(GetFreeAmount(offer), amount);
  }
  EXPECT_EQ(GiftsWaiting(GIFT_GOLD) + GiftsWaiting(GIFT_GEMS), 0);
}

TEST_F(VideoOfferTest, ClosesByItsCrossAndByTheBackKey) {
  Press(1057, 230);
  EXPECT_EQ(scene().m_iGameVideo, 0);
  Open();
  EXPECT_NE(scene().m_iGameVideo, 0);
  platform::back();
  game.steps(4);
  EXPECT_EQ(scene().m_iGameVideo, 0);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty());
  Open();
  CXGameInBuy::GetInstPtr()->m_iDisableAds = 1;  // by the server
  game.steps(2);
  EXPECT_EQ(scene().m_iGameVideo, 0);
}

// The game may end at any moment after the ad.
TEST_F(VideoOfferTest, AWatchedAdWaitsInTheGiftBoxUntilItIsCredited) {
  const float gold = Money(kFreeGold);
  const int amount = GetFreeAmount(kFreeGold);
  SavesAtKills kills(game.saves);
  Press(kPlaces[kFreeGold], 465);
  ASSERT_NE(scene().m_iGameRewardOpen, 0);
  kills.ForEach([&] {
    CXFileIO();  // as the next start begins
    LoadSave<CXFileIOOptionsExt>();
    EXPECT_EQ(GiftsWaiting(GIFT_GOLD), GetFreeWait(kFreeGold) != 0 ? amount : 0);
  });
  EXPECT_EQ(GiftsWaiting(GIFT_GOLD), amount);
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(GiftsWaiting(GIFT_GOLD), amount);
  EXPECT_EQ(Money(kFreeGold), gold);
}

TEST_F(VideoOfferTest, AnAdThatEndsWithItsViewIsPaid) {
  platform::offer("OnFullReward", [](const platform::HostArgs&) { return platform::HostValue{}; });
  const int amount = GetFreeAmount(kFreeGemsOffer);
  Press(kPlaces[kFreeGemsOffer], 465);
  EXPECT_EQ(GetFreeWait(kFreeGemsOffer), 0);
  java_natives::SetFullRewardCompleted(1);
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  EXPECT_EQ(GiftsWaiting(GIFT_GEMS), amount);
  EXPECT_NE(GetFreeWait(kFreeGemsOffer), 0);
}

}  // namespace
