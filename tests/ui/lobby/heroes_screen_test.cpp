#include "ui/lobby/heroes_screen.h"

#include <algorithm>
#include <set>

#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/units/player.h"
#include "data/unit_families.h"
#include "platform/hostapp.h"
#include "support/hub_test.h"
#include "support/rewards.h"
#include "ui/battle/production/create_button.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

using Slot = CXGameUIBattleMiniShop;
using Ids = std::set<int>;

constexpr PVRTVec2 kDeckButton{334, 120}, kEmptyButton{100, 572}, kNewDeckButton{1050, 572};

// The heroes screen with whole frames and real touches.
class HeroesScreenTest : public HubTest {
 protected:
  static CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }
  static CXFileIOGameExt& Saved() { return *GetSave<CXFileIOGameExt>(); }

  // A player who owns the first units of each family; the first heroes fight. All guides are over.
  void EnterHubWith(int stages, int heroes, int others = 0) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(stages));
    for (int family = 0; family < 4; ++family)
      for (int unit = 0; unit < 53; ++unit)
        Saved().m_XPlayerLevelIO[kUnitFamilies[family].eLevels][unit].bBuy =
            unit < (family == kHeroes ? heroes : others);
    for (int place = 0; place < kSlotsInDeck; ++place)
      Saved().m_XBattleSlot[kLevelHeroes][place] =
          place < heroes ? XBattleSlot{1, 45 + place} : XBattleSlot{0, -1};
    GetSave<CXFileIOGame>()->m_fGold = GetSave<CXFileIOGame>()->m_fGems = 1e6f;
    Options().m_iGameTutorialFirst = Options().m_iCostumeIntro = 1;
    Options().m_iUpgradeGuide = 2;
    Options().m_iUnlockAll = 4;
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
    StoreSave<CXFileIOOptionsExt>();
    ASSERT_NO_FATAL_FAILURE(Restart());
  }

  // Whatever isn't saved is lost.
  void Restart() {
    CXEngine::GetInstPtr()->CreateView(3);
    ASSERT_TRUE(game.loadView());
    game.steps(5);
    CloseNotices();
  }

  void Open() {
    Tap(kHeroesButton);
    game.steps(60);  // the list has scrolled to its card
    ASSERT_NE(scene().m_iMenuHero, 0);
  }
  void Back() {
    platform::back();
    game.steps(3);
  }

  void TapAt(PVRTVec2 at) {
    platform::tap(at.x, at.y);
    game.steps(4);
  }
  void TapTab(int family) {
    const auto tabs = GetFamilyTabs(scene());
    const auto tab = std::find_if(tabs.begin(), tabs.end(),
                                  [family](const auto& one) { return one.iFamily == family; });
    ASSERT_NE(tab, tabs.end());
    TapAt(tab->plate.vPos);
    GetBattleUI()->m_vecPopUp.clear();  // a hint takes the touches until it has gone
    game.steps(3);
  }
  void Drag(PVRTVec2 from, PVRTVec2 to) {
    constexpr int kFrames = 8;
    platform::press(from.x, from.y);
    game.steps(2);
    for (int i = 1; i <= kFrames; ++i) {
      const PVRTVec2 at = from + (to - from) * (static_cast<float>(i) / kFrames);
      platform::drag(at.x, at.y);
      game.steps(1);
    }
    platform::release(to.x, to.y);
    game.steps(3);
  }
  static PVRTVec2 Place(int slot) {
    const PVRTVec3 place = GetDeckPlace(slot, 0);
    return {place.x, place.y};
  }
  void Swipe() { Drag(Place(3), Place(3) - PVRTVec2{0, 200}), game.steps(20); }

  void SelectCard(int family, int unit) {
    const int id = kUnitFamilies[family].iFirstCard + unit;
    const auto& cards = scene().m_pvShopPlayer[ID_SHOPSELECT_HEROES + family];
    const auto card = std::find_if(cards.begin(), cards.end(),
                                   [id](const Slot* one) { return one->m_iID == id; });
    ASSERT_NE(card, cards.end());
    if (family == kHeroes) {
      scene().m_iHeroListScroll[0] = 1;
      scene().m_iHeroListScroll[1] = (*card)->m_iNumber;
      game.steps(95);
    }
    const PVRTVec3 at = (*card)->m_vPos + scene().m_vShopScroll[family];
    TapAt({at.x, at.y});
    ASSERT_EQ(scene().m_iMiniShopSelectID, id) << "at " << at.x << ", " << at.y;
  }

  // Questions offer a pack instead; the answer is no.
  void PressHeader() {
    const auto& headers = scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS];
    const auto header = std::find_if(headers.begin(), headers.end(),
                                     [](const Slot* one) { return one->m_iID == kHeroesHeader; });
    TapAt({(*header)->m_vPos.x, (*header)->m_vPos.y});
    for (const auto& popup : GetBattleUI()->m_vecPopUp) popup->m_iResult = 2;
    game.steps(1);
    GetBattleUI()->m_vecPopUp.clear();
    game.steps(10);
  }
  void Buy(int family, int unit) {
    SelectCard(family, unit);
    PressHeader();
    EXPECT_TRUE(Owns(family, unit));
  }
  static bool Owns(int family, int unit) {
    return Saved().m_XPlayerLevelIO[kUnitFamilies[family].eLevels][unit].bBuy != 0;
  }

  // The units of a deck from left to right, as the save has them; 0 where none fights.
  static std::vector<int> Deck(int saved) {
    std::vector<int> units;
    for (const XBattleSlot& slot : Saved().m_XBattleSlot[saved])
      units.push_back(slot.bOpen != 0 ? slot.iDeckID : 0);
    return units;
  }

  // What the player can make in the running battle.
  static Ids Cards() {
    Ids cards;
    for (const auto& deck : scene().m_vecDeckButtons)
      for (const CXGameUIBattleCreateButton* button : deck) {
        if (button->m_iButtonKind != CXGameUIBattleCreateButton::kPlayerUnit ||
            button->m_bUnlocked == 0 || button->m_bProduceEnabled == 0)
          continue;
        EXPECT_TRUE(cards.insert(button->m_iID).second) << button->m_iID << " has two cards";
      }
    return cards;
  }

  // --- A paused battle ---

  void EnterPause() {
    Tap(kBattleButton);
    game.steps(120);
    ASSERT_GT(scene().m_iBattleTick, 1);
    platform::back();
    game.steps(5);
    ASSERT_NE(scene().m_bPause, 0);
  }
  void Resume() {
    Back();  // from the screen
    Back();  // from the pause
    ASSERT_EQ(scene().m_bPause, 0);
    game.steps(5);
  }

  // The player makes a unit with its card.
  CXPlayer* Make(int type) {
    for (const auto& deck : scene().m_vecDeckButtons)
      for (CXGameUIBattleCreateButton* button : deck) {
        if (button->m_iID != type || button->m_bUnlocked == 0) continue;
        button->m_XCoolTime.fCharge = button->m_XCoolTime.fMax;
        scene().m_XBattleGAS[0].fGAS = scene().m_XBattleGAS[0].fGASMax = 9999;
        TapAt({button->m_vPos.x, button->m_vPos.y});
        game.steps(60);
      }
    for (CXPlayer* unit : GetObjManager()->m_vecUnits[0])
      if (unit->m_iType == type) return unit;
    return nullptr;
  }
};

