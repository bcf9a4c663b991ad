#include "ui/battle/battle_ui.h"

#include <gtest/gtest.h>

#include "data/play_type.h"
#include "platform/clock.h"
#include "support/battle_hub.h"
#include "ui/widgets/popup.h"

namespace {

// The first frame of a battle view, and the answers of popups.
class BattleUITest : public testing::Test {
 protected:
  // Kinds of the popups that the first frame leaves.
  std::vector<int> Start() {
    hub.ui->m_iCurTick = 0;
    hub.ui->m_vecPopUp.clear();
    hub.ui->Initialize();
    std::vector<int> kinds;
    for (const auto& popup : hub.ui->m_vecPopUp) kinds.push_back(popup->m_iKind);
    return kinds;
  }

  // Answers a popup and runs one pass.
  void Answer(int kind, int result) {
    auto popup = std::make_unique<CXGameUIPopUp>();
    popup->m_iKind = kind;
    popup->m_iState = 4;
    popup->m_iResult = result;
    hub.ui->AddPopUp(std::move(popup));
    hub.ui->OnCheckPopUp();
  }

  static CXFileIOGame& save() { return *GetSave<CXFileIOGame>(); }
  static CXFileIOOptionsExt& options() { return *GetSave<CXFileIOOptionsExt>(); }
  static CXFileIOGameParamsUint64& packs() { return *GetSave<CXFileIOGameParamsUint64>(); }

