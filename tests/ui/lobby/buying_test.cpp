#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "platform/clock.h"
#include "platform/hostapp.h"
#include "support/battle_hub.h"
#include "support/saves_at_kills.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kNoProduct = -1;
constexpr int kManyStages = 300;

// A rich player in front of the header of an upgrade screen.
class BuyingTest : public testing::Test {
 protected:
  BuyingTest() {
    platform::offer("OnRequest", [](const platform::HostArgs&) { return platform::HostValue{}; });
    game.m_fGold = game.m_fGems = kMoney;
    equip.m_fBlackStone = kMoney;
    game.m_iStageProgress[0] = kManyStages;  // every family is open
    options.m_iUpgradeGuide = 2;
    header.m_iID = kToolsHeader;
  }

  // One press with the item selected; answers the product that the store was asked for.
  int Press(int item, int page = 0) {
    hub.scene->m_iMiniShopSelectID = item;
    hub.scene->m_iMenuPowerUp = page;
    header.m_iGoldItem = 0;  // he takes his time
    platform::forgetHostCalls();
    XElementStep step{header, *hub.scene};
    step.uGold = static_cast<uint64_t>(std::max(game.m_fGold, 0.0f));
    step.uGems = static_cast<uint64_t>(std::max(game.m_fGems, 0.0f));
    step.iClearedStages = kManyStages;
    PressPanelHeader(step);
    for (const platform::HostCall& call : platform::hostCalls())
      if (call.method == "OnRequest") return std::get<int>(call.arguments.at(0));
    return kNoProduct;
  }

  // Questions are answered by the next press.
  int PressThrough(int item, int page = 0) {
    hub.ui->m_vecPopUp.clear();
    const int product = Press(item, page);
    if (product != kNoProduct || hub.ui->m_vecPopUp.empty()) return product;
    hub.ui->m_vecPopUp.clear();
    return Press(item, page);
  }

  static constexpr float kMoney = 15000000;  // floats still count single coins
  BattleHub hub;
  CXGameUIBattleMiniShop header;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
};

struct Purchase {
  const char* szWhat;
  int iItem;
  int iOwned;  // its level + 1; 0: not owned
  int iExtra;  // extra levels that were bought
  int iPage;   // of the power-up screen
  int iGold, iGems, iStones, iProduct;
};

// Worked out from the price list by hand.
constexpr Purchase kPurchases[] = {
    {"the second hero", 100, 0, 0, 0, 2500, 0, 0, -1},
    {"a hero after a question", 102, 0, 0, 0, 15000, 0, 0, -1},
    {"a hero for gems", 112, 0, 0, 0, 0, 480, 0, -1},
    {"a hero for dollars", 151, 0, 0, 0, 0, 0, 0, 49},
    {"a droid for gems", 319, 0, 0, 0, 0, 140, 0, -1},
    {"a droid for dollars", 327, 0, 0, 0, 0, 0, 0, 39},
    {"a bug", 332, 0, 0, 0, 0, 50, 0, -1},
    {"a devil", 345, 0, 0, 0, 0, 960, 0, -1},
    {"the least price of a level", 99, 1, 0, 0, 10000, 0, 0, -1},
    {"a later level", 99, 21, 0, 0, 360900, 0, 0, -1},
    {"the highest price of a level", 151, 21, 0, 0, 12000000, 0, 0, -1},
    {"the first extra level", 99, 49, 0, 0, 0, 10, 0, -1},
    {"a late extra level", 99, 58, 9, 0, 0, 369, 0, -1},
    {"an extra level from the store", 106, 61, 23, 0, 0, 0, 0, 38},
    {"no level at all", 106, 64, 26, 0, 0, 0, 0, -1},
    {"a power-up", 127, 5, 0, 2, 0, 184, 0, -1},
    {"half the cost", 127, 5, 0, 4, 0, 660, 0, -1},
    {"tool 170", 170, 0, 0, 0, 0, 350, 0, -1},
    {"an extra level of the dear tool", 162, 33, 2, 0, 0, 4500, 0, -1},
    {"a level of the first ship", 194, 31, 0, 0, 1081200, 0, 0, -1},
    {"a ship for gems", 197, 0, 0, 0, 0, 9000, 0, -1},
    {"a ship for dollars", 195, 0, 0, 0, 0, 0, 0, 44},
    {"a weapon", 207, 0, 0, 0, 20000, 0, 0, -1},
    {"a weapon for dollars", 211, 0, 0, 0, 0, 0, 0, 39},
    {"a factory item", 225, 0, 0, 0, 0, 30, 0, -1},
    {"a level of a suit", 100153, 4, 0, 0, 1200000, 0, 2400, -1},
    {"a suit for dollars", 100157, 0, 0, 0, 0, 0, 0, 40},
    {"a suit of a pack", 100145, 0, 0, 0, 0, 0, 0, -1},
    {"a walker on a Monday", 140000, 0, 0, 0, 0, 4900, 0, -1},
    {"a walker that only the store has", 140001, 0, 0, 0, 0, 0, 0, 41},
};

}  // namespace