TEST_F(HeroesScreenTest, AChosenFamilyWithARefilledDeckFightsAfterARestart) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 3, 5));
  ASSERT_NO_FATAL_FAILURE(Open());
  TapTab(kDroids);
  EXPECT_EQ(Options().m_iBattleFamily, kDroids);
  for (const int unit : {0, 1, 2, 3}) {
    ASSERT_NO_FATAL_FAILURE(SelectCard(kDroids, unit));
    TapAt(kDeckButton);
  }
  EXPECT_EQ(Deck(kLevelDroids), (std::vector<int>{10000, 10001, 10002, 10003, 0, 0, 0, 0}));
  TapAt(kEmptyButton);
  EXPECT_EQ(Deck(kLevelDroids), std::vector<int>(8, 0));
  for (const int unit : {4, 1}) {
    ASSERT_NO_FATAL_FAILURE(SelectCard(kDroids, unit));
    TapAt(kDeckButton);
  }
  Back();
  EXPECT_EQ(scene().m_iMenuHero, 0);

  ASSERT_NO_FATAL_FAILURE(Restart());
  Tap(kBattleButton);
  game.steps(5);
  ASSERT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Cards(), (Ids{716, 719}));
}

TEST_F(HeroesScreenTest, ABoughtUnitTakesTheFirstFreePlaceOfTheReorderedRowAndFights) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 3));
  ASSERT_NO_FATAL_FAILURE(Open());
  Drag(Place(3), Place(1));  // a free place moves between the units
  EXPECT_EQ(Deck(kLevelHeroes), (std::vector<int>{45, 0, 46, 47, 0, 0, 0, 0}));
  Buy(kHeroes, 3);
  EXPECT_EQ(Deck(kLevelHeroes), (std::vector<int>{45, 48, 46, 47, 0, 0, 0, 0}));
  Buy(kHeroes, 4);
  EXPECT_EQ(Deck(kLevelHeroes), (std::vector<int>{45, 48, 46, 47, 49, 0, 0, 0}));

  ASSERT_NO_FATAL_FAILURE(Restart());
  Tap(kBattleButton);
  game.steps(5);
  EXPECT_EQ(Cards(), (Ids{1, 2, 3, 4, 5}));
}

