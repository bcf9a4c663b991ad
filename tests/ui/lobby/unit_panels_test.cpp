/*
 * Plays through the panels opened from a hero's card by tapping fixed screen points, then checks
 * menu fields, drawn texts and saves. SetUp enters the hub with the heroes owned, the intro flags
 * set and money at hand; openHero selects a card and opens its screen, from where tap leads on to
 * the pilot, power-up or costume panel. Since tap, back and writes each run game steps, their
 * order is part of each test. readSaves reloads the saves from storage, which tells a purchase
 * that was kept from one that only changed memory.
 */
#include <algorithm>
#include <limits>
#include <ostream>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "platform/hostapp.h"
#include "platform/picture.h"
#include "render/sprite_sheet.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "support/rewards.h"
#include "support/saves_at_kills.h"
#include "ui/battle/production/unit_power.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

// The panels that open from a unit's card: power-ups, pilot and costumes.

namespace {

constexpr PVRTVec2 kHeroesScreen{660, 575}, kCostumes{413, 120}, kPilot{820, 355};
constexpr PVRTVec2 kUpgrade{568, 470}, kCross{1035, 62};
constexpr PVRTVec2 kOwnLook{212, 180}, kCostume{212, 265}, kBuyCostume{840, 452};

// A player who owns all heroes and has some money.
class UnitPanelsTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    // A skip inside HubTest::SetUp ends only that function, so it has to be asked for here before
    // the hub is entered.
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(30));
    for (int unit = 0; unit < 53; ++unit) hero(unit).bBuy = 1;
    options().m_iCostumeIntro = options().m_iGameTutorialFirst = 1;
    options().m_iUpgradeGuide = 2;
    options().m_iNewDeckStage = 3;
    GetSave<CXFileIOGame>()->m_fGems = GetSave<CXFileIOGame>()->m_fGold = 1000000;
    StoreSave<CXFileIOGameExt>();
    StoreSave<CXFileIOOptionsExt>();
  }

  static XPlayerLevelIO& hero(int unit) {
    return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][unit];
  }
  static CXFileIOOptionsExt& options() { return *GetSave<CXFileIOOptionsExt>(); }
  static float& stones() { return GetSave<CXFileIOGameEquip>()->m_fBlackStone; }
  static float pilotLevel() { return GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][37].fLV; }
  static XCostumeIO& costume(int unit) {
    return GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][unit].XCostume[1];
  }

  void tap(const PVRTVec2& at) {
    platform::tap(at.x, at.y);
    game.steps(8);
  }
  void back() {
    platform::back();
    game.steps(5);
  }
  // Card numbers of heroes start at 99, so unit 37 is card 136. An ASSERT here ends only this
  // function, which is why callers wrap it in ASSERT_NO_FATAL_FAILURE.
  void openHero(int unit) {
    scene().m_iHeroTab = kHeroes;
    scene().m_iSelectID[kSelectHero] = scene().m_iLastSelectID[kSelectHero] = 99 + unit;
    scene().m_iMiniShopSelectID = 99 + unit;
    tap(kHeroesScreen);
    ASSERT_NE(scene().m_iMenuHero, 0);
    ASSERT_EQ(scene().m_iMiniShopSelectID, 99 + unit);
  }

  // What a killed game would find when it starts again.
  static void readSaves() {
    LoadSave<CXFileIOGame>();
    LoadSave<CXFileIOGameExt>();
    LoadSave<CXFileIOGameEquip>();
    LoadSave<CXFileIOGamePilot>();
    LoadSave<CXFileIOCostumeEquip>();
  }

  // Plays one step and compares whole labels, so a longer line that only contains the text does
  // not count.
  bool writes(const std::string& text) {
    const Draws draws = Trace([&] { game.steps(1); });
    return std::any_of(draws.begin(), draws.end(), [&](const auto& draw) {
      return draw.kind == platform::DrawRecord::label && draw.texture == text;
    });
  }
};

// --- Pilot ---

