#include <algorithm>
#include <limits>

#include "app/game_in_buy.h"
#include "app/java_natives.h"
#include "data/constants.h"
#include "platform/clock.h"
#include "platform/hostapp.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "support/last_ad.h"
#include "support/rewards.h"
#include "ui/shop/catalogue.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/free_offers.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/popup.h"

namespace {

class CardsTest : public HubTest {
 protected:
  CardsTest() : HubTest(PracticeStore()) {}

  void OpenPage(int page, int tab = CXGameUIShop::kGamePacks) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(20));
    CXGameInBuy::GetInstPtr()->m_iDisableAds = 0;
    CXGameInBuy::GetInstPtr()->m_iInitializeAds = 1;
    ShowPage(page, tab);
  }

  void ShowPage(int page, int tab = CXGameUIShop::kGamePacks) {
    GetBattleUI()->m_vecPopUp.clear();
    CloseRewards();
    shop().Set(tab);
    shop().m_iGamePackPage = page;
    game.steps(20);
  }

  // The page's buttons as they stand on the screen, over all four places.
  std::vector<XCardButton> Buttons() {
    std::vector<XCardButton> all;
    for (int slot = 0; slot < kCardsOnPage; ++slot) {
      const int card = c_iGameEventPackIndex[kCardsOnPage * shop().m_iGamePackPage + slot];
      const PVRTVec3 pos = GetCardPlace(shop().m_vPos, slot);
      for (const XCardButton& button : GetCardButtons(card, slot, {pos.x, pos.y}, shop().m_vPos.y))
        all.push_back(button);
    }
    return all;
  }

  // A watched ad shows what it brings; the back key takes it too.
  void TakeReward() {
    if (scene().m_iGameRewardOpen == 0) return;
    platform::back();
    game.steps(4);
  }

  void Press(const XCardButton& button) {
    platform::tap(button.frame.vPos.x, button.frame.vPos.y);
    game.steps(12);
  }

  static CXGameUIShop& shop() { return *GetBattleUI()->m_pGameUIShop; }
  static CXFileIOOptionsExt& options() { return *GetSave<CXFileIOOptionsExt>(); }
};

}  // namespace

TEST_F(CardsTest, SwipesAndArrowsTurnThePagesInACircle) {
  ASSERT_NO_FATAL_FAILURE(OpenPage(0));
  platform::tap(50, 390);
  game.steps(6);
  EXPECT_EQ(shop().m_iGamePackPage, 8);
  platform::tap(1086, 390);
  game.steps(6);
  EXPECT_EQ(shop().m_iGamePackPage, 0);
}

// Every button sells exactly what stands on it, and the money arrives.
TEST_F(CardsTest, EveryPackBringsTheMoneyThatItsCardShows) {
  ASSERT_NO_FATAL_FAILURE(OpenPage(1));
  options().m_iFactoryPackClaimed = 1;
  for (int page = 1; page < 8; ++page) {
    for (std::size_t i = 0;; ++i) {
      ShowPage(page);
      const auto buttons = Buttons();
      if (i >= buttons.size()) break;
      const int product = buttons[i].iProduct;
      SCOPED_TRACE(product);
      const int row = product >= 45 ? product - 45 + 26 : product - kFirstPackProduct;
      CXFileIOGame& game = *GetSave<CXFileIOGame>();
      game.m_fGems = game.m_fGold = 0;
      Press(buttons[i]);
      EXPECT_EQ(game.m_fGems, g_vGamePackGemsGold[row].x);
      EXPECT_EQ(game.m_fGold, g_vGamePackGemsGold[row].y);
    }
  }
}

// Packs that hold only heroes and costumes aren't sold twice: their cards rest. One whose heroes
// the player has, but not at its level or without the costumes, is still worth its money.
TEST_F(CardsTest, APackThatWouldBringNothingRests) {
  ASSERT_NO_FATAL_FAILURE(OpenPage(1));
  for (XPlayerLevelIO& hero : GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes])
    hero = {.fLV = 1, .bBuy = 1};
  for (const auto& [page, slot, sells] :
       {std::tuple{6, 2, false}, {6, 3, false}, {7, 1, false}, {7, 2, true}}) {
    SCOPED_TRACE(testing::Message() << "page " << page << ", place " << slot);
    for (const bool first : {true, false}) {
      ShowPage(page);
      Press(Buttons()[slot]);
      EXPECT_EQ(!GetBattleUI()->m_vecPopUp.empty(), first || sells);
    }
  }
  const int hero = GetGameCard(kCardFourHeroes)->iUnits[0] - kUnitFamilies[kHeroes].iFirstCard;
  GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[1].bBuy = 0;
  ShowPage(7);
  Press(Buttons()[1]);
  EXPECT_FALSE(GetBattleUI()->m_vecPopUp.empty());
}

