#include "ui/shop/shop.h"

#include <gmock/gmock.h>

#include <cmath>
#include <filesystem>
#include <map>

#include "app/game_in_buy.h"
#include "battle/structures/box.h"
#include "data/play_type.h"
#include "platform/clock.h"
#include "platform/hostapp.h"
#include "platform/picture.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "support/rewards.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/popup.h"

namespace {

class ShopTest : public HubTest {
 protected:
  ShopTest() : HubTest(PracticeStore()) {}

  static CXGameUIShop& shop() { return *GetBattleUI()->m_pGameUIShop; }

  void TapAt(float x, float y) {
    platform::tap(x, y);
    game.steps(12);
  }

  void TapMoneyBar(int pill) {
    for (const CXGameUIBattleMiniShop* element : scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (element->m_iID == pill) return TapAt(element->m_vPos.x, element->m_vPos.y);
    FAIL() << "no such pill";
  }

  void Swipe(float from, float to) {
    platform::press(from, 400);
    game.steps(1);
    platform::drag(to, 400);
    game.steps(1);
    platform::release(to, 400);
    game.steps(20);
  }

  void Open(int tab) {
    GetBattleUI()->m_vecPopUp.clear();
    shop().Set(tab);
    game.steps(20);
  }

  // What the next frame writes at this place.
  std::string Read(float x, float y) {
    const Draws draws = Trace([&] { game.steps(1); });
    for (const platform::DrawRecord& draw : draws)
      if (draw.kind == platform::DrawRecord::label && std::abs(draw.corners[0].x - x) < 1 &&
          std::abs(draw.corners[0].y - (640 - y)) < 1)
        return draw.texture;
    return "";
  }

  float ReadAmount(float x, float y) {
    std::string text = Read(x, y);
    std::erase(text, ',');
    return static_cast<float>(std::atoi(text.c_str()));
  }

  CXFileIOGame& saved = *GetSave<CXFileIOGame>();
};

struct PagePlace {
  int iTab;
  float fX;  // of the first card
  float CXFileIOGame::*pSaved;
};

}  // namespace

TEST_F(ShopTest, TheMoneyBarOpensItsPagesAndArrowAndBackKeyLeadOut) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  for (const auto& [pill, tab] : {std::pair{kGemsBar, CXGameUIShop::kGems},
                                  {kMoneyBar, CXGameUIShop::kGold},
                                  {kStonesBar, CXGameUIShop::kGold}}) {
    TapMoneyBar(pill);
    EXPECT_EQ(shop().m_iShopTab, tab);
    TapAt(23, 43);
    EXPECT_FALSE(IsSomethingOpen());
    TapMoneyBar(pill);
    platform::back();
    game.steps(2);
    EXPECT_FALSE(IsSomethingOpen());
  }
}

TEST_F(ShopTest, TapsAndSwipesLeadThroughThePages) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  CXGameInBuy::GetInstPtr()->m_iDisableAds = 0;
  Open(CXGameUIShop::kGems);
  for (const auto& [x, tab] : {std::pair{710.0f, CXGameUIShop::kGold},
                               {426.0f, CXGameUIShop::kGamePacks},
                               {142.0f, CXGameUIShop::kFreeGems},
                               {994.0f, CXGameUIShop::kGems}}) {
    TapAt(x, 110);
    EXPECT_EQ(shop().m_iShopTab, tab);
    game.steps(20);
  }
  Swipe(400, 700);
  EXPECT_EQ(shop().m_iShopTab, CXGameUIShop::kGold);
  Swipe(700, 400);
  EXPECT_EQ(shop().m_iShopTab, CXGameUIShop::kGems);
  CXGameInBuy::GetInstPtr()->m_iDisableAds = 1;
  TapAt(142, 110);
  EXPECT_EQ(shop().m_iShopTab, CXGameUIShop::kGems) << "no free gems without ads";
  EXPECT_EQ(Params().m_iInAppProductIndex, -1);
}

