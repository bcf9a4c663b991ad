#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <climits>
#include <functional>
#include <map>

#include "data/game_gift.h"
#include "data/pending_purchases.h"
#include "support/battle_hub.h"
#include "ui/shop/catalogue.h"
#include "ui/widgets/popup.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Money {
  double gems, gold, stones;
  bool operator==(const Money&) const = default;
};

std::ostream& operator<<(std::ostream& out, const Money& money) {
  return out << money.gems << " gems, " << money.gold << " gold, " << money.stones << " stones";
}

class StoreGrantsTest : public testing::Test {
 protected:
  StoreGrantsTest() {
    // Round numbers, so that sums are exact.
    GetSave<CXFileIOGame>()->m_fGems = 0;
    GetSave<CXFileIOGame>()->m_fGold = 0;
  }

  static Money Owned() {
    return {GetSave<CXFileIOGame>()->m_fGems, GetSave<CXFileIOGame>()->m_fGold,
            GetSave<CXFileIOGameEquip>()->m_fBlackStone};
  }

  Money TakeBonus() {
    std::map<int, int> amounts;
    EXPECT_THAT(hub.singletons->m_pvXGameUIGift, IsEmpty()) << "in the box at once";
    LoadSave<CXFileIOGameGift>();
    for (XFileGameGift& gift : GetSave<CXFileIOGameGift>()->m_XFileGameGift) {
      if (gift.m_iGiftUse == 0) continue;
      EXPECT_EQ(amounts.count(gift.m_iGiftKind), 0u) << "one gift per kind";
      amounts[gift.m_iGiftKind] = gift.m_iGiftAmount;
      gift = {};
    }
    StoreSave<CXFileIOGameGift>();
    return {double(amounts[GIFT_GEMS]), double(amounts[GIFT_GOLD]),
            double(amounts[GIFT_BLACKSTONE])};
  }

  // What the shop does in the tick after the store's report.
  void Tick() {
    while (hub.params->m_iInAppProductIndex >= 0) {
      granted.push_back(hub.params->m_iInAppProductIndex);
      hub.params->OnCompleteInApps();
      hub.params->OnResetInApps();
    }
  }

  void Buy(int product, const XPurchasePlace& place) {
    hub.params->OnRequestInApps(product, place);
    hub.params->OnBuyInApps(product);
    Tick();
  }

  BattleHub hub;
  std::vector<int> granted;
};

constexpr XPurchasePlace At(int tab, int card) { return {.iShopTab = tab, .iShopSelect = card}; }

}  // namespace

TEST_F(StoreGrantsTest, EveryMoneyProductPaysItsAmountAndBonus) {
  const struct {
    int product;
    Money amount, bonus;
  } cases[] = {
      {0, {90, 0, 0}, {9, 0, 0}},
      {1, {450, 0, 0}, {45, 0, 0}},
      {2, {1200, 0, 1000}, {120, 0, 100}},
      {3, {2700, 0, 3000}, {270, 0, 300}},
      {4, {6300, 0, 7000}, {630, 0, 700}},
      {5, {18000, 0, 20000}, {1800, 0, 2000}},
      {6, {0, 100000, 0}, {0, 10000, 0}},
      {7, {0, 500000, 0}, {0, 50000, 0}},
      {8, {0, 1300000, 1000}, {0, 130000, 100}},
      {9, {0, 3000000, 3000}, {0, 300000, 300}},
      {10, {0, 7000000, 7000}, {0, 700000, 700}},
      {11, {0, 20000000, 20000}, {0, 2000000, 2000}},
  };
  for (bool event : {false, true}) {
    hub.params->m_iEventCash = event;
    for (int multiple : {0, 4}) {
      for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "product " << c.product << " x " << multiple);
        hub.params->m_iCashMultiple = multiple;  // 0 is mended to 1
        GetSave<CXFileIOGame>()->m_fGems = GetSave<CXFileIOGame>()->m_fGold = 0;
        GetSave<CXFileIOGameEquip>()->m_fBlackStone = 0;
        Buy(c.product, {});
        const double m = std::max(multiple, 1);
        EXPECT_EQ(Owned(), (Money{c.amount.gems * m, c.amount.gold * m, c.amount.stones * m}));
        const Money& base = event ? c.amount : c.bonus;
        EXPECT_EQ(TakeBonus(), (Money{base.gems * m, base.gold * m, base.stones * m}));
      }
    }
  }
}