// Each offer runs from its own purchase on. Factory items lead away from the shop.
TEST_F(CardsTest, EveryTimedOfferStartsWhenItIsBought) {
  constexpr int kFactory = 3, kOffersPage = 8;
  auto& packs = *GetSave<CXFileIOGameParamsUint64>();
  for (const bool forMonth : {false, true}) {
    ASSERT_NO_FATAL_FAILURE(OpenPage(kOffersPage));
    for (int offer = 0; offer <= kFactory; ++offer) {
      SCOPED_TRACE(testing::Message() << "offer " << offer << (forMonth ? " for a month" : ""));
      packs = {};
      ShowPage(kOffersPage);
      Press(Buttons()[4 * forMonth + offer]);
      for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(packs.m_uPackDaily[i] != 0, !forMonth && i == offer);
        EXPECT_EQ(packs.m_uPackMonthly[i] != 0, forMonth && i == offer);
      }
    }
  }
}

// At the edge of the gold page and beside the free gems a card can be pressed as well.
TEST_F(CardsTest, CardsBesideAnotherPageSellTheSame) {
  constexpr struct {
    int iTab, iProduct, iSpeed;
    float fGems;
  } kCases[] = {{CXGameUIShop::kGamePacks, 14, 3 * 3600, 0},
                {CXGameUIShop::kGold, 14, 3 * 3600, 0},
                {CXGameUIShop::kFreeGems, 28, 0, 5000}};
  for (const auto& row : kCases) {
    ASSERT_NO_FATAL_FAILURE(OpenPage(0, row.iTab));
    SCOPED_TRACE(row.iTab);
    options().m_iGameSpeed2XBought = 1;
    options().m_iGameSpeed3XSeconds = 0;
    GetSave<CXFileIOGame>()->m_fGems = 0;
    for (const XCardButton& button : Buttons())
      if (button.iProduct == row.iProduct) Press(button);
    EXPECT_EQ(options().m_iGameSpeed3XSeconds, row.iSpeed);
    EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, row.fGems);
  }
}

// Three ads in a row with an hour between them, then three hours of rest.
TEST_F(CardsTest, WatchedAdsBringSpeedTimeInCycles) {
  ASSERT_NO_FATAL_FAILURE(OpenPage(0));
  const XCardButton ad = Buttons()[1];
  ASSERT_EQ(ad.iProduct, kWatchAd);
  const auto watch = [&] {
    options().m_iGameSpeed2XSeconds = 0;  // played
    Press(ad);
    ShowPage(0);
    return options().m_iGameSpeed2XSeconds;
  };
  EXPECT_EQ(watch(), 1200);
  EXPECT_EQ(options().m_iGameSpeed2XAdsLeft, 2);
  EXPECT_EQ(watch(), 0);
  options().m_iGameSpeed2XAdTime -= 3600;
  EXPECT_EQ(watch(), 1200);
  options().m_iGameSpeed2XAdTime -= 3600;
  EXPECT_EQ(watch(), 1200);
  options().m_iGameSpeed2XAdTime -= 3600;
  EXPECT_EQ(watch(), 0);
  options().m_iGameSpeed2XAdTime -= 7200;
  EXPECT_EQ(watch(), 1200);
}

// Without ads nobody could earn it: the pack is sold. The last ad still pays.
TEST_F(CardsTest, TheFactoryHasAGiftOnlyWhileThereAreAds) {
  constexpr PVRTVec2 kFirstItem{118, 200}, kShopButton{796, 560};
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  OfferLastAd();
  int& count = GetSave<CXFileIOGame>()->m_XFactoryItemIO[0].iCount;
  for (const int adsOff : {0, 1}) {
    const char* caption = adsOff == 0 ? "Free pack" : "Factory pack";
    SCOPED_TRACE(caption);
    ASSERT_EQ(CXGameInBuy::GetInstPtr()->m_iDisableAds, adsOff);
    options().m_iFactoryPackClaimed = count = 0;
    Tap(kFactoryButton);
    game.steps(20);
    platform::tap(kFirstItem.x, kFirstItem.y);
    game.steps(6);
    const Draws frame = Trace([this] { game.steps(1); });
    EXPECT_TRUE(std::any_of(frame.begin(), frame.end(),
                            [&](const auto& draw) { return draw.texture == caption; }));
    platform::tap(kShopButton.x, kShopButton.y);
    game.steps(20);
    Press(Buttons()[3]);
    EXPECT_EQ(count, kFactoryPackCounts[adsOff][0]);
    CloseRewards();
    CloseNotices();
  }
}

// A button whose ad would bring nothing is dark, as is what the player owns.
TEST_F(CardsTest, OnlyAnAdThatBringsTimeLooksFree) {
  ASSERT_NO_FATAL_FAILURE(OpenPage(0));
  const auto countDark = [] {
    constexpr int kSlot = 1;
    const PVRTVec3 place = GetCardPlace(shop().m_vPos, kSlot);
    const Draws card = Trace([&] { shop().OnDrawGameCard(place, 1, kSlot, kCardSpeed); });
    return std::count_if(card.begin(), card.end(), [](const platform::DrawRecord& draw) {
      return draw.kind == platform::DrawRecord::quad && draw.colour.r < 255;
    });
  };
  int& adsOff = CXGameInBuy::GetInstPtr()->m_iDisableAds;
  EXPECT_EQ(countDark(), 0);
  adsOff = 1;
  EXPECT_EQ(countDark(), 1);
  adsOff = 0;
  options().m_iGameSpeed2XBought = 1;
  EXPECT_EQ(countDark(), 2);
}