TEST_F(UnitPanelsTest, EachLevelOfThePilotCostsMoreStones) {
  ASSERT_NO_FATAL_FAILURE(openHero(37));
  tap(kPilot);
  ASSERT_EQ(scene().m_iMenuPilot, 1);
  EXPECT_TRUE(writes("x 30%"));
  // The first level costs 10,000, and half a stone too few must leave level and stones as they
  // were.
  stones() = 9999.5f;
  tap(kUpgrade);
  EXPECT_EQ(pilotLevel(), 0);
  EXPECT_EQ(stones(), 9999.5f);
  GetBattleUI()->m_pGameUIShop->Reset();
  game.steps(2);

  stones() = 10000;
  // Stored first, so that a start before the purchase is written finds the full 10,000 stones.
  StoreSave<CXFileIOGameEquip>();
  SavesAtKills kills(game.saves);
  tap(kUpgrade);
  // At each kill the saves must hold either level 0 with 10,000 stones or a higher level with
  // none, never the stones gone without the level.
  kills.ForEach([&] {
    CXFileIO();  // as the next start begins
    readSaves();
    EXPECT_EQ(stones(), pilotLevel() == 0 ? 10000 : 0);
  });
  EXPECT_EQ(pilotLevel(), 1);

  stones() = 100000;
  // Only three of the five presses can buy, from level 1 to 4; they cost 13,000 + 16,000 + 19,000
  // = 48,000 and leave 52,000.
  for (int press = 0; press < 5; ++press) tap(kUpgrade);
  EXPECT_EQ(pilotLevel(), 4);
  EXPECT_EQ(stones(), 100000 - 13000 - 16000 - 19000);
  EXPECT_TRUE(writes("x 50%"));
  EXPECT_TRUE(writes("MAX"));

  tap(kCross);
  EXPECT_EQ(scene().m_iMenuPilot, 0);
  EXPECT_NE(scene().m_iMenuHero, 0) << "the screen below goes on";
}

TEST_F(UnitPanelsTest, APilotWithoutMachineOrAMachineWithoutPilotIsShown) {
  for (const int missing : {36, 37}) {
    SCOPED_TRACE(missing);
    hero(36).bBuy = hero(37).bBuy = 1;
    ASSERT_NO_FATAL_FAILURE(openHero(37));
    hero(missing).bBuy = 0;
    tap(kPilot);
    stones() = 100000;
    GetBattleUI()->m_vecPopUp.clear();  // he is told at once, too
    game.steps(2);
    tap(kUpgrade);
    // The press buys nothing: the panel closes and the card of the missing unit is selected, 135
    // or 136.
    EXPECT_EQ(scene().m_iMenuPilot, 0);
    EXPECT_EQ(scene().m_iMiniShopSelectID, 99 + missing);
    EXPECT_EQ(stones(), 100000);
    back();
  }
}

// --- Power-ups ---

struct Figure {
  int iPage;
  float fDelay;
  int iPause;
  float fQuicker, fFirstPause, fSecondPause;  // what suits take off
  const char* szSpeed;                        // null: no figures
  const char* szPause;
};
std::ostream& operator<<(std::ostream& out, const Figure& row) {
  return out << "page " << row.iPage << ", delay " << row.fDelay;
}

TEST_F(UnitPanelsTest, PagesShowTheFiguresOfTheirAttack) {
  // The speeds fit (10 - delay) * 10, except that a delay of 0 gives 0, and 9.95 still shows 1. In
  // the first row suits cut the delay by a quarter, 4 to 3, hence 70 m/s, and the pause by half,
  // 10 to 5 ticks. Page 2 uses fQuicker and fFirstPause, page 3 only fSecondPause, page 5 none of
  // them, and pages 1 and 4 show no figures.
  constexpr Figure kFigures[] = {
      {2, 4, 10, 0.25f, 0.5f, 0, "70 m/s", "5 ticks"},
      {2, 9.95f, 10, 0, 0, 0.5f, "1 m/s", "10 ticks"},
      {3, 4, 10, 0.25f, 0.5f, 0, "60 m/s", "10 ticks"},
      {3, 0, 10, 0, 0, 0.5f, "0 m/s", "5 ticks"},
      {5, 4, 10, 0.25f, 0.5f, 0.5f, "60 m/s", "10 ticks"},
      {1, 4, 10, 0, 0, 0, nullptr, nullptr},
      {4, 4, 10, 0, 0, 0, nullptr, nullptr},
  };
  constexpr int kUnit = 40;
  ASSERT_NO_FATAL_FAILURE(openHero(kUnit));
  XStatePlayer& state = *GetUnitState(kHeroes, kUnit);
  VXSPRITE* sheet = CXGameUIPlayType::GetInstPtr()->m_vecShopPlayer[kHeroes].Find(kUnit + 1);
  ASSERT_EQ(state.iAttackMax, 3);
  ASSERT_NE(sheet, nullptr);
  for (const Figure& row : kFigures) {
    SCOPED_TRACE(row);
    scene().m_iMenuPowerUp = row.iPage;
    game.steps(1);
    // All three attacks and their animations 6 to 8 get the same values, so the result does not
    // hang on which attack a page describes.
    for (int attack = 0; attack < 3; ++attack) {
      state.pAttack[attack].iReAttack = row.iPause;
      sheet->pVxAni[6 + attack].fDelay = row.fDelay;
    }
    XSuitsAbility& suits = Params().m_fSuitsAbility[kHeroes][kUnit];
    suits[18] = row.fQuicker;
    suits[10] = row.fFirstPause;
    suits[11] = row.fSecondPause;
    EXPECT_EQ(writes("Range: "), row.szSpeed != nullptr);
    if (row.szSpeed == nullptr) continue;
    EXPECT_TRUE(writes(row.szSpeed));
    EXPECT_TRUE(writes(row.szPause));
  }
}