TEST_F(HeroesScreenTest, WhatIsBoughtDuringAPauseFightsAtOnce) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 3));
  ASSERT_NO_FATAL_FAILURE(EnterPause());
  ASSERT_NO_FATAL_FAILURE(Open());
  Buy(kHeroes, 3);
  EXPECT_EQ(Cards(), (Ids{1, 2, 3, 4}));
  ASSERT_NO_FATAL_FAILURE(Resume());
  CXPlayer* unit = Make(4);
  ASSERT_NE(unit, nullptr);
  EXPECT_NE(unit->m_pXSprite, nullptr);

  const float level = unit->m_fLV;
  unit->m_fHP = 1;
  platform::back();
  game.steps(5);
  ASSERT_NO_FATAL_FAILURE(Open());
  ASSERT_NO_FATAL_FAILURE(SelectCard(kHeroes, 3));
  PressHeader();
  EXPECT_EQ(unit->m_fLV, level + 1);
  EXPECT_EQ(unit->m_fHP, unit->m_fFullHP);
}

// A new deck that was empty when the battle began has no row of cards yet.
TEST_F(HeroesScreenTest, TheNinthHeroOfAPauseBringsTheRowOfTheNewDeck) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 8));
  Options().m_iNewDeckStage = 4;
  Options().m_iNewDeck01 = 1;
  StoreSave<CXFileIOOptionsExt>();
  ASSERT_NO_FATAL_FAILURE(EnterPause());
  EXPECT_TRUE(scene().m_vecDeckButtons[1].empty());
  ASSERT_NO_FATAL_FAILURE(Open());
  Buy(kHeroes, 8);
  EXPECT_EQ(Deck(4), (std::vector<int>{53, 0, 0, 0, 0, 0, 0, 0}));
  EXPECT_EQ(Cards(), (Ids{1, 2, 3, 4, 5, 6, 7, 8, 9}));
  ASSERT_NO_FATAL_FAILURE(SelectCard(kHeroes, 0));  // who began the battle still rests and returns
  TapAt(kDeckButton);
  EXPECT_EQ(Cards(), (Ids{2, 3, 4, 5, 6, 7, 8, 9}));
  TapAt(kDeckButton);
  EXPECT_EQ(Cards(), (Ids{1, 2, 3, 4, 5, 6, 7, 8, 9}));
  ASSERT_NO_FATAL_FAILURE(Resume());
  EXPECT_EQ(scene().m_vecDeckButtons[1].size(), 8u);
}

// With droids in the deck the guide of the first stages raises a hero all the same.
TEST_F(HeroesScreenTest, TheGuideShowsTheHeroesWhoeverFights) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(2, 3, 5));
  Options().m_iBattleFamily = kDroids;
  Options().m_iUpgradeGuide = 0;
  Saved().m_XBattleSlot[kLevelDroids][0] = {1, 10000};
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGameExt>();
  ASSERT_NO_FATAL_FAILURE(Restart());
  ASSERT_EQ(scene().m_iHeroTab, kDroids);
  Tap(kBattleButton);
  ASSERT_NE(scene().m_iMenuHero, 0);
  game.steps(60);
  EXPECT_EQ(scene().m_iHeroTab, kHeroes);
  const float& level = Saved().m_XPlayerLevelIO[kLevelHeroes][0].fLV;
  const float before = level, gold = GetSave<CXFileIOGame>()->m_fGold;
  PressHeader();
  EXPECT_EQ(level, before + 1);
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, gold);
  Back();
  game.steps(5);
  EXPECT_GT(scene().m_iBattleTick, 0);
  EXPECT_EQ(scene().m_iHeroTab, kDroids);
}

// --- New decks ---

class NewDeckTest : public HeroesScreenTest {
 protected:
  // The store reports purchases only when the player goes through with them.
  void OfferStore() {
    platform::offer("OnRequest", [this](const platform::HostArgs& args) {
      m_iOrder = std::get<int>(args.at(0));
      return platform::HostValue{};
    });
  }
  void Pay() {
    Params().OnBuyInApps(m_iOrder);
    Params().OnCompleteInApps();
    Params().OnResetInApps();
    GetBattleUI()->m_vecPopUp.clear();
    CloseRewards();
    game.steps(3);
  }

  int m_iOrder = -1;
};