TEST_F(StoreGrantsTest, EveryGamePackPaysItsRowAndATenthAsBonus) {
  const std::map<int, Money> packs = {
      {12, {2000, 0, 0}},        {15, {3000, 0, 3000}},  {17, {1000, 0, 0}},
      {18, {700, 0, 0}},         {19, {1500, 0, 0}},     {21, {2000, 0, 3000}},
      {22, {1000, 0, 0}},        {23, {3000, 0, 2000}},  {24, {3000, 0, 2000}},
      {25, {3000, 0, 0}},        {26, {5000, 0, 3000}},  {27, {5000, 0, 3000}},
      {28, {5000, 0, 0}},        {29, {10000, 0, 7000}}, {30, {7000, 0, 5000}},
      {34, {7000, 0, 5000}},     {35, {10000, 0, 7000}}, {36, {0, 50000000, 0}},
      {37, {18000, 20000000, 0}}};
  for (int product = 12; product < 38; ++product) {
    SCOPED_TRACE(product);
    const auto found = packs.find(product);
    const Money pack = found != packs.end() ? found->second : Money{0, 0, 0};
    const Money before = Owned();
    TakeBonus();
    Buy(product, At(CXGameUIShop::kGamePacks, product - 12));
    const Money after = Owned();
    EXPECT_GE(after.gems - before.gems, pack.gems);
    EXPECT_GE(after.gold - before.gold, pack.gold);
    EXPECT_EQ(after.stones - before.stones, pack.stones);
    EXPECT_EQ(TakeBonus(), (Money{pack.gems / 10, pack.gold / 10, 0})) << "even in the cash event";
  }
  EXPECT_EQ(GetSave<CXFileIOOptionsExt>()->m_iAllHeroesPackCount, 1);
}

// A card's pictures are a promise.
TEST_F(StoreGrantsTest, EveryGamePackBringsTheUnitsAndTheSuitOfItsCard) {
  const auto& units = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO;
  const auto& ships = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO;
  for (const int id : c_iGameEventPackIndex) {
    SCOPED_TRACE(id);
    const XGameCard* card = GetGameCard(id);
    ASSERT_NE(card, nullptr);
    if (id != 19 && id < 33) Buy(id + 12, At(CXGameUIShop::kGamePacks, id));
    for (const int unit : card->iUnits) {
      if (unit == 0) continue;
      const XPlayerLevelIO& bought =
          unit >= 194 ? ships[unit - 194] : units[kLevelHeroes][unit - 99];
      EXPECT_EQ(bought.bBuy, 1);
      EXPECT_GE(bought.fLV, 2);
    }
    if (card->iSuit != 0) {
      EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][card->iSuit - 100145].bBuy, 1);
    }
  }
  EXPECT_EQ(ships[2].XParts[3].fLV, 4);
  for (int devil = 0; devil < 8; ++devil) EXPECT_EQ(units[kLevelDevils][devil].bBuy, 1);
  for (int hero = 32; hero < 53; ++hero) EXPECT_EQ(units[kLevelHeroes][hero].bBuy, 1);
  EXPECT_EQ(units[kLevelHeroes][3].fLV, 6);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_iStageProgress[0], 99);
  const auto& costume = GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][8].XCostume[1];
  EXPECT_EQ(costume.bBuy, 1);
}

TEST_F(StoreGrantsTest, GrantsNeverLowerALevel) {
  XPlayerLevelIO& hero = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][3];
  hero.fLV = 5;
  hub.shop->SetBuyPlayer(22);
  EXPECT_EQ(hero.fLV, 5);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_XBaseLevelIO[12].fLV, 2);
  GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][13].iLV = 4;
  hub.shop->SetBuySuits(24);
  EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][13].iLV, 4);
}

TEST_F(StoreGrantsTest, SpeedTimeComesFromItsTabOrFromTheSpeedCardOfAnOwner) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  Buy(14, At(CXGameUIShop::kGamePacks, 0));  // a game pack as long as double speed isn't owned
  EXPECT_EQ(options.m_iGameSpeed3XSeconds, 0);
  options.m_iGameSpeed2XBought = 0;

  int seconds = 0;
  for (auto [product, hours] : {std::pair{14, 3}, {15, 12}, {13, 48}}) {
    Buy(product, At(CXGameUIShop::kSpeed3X, 5));
    EXPECT_EQ(options.m_iGameSpeed3XSeconds, seconds += hours * 3600);
    EXPECT_EQ(options.m_iGameSpeed2XBought, 1);
    Buy(product, At(CXGameUIShop::kGamePacks, 0));
    EXPECT_EQ(options.m_iGameSpeed3XSeconds, seconds += hours * 3600);
  }
  EXPECT_EQ(TakeBonus(), (Money{0, 0, 0}));
}