TEST_F(ShopTest, EveryMoneyCardBringsWhatIsWrittenOnIt) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  constexpr const char* kPrices[] = {"₩ 990",    "₩ 3,990",  "₩ 9,990",
                                     "₩ 19,990", "₩ 39,990", "₩ 99,990"};
  Params().m_iLanguageCode = LANGUAGE_KOREAN;
  for (const PagePlace& page : {PagePlace{CXGameUIShop::kGems, 170 + 438, &CXFileIOGame::m_fGems},
                                {CXGameUIShop::kGold, 568 - 196, &CXFileIOGame::m_fGold}}) {
    for (int card = 0; card < 6; ++card) {
      SCOPED_TRACE(testing::Message() << "tab " << page.iTab << ", card " << card);
      CloseRewards();
      Open(page.iTab);
      const float x = page.fX + 200 * static_cast<float>(card % 3);
      const float y = 320 - 23 + 205 * static_cast<float>(card / 3);
      const float amount = ReadAmount(x, y - 69);
      const float stones = ReadAmount(x + (card == 5 ? 25.0f : -15.0f), y + 25);
      EXPECT_EQ(Read(x, y + 69), kPrices[card]);
      EXPECT_GT(amount, 0);
      float& own = saved.*page.pSaved;
      float& ownStones = GetSave<CXFileIOGameEquip>()->m_fBlackStone;
      own = ownStones = 0;
      TapAt(x, y);
      if (card == 5) {
        EXPECT_EQ(own, 0) << "first the player reads what a V.I.P. gets";
        ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
        EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_strTitle, "V.I.P");
        platform::back();
        game.steps(150);  // a V.I.P. is thanked first
      }
      EXPECT_EQ(own, amount);
      EXPECT_EQ(ownStones, stones);
      EXPECT_FALSE(GetBattleUI()->m_vecPopUp.empty()) << "the player is told";
    }
  }
}

// A finger on a card, the back key, and the finger lifted later: nothing was bought.
TEST_F(ShopTest, AClosedShopForgetsWhatWasTouched) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  Open(CXGameUIShop::kGold);
  saved.m_fGold = 0;
  platform::press(572, 297);
  game.steps(2);
  platform::back();
  game.steps(2);
  platform::release(572, 297);
  game.steps(2);
  Open(CXGameUIShop::kGold);
  TapAt(568, 400);  // between the cards
  EXPECT_EQ(saved.m_fGold, 0);
}

TEST_F(ShopTest, APackLeavesThoseWhoFightAlreadyInTheirPlace) {
  constexpr int kBeginners = 22;
  ASSERT_NO_FATAL_FAILURE(EnterHub(0));
  for (int purchase = 0; purchase < 2; ++purchase) {
    Params().OnBuyInApps(kBeginners);
    game.steps(1);
    std::map<int, int> fighters;
    for (const XBattleSlot& slot : GetSave<CXFileIOGameExt>()->m_XBattleSlot[kLevelHeroes])
      if (slot.bOpen != 0) ++fighters[slot.iDeckID];
    for (const int hero : {3, 5, 6, 7}) EXPECT_EQ(fighters[45 + hero], 1) << hero;
  }
}

TEST_F(ShopTest, TheGoodsOfADaySurviveTheNextView) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  auto& offers = *GetSave<CXFileIOGameParamsUint64>();
  for (uint64_t& start : offers.m_uPackMonthly) start = static_cast<uint64_t>(platform::now());
  StoreSave<CXFileIOGameParamsUint64>();
  platform::addSeconds(86400);
  GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 1;
  StoreSave<CXFileIOOptionsExt>();
  const float gold = saved.m_fGold;
  for (int view = 0; view < 2; ++view) {
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    // The daily bonus that nobody took is paid when the first view ends.
    EXPECT_EQ(saved.m_fGold, gold + 4000000 + 5000 * static_cast<float>(view));
    EXPECT_EQ(saved.m_XFactoryItemIO[0].iCount, 5);
    EXPECT_EQ(GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelBugs][7].XParts[ID_PARTS04].fLV,
              1);
    EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_fBlackStone, 3500);
  }
}