TEST_F(BuyingTest, EachPressTakesItsPriceOnceOrAsksTheStore) {
  for (const Purchase& row : kPurchases) {
    SCOPED_TRACE(row.szWhat);
    game.m_fGold = game.m_fGems = equip.m_fBlackStone = kMoney;
    hub.shop->m_iWaitInAppElementID = hub.shop->m_iLastAskElementID = 0;
    XItemProgress item = FindItem(row.iItem, 0);
    if (item.pOwned != nullptr) *item.pOwned = row.iOwned != 0;
    item.SetLevel(std::max(row.iOwned - 1, 0));
    item.SetExtraLevels(row.iExtra);
    const int level = item.GetLevel();

    EXPECT_EQ(PressThrough(row.iItem, row.iPage), row.iProduct);
    EXPECT_EQ(kMoney - game.m_fGold, row.iGold);
    EXPECT_EQ(kMoney - game.m_fGems, row.iGems);
    EXPECT_EQ(kMoney - equip.m_fBlackStone, row.iStones);
    if (row.iProduct == -1 && row.iGold + row.iGems != 0) {
      LoadSave<CXFileIOGame>();  // what a restart finds
      LoadSave<CXFileIOGameExt>();
      LoadSave<CXFileIOGameMaxLV>();
      LoadSave<CXFileIOGameEquip>();
      LoadSave<CXFileIOBattleShip>();
      EXPECT_TRUE(FindItem(row.iItem, 0).IsOwned());
      EXPECT_EQ(kMoney - game.m_fGold, row.iGold) << "saved";
      const int raised = row.iOwned != 0 && row.iPage == 0 && row.iGold != 0;
      if (raised != 0) {
        EXPECT_EQ(FindItem(row.iItem, 0).GetLevel(), level + 1);
      }
    }
  }
}

TEST_F(BuyingTest, AWeaponCostsWhatItsShipAsks) {
  constexpr int kGold[] = {20000, 0, 0, 40000, 80000, 240000}, kGems[] = {0, 890, 1500, 0, 0, 0};
  for (int ship = 0; ship < 6; ++ship) {
    SCOPED_TRACE(ship);
    game.m_fGold = static_cast<float>(kGold[ship]);  // just enough
    game.m_fGems = static_cast<float>(kGems[ship]);
    hub.scene->m_iLastSelectID[kSelectBattleShip] = kShipCards.iFirst + ship;
    Press(207);
    EXPECT_EQ(game.m_fGold, 0);
    EXPECT_EQ(game.m_fGems, 0);
    EXPECT_EQ(FindItem(207, ship).GetLevel(), 1);
  }
}

TEST_F(BuyingTest, APowerUpIsSoldUpToItsLimit) {
  units.m_XPlayerLevelIO[kLevelHeroes][0].bBuy = 1;
  for (int page = 1; page <= 5; ++page) {
    SCOPED_TRACE(page);
    const XItemProgress hero = FindItem(99, 0);
    const bool halfCost = page == kHalfCostPage;  // for three days, and sold again after them
    const int most = halfCost ? 3 : GetPowerUpCap(hero, page) - 1;
    *FindPowerUp(hero, page) = halfCost ? 0 : static_cast<float>(most - 1);
    game.m_fGems = kMoney;
    PressThrough(99, page);
    const float paid = game.m_fGems;
    EXPECT_LT(paid, kMoney);
    PressThrough(99, page);
    EXPECT_EQ(game.m_fGems, paid);
    EXPECT_EQ(GetPowerUpCount(hero, page), most);
  }
}

TEST_F(BuyingTest, WithoutMoneyTheShopOpensAndNothingChanges) {
  game.m_fGold = 2499.9f;
  Press(100);
  EXPECT_EQ(hub.shop->m_iShopTab, CXGameUIShop::kGold);
  game.m_fGems = -5;  // a damaged save is no fortune
  PressThrough(112);
  EXPECT_EQ(hub.shop->m_iShopTab, CXGameUIShop::kGems);
  EXPECT_EQ(units.m_XPlayerLevelIO[kLevelHeroes][1].bBuy, 0);
  EXPECT_EQ(units.m_XPlayerLevelIO[kLevelHeroes][13].bBuy, 0);
}

// Its first action is free for whoever could pay it.
TEST_F(BuyingTest, TheGuideGivesNothingAwayThatCostsMoreGemsThanThereAre) {
  header.m_iID = kHeroesHeader;
  options.m_iUpgradeGuide = 1;
  game.m_fGems = 479;
  PressThrough(112);
  EXPECT_EQ(units.m_XPlayerLevelIO[kLevelHeroes][13].bBuy, 0);
  EXPECT_EQ(hub.shop->m_iShopTab, CXGameUIShop::kGems);
  game.m_fGems = 480;
  PressThrough(112);
  EXPECT_EQ(units.m_XPlayerLevelIO[kLevelHeroes][13].bBuy, 1);
  EXPECT_EQ(game.m_fGems, 480);
  EXPECT_EQ(options.m_iUpgradeGuide, 2);
}

