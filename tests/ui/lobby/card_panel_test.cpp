#include <gtest/gtest.h>

#include "data/state_loader.h"
#include "platform/files.h"
#include "support/heroes_screen.h"
#include "ui/battle/battle_ui.h"

namespace {

constexpr PVRTVec2 kCostumeButton{413, 120}, kCross{1035, 62};

// The panel of the selected card: its buttons lead to power-ups, costumes and the mineral store.
class CardPanelTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(screen.open());
    options.m_iUnlockAll = 4;
  }

  // Life, the three attacks, half the cost; each unit shows what it has.
  void TapPowerUp(int unit, int button) {
    const int attacks = CXStateLoader::GetInstPtr()->GetXState(0, 1 + unit)->iAttackMax;
    const int hidden = attacks < 2 ? 2 : attacks == 2 ? 1 : 0;
    const int place = button == 4 ? 4 - hidden : button;
    screen.tap({1010, (attacks >= 3 ? 100.0f : 135.0f) + 53 * static_cast<float>(place)});
  }

  HeroesScreen screen;
  static CXGameUIScene& scene() { return HeroesScreen::scene(); }
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  XPlayerLevelIO* heroes = HeroesScreen::saved().m_XPlayerLevelIO[kLevelHeroes];
};

}  // namespace

TEST_F(CardPanelTest, PagesOpenWithTheHerosLevel) {
  constexpr int kHero = 5, kSkillLevel = 4;
  screen.select(kHeroes, kHero);
  heroes[kHero].fLV = kSkillLevel - 1;
  TapPowerUp(kHero, 0);
  EXPECT_EQ(scene().m_iMenuPowerUp, 1);
  screen.tap(kCross);
  EXPECT_EQ(scene().m_iMenuPowerUp, 0);
  TapPowerUp(kHero, 2);
  EXPECT_EQ(scene().m_iMenuPowerUp, 0) << "the skill is locked";
  heroes[kHero].fLV = kSkillLevel;
  TapPowerUp(kHero, 2);
  EXPECT_EQ(scene().m_iMenuPowerUp, 3);
}

TEST_F(CardPanelTest, AUnitThatNoBaseCanPayLeadsToTheMineralStore) {
  constexpr int kDearHero = 28, kStore = 162;
  heroes[kDearHero].bBuy = 1;
  screen.select(kHeroes, kDearHero);
  screen.frame();
  scene().m_pMiniShopSelect->m_fStatValue = 33200;
  TapPowerUp(kDearHero, 4);
  EXPECT_EQ(scene().m_iMenuPowerUp, 4) << "half the cost may help";
  screen.tap(kCross);
  heroes[kDearHero].XParts[ID_PARTS04].fLV = 3;
  TapPowerUp(kDearHero, 4);
  EXPECT_EQ(scene().m_iMenuPowerUp, 0);
  EXPECT_EQ(scene().m_iMenuTools, 1);
  EXPECT_EQ(scene().m_iMiniShopSelectID, kStore);
  EXPECT_EQ(scene().m_bToolsResumeSelect, 1);
}

TEST_F(CardPanelTest, CostumesIntroduceThemselvesOnce) {
  options.m_iCostumeIntro = 0;
  screen.select(kHeroes, 1);
  screen.frame();
  EXPECT_EQ(scene().m_iMenuCostume, 0);
  screen.select(kHeroes, 0);
  screen.frame();
  EXPECT_EQ(scene().m_iMenuCostume, 1);
  EXPECT_EQ(scene().m_iLastSelectID[kSelectCostume], 120001);
  scene().m_iMenuCostume = 0;
  screen.frame();
  EXPECT_EQ(scene().m_iMenuCostume, 0);
  screen.tap(kCostumeButton);
  EXPECT_EQ(scene().m_iMenuCostume, 1);
}

TEST_F(CardPanelTest, ATapBetweenDeckAndCostumeReachesOnlyOne) {
  screen.select(kHeroes, 0);
  screen.frame();
  const XBattleSlot& deck = HeroesScreen::savedDeck(kHeroes)[0];
  bool seen[2] = {false, false};
  for (float x = 350; x < 400; x += 5) {
    SCOPED_TRACE(x);
    scene().m_iMenuCostume = 0;
    const int fights = deck.bOpen;
    screen.tap({x, 120});
    const bool leaves = deck.bOpen != fights, dresses = scene().m_iMenuCostume != 0;
    EXPECT_NE(leaves, dresses);
    seen[dresses] = true;
  }
  EXPECT_TRUE(seen[0] && seen[1]);
}