// A battle's speed button offers the speed pack. The battle rests below the shop, also a marching
// fort.
TEST_F(ShopTest, OpensOverABattleAndLeadsBackToIt) {
  for (const int mode : {MODE_STAGE, MODE_SHARK}) {
    SCOPED_TRACE(mode);
    ASSERT_NO_FATAL_FAILURE(EnterHub(20));
    CXGameUIParams& params = Params();
    params.m_iBattleReady = 1;
    params.m_iResetGameMode = params.m_iBattleTeamMode = 0;
    params.m_iGameMode = mode;
    Registry().m_iBattleReserved = 1;
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(60);
    GetBattleUI()->m_vecPopUp.clear();
    TapAt(1048, 33);
    EXPECT_EQ(shop().m_iShopTab, CXGameUIShop::kGamePacks);
    EXPECT_EQ(scene().m_bPause != 0, mode == MODE_STAGE);
    const float fort = scene().m_pXBase[0]->m_vTransform.x;
    game.steps(30);
    EXPECT_EQ(scene().m_pXBase[0]->m_vTransform.x, fort);
    platform::back();
    game.steps(3);
    EXPECT_FALSE(shop().IsOpen());
    if (scene().m_bPause != 0) platform::back();
    game.steps(3);
    const int tick = scene().m_iBattleTick;
    game.steps(10);
    EXPECT_GT(scene().m_iBattleTick, tick);
    EXPECT_EQ(scene().m_pXBase[0]->m_vTransform.x > fort, mode == MODE_SHARK);
  }
}

// The stage begins again at once after a defeat.
TEST_F(ShopTest, TheOfferAfterALostStageWaitsForTheHub) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(5));
  Params().m_iGameCodeAOS = 1172;
  Tap(kBattleButton);
  game.steps(60);
  GetGameUIStage()->m_iGameOverTick = 1;
  for (int frame = 0; frame < 1000 && !GetView()->IsNextView(); ++frame) game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  ASSERT_GT(scene().m_iBattleTick, 0);
  for (int pause = 0; pause < 2; ++pause) {
    platform::back();
    game.steps(3);
    ASSERT_NE(scene().m_bPause, 0);
    if (pause == 0)
      TapAt(568, 375);  // resume
    else
      platform::back();
    game.steps(3);
    EXPECT_EQ(scene().m_bPause, 0);
    EXPECT_FALSE(shop().IsOpen());
  }
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  game.steps(10);
  EXPECT_EQ(shop().m_iShopTab, CXGameUIShop::kGamePacks);
}

// The store reports a purchase whenever it likes: in the pause, while the training runs, or when
// the enemy's base has just fallen.
TEST_F(ShopTest, APurchaseLeavesTheBattleInPeaceAndShowsInTheNextView) {
  enum Moment { kPaused, kTraining, kWon };
  struct Pack {
    int iProduct;
    Moment eMoment;
  };
  constexpr int kCostumes = 13, kFactory = 14, kFort = 25, kFort2 = 28, kBeginner = 37,
                kUniform = 51;
  for (const Pack& pack : {Pack{kCostumes, kPaused},
                           {kFactory, kPaused},
                           {kFort, kPaused},
                           {kFort2, kPaused},
                           {kBeginner, kPaused},
                           {kUniform, kPaused},
                           {kFort, kTraining},
                           {kUniform, kTraining},
                           {kFort, kWon},
                           {kUniform, kWon}}) {
    SCOPED_TRACE(testing::Message() << "product " << pack.iProduct << ", moment " << pack.eMoment);
    ASSERT_NO_FATAL_FAILURE(EnterHub(pack.eMoment == kTraining ? 0 : 5));
    Tap(kBattleButton);
    game.steps(200);
    ASSERT_GT(scene().m_iBattleTick, 100);
    ASSERT_EQ(Registry().m_iTutorial != 0, pack.eMoment == kTraining);
    if (pack.eMoment == kPaused) platform::back();
    if (pack.eMoment == kWon) GetGameUIStage()->m_iStageClearTick = 1;
    game.steps(2);
    const int tick = scene().m_iBattleTick;
    Params().OnBuyInApps(pack.iProduct);
    game.steps(2);
    ASSERT_FALSE(GetBattleUI()->m_vecPopUp.empty());
    CloseRewards();
    for (int notice = 0; notice < 10 && !GetBattleUI()->m_vecPopUp.empty(); ++notice) {
      platform::back();
      game.steps(5);
    }
    EXPECT_FALSE(GetView()->IsNextView());
    EXPECT_GE(scene().m_iBattleTick, tick);
    EXPECT_EQ(scene().m_bPause != 0, pack.eMoment == kPaused);
    EXPECT_EQ(Registry().m_iTutorial != 0, pack.eMoment == kTraining);
    if (pack.eMoment == kWon) {
      for (int frame = 0; frame < 600 && GetGameUIStage()->m_bResultShown == 0; ++frame)
        game.steps(1);
      EXPECT_EQ(Params().GetClearedStages(), 6);
    }
    EXPECT_EQ(scene().m_iMenuFactory, 0);
    if (pack.iProduct == kUniform || pack.iProduct == kFactory) continue;
    const float life = scene().m_pXBase[0]->AsBox()->m_fFullHP;
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    const CXBox& base = *scene().m_pXBase[0]->AsBox();
    if (pack.iProduct == kBeginner) {
      EXPECT_GT(base.m_fFullHP, 2 * life);
    } else if (pack.iProduct == kCostumes) {
      for (const int hero : {7, 8, 13, 19})
        EXPECT_NE(CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[0].FindCostume(hero, 1),
                  nullptr);
    } else {
      EXPECT_EQ(base.m_iShipModel, pack.iProduct == kFort ? 537 : 538);
    }
  }
}