TEST_F(StoreGrantsTest, TimedOffersStartTheirOwnClockOnly) {
  CXFileIOGameParamsUint64& times = *GetSave<CXFileIOGameParamsUint64>();
  const struct {
    uint64_t* start;
    int product;
  } offers[] = {{&times.m_uPackDaily[0], 38},   {&times.m_uPackDaily[1], 43},
                {&times.m_uPackDaily[2], 41},   {&times.m_uPackDaily[3], 39},
                {&times.m_uPackMonthly[0], 31}, {&times.m_uPackMonthly[1], 25},
                {&times.m_uPackMonthly[2], 33}, {&times.m_uPackMonthly[3], 32}};
  for (const auto& offer : offers) {
    SCOPED_TRACE(offer.product);
    times = {};
    Buy(offer.product, At(CXGameUIShop::kGamePacks, 19));
    EXPECT_EQ(*offer.start, static_cast<uint64_t>(HiddenGame::kStart));
    *offer.start = 0;
    for (uint64_t time : times.m_uPackDaily) EXPECT_EQ(time, 0u);
    for (uint64_t time : times.m_uPackMonthly) EXPECT_EQ(time, 0u);
    EXPECT_EQ(TakeBonus(), (Money{0, 0, 0}));
  }
  EXPECT_EQ(hub.scene->m_iMiniShopSelectID, 225) << "the factory offer leads to the factory";
}

TEST_F(StoreGrantsTest, OpenPacksOwnTenUnits) {
  for (auto [card, family] : {std::pair{33, kLevelDroids}, {34, kLevelBugs}}) {
    const Money before = Owned();
    Buy(45, At(CXGameUIShop::kGamePacks, card));
    const auto& units = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family];
    for (int unit = 0; unit < 11; ++unit) EXPECT_EQ(units[unit].bBuy, unit < 10) << unit;
    EXPECT_EQ(Owned(), (Money{before.gems + 7000, before.gold + 10000000, 0}));
    EXPECT_EQ(TakeBonus(), (Money{0, 0, 0}));
  }
}

// Each single item goes by the element that was selected when the purchase began.
TEST_F(StoreGrantsTest, SingleItemsByElement) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOGameExt& ext = *GetSave<CXFileIOGameExt>();
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  CXFileIOGameMaxLV& maxLV = *GetSave<CXFileIOGameMaxLV>();
  CXFileIOCostumeEquip& costumes = *GetSave<CXFileIOCostumeEquip>();
  const auto& heroes = ext.m_XPlayerLevelIO[kLevelHeroes];

  const struct {
    const char* what;
    int element;
    std::function<double()> word;
    double before, after, afterTwo;
  } cases[] = {
      {"hero, then its level", 103, [&] { return heroes[4].bBuy + heroes[4].fLV; }, 0, 1, 2},
      {"hero's extra level", 104, [&] { return maxLV.m_XUnitMaxLV[0][5].iExtraLV; }, 0, 0, 1},
      {"owned tool", 158, [&] { return game.m_XBaseLevelIO[0].fLV; }, 0, 1, 2},
      {"tool's extra level", 159, [&] { return maxLV.m_XItemMaxLV[0][1].iExtraLV; }, 0, 1, 2},
      {"tool not owned", 170, [&] { return game.m_XBaseLevelIO[12].fLV; }, 0, 0, 0},
      {"ship, then its level", 196,
       [&] { return ships.m_XShipLevelIO[2].bBuy + ships.m_XShipLevelIO[2].fLV; }, 0, 1, 2},
      {"selected ship", 197, [&] { return ships.m_iShipIndex; }, 2, 3, 3},
      {"weapon", 209, [&] { return ships.m_XShipLevelIO[0].XParts[2].fLV; }, 0, 1, 2},
      {"weapon's extra level", 210, [&] { return ships.m_XShipMaxLV[0].XParts[3].fLV; }, 0, 1, 2},
      {"factory item", 239, [&] { return game.m_XFactoryItemIO[14].iCount; }, 0, 22, 44},
      {"factory item", 243, [&] { return game.m_XFactoryItemIO[18].iCount; }, 0, 10, 20},
      {"droid", 328, [&] { return ext.m_XPlayerLevelIO[kLevelDroids][9].bBuy; }, 0, 1, 1},
      {"bug", 340, [&] { return ext.m_XPlayerLevelIO[kLevelBugs][8].bBuy; }, 0, 1, 1},
      {"devil", 353, [&] { return ext.m_XPlayerLevelIO[kLevelDevils][8].bBuy; }, 0, 1, 1},
      {"suit", 100171, [&] { return equip.m_XGameEquipItems[0][26].bBuy; }, 0, 1, 1},
      {"mechanic", 140011, [&] { return equip.m_XGameEquipItems[1][11].bBuy; }, 0, 1, 1},
      {"costume", 120001, [&] { return costumes.m_XCostumeEquip[0][0].XCostume[1].bBuy; }, 0, 1, 1},
      {"worn costume", 120001, [&] { return heroes[0].XParts[ID_PARTS06].fLV; }, 1, 1, 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.what << ", element " << c.element);
    const XPurchasePlace place = {.iElement = c.element, .iHero = 99, .iShip = 194};
    EXPECT_EQ(c.word(), c.before);
    Buy(40, place);
    EXPECT_EQ(c.word(), c.after);
    Buy(40, place);
    EXPECT_EQ(c.word(), c.afterTwo);
  }
}