// The amount that was shown, once; an ad of another card isn't paid here.
TEST_F(CardsTest, EachFreeOfferPaysOneAdAndWaits) {
  constexpr float kPlaces[] = {132, 332, 532};
  for (int offer = 0; offer < kFreeOffers; ++offer) {
    ASSERT_NO_FATAL_FAILURE(OpenPage(1, CXGameUIShop::kFreeGems));
    SCOPED_TRACE(offer);
    const CXFileIOGame& saved = *GetSave<CXFileIOGame>();
    const float before = offer == kFreeGemsOffer ? saved.m_fGems : saved.m_fGold;
    const auto amount = static_cast<float>(GetFreeAmount(offer));
    ASSERT_EQ(GetFreeWait(offer), 0);
    for (int press = 0; press < 2; ++press) {
      platform::tap(kPlaces[offer], 397);
      game.steps(12);
      GetBattleUI()->m_vecPopUp.clear();
      game.steps(30);
      TakeReward();
      EXPECT_EQ((offer == kFreeGemsOffer ? saved.m_fGems : saved.m_fGold) - before, amount);
      EXPECT_NE(GetFreeWait(offer), 0);
    }
    ShowRewardedAd();  // for something else
    game.steps(30);
    TakeReward();
    EXPECT_EQ((offer == kFreeGemsOffer ? saved.m_fGems : saved.m_fGold) - before, amount);
  }
}

TEST_F(CardsTest, FreeOffersPayTheirLeastAfterADamagedCount) {
  GetSave<CXFileIOOptionsExt>()->m_iFreeGoldAdCount = std::numeric_limits<int>::min();
  EXPECT_EQ(GetFreeAmount(kFreeGold), 30000);
}

TEST_F(CardsTest, AnOfferThatTheServerSwitchedOffPaysNothing) {
  Params().m_iGameParams[PARAM_FREE_GEMS] = 0;
  ASSERT_NO_FATAL_FAILURE(OpenPage(1, CXGameUIShop::kFreeGems));
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  platform::tap(132, 397);
  game.steps(30);
  TakeReward();
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold);
}

// Phones load an ad when they are asked for it. One that was watched on a wrong date waits no
// longer than others.
TEST_F(CardsTest, AnAdIsAskedForAndWaitsItsTimeOnly) {
  constexpr int kYear = 365 * 86400;
  ASSERT_NO_FATAL_FAILURE(OpenPage(0));
  int asked = 0, shown = 0;
  platform::offer("IsFullReward", [&](const platform::HostArgs&) {
    ++asked;
    return platform::HostValue{};
  });
  platform::offer("OnFullReward", [&](const platform::HostArgs&) {
    EXPECT_EQ(asked, ++shown);
    java_natives::SetFullRewardCompleted(1);
    return platform::HostValue{};
  });
  platform::addSeconds(kYear);
  Press(Buttons()[1]);
  EXPECT_EQ(options().m_iGameSpeed2XSeconds, 1200);
  ShowPage(1, CXGameUIShop::kFreeGems);
  platform::tap(132, 397);
  game.steps(12);
  TakeReward();
  EXPECT_EQ(shown, 2);

  platform::addSeconds(-kYear);
  const auto& ads = kSpeed2XAds;
  EXPECT_EQ(GetSpeedAdWait(ads), 3600);
  EXPECT_EQ(GetFreeWait(kFreeGold), 480);
  LoadSave<CXFileIOOptionsExt>();  // a new start of the game
  platform::addSeconds(3600);
  EXPECT_EQ(GetSpeedAdWait(ads), 0);
  EXPECT_EQ(GetFreeWait(kFreeGold), 0);
}

// The player looks at the factory's gift, which an ad pays as well, when his ad for gold ends.
TEST_F(CardsTest, AnAdForFreeGoldPaysOnlyAmongTheFreeOffers) {
  constexpr int kFactoryPage = 7;
  ASSERT_NO_FATAL_FAILURE(OpenPage(1, CXGameUIShop::kFreeGems));
  platform::offer("OnFullReward", [](const platform::HostArgs&) { return platform::HostValue{}; });
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  platform::tap(132, 397);
  game.steps(12);
  ShowPage(kFactoryPage);
  java_natives::SetFullRewardCompleted(1);
  game.steps(30);
  EXPECT_EQ(options().m_iFactoryPackClaimed, 0);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold);
  ShowPage(kFactoryPage, CXGameUIShop::kFreeGems);
  GetBattleUI()->m_vecPopUp.clear();
  game.steps(60);
  TakeReward();
  EXPECT_GT(GetSave<CXFileIOGame>()->m_fGold, gold);
}