TEST_F(UnitPanelsTest, APowerUpIsBoughtOnItsPageAndKept) {
  ASSERT_NO_FATAL_FAILURE(openHero(0));
  tap({1010, 100});
  ASSERT_EQ(scene().m_iMenuPowerUp, 1);
  // Copies, because readSaves loads over the values in memory.
  const float gems = GetSave<CXFileIOGame>()->m_fGems, before = hero(0).XParts[0].fLV;
  tap(kUpgrade);
  readSaves();
  EXPECT_LT(GetSave<CXFileIOGame>()->m_fGems, gems);
  EXPECT_EQ(hero(0).XParts[0].fLV, before + 1);
  back();
  EXPECT_EQ(scene().m_iMenuPowerUp, 0);
  EXPECT_NE(scene().m_iMenuHero, 0);
}

// --- Costumes ---

TEST_F(UnitPanelsTest, ACostumeIsBoughtTrainedAndTakenOff) {
  // Plays the part of the host's store: the product is delivered through onMainThread, not inside
  // the request itself.
  platform::offer("OnRequest", [](const platform::HostArgs& args) {
    platform::onMainThread(
        [product = std::get<int>(args.at(0))] { Params().OnBuyInApps(product); });
    return platform::HostValue{};
  });
  const auto loaded = [] {
    return CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[0].Find(1) != nullptr;
  };
  // Stored level 4 is level 5 on screen, the least at which the costume can be bought.
  hero(0).fLV = 4;
  ASSERT_NO_FATAL_FAILURE(openHero(0));
  tap(kCostumes);
  ASSERT_GE(scene().m_iMenuCostume, 3);
  EXPECT_TRUE(writes("X-Face"));
  tap(kBuyCostume);
  game.steps(2);
  GetBattleUI()->m_pGameUIShop->OnSetCompleteInApps();
  readSaves();
  EXPECT_EQ(costume(0).bBuy, 1);
  // Part 5 tells which look is worn: 1 for the costume, 0 for the hero's own.
  EXPECT_EQ(hero(0).XParts[5].fLV, 1);
  GetBattleUI()->m_vecPopUp.clear();
  CloseRewards();
  game.steps(40);  // a hasty tap would still be meant for the notice

  // The same button now trains the owned costume, and one press adds 0.1 to its fExp.
  tap(kBuyCostume);
  readSaves();
  EXPECT_FLOAT_EQ(costume(0).fExp, 0.1f);
  EXPECT_TRUE(writes("0.1%"));
  tap(kCross);
  EXPECT_EQ(scene().m_iMenuCostume, 0);
  EXPECT_EQ(scene().m_iMiniShopSelectID, 99);
  EXPECT_TRUE(loaded());

  tap(kCostumes);
  tap(kOwnLook);
  back();
  readSaves();
  EXPECT_EQ(hero(0).XParts[5].fLV, 0);
  EXPECT_FALSE(loaded());
}

TEST_F(UnitPanelsTest, ACostumeThatComesLaterIsOfferedWhenItsHeroIsReady) {
  constexpr PVRTVec2 kYes{671, 404}, kRaise{700, 462};
  int asked = 0;
  platform::offer("OnRequest", [&asked](const platform::HostArgs&) {
    ++asked;
    return platform::HostValue{};
  });
  // One level short, so the buy button leads to a notice instead of a request to the store.
  hero(0).fLV = 3;
  ASSERT_NO_FATAL_FAILURE(openHero(0));
  tap(kCostumes);
  EXPECT_TRUE(writes("Level 5 or later."));
  Params().SetLanguageCode(LANGUAGE_GERMAN);
  EXPECT_TRUE(writes("Level 5 oder höher."));
  Params().SetLanguageCode(LANGUAGE_ENGLISH);
  tap(kBuyCostume);
  game.steps(30);
  tap(kYes);
  game.steps(30);
  EXPECT_EQ(scene().m_iMenuCostume, 0);
  ASSERT_NE(scene().m_iMenuHero, 0);
  EXPECT_EQ(asked, 0);
  tap(kRaise);
  EXPECT_EQ(hero(0).fLV, 4);
  // Once the level is reached the costume screen opens by itself and makes the one request.
  game.steps(10);
  EXPECT_NE(scene().m_iMenuCostume, 0);
  EXPECT_EQ(asked, 1);
}

