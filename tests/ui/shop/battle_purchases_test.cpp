#include <algorithm>

#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "support/whole_battle.h"
#include "ui/battle/production/create_button.h"
#include "ui/shop/shop.h"

namespace {

// A moment of a battle in which goods may come: bought there, or paid for long ago.
struct Moment {
  const char* szName;
  int iMode;
  bool bPaused;
};

std::ostream& operator<<(std::ostream& out, const Moment& moment) { return out << moment.szName; }

class BattlePurchasesTest : public WholeBattleTest, public testing::WithParamInterface<Moment> {
 protected:
  static constexpr int kStage = 12;  // the deck has free places
  static constexpr int kItem = kFactoryAttack - kFirstFactoryItem, kItems = 5;

  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(WholeBattleTest::SetUp());
    if (IsSkipped()) return;
    GetSave<CXFileIOGame>()->m_XFactoryItemIO[kItem] = {1, kItems};
    GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;  // no guide any more
    ASSERT_NO_FATAL_FAILURE(Begin(kStage, GetParam().iMode));
    if (GetParam().bPaused) scene().SetUIPause();
    game.steps(2);
  }

  // The store reports a game pack as paid.
  void Receive(int pack) {
    Params().OnRequestInApps(pack,
                             {.iShopTab = CXGameUIShop::kGamePacks, .iShopSelect = pack - 12});
    Params().OnBuyInApps(pack);
    game.steps(5);
    ASSERT_NO_FATAL_FAILURE(CloseNotices());
  }

  void Resume() {
    if (scene().m_bPause == 0) return;
    platform::back();
    game.steps(5);
    ASSERT_EQ(scene().m_bPause, 0);
  }

  // The button beside the decks, which sends a hero to rest
  void PressDeckButton(int hero) {
    Tap(kHeroesButton);
    game.steps(10);
    const int card = kUnitFamilies[kHeroes].iFirstCard + hero - 1;
    scene().m_iSelectID[kHeroes] = scene().m_iLastSelectID[kHeroes] = card;
    scene().m_iMiniShopSelectID = card;
    game.steps(2);
    platform::tap(334, 120);
    game.steps(3);
    ASSERT_NO_FATAL_FAILURE(CloseNotices());
  }

  static bool IsFielded(const CXGameUIBattleCreateButton& button) {
    return button.m_iTypeBase == 0 && button.IsUnit() && button.m_bProduceEnabled != 0 &&
           button.m_bUnlocked != 0;
  }

  static const CXGameUIBattleCreateButton* FindButton(int unit) {
    for (const auto& button : scene().m_vecPlayerButtons)
      if (IsFielded(*button) && button->m_iID == unit) return button.get();
    return nullptr;
  }
};

TEST_P(BattlePurchasesTest, HeroesOfAPackFightAtOnceAndCanBeSeen) {
  constexpr int kPack = 18, kHeroes[] = {33, 34};
  ASSERT_NO_FATAL_FAILURE(Receive(kPack));
  ASSERT_NO_FATAL_FAILURE(Resume());
  for (const int hero : kHeroes) EXPECT_NE(FindButton(hero), nullptr) << hero;
  const XSheetList& sheets = CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[0];
  for (const auto& button : scene().m_vecPlayerButtons) {
    if (!IsFielded(*button)) continue;
    EXPECT_NE(sheets.Find(button->m_iID), nullptr) << button->m_iID;
  }
}

// His place has his name in the saves all the time.
TEST_P(BattlePurchasesTest, AHeroWhoRestsIsNotCalledBack) {
  constexpr int kPack = 18, kDevilsPack = 15;
  ASSERT_NO_FATAL_FAILURE(Receive(kDevilsPack));  // the places of his deck are still known
  scene().SetUIPause();
  game.steps(20);
  ASSERT_NO_FATAL_FAILURE(CloseNotices());  // of gems that came with them
  const int hero = scene().m_vecDeckButtons[0].front()->m_iID;
  ASSERT_NE(FindButton(hero), nullptr);
  ASSERT_NO_FATAL_FAILURE(PressDeckButton(hero));
  ASSERT_EQ(FindButton(hero), nullptr);
  if (!GetParam().bPaused) {
    ASSERT_NO_FATAL_FAILURE(Resume());
  }
  ASSERT_NO_FATAL_FAILURE(Receive(kPack));
  ASSERT_NO_FATAL_FAILURE(Resume());
  EXPECT_EQ(FindButton(hero), nullptr);
}