TEST_F(NewDeckTest, TheEighthHeroBringsTheHintASwipeThePriceAndThePurchaseEightSlots) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 7, 1));
  OfferStore();
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_FALSE(IsNewDeckHinted(scene()));
  Buy(kHeroes, 7);
  EXPECT_TRUE(IsNewDeckHinted(scene()));
  Swipe();
  EXPECT_TRUE(IsNewDeckOffered(scene()));
  TapAt(kBuyNewDeckButton.vPos);
  EXPECT_EQ(m_iOrder, 39);
  EXPECT_EQ(Options().m_iNewDeck01, 0) << "not paid yet";

  // The player broke off. A droid for the same product is still a droid.
  Back();
  EXPECT_FALSE(IsNewDeckOffered(scene()));
  ASSERT_NE(scene().m_iMenuHero, 0);
  TapTab(kDroids);
  ASSERT_NO_FATAL_FAILURE(SelectCard(kDroids, 8));
  m_iOrder = -1;
  PressHeader();
  ASSERT_EQ(m_iOrder, 39);
  Pay();
  EXPECT_TRUE(Owns(kDroids, 8));
  EXPECT_EQ(Options().m_iNewDeck01, 0);

  TapTab(kHeroes);
  Swipe();
  ASSERT_TRUE(IsNewDeckOffered(scene()));
  TapAt(kBuyNewDeckButton.vPos);
  Pay();
  EXPECT_EQ(Options().m_iNewDeck01, 1);
  TapTab(kDroids);
  ASSERT_NO_FATAL_FAILURE(SelectCard(kDroids, 0));
  TapAt(kDeckButton);
  EXPECT_EQ(Deck(4), (std::vector<int>{10000, 0, 0, 0, 0, 0, 0, 0}));

  // The second new deck
  TapAt(kNewDeckButton);
  EXPECT_NE(scene().m_iDeckBPreview, 0);
  TapAt(kBuyNewDeckButton.vPos);
  EXPECT_EQ(m_iOrder, 41);
  Back();
  EXPECT_EQ(scene().m_iDeckBPreview, 0);
  TapAt(kNewDeckButton);
  TapAt(kBuyNewDeckButton.vPos);
  Pay();
  EXPECT_EQ(Options().m_iNewDeck02, 1);
  EXPECT_EQ(scene().m_iDeckBPreview, 0);
  Back();
  EXPECT_EQ(scene().m_iMenuHero, 0);
}

// Else the guide would open in its place.
TEST_F(NewDeckTest, TheFirstTouchOfADeckMayBeTheSwipeOfTheHint) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 8, 3));
  Options().m_iGameTutorialFirst = 0;
  StoreSave<CXFileIOOptionsExt>();
  ASSERT_NO_FATAL_FAILURE(Open());
  ASSERT_TRUE(IsNewDeckHinted(scene()));
  Swipe();
  EXPECT_EQ(scene().m_iGameTutorial, 0);
  EXPECT_TRUE(IsNewDeckOffered(scene()));
}

// Whoever fights with another family sees no hint, but the button beside the decks.
TEST_F(NewDeckTest, TheButtonShowsThePriceOfADeckThatCannotBeFilledBefore) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 8, 3));
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_TRUE(IsNewDeckHinted(scene()));
  Back();
  Options().m_iBattleFamily = kDroids;
  StoreSave<CXFileIOOptionsExt>();
  ASSERT_NO_FATAL_FAILURE(Restart());
  ASSERT_NO_FATAL_FAILURE(Open());
  TapAt(kNewDeckButton);
  EXPECT_TRUE(IsNewDeckOffered(scene()));
  TapAt(kDeckButton);
  EXPECT_EQ(Deck(4), std::vector<int>(8, 0));
  Back();
  Back();
  ASSERT_NO_FATAL_FAILURE(Restart());
  EXPECT_EQ(Options().m_iNewDeck01, 0);
}

// Whatever the stage of the offer and the family that fights: each family can be chosen, after a
// swipe and the way back at most.
TEST_F(NewDeckTest, NoStageOfTheOfferLocksATab) {
  ASSERT_NO_FATAL_FAILURE(EnterHubWith(20, 8, 3));
  for (int stage = 0; stage <= 4; ++stage)
    for (int family = 0; family < 4; ++family) {
      SCOPED_TRACE(testing::Message() << "stage " << stage << ", family " << family);
      Options().m_iNewDeckStage = stage;
      Options().m_iBattleFamily = family;
      StoreSave<CXFileIOOptionsExt>();
      ASSERT_NO_FATAL_FAILURE(Restart());
      ASSERT_NO_FATAL_FAILURE(Open());
      if (IsNewDeckHinted(scene())) {
        Swipe();
        EXPECT_TRUE(IsNewDeckOffered(scene()));
        Back();
      }
      for (int next = 1; next <= 4; ++next) {
        TapTab((family + next) % 4);
        if (IsNewDeckHinted(scene())) Swipe(), Back();
        EXPECT_EQ(Options().m_iBattleFamily, (family + next) % 4);
      }
      Back();
      EXPECT_EQ(scene().m_iMenuHero, 0);
    }
}

}  // namespace