TEST_F(StoreGrantsTest, SingleItemsBringGemsByPrice) {
  const int gems[] = {400, 800, 1200, 1600, 2000, 800, 2800, 3200, 3600, 4000, 4400, 4800};
  for (int product = 38; product < 50; ++product) {
    Buy(product, {.iElement = 157});  // no item at all
    EXPECT_EQ(TakeBonus(), (Money{double(gems[product - 38]), 0, 0})) << product;
  }
  EXPECT_EQ(Owned(), (Money{0, 0, 0}));
}

TEST_F(StoreGrantsTest, PurchasesThatCompleteTogetherAreAllGrantedOnce) {
  for (int product : {0, 6, 0, 1, 6}) hub.params->OnBuyInApps(product);
  Tick();
  EXPECT_THAT(granted, ElementsAre(0, 6, 1));
  EXPECT_EQ(Owned(), (Money{540, 100000, 0}));
  EXPECT_EQ(hub.params->m_iInAppProductIndex, -1);

  hub.params->OnBuyInApps(0);  // bought again later
  Tick();
  EXPECT_EQ(Owned().gems, 630);
}

TEST_F(StoreGrantsTest, GoodsDependOnWhereThePurchaseBegan) {
  hub.shop->m_iShopTab = CXGameUIShop::kClosed;
  hub.scene->m_iMiniShopSelectID = 103;
  hub.params->OnRequestInApps(40);
  // The player goes on while the store asks for the money.
  hub.shop->m_iShopTab = CXGameUIShop::kGamePacks;
  hub.shop->m_iEventPackID = 19;
  hub.scene->m_iMiniShopSelectID = 104;
  hub.params->OnBuyInApps(40);
  Tick();
  const auto& heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  EXPECT_EQ(heroes[4].bBuy, 1);
  EXPECT_EQ(heroes[5].bBuy, 0);

  // Bought by an earlier run of the game: the present place counts.
  hub.shop->m_iShopTab = CXGameUIShop::kClosed;
  hub.params->OnBuyInApps(40);
  Tick();
  EXPECT_EQ(heroes[5].bBuy, 1);
}

// The next run may hear of the payment before the server has named its events.
TEST_F(StoreGrantsTest, APromisedBonusIsPaidAfterTheEvent) {
  hub.params->m_iEventCash = 1;
  hub.params->OnRequestInApps(1);
  hub.params->m_iEventCash = 0;
  hub.params->OnBuyInApps(1);
  Tick();
  EXPECT_EQ(TakeBonus(), (Money{450, 0, 0}));
}

TEST_F(StoreGrantsTest, ADeckThatWasNotPaidForDoesNotReplaceTheNextItem) {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  hub.shop->m_iInAppPurpose = 2;
  hub.params->OnRequestInApps(41);  // and cancelled in the store
  hub.scene->m_iMiniShopSelectID = 103;
  hub.params->OnRequestInApps(41);
  hub.params->OnBuyInApps(41);
  Tick();
  EXPECT_EQ(options.m_iNewDeck02, 0);
  EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][4].bBuy, 1);

  for (int deck : {1, 2}) {
    hub.shop->m_iInAppPurpose = deck;
    hub.params->OnRequestInApps(41);
    hub.params->OnBuyInApps(41);
    Tick();
  }
  EXPECT_EQ(options.m_iNewDeck01, 1);
  EXPECT_EQ(options.m_iNewDeckStage, 3);
  EXPECT_EQ(options.m_iNewDeck02, 1);
}