TEST_P(BattlePurchasesTest, ItsItemsStay) {
  constexpr int kPack = 14;
  const int& inBattle = Params().m_XBattleFactoryItem[0][kItem].iLV;
  ASSERT_EQ(inBattle, kItems);
  ASSERT_NO_FATAL_FAILURE(Receive(kPack));
  EXPECT_FALSE(scene().IsMenuOpen()) << "a screen behind the battle";
  if (GetParam().bPaused) {
    Tap(kFactoryButton);
    ASSERT_NE(scene().m_iMenuFactory, 0);
    game.steps(20);
    ASSERT_NO_FATAL_FAILURE(CloseNotices());
  }
  ASSERT_NO_FATAL_FAILURE(Resume());
  EXPECT_EQ(inBattle, kItems);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_XFactoryItemIO[kItem].iCount, kItems - 1 + 30);
}

TEST_P(BattlePurchasesTest, HeroesWearTheirNewCostumes) {
  constexpr int kPack = 13;
  ASSERT_NO_FATAL_FAILURE(Receive(kPack));
  ASSERT_NO_FATAL_FAILURE(Resume());
  const XSheetList& costumes = CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[0];
  for (const int hero : {7, 8, 13, 19}) EXPECT_NE(costumes.FindCostume(hero, 1), nullptr) << hero;
}

TEST_P(BattlePurchasesTest, AHeroWearsASingleCostume) {
  constexpr int kProduct = 44, kHero = 2;
  Params().OnRequestInApps(kProduct, {.iElement = kCostumeCards.iFirst + 1,
                                      .iHero = kUnitFamilies[kHeroes].iFirstCard + kHero});
  Params().OnBuyInApps(kProduct);
  game.steps(5);
  ASSERT_NO_FATAL_FAILURE(CloseNotices());
  ASSERT_NO_FATAL_FAILURE(Resume());
  EXPECT_NE(CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[0].FindCostume(kHero, 1), nullptr);
}

TEST_P(BattlePurchasesTest, AFortOfAPackIsStrongerAtOnce) {
  constexpr int kPack = 25, kShip = 1;
  GetSave<CXFileIOBattleShip>()->m_iShipIndex = kShip;
  StoreSave<CXFileIOBattleShip>();
  Params().m_iBattleReady = 1;
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
  if (GetParam().bPaused) scene().SetUIPause();
  game.steps(2);
  ASSERT_EQ(GetGameUIStage()->GetShip(0), kShip);
  const CXBox& fort = *GetLiveBase(0);
  const float gun = fort.m_fBaseAttackAP[0], life = fort.m_fFullHP;
  ASSERT_NO_FATAL_FAILURE(Receive(kPack));
  EXPECT_GT(fort.m_fBaseAttackAP[0], gun);
  EXPECT_GT(fort.m_fFullHP, life);
}

TEST_P(BattlePurchasesTest, TheWindowOfASaleWaitsForTheHub) {
  Params().m_iGameParams[PARAM_PREMIUM_SALE] = 1;
  GetBattleUI()->m_pGameUIShop->SetShopEventPremiumPack();
  game.steps(5);
  EXPECT_FALSE(scene().IsMenuOpen());
  ASSERT_NO_FATAL_FAILURE(Resume());
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  ASSERT_EQ(scene().m_iBattleTick, 0);
  EXPECT_NE(scene().m_iGameEventPremiumPack, 0);
}

INSTANTIATE_TEST_SUITE_P(Moments, BattlePurchasesTest,
                         testing::Values(Moment{"Stage", MODE_STAGE, false},
                                         Moment{"StagePause", MODE_STAGE, true},
                                         Moment{"Shark", MODE_SHARK, false},
                                         Moment{"SharkPause", MODE_SHARK, true}),
                         [](const auto& info) { return info.param.szName; });

}  // namespace