  BattleHub hub;
};

TEST_F(BattleUITest, ADayIsPaidOnce) {
  options().m_iLobbyProgress = 1;
  options().m_iDailyCounter = 1;  // of an older save
  StoreSave<CXFileIOOptionsExt>();
  XPlayerLevelIO(&units)[8][128] = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO;
  float& heroDays = units[kLevelHeroes][0].XParts[ID_PARTS04].fLV = 3;  // of half cost
  float& devilDays = units[kLevelDevils][2].XParts[ID_PARTS04].fLV = 1;
  GetSave<CXFileIOOptions>()->m_iInAppsGoldTotal = 40000000;
  const float gold = save().m_fGold;
  EXPECT_EQ(Start(), std::vector<int>{19});
  EXPECT_EQ(save().m_fGold, gold + 500000);
  EXPECT_EQ(options().m_iDailyLastDate, 2024000);  // 1 January
  EXPECT_EQ(options().m_iDailyBonusDays, 1);
  for (int look = 0; look < 2; ++look) {
    EXPECT_EQ(Start(), std::vector<int>{});
    EXPECT_EQ(save().m_fGold, gold + 500000 + 5000);  // nobody had taken the calendar's
    EXPECT_EQ(heroDays, 2);
    EXPECT_EQ(devilDays, 0);
  }
  options().m_iDailyLastDate = 2024001;  // the clock was set back
  StoreSave<CXFileIOOptionsExt>();
  Start();
  EXPECT_EQ(options().m_iDailyBonusDays, 1);
}

// The clock was looked at a year ahead, then set right.
TEST_F(BattleUITest, AfterAWrongDateTheDaysGoOnTomorrow) {
  options().m_iLobbyProgress = 1;
  StoreSave<CXFileIOOptionsExt>();
  const int64_t days[] = {0, 365, -365, 1, -1, 1, 1};
  const int paid[] = {1, 2, 2, 3, 3, 3, 4};
  for (size_t i = 0; i < std::size(days); ++i) {
    platform::addSeconds(days[i] * 86400);
    Start();
    EXPECT_EQ(options().m_iDailyBonusDays, paid[i]) << "look " << i;
  }
  // The first day of a year is the tomorrow of its last one.
  options().m_iDailyLastDate = 2025000;
  StoreSave<CXFileIOOptionsExt>();
  platform::addSeconds(HiddenGame::kStart + int64_t{365} * 86400 - platform::now());
  Start();
  EXPECT_EQ(options().m_iDailyLastDate, 2025000);
}

TEST_F(BattleUITest, DailyAmountsGrowToThreeTimesTheirStart) {
  const std::pair<uint64_t, uint64_t> amounts[] = {
      {0, 5000}, {21, 5500}, {23, 5}, {420, 15000}, {441, 15000}, {~0ull / 21 * 21, 15000}};
  for (const auto& [day, amount] : amounts)
    EXPECT_EQ(CXRenderBattleUI::GetGameGoldEventDaily(day), amount) << day;
}

TEST_F(BattleUITest, PacksEndAfterTheirTime) {
  const auto now = static_cast<uint64_t>(platform::now());
  packs().m_uPackDaily[0] = now - 86401;
  packs().m_uPackDaily[1] = now - 86400;
  packs().m_uPackMonthly[2] = now + 5000;  // the clock was set back
  packs().m_uPackMonthly[3] = now - 2592001;
  options().m_iGameSpeed = 1;
  EXPECT_EQ(Start().size(), 2u);
  EXPECT_EQ(packs().m_uPackDaily[0], 0u);
  EXPECT_EQ(packs().m_uPackDaily[1], now - 86400);
  EXPECT_EQ(packs().m_uPackMonthly[2], now + 5000);
  EXPECT_EQ(packs().m_uPackMonthly[3], 0u);
  EXPECT_EQ(options().m_iGameSpeed, 0);
}

TEST_F(BattleUITest, APackOutlivesAWrongDate) {
  constexpr int64_t kDay = 86400;
  const auto bought = static_cast<uint64_t>(platform::now());
  packs().m_uPackMonthly[2] = bought;
  StoreSave<CXFileIOGameParamsUint64>();
  const int64_t days[] = {365, -364, 28, 2, 1};
  const uint64_t starts[] = {0, bought, bought, 0, 0};
  for (size_t i = 0; i < std::size(days); ++i) {
    platform::addSeconds(days[i] * kDay);
    Start();
    LoadSave<CXFileIOGameParamsUint64>();
    EXPECT_EQ(packs().m_uPackMonthly[2], starts[i]) << "look " << i;
  }
}

TEST_F(BattleUITest, DecksHoldOnlyWhatThePlayerOwns) {
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  units.m_XPlayerLevelIO[kLevelHeroes][3].bBuy = 1;
  XBattleSlot* heroes = units.m_XBattleSlot[kLevelHeroes];
  heroes[1] = {1, 45 + 3};
  heroes[2] = {1, 45 + 4};
  heroes[3] = {1, 10000};  // a droid
  heroes[4] = {0, 45 + 4};
  XBattleSlot* mixed = units.m_XBattleSlot[4];
  mixed[0] = {1, 45 + 3};
  mixed[1] = {1, 20000 + 9};
  Start();
  const int expected[] = {48, -1, -1, 49};
  for (int slot = 1; slot <= 4; ++slot) EXPECT_EQ(heroes[slot].iDeckID, expected[slot - 1]) << slot;
  EXPECT_EQ(mixed[0].iDeckID, 48);
  EXPECT_EQ(mixed[1].bOpen, 0);
  LoadSave<CXFileIOOptionsExt>();
  EXPECT_EQ(options().m_iNewDeck01, 1);
  EXPECT_EQ(options().m_iNewDeck02, 0);
}

TEST_F(BattleUITest, AnAnswerActsOnceAndLeadsOn) {
  const float gems = save().m_fGems;
  Answer(9, 1);  // a review
  EXPECT_EQ(save().m_fGems, gems + 1000);
  EXPECT_EQ(hub.ui->m_vecPopUp.back()->m_iKind, 10);
  hub.ui->OnCheckPopUp();
  EXPECT_EQ(save().m_fGems, gems + 1000);
}

TEST_F(BattleUITest, AStageBonusIsGoneWithItsQuestion) {
  const float gold = save().m_fGold;
  hub.params->m_iCurrentStage = 2;
  Answer(16, 2);
  EXPECT_EQ(GetSave<CXFileIOOptions>()->m_iReviewBonus[2], 1);
  EXPECT_EQ(save().m_fGold, gold);
  Answer(16, 1);
  EXPECT_EQ(save().m_fGold, gold + 3000);
  hub.params->m_iCurrentStage = 3;
  Answer(16, 1);
  EXPECT_EQ(save().m_fGold, gold + 3000);
}

TEST_F(BattleUITest, UnitsOfAPackLeadToTheirPlaceOnItsCard) {
  hub.shop->m_iWaitInAppElementID = 335;
  Answer(26, 1);
  EXPECT_EQ(hub.shop->m_iShopTab, CXGameUIShop::kGamePacks);
  EXPECT_EQ(hub.shop->m_iGameCardIndex, 2);
  Answer(26, 2);
  EXPECT_EQ(hub.ui->m_bEventPackAnswer, 1);
  EXPECT_EQ(hub.ui->m_bSendInApps, 0);
}

TEST_F(BattleUITest, NothingPreparedNothingBought) {
  hub.ui->m_bSendInApps = 1;
  Answer(5, 1);
  EXPECT_EQ(hub.ui->m_bTutorialAnswer, 0);  // answers wait a frame
  hub.ui->OnCheckPopUp();
  EXPECT_EQ(hub.ui->m_bTutorialAnswer, 1);
}

}  // namespace