TEST_F(StoreGrantsTest, TheLatestOrdersAreRemembered) {
  CXFileIOOptionsExt options;
  constexpr int kRemembered = std::size(options.m_XPendingPurchases);
  for (const int product : {38, 39, 38}) RememberPurchase(options, product, {.iElement = product});
  for (int product = 0; product < kRemembered - 1; ++product)
    RememberPurchase(options, product, {.iElement = 100 + product});
  EXPECT_EQ(options.m_iPendingProduct, kRemembered - 2);
  EXPECT_FALSE(TakePurchase(options, 39)) << "the oldest one gave way";
  for (const int product : {3, 38, 0, 6}) {
    const auto place = TakePurchase(options, product);
    ASSERT_TRUE(place) << product;
    EXPECT_EQ(place->iElement, product == 38 ? 38 : 100 + product);
    EXPECT_FALSE(TakePurchase(options, product)) << "paid once";
  }
  EXPECT_EQ(options.m_iPendingProduct, 0);
}

// Older saves hold one place, and its product in another word.
TEST_F(StoreGrantsTest, AnOlderSaveKnowsItsPurchaseThoughAnotherIsAskedFor) {
  constexpr int kDroidsPack = 45;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iPendingProduct = kDroidsPack;
  options.m_XPendingPurchases[0].XPlace = {
      .iShopTab = CXGameUIShop::kGamePacks, .iShopSelect = 33, .iElement = 99};
  hub.params->OnRequestInApps(0);
  for (const int product : {0, kDroidsPack}) hub.params->OnBuyInApps(product);
  Tick();
  EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelDroids][9].bBuy, 1);
}

TEST_F(StoreGrantsTest, GoodsAreInTheFilesWhenTheGrantReturns) {
  Buy(5, {});
  Buy(51, {});
  Buy(40, {.iElement = 195});
  CXFileIO files;
  files.LoadForBattleView();
  EXPECT_EQ(files.Get<CXFileIOGame>().GetClass()->m_fGems, 18000);
  EXPECT_EQ(files.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone, 20000);
  EXPECT_EQ(files.Get<CXFileIOOptions>().GetClass()->m_iInAppsGemsTotal, 18000);
  EXPECT_EQ(files.Get<CXFileIOOptionsExt>().GetClass()->m_iUniform, 1);
  EXPECT_EQ(files.Get<CXFileIOOptionsExt>().GetClass()->m_iPendingProduct, 0);
  EXPECT_EQ(files.Get<CXFileIOBattleShip>().GetClass()->m_iShipIndex, 1);
}

TEST_F(StoreGrantsTest, TotalsStopAtTheirLimit) {
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  options.m_iInAppsGoldTotal = INT_MAX - 5;
  Buy(11, {});
  EXPECT_EQ(options.m_iInAppsGoldTotal, INT_MAX);
}

TEST_F(StoreGrantsTest, TheFirstRealPurchaseSaysSoOnce) {
  const CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  for (int smallPack : {0, 6}) Buy(smallPack, {});
  EXPECT_EQ(options.m_iAdsFree, 0);
  EXPECT_THAT(hub.ui->m_vecPopUp, IsEmpty());
  for (int time = 0; time < 2; ++time) Buy(1, {});
  EXPECT_EQ(options.m_iAdsFree, 1);
  EXPECT_EQ(hub.ui->m_vecPopUp.size(), 1u);
}

TEST_F(StoreGrantsTest, OneOfferwallAwardPerRun) {
  hub.params->OnEarnOfferwall(-10);
  hub.params->OnGrantOfferwall();
  EXPECT_EQ(Owned().gems, 0);
  hub.params->OnEarnOfferwall(1500);
  EXPECT_EQ(Owned().gems, 0) << "only the running view grants";
  for (int frame = 0; frame < 3; ++frame) hub.params->OnGrantOfferwall();
  hub.params->OnEarnOfferwall(1500);
  hub.params->OnGrantOfferwall();
  EXPECT_EQ(Owned().gems, 1500);
  ASSERT_EQ(hub.ui->m_vecPopUp.size(), 1u);
  EXPECT_EQ(hub.ui->m_vecPopUp[0]->m_strMessage1, "You've just earned Free Gems. \n1,500");
}

TEST_F(StoreGrantsTest, CatalogueNames) {
  std::string name, price = "unchanged";
  for (int product : {-1, 50, 51, 52}) CXGameUIParams::SetNameOrderID(product, name, price);
  EXPECT_EQ(price, "unchanged");
  CXGameUIParams::SetNameOrderID(49, name, price);
  EXPECT_EQ(price, "$ 19.99");
  EXPECT_EQ(name, "");
  CXGameUIParams::SetNameOrderID(0, name, price);
  EXPECT_EQ(name, "젬 360");
  CXGameUIParams::SetNameOrderID(6, name, price);
  EXPECT_EQ(name, "젬 360") << "a given name stays";
}
