#include <algorithm>
#include <cmath>

#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/level_caps.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "support/colony_test.h"
#include "support/draws.h"
#include "support/saves_at_kills.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/shop/shop.h"

namespace {

using Building = CXCampaignBuildings;

TEST(CampaignTest, EarningsAndPricesGrowWithTheLevels) {
  EXPECT_EQ(Building::GetEnableEarn(1200, 0.1f, 0, 0), 1200);
  EXPECT_EQ(Building::GetEnableEarn(1200, 0.1f, 4, 2), 2016);
  EXPECT_EQ(Building::GetEnableCost(180, 0.1f, 0), 180);
  EXPECT_EQ(Building::GetEnableCost(100, 0.1f, 10), 1100);
}

TEST_F(ColonyTest, AConqueredBuildingPaysOnTheMapAndInTheHub) {
  Conquer(0, 2);
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  game.steps(2);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold + 1320);
  EXPECT_EQ(Saved(0).iState, 1);
  OpenMap();
  Saved(0).iState = 2;
  game.steps(2);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold + 2 * 1320);
  game.steps(100);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold + 2 * 1320);  // half an hour for the next
  platform::addSeconds(1800);
  game.steps(100);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold + 3 * 1320);
}

TEST_F(ColonyTest, ABuildingPaysOnceWheneverTheGameIsKilled) {
  Conquer(0, 2);
  StoreSave<CXFileIOGame>();
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  SavesAtKills kills(game.saves);
  game.steps(2);
  int paid = 0;
  kills.ForEach([&] {
    CXFileIO next;
    next.LoadForBattleView();
    const bool isPaid = next.Get<CXFileIOGame>().GetClass()->m_fGold != gold;
    EXPECT_EQ(next.Get<CXFileIOCampaignBuildings>().GetClass()->m_XBuildings[0][0].iState,
              isPaid ? 1 : 2);
    paid += isPaid;
  });
  EXPECT_GT(paid, 0);
}

TEST_F(ColonyTest, WhatComesInFliesToItsCounter) {
  constexpr float kHalfWayToTheNext = 85;
  for (const auto& [building, counter] : {std::pair{0, kMoneyBar}, {86, kStonesBar}}) {
    const auto& panels = scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS];
    const auto* bar =
        *std::find_if(panels.begin(), panels.end(),
                      [id = counter](const auto* panel) { return panel->m_iID == id; });
    Conquer(building, 2);
    float last = 0;
    for (int frame = 0; frame < 60; ++frame) {
      game.steps(1);
      const Draws coin = Trace([] { scene().m_pCampaignFxManager->OnRender2D(); });
      if (!coin.empty()) last = (coin[0].corners[0].x + coin[0].corners[2].x) / 2;
    }
    EXPECT_NEAR(last, bar->m_vPos.x, kHalfWayToTheNext) << counter;
  }
}

// The hub's button would go on telling of it.
TEST_F(ColonyTest, MoneyThatWasComingInIsCountedToItsEndOnTheMap) {
  Conquer(0, 2);
  game.steps(2);
  ASSERT_EQ(scene().m_iGetColonyBonusFlag[0], 1);
  OpenMap();
  game.steps(40);
  EXPECT_EQ(scene().m_iGetColonyBonusFlag[0], 0);
}

TEST_F(ColonyTest, ABuildingIsRaisedWithGoldAndFinishedWithGems) {
  Conquer(0);
  OpenMap();
  Choose(0);
  ASSERT_EQ(scene().m_pSelectBuilding, Find(0));
  GetSave<CXFileIOGame>()->m_fGold = 1099;
  Press();
  EXPECT_EQ(Saved(0).bUpgrade, 0);
  EXPECT_NE(GetBattleUI()->m_pGameUIShop->m_iShopTab, 0);  // it sells what is missing
  GetBattleUI()->m_pGameUIShop->Set(0);
  GetSave<CXFileIOGame>()->m_fGold = 1100;
  GetSave<CXFileIOGame>()->m_fGems = 1000;
  game.steps(30);
  if (scene().m_pSelectBuilding == nullptr) Choose(0);
  Press();
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 0);
  EXPECT_EQ(Saved(0).bUpgrade, 1);
  for (int taps = 0; taps < 6; ++taps) {
    Press();
    game.steps(20);
  }
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 1000) << "he taps on";
  game.steps(10);
  Press();
  EXPECT_EQ(Saved(0).iLV, 1);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGems, 1000 - 13);

  GetSave<CXFileIOGame>()->m_fGold = 100000;
  for (int taps = 0; taps < 6; ++taps) {
    game.steps(20);
    Press();
  }
  EXPECT_EQ(Saved(0).bUpgrade, 0) << "he taps on";
  game.steps(40);
  Press();
  EXPECT_EQ(Saved(0).bUpgrade, 1);
}

TEST_F(ColonyTest, EveryBuildingCanBeChosen) {
  OpenMap();
  for (int i = 0; i < XCampaignState::kBuildings; ++i) {
    Choose(i);
    ASSERT_NE(scene().m_pSelectBuilding, nullptr) << i;
    EXPECT_LT(std::abs(scene().m_pSelectBuilding->m_XInfo.iMapX - Find(i)->m_XInfo.iMapX), 90);
    platform::back();
    game.steps(3);
    ASSERT_EQ(scene().m_pSelectBuilding, nullptr);
  }
  platform::back();
  game.steps(3);
  EXPECT_EQ(scene().m_iUIBattleCampaign, 0);
  EXPECT_TRUE(scene().m_vCampaignBuildings.empty());
}

