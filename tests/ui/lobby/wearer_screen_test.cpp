#include <gtest/gtest.h>

#include <random>

#include "data/play_type.h"
#include "render/sprite_sheet.h"
#include "support/equip_screens.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kSuit = 100148, kWalker = 140001;

class WearerScreenTest : public EquipScreensTest {
 protected:
  // Over the shown unit, or from beside it
  void swipe(float way, int frames = 1, float from = 880) {
    platform::press(from, 250);
    game.steps(1);
    for (int i = 1; i <= frames; ++i) {
      platform::drag(from + way * static_cast<float>(i) / static_cast<float>(frames), 250);
      game.steps(1);
    }
    platform::release(from + way, 250);
    game.steps(2);
  }
  static int shown(int family) { return scene().m_iSelectID[family]; }

  // Opens both screens, uses them at random, and closes them.
  void visit() {
    const auto anywhere = [this] {
      return PVRTVec2{static_cast<float>(m_random() % 1136), static_cast<float>(m_random() % 640)};
    };
    for (int CXGameUIScene::*screen :
         {&CXGameUIScene::m_iMenuSuits, &CXGameUIScene::m_iMenuMechanic}) {
      const bool suits = screen == &CXGameUIScene::m_iMenuSuits;
      scene().*screen = 1;
      scene().m_iMenuList = suits ? 2 : 6;
      scene().m_iMiniShopSelectID = scene().m_iLastSelectID[suits ? kSelectSuits : kSelectMechanic];
      game.steps(3);
      for (int i = 0; i < 25; ++i) {
        const PVRTVec2 from = anywhere(), to = i % 2 == 0 ? from : anywhere();
        platform::press(from.x, from.y);
        game.steps(1);
        platform::drag(to.x, to.y);
        game.steps(1);
        platform::release(to.x, to.y);
        game.steps(1);
      }
      for (int i = 0; i < 40 && (scene().IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty()); ++i) {
        platform::back();
        game.steps(4);
      }
      ASSERT_FALSE(scene().IsMenuOpen());
    }
  }

 private:
  std::minstd_rand m_random{1};
};

}  // namespace

TEST_F(WearerScreenTest, ArrowsAndSwipesStepThroughTheOwnedUnits) {
  hero(1).bBuy = hero(2).bBuy = 0;
  std::vector<int> owned;
  for (const int card : scene().m_piHeroCardOrder)
    if (card >= 99 && hero(card - 99).bBuy != 0) owned.push_back(card);
  ASSERT_EQ(owned.size(), 8u);
  HeroesScreen::select(kHeroes, owned.back() - 99);
  openSuits();
  swipe(-100, 6);  // over the end of the list
  EXPECT_EQ(shown(kHeroes), owned[0]);
  swipe(-4);
  EXPECT_EQ(shown(kHeroes), owned[1]);
  tap(786, 270);
  EXPECT_EQ(shown(kHeroes), owned[0]);
  tap(986, 270);
  EXPECT_EQ(shown(kHeroes), owned[1]);
  for (const int unit : {2, 3}) {
    swipe(-200, 2, 1100);
    EXPECT_EQ(shown(kHeroes), owned[unit]);
  }
  EXPECT_GE(scene().m_iMenuSuits, 3);

  scene().m_iHeroTab = kDroids;  // whoever owns none looks at all of them
  for (int unit = 0; unit < 10; ++unit)
    HeroesScreen::saved().m_XPlayerLevelIO[kLevelDroids][unit].bBuy = 0;
  scene().m_iSelectID[kDroids] = 328;
  tap(986, 270);
  EXPECT_EQ(shown(kDroids), 319);

  HeroesScreen::select(kHeroes, 4);
  swipe(3);  // a tap on the unit, with a trembling finger
  EXPECT_EQ(scene().m_iMenuSuits, 0);
  EXPECT_EQ(scene().m_iMiniShopSelectID, 103) << "the heroes screen shows it";
}

TEST_F(WearerScreenTest, AnItemsWearerIsFoundAndItsRecordMended) {
  openSuits();
  choose(kSuit);
  HeroesScreen::select(kBugs, 3);
  scene().m_iMiniShopSelectID = kSuit;
  pressAgain();
  HeroesScreen::select(kHeroes, 0);
  scene().m_iMiniShopSelectID = kSuit;
  tap(615, 169);
  EXPECT_EQ(scene().m_iHeroTab, kBugs);
  EXPECT_EQ(shown(kBugs), 335);
  EXPECT_EQ(wearer(kSuit), 335);

  worn(kBugs, 3)[0] = 0;  // a damaged save: he doesn't hold it
  tap(615, 169);
  EXPECT_EQ(wearer(kSuit), 0);

  pressAgain();
  EXPECT_EQ(wearer(kSuit), 335);
  HeroesScreen::saved().m_XPlayerLevelIO[kLevelBugs][3].bBuy = 0;
  tap(615, 169);
  LoadSave<CXFileIOGameEquip>();
  EXPECT_EQ(wearer(kSuit), 0);
  EXPECT_EQ(worn(kBugs, 3)[0], 0);
}

