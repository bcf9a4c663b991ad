/*
 * Draws the panel beside a selected shop card for one frame and checks the texts written on it.
 * Test data goes straight into the saves in memory; Select then picks a card, runs one game step
 * under Trace and returns the labels of that frame, and the matchers look for levels, prices and
 * gains among them. Later tests also compute the expected figures with GetUnitStats or
 * GetPlainStats, so that the panel and the stat code must agree.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "app/system_files.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "platform/files.h"
#include "platform/picture.h"
#include "support/battle_hub.h"
#include "support/draws.h"
#include "support/painter.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/unit_stats.h"

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

// What is written beside a list of the upgrade screens while one of its cards is selected.
class UnitPanelTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    CXSystemBasic::GetInstPtr()->Create(0);  // fonts
    hub.scene->CreateMiniShop();
    // The painter holds this fixture and reads selected on every frame, so a test changes what is
    // drawn just by choosing another card.
    platform::setScene(std::make_unique<Painter>([this] {
      if (selected != nullptr) selected->OnRender2D();
    }));
  }

  // The id must be in the given list, because without a match selected keeps its old value, null
  // at first, and is used at once.
  std::vector<std::string> Select(int list, int id) {
    for (CXGameUIBattleMiniShop* element : hub.scene->m_pvShopPlayer[list])
      if (element->m_iID == id) selected = element;
    selected->m_iCurTick = 1;
    hub.scene->m_iMiniShopSelectID = id;
    hub.scene->m_pMiniShopSelect = selected;
    const Draws draws = Trace([&] { hub.game.steps(1); });
    std::vector<std::string> texts;
    for (const platform::DrawRecord& draw : draws)
      if (draw.kind == platform::DrawRecord::label) texts.push_back(draw.texture);
    return texts;
  }

  std::vector<std::string> SelectUnit(int family, int unit) {
    const int card = kUnitFamilies[family].iFirstCard + unit;
    hub.scene->m_iHeroTab = family;
    hub.scene->m_iSelectID[family] = card;
    return Select(family, card);
  }
  // Hands out a reference into the save, so a level written through it is what the next Select
  // draws.
  static XPlayerLevelIO& Level(int family, int unit) {
    return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kUnitFamilies[family].eLevels][unit];
  }

  BattleHub hub;
  CXStateLoader states;
  CXGameUIBattleMiniShop* selected = nullptr;
};

}  // namespace

TEST_F(UnitPanelTest, ASkillOpensWithItsLevel) {
  // Levels are stored from 0, so 3 is shown as level 4 and the skill of Lv5 is still to come; a
  // stored 4 reaches it and the notice goes.
  Level(kDevils, 2).fLV = 3;
  EXPECT_THAT(SelectUnit(kDevils, 2), Contains("Lv5"));
  Level(kDevils, 2).fLV = 4;
  EXPECT_THAT(SelectUnit(kDevils, 2), Not(Contains("Lv5")));
}

TEST_F(UnitPanelTest, ADearUnitIsRememberedWithItsPrice) {
  EXPECT_THAT(SelectUnit(kDroids, 1), Contains("1,800"));
  EXPECT_EQ(selected->m_fStatValue, 1800);
  Level(kDroids, 1).XParts[ID_PARTS04].fLV = 5;  // no power-up lasts so long
  // Drawing the panel halves 1,800 to 900 while the power-up lasts, and also cuts the stored 5
  // back to 3 in the save.
  EXPECT_THAT(SelectUnit(kDroids, 1), Contains("900"));
  EXPECT_EQ(Level(kDroids, 1).XParts[ID_PARTS04].fLV, 3);
}

TEST_F(UnitPanelTest, PowerUpsAndCostumesCount) {
  const XUnitFamily& heroes = kUnitFamilies[kHeroes];
  const XStatePlayer& hero = *states.GetXState(heroes.iStateTable, heroes.iFirstState);
  const auto times = [&hero](float more) {
    return CXSystemFiles::GetComma(static_cast<uint64_t>(std::lround(hero.fHP * more)));
  };
  // Two levels add fHPParam twice: with 0.1 the factor would be 1.2, and 1.8 after the extra half
  // below.
  const float stronger = 1 + 2 * hero.fHPParam;
  EXPECT_THAT(SelectUnit(kHeroes, 0), Contains(times(1)));
  Level(kHeroes, 0).XParts[ID_PARTS01].fLV = 2;
  EXPECT_THAT(SelectUnit(kHeroes, 0), Contains(times(stronger)));
  Level(kHeroes, 0).XParts[ID_PARTS06].fValue = 1;  // half as much again
  EXPECT_THAT(SelectUnit(kHeroes, 0), Contains(times(1.5f * stronger)));
}

TEST_F(UnitPanelTest, SuitsTellWhatTheyDoAtTheirLevel) {
  const struct {
    int suit, level;
    const char* value;
  } cases[] = {{100145, 3, "8.0 %"}, {100156, 2, "36.0"}, {100158, 4, "5.0"}};
  hub.scene->m_iMenuList = 2;
  for (const auto& row : cases) {
    // The table starts at suit 100145, so 100156 lies in entry 11.
    GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][row.suit - 100145] = {1, row.level};
    EXPECT_THAT(Select(ID_SHOPSELECT_SUITS, row.suit), Contains(HasSubstr(row.value))) << row.suit;
  }
}

TEST_F(UnitPanelTest, ToolsTellWhatTheNextLevelAdds) {
  const struct {
    int tool, level, family;
    const char* gain;
    const char* more = nullptr;
  } cases[] = {{161, 1, 0, "+33.3%"},  {162, 0, 0, "+500", "MAX: 1,200"},
               {163, 0, 3, "+35.0%"},  {162, 3, 2, "+800", "MAX: 2,950"},
               {164, 0, 0, "-200.0%"}, {165, 0, 0, "+30.0%"},
               {167, 0, 0, "+12.5%"},  {169, 5, 0, "+6.7%"}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.tool);
    // Tool 161 has its level in entry 161 - 158 = 3.
    GetSave<CXFileIOGame>()->m_XBaseLevelIO[row.tool - 158].fLV = static_cast<float>(row.level);
    hub.scene->m_iHeroTab = row.family;
    const auto texts = Select(ID_SHOPSELECT_TOOLS, row.tool);
    EXPECT_THAT(texts, Contains(row.gain));
    if (row.more != nullptr) {
      EXPECT_THAT(texts, Contains(row.more));
    }
  }
}

TEST_F(UnitPanelTest, FactoryItemsTellHowManyThereAreAndWhatOneMoreCosts) {
  hub.scene->m_iMenuList = 1;
  GetSave<CXFileIOGame>()->m_XFactoryItemIO[242 - 225] = {1, 1500};
  // Comes after the write to entry 242 - 225 = 17, so that it works on the new values.
  hub.scene->OnSetFactoryLV();
  const auto texts = Select(ID_SHOPSELECT_FACTORY, 242);
  EXPECT_THAT(texts, Contains("999"));
  EXPECT_THAT(texts, Contains("WEAPON"));
  EXPECT_THAT(texts, Contains("1,500"));
}

TEST_F(UnitPanelTest, APowerUpKeepsWhatItPromises) {
  constexpr int kHero = 28;
  XPlayerLevelIO& saved = Level(kHeroes, kHero);
  saved.bBuy = 1;
  saved.fLV = 5;
  const XItemProgress unit = FindItem(kUnitFamilies[kHeroes].iFirstCard + kHero, 0);
  // Cuts off the fraction, so a gain of 120.7 is expected as 120.
  const auto number = [](float value) {
    return CXSystemFiles::GetComma(static_cast<std::uint64_t>(value));
  };
  // Puts the page back to 0 after drawing, so that no call leaves a power-up page open for the
  // next.
  const auto promise = [&](int page) {
    hub.scene->m_iMenuPowerUp = page;
    const std::vector<std::string> texts = SelectUnit(kHeroes, kHero);
    hub.scene->m_iMenuPowerUp = 0;
    return texts;
  };
  const XUnitFigures before = GetUnitStats(unit, GetPowerUps(unit));
  // The promises must be read before the power-ups are written below, because each one tells the
  // gain from the present level to the next.
  const auto life = promise(1), strength = promise(2), cost = promise(kHalfCostPage);
  for (const int page : {1, 2, kHalfCostPage}) *FindPowerUp(unit, page) = 1;
  const XUnitFigures after = GetUnitStats(unit, GetPowerUps(unit));
  EXPECT_THAT(life, Contains("+" + number(after.fHP - before.fHP)));
  EXPECT_THAT(strength, Contains("+" + number(after.fAttack[0] - before.fAttack[0])));
  EXPECT_THAT(cost, Contains("-" + number(before.fCost - after.fCost)));
  EXPECT_THAT(cost, Contains("Half price: 3 days"));
  EXPECT_THAT(promise(kHalfCostPage), Contains("Half price left: 1 day"));
  *FindPowerUp(unit, 1) = 8;
  EXPECT_THAT(promise(1), Contains("Level: MAX"));
}

// Half of the pilot's strength goes into his walker, and a dear pilot makes it dearer.
TEST_F(UnitPanelTest, AWalkerCountsItsPilot) {
  constexpr int kWalker = 140000, kDearHero = 38;
  hub.scene->m_iMenuList = 6;
  XGameEquipItems& saved = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[1][0];
  saved = {1, 0};
  const XUnitFigures own = GetPlainStats(FindItem(kWalker, 0), {});
  EXPECT_THAT(Select(ID_SHOPSELECT_MECHANIC, kWalker),
              testing::IsSupersetOf({GetStatText(own.fHP), std::string("8,000")}));
  // The wearer is stored as a card number, not as an index into the heroes.
  saved.iWearer = kUnitFamilies[kHeroes].iFirstCard + kDearHero;
  const XItemProgress pilot = FindItem(saved.iWearer, 0);
  const XUnitFigures his = GetUnitStats(pilot, {});
  ASSERT_GT(his.fCost, 8000);
  // A third of the pilot's price is added in whole hundreds: 9,000 would give 30 * 100 = 3,000 and
  // a walker for 11,000.
  const float cost = 8000 + std::floor(his.fCost / 300) * 100;
  EXPECT_THAT(Select(ID_SHOPSELECT_MECHANIC, kWalker),
              testing::IsSupersetOf({GetStatText(own.fHP + 0.45f * his.fHP), GetStatText(cost)}));
}