TEST_F(UnitPanelsTest, LivingHeroesChangeTheirCostumes) {
  options().m_iSharkStagesCleared = 1;
  costume(0).bBuy = 1;
  hero(0).XParts[5] = {1, 1};
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOCostumeEquip>();
  StoreSave<CXFileIOOptionsExt>();
  tap({860, 420});
  ASSERT_TRUE(game.loadView());
  game.steps(300);
  ASSERT_GT(scene().m_iBattleTick, 1);
  for (const PVRTVec2& look : {kOwnLook, kCostume, kOwnLook}) {
    scene().SetUIPause();
    game.steps(3);
    ASSERT_NO_FATAL_FAILURE(openHero(0));
    tap(kCostumes);
    ASSERT_GE(scene().m_iMenuCostume, 3);
    tap(look);
    // The comparison yields 1 for the costume and 0 for the own look, the very values of fLV.
    EXPECT_EQ(hero(0).XParts[5].fLV, look.y == kCostume.y);
    back();
    back();
    ASSERT_EQ(scene().m_iMenuHero, 0);
    scene().ResetUIPause();
    const int tick = scene().m_iBattleTick;
    game.steps(60);
    EXPECT_GT(scene().m_iBattleTick, tick);
  }
}

// --- Bad input ---

TEST_F(UnitPanelsTest, OpenAndCloseWithDamagedSaves) {
  const float values[] = {-5, 1e9f, std::numeric_limits<float>::quiet_NaN(), -1e30f};
  for (const float value : values) {
    SCOPED_TRACE(value);
    // Unit 0 leads to the costume panel and unit 37 to the pilot panel.
    for (const int unit : {0, 37}) {
      hero(unit).fLV = value;
      for (auto& part : hero(unit).XParts) part.fLV = part.fValue = value;
      costume(unit) = {1, 1, value};
      GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][37].fLV = stones() = value;
      ASSERT_NO_FATAL_FAILURE(openHero(unit));
      for (int page = 0; page < 5; ++page) {
        tap({1010, 100 + 53 * static_cast<float>(page)});
        if (scene().m_iMenuPowerUp + scene().m_iMenuTools != 0) back();
      }
      tap(unit == 0 ? kCostumes : kPilot);
      EXPECT_NE(scene().m_iMenuCostume + scene().m_iMenuPilot, 0);
      tap(kCostume);
      // Limited to ten presses, so that a screen that will not close fails the test instead of
      // hanging it.
      for (int i = 0; i < 10 && IsSomethingOpen(); ++i) back();
      EXPECT_FALSE(IsSomethingOpen());
    }
  }
}

// All screens with ever fewer texts, then without one sheet each.
TEST_F(UnitPanelsTest, UpgradeScreensNeedNeitherTextsNorSheets) {
  constexpr int kTables = 47;
  constexpr int kSheets[] = {599, 684, 736, 737, 739, 741, 744, 755, 760, 809};
  int CXGameUIScene::*const screens[] = {
      &CXGameUIScene::m_iMenuHero,    &CXGameUIScene::m_iMenuPilot,
      &CXGameUIScene::m_iMenuPowerUp, &CXGameUIScene::m_iMenuCostume,
      &CXGameUIScene::m_iMenuWeapons, &CXGameUIScene::m_iMenuBattleShip,
      &CXGameUIScene::m_iMenuTools,   &CXGameUIScene::m_iMenuFactory,
      &CXGameUIScene::m_iMenuSuits,   &CXGameUIScene::m_iMenuMechanic,
  };
  for (int CXGameUIScene::*const open : screens) {
    ASSERT_NO_FATAL_FAILURE(openHero(0));
    scene().*open = 1;
    game.steps(5);
    for (int table = 0; table < kTables; ++table) {
      GetSystemFiles()->ResetGameUIFileTXT(table);
      game.steps(1);
    }
    for (const int id : kSheets) {
      VXSPRITE* sheet = CXGameUIScene::GetSheet(id);
      ASSERT_NE(sheet, nullptr) << id;
      sheet->iID = -1;
      tap(kUpgrade);
      // Put back before the next round, so that just one sheet is missing at a time.
      sheet->iID = id;
    }
    for (int i = 0; i < 10 && IsSomethingOpen(); ++i) back();
    ASSERT_FALSE(IsSomethingOpen());
  }
}

}  // namespace