TEST(ShopWithoutAssets, StillOpensAndCloses) {
  const TempFolder empty;
  platform::Settings settings = NoPicture();
  settings.assets = empty.path();
  RunningGame game(settings);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  for (const int tab : {CXGameUIShop::kGems, CXGameUIShop::kGold, CXGameUIShop::kGamePacks,
                        CXGameUIShop::kFreeGems, CXGameUIShop::kSpeed3X}) {
    GetBattleUI()->m_vecPopUp.clear();
    shop.Set(tab);
    for (int page = 0; page < 9; ++page) {
      shop.m_iGamePackPage = page;
      game.steps(3);
    }
    EXPECT_EQ(shop.m_iShopTab, tab);
    platform::back();
    game.steps(2);
    EXPECT_FALSE(shop.IsOpen());
  }
}

// Phones end games behind the store's window, and payments may take days. The next run hears that
// both purchases are paid.
TEST(PurchaseTest, AGameThatEndedBehindTheStoresWindowGivesTheRightGoods) {
  constexpr int kPacks[] = {45, 46};  // all droids, all bugs
  const TempFolder saves, killed;
  platform::Settings settings = NoPicture();
  settings.saves = saves.path("");
  {
    RunningGame game(settings);
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    std::vector<int> asked;
    platform::offer("OnRequest", [&asked](const platform::HostArgs& args) {
      asked.push_back(std::get<int>(args.at(0)));
      return platform::HostValue{};
    });
    ASSERT_TRUE(game.loadView());
    game.steps(3);
    for (const int pack : kPacks) {
      GetBattleUI()->m_vecPopUp.clear();
      GetBattleUI()->m_pGameUIShop->ShowGamePack(pack);
      game.steps(20);
      platform::tap(pack == kPacks[0] ? 450 : 930, 388);
      game.steps(6);
    }
    ASSERT_THAT(asked, testing::ElementsAreArray(kPacks));
    std::filesystem::copy(saves.path(), killed.path(), std::filesystem::copy_options::recursive);
  }
  settings.saves = killed.path("");
  RunningGame game(settings);
  for (const int pack : kPacks) Params().OnBuyInApps(pack);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  const auto& units = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO;
  for (const int family : {kLevelDroids, kLevelBugs})
    for (int unit = 0; unit < 10; ++unit) EXPECT_EQ(units[family][unit].bBuy, 1);
  EXPECT_EQ(units[kLevelHeroes][0].fLV, 0);
}