TEST_F(ColonyTest, TheTapThatClosesAPanelDelaysNoOther) {
  constexpr int kBesideThePanel = 2;
  OpenMap();
  Choose(0);
  game.steps(30);
  const PVRTVec2 pos = GetBuildingFrame(scene(), *Find(kBesideThePanel), false).vPos;
  for (Building* chosen : {static_cast<Building*>(nullptr), Find(kBesideThePanel)}) {
    platform::tap(pos.x, pos.y);
    game.steps(15);
    EXPECT_EQ(scene().m_pSelectBuilding, chosen);
  }
}

TEST_F(ColonyTest, AWonBattleBringsTheBuildingAndTheMap) {
  constexpr int kHardBattle = 13, kHalfHour = 1800;
  OpenMap();
  Choose(kHardBattle);
  const int promised = Find(kHardBattle)->GetYield();
  Press();
  EXPECT_GT(Params().m_XGameVSPlayer[1][10].iLV + Params().m_XGameVSPlayer[1][20].iLV +
                Params().m_XGameVSPlayer[1][30].iLV + Params().m_XGameVSPlayer[1][40].iLV,
            0);
  game.steps(30);
  ASSERT_TRUE(game.loadView());
  ASSERT_EQ(Params().m_iGameMode, MODE_COLONY);
  ASSERT_NE(scene().m_iBattleTick, 0);
  GetGameUIStage()->OnSetStageClear();
  EXPECT_EQ(Saved(kHardBattle).iConquered, 1);
  EXPECT_EQ(Saved(kHardBattle).iState, 1);
  ASSERT_TRUE(game.loadView());
  game.steps(30);
  EXPECT_NE(scene().m_iUIBattleCampaign, 0);
  EXPECT_EQ(scene().m_pLastBuilding, Find(kHardBattle));
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  platform::addSeconds(kHalfHour);
  game.steps(3);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold - gold, promised);
}

// An army that a match left in the enemy's place would join him.
TEST_F(ColonyTest, NobodyFromAnEarlierMatchHelpsTheEnemy) {
  for (XGameVSPlayer& unit : Params().m_XGameVSPlayer[1]) unit.iLV = 60;
  OpenMap();
  Choose(17);
  Press();
  const XGameVSPlayer* deck = Params().m_XGameVSPlayer[1];
  EXPECT_EQ(deck[0].iType, kDroids);
  EXPECT_EQ(std::count_if(deck + kUnitFamilies[kDroids].iCount, deck + 128,
                          [](const XGameVSPlayer& unit) { return unit.iLV != 0; }),
            0);
}

// Against the clock every part of the base has exactly the building's level.
TEST_F(ColonyTest, TheEnemyIsAsStrongAsTheMapShows) {
  constexpr int kTimed = 20;
  OpenMap();
  Choose(kTimed);
  const int level = Find(kTimed)->m_iBaseLV;
  EXPECT_GE(level, 30);
  Press();
  const XGameVSPlayer* units = Params().m_XGameVSPlayer[1];
  EXPECT_GE(
      std::max_element(units, units + 128, [](auto& a, auto& b) { return a.iLV < b.iLV; })->iLV,
      static_cast<int>(0.8f * Saved(kTimed).fEarnLV));
  for (int part = 0; part < kBaseParts; ++part)
    EXPECT_EQ(Params().m_XGameVSBase[1][part].iLV, level) << part;
}

TEST_F(ColonyTest, ABossHasTheLevelOfAWholeArmy) {
  OpenMap();
  Choose(113);
  Press();
  const float level = Saved(113).fEarnLV;
  game.steps(30);
  ASSERT_TRUE(game.loadView());
  const CXPlayer* boss = Params().m_llBattleValues[0];
  ASSERT_NE(boss, nullptr);
  EXPECT_GE(boss->m_fLV, 300 * level);
}

TEST_F(ColonyTest, AClockThatIsSetBackTakesHalfAnHourAtMost) {
  constexpr int kDay = 86400, kHalfHour = 1800;
  Conquer(0);
  Saved(0).iStateTime += kDay;
  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  game.steps(2);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold);
  platform::addSeconds(kHalfHour);
  game.steps(2);
  EXPECT_GT(GetSave<CXFileIOGame>()->m_fGold, gold);
}

TEST_F(ColonyTest, AnyRecordOpens) {
  for (int i = 0; i < XCampaignState::kBuildings; ++i) {
    XCampaignSaveEntry& saved = Saved(i);
    saved.iConquered = i % 3 - 1;
    saved.iLV = i % 2 != 0 ? -7 : 4000000;
    saved.iState = i % 5;
    saved.fEarnLV = i % 2 != 0 ? NAN : 1e30f;
    saved.bUpgrade = i % 7 == 0;
  }
  OpenMap();
  game.steps(50);
  for (const auto& building : scene().m_vCampaignBuildings) {
    EXPECT_GE(building->m_iBuildingLV, 0);
    EXPECT_LE(building->m_iBuildingLV, 9);
  }
  EXPECT_TRUE(std::isfinite(GetSave<CXFileIOGame>()->m_fGold));
}

}  // namespace