// A battle has loaded the figures of its own family only.
TEST_F(WearerScreenTest, AMarchsPauseShowsTheWearerOfAnotherFamily) {
  ASSERT_TRUE(game.startStage());
  Params().m_iGameMode = MODE_SHARK;
  Params().m_iBattleReady = 1;
  CXEngine::GetInstPtr()->CreateView(3);
  ASSERT_TRUE(game.loadView());
  game.steps(5);
  GetSave<CXFileIOOptionsExt>()->m_iNewDeck01 = 0;
  worn(kBugs, 3)[0] = kSuit;
  GetEquipment(kSuitKind, kSuit).iWearer = 335;
  GetEquipment(kSuitKind, kSuit).bBuy = 1;
  HeroesScreen::saved().m_XPlayerLevelIO[kLevelBugs][3].bBuy = 1;
  scene().SetUIPause();
  game.steps(5);
  openSuits();
  choose(kSuit);
  tap(615, 169);
  EXPECT_EQ(shown(kBugs), 335);
  EXPECT_NE(CXGameUIPlayType::GetInstPtr()->m_vecShopPlayer[kBugs].Find(728), nullptr);
}

TEST_F(WearerScreenTest, EverythingComesOffAfterAQuestion) {
  openSuits();
  tap(300, 575);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty()) << "nothing is worn";
  press(kSuit);
  close();
  openWalkers();
  press(kWalker);
  for (const int kind : {kPopUpResetMechanic, kPopUpResetSuits}) {
    tap(300, 575);
    ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
    EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_iKind, kind);
    tap(671, 404);  // yes
    game.steps(10);
    EXPECT_EQ(worn(kHeroes, 0)[4], 0);
    EXPECT_EQ(worn(kHeroes, 0)[0], kind == kPopUpResetSuits ? 0 : kSuit);
    if (kind == kPopUpResetSuits) break;
    close();
    openSuits();
  }
  EXPECT_EQ(wearer(kSuit), 0);
  EXPECT_EQ(GetEquipment(kMechanicKind, kWalker).iWearer, 0);
}

TEST_F(WearerScreenTest, TheNextBattleHasWhatIsWorn) {
  GetEquipment(kSuitKind, kSuit).iLV = 4;
  openSuits();
  press(kSuit);
  EXPECT_NEAR(Params().m_fSuitsAbility[kHeroes][0][5], 0.09f, 1e-5);
  HeroesScreen::select(kBugs, 3);  // in no deck, but its panel shows the values
  press(100145);
  EXPECT_NEAR(Params().m_fSuitsAbility[kBugs][3][7], 0.05f, 1e-5);
  close();
  openWalkers();
  press(kWalker);
  close();
  ASSERT_TRUE(game.startStage());
  game.steps(5);
  EXPECT_NEAR(Params().m_fSuitsAbility[kHeroes][0][5], 0.09f, 1e-5);
  const auto& buttons = scene().m_vecPlayerButtons;
  EXPECT_TRUE(std::any_of(buttons.begin(), buttons.end(),
                          [](const auto& button) { return button->m_iSpecialID == kWalker; }));
}

TEST_F(WearerScreenTest, OpenAndCloseWithoutSheetsAndWithDamagedSaves) {
  for (const int id : {736, 737, 741, 744, 755, 760, 779, 809}) {
    SCOPED_TRACE(id);
    VXSPRITE* sheet = CXGameUIScene::GetSheet(id);
    if (sheet == nullptr) continue;
    sheet->iID = -1;
    ASSERT_NO_FATAL_FAILURE(visit());
    sheet->iID = id;
  }
  for (const int word : {2000000000, -2000000000, -1, 156, 365, 100171, 140011}) {
    SCOPED_TRACE(word);
    for (auto& page : equip().m_XGameEquipItems)
      for (XGameEquipItems& item : page) item = {1, word, word, word, word};
    for (auto& family : equip().m_XGameEquipPlayerSlot)
      for (XGameEquipPlayerSlot& unit : family)
        std::fill(std::begin(unit.iItem), std::end(unit.iItem), word);
    GetSave<CXFileIOOptionsExt>()->m_iBattleFamily = word;
    ASSERT_NO_FATAL_FAILURE(visit());
  }
}