TEST_F(BuyingTest, AWalkerIsSoldForDollarsAtTheWeekend) {
  platform::addSeconds(5 * 86400);  // Saturday
  EXPECT_EQ(Press(140000), 40);
  EXPECT_EQ(game.m_fGems, kMoney);
}

TEST_F(BuyingTest, ADollarHeroWaitsForHisStage) {
  XElementStep step{header, *hub.scene};
  step.uGold = step.uGems = 1000000;
  step.iClearedStages = 16;
  hub.scene->m_iMiniShopSelectID = 131;
  PressPanelHeader(step);
  ASSERT_EQ(hub.ui->m_vecPopUp.size(), 1u);
  EXPECT_EQ(hub.ui->m_vecPopUp[0]->m_iKind, 24);
  EXPECT_EQ(hub.shop->m_iWaitInAppIndex, 38);
}

TEST_F(BuyingTest, NumbersOutOfRangeAreMended) {
  for (const int id : {99, 151, 330, 345, 161, 194, 207, 100145, 140000, 260, 218, 365}) {
    SCOPED_TRACE(id);
    for (const int level : {-1000000, 1000000}) {
      XItemProgress item = FindItem(id, 0);
      if (item.pOwned != nullptr) *item.pOwned = 1;
      item.SetLevel(level);
      item.SetExtraLevels(level);
      PressThrough(id);
      PressThrough(id, 1);
    }
  }
}

TEST_F(BuyingTest, ACostumeComesWithItsHerosLevelAndGrowsByTenths) {
  hub.scene->m_iSelectID[kSelectHero] = 99;
  XPlayerLevelIO& hero = units.m_XPlayerLevelIO[kLevelHeroes][0];
  hero.fLV = 3;
  Press(120001);
  ASSERT_FALSE(hub.ui->m_vecPopUp.empty());
  EXPECT_EQ(hub.ui->m_vecPopUp.back()->m_iKind, 22);
  hero.fLV = 4;
  XCostumeIO* costumes = GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][0].XCostume;
  costumes[0].bBuy = 1;
  EXPECT_EQ(Press(120001), 43);
  costumes[1].bBuy = 1;
  costumes[1].fExp = 8;
  EXPECT_EQ(Press(120001), kNoProduct);
  EXPECT_EQ(kMoney - game.m_fGold, 202000);
  EXPECT_FLOAT_EQ(costumes[1].fExp, 8.1f);
  EXPECT_EQ(hero.XParts[5].fLV, 1) << "worn";
}

// What the saves on the disk tell of the player's money and of everything else that he owns.
struct Belongings {
  float fGold, fGems, fStones;
  std::string goods;
};

Belongings LoadBelongings() {
  LoadSave<CXFileIOGame>();
  LoadSave<CXFileIOGameExt>();
  LoadSave<CXFileIOGameMaxLV>();
  LoadSave<CXFileIOGameEquip>();
  LoadSave<CXFileIOBattleShip>();
  CXFileIOGame game = *GetSave<CXFileIOGame>();
  CXFileIOGameEquip equip = *GetSave<CXFileIOGameEquip>();
  Belongings found{game.m_fGold, game.m_fGems, equip.m_fBlackStone, {}};
  game.m_fGold = game.m_fGems = equip.m_fBlackStone = 0;
  const auto add = [&found](const auto& record) {
    found.goods.append(reinterpret_cast<const char*>(&record), sizeof(record));
  };
  add(game);
  add(*GetSave<CXFileIOGameExt>());
  add(*GetSave<CXFileIOGameMaxLV>());
  add(equip);
  add(*GetSave<CXFileIOBattleShip>());
  return found;
}

TEST_F(BuyingTest, AGameThatIsKilledHasBothGoodsAndPriceOrNeither) {
  int rows = 0;
  for (const Purchase& row : kPurchases) {
    if (row.iGold + row.iGems + row.iStones == 0 || ++rows % 3 != 0)
      continue;  // each takes a while
    SCOPED_TRACE(row.szWhat);
    game.m_fGold = game.m_fGems = equip.m_fBlackStone = kMoney;
    hub.shop->m_iWaitInAppElementID = hub.shop->m_iLastAskElementID = 0;
    XItemProgress item = FindItem(row.iItem, 0);
    if (item.pOwned != nullptr) *item.pOwned = row.iOwned != 0;
    item.SetLevel(std::max(row.iOwned - 1, 0));
    item.SetExtraLevels(row.iExtra);
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
    StoreSave<CXFileIOGameMaxLV>();
    StoreSave<CXFileIOGameEquip>();
    StoreSave<CXFileIOBattleShip>();
    const Belongings before = LoadBelongings();
    SavesAtKills kills(hub.game.saves);
    PressThrough(row.iItem, row.iPage);
    int broken = 0, finished = 0;
    kills.ForEach([&] {
      CXFileIO();  // as the next start begins
      const Belongings after = LoadBelongings();
      const bool isPaid = after.fGold < before.fGold || after.fGems < before.fGems ||
                          after.fStones < before.fStones;
      EXPECT_EQ(after.goods != before.goods, isPaid);
      ++(isPaid ? finished : broken);
    });
    EXPECT_GT(broken, 0);
    EXPECT_GT(finished, 0);
  }
}
