/*
 * Checks what the player may open: menus, tabs and families by cleared stages or by owned things,
 * and a deck by the units in it. The tests change fields of the saves in memory and ask the
 * scene's queries again right after each change. No game steps run in between, so the answers have
 * to follow from the saves and the scene's fields as they stand.
 */
#include <gtest/gtest.h>

#include <functional>

#include "data/state_loader.h"
#include "data/unit_families.h"
#include "support/battle_hub.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/free_offers.h"

namespace {

class UnlockRulesTest : public testing::Test {
 protected:
  // At 4 the menus stay under their rules; WhatIsOwnedOpensItsKind sets 2 to open the heroes menu.
  UnlockRulesTest() { GetSave<CXFileIOOptionsExt>()->m_iUnlockAll = 4; }
  void Clear(int stages) { GetSave<CXFileIOGame>()->m_iStageProgress[0] = stages; }

  BattleHub hub;
  CXStateLoader states;
};

TEST_F(UnlockRulesTest, StagesOpenMenusTabsAndFamilies) {
  struct Rule {
    const char* name;
    int stages;
    std::function<int(CXGameUIScene&)> isOpen;
  };
  const Rule rules[] = {
      {"factory", 6, [](auto& scene) { return scene.IsMainMenuUnlocked(kFactoryButton); }},
      {"suits", 11, [](auto& scene) { return scene.IsMainMenuUnlocked(kSuitsButton); }},
      {"mechanic", 16, [](auto& scene) { return scene.IsMainMenuUnlocked(kMechanicButton); }},
      {"droids tab", 19, [](auto& scene) { return scene.IsTabsDroidsUnlock(); }},
      {"bugs tab", 19, [](auto& scene) { return scene.IsTabsBugsUnlock(); }},
      {"devils tab", 29, [](auto& scene) { return scene.IsTabsDevilsUnlock(); }},
      {"droids", 199, [](auto& scene) { return scene.IsPlayerDroidsUnlock(); }},
      {"bugs", 199, [](auto& scene) { return scene.IsPlayerBugsUnlock(); }},
      {"devils", 299, [](auto& scene) { return scene.IsPlayerDevilzUnlock(); }},
  };
  for (const Rule& rule : rules) {
    SCOPED_TRACE(rule.name);
    // Both sides of the limit are tried: the factory is closed at 5 stages and open at 6.
    Clear(rule.stages - 1);
    EXPECT_EQ(rule.isOpen(*hub.scene), 0);
    Clear(rule.stages);
    EXPECT_EQ(rule.isOpen(*hub.scene), 1);
  }
}

TEST_F(UnlockRulesTest, WhatIsOwnedOpensItsKind) {
  EXPECT_EQ(hub.scene->IsMainMenuUnlocked(kSuitsButton), 0);
  GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][26].bBuy = 1;
  EXPECT_EQ(hub.scene->IsMainMenuUnlocked(kSuitsButton), 1);
  CountFreeAd(kFactoryGold);  // free gold is no item
  EXPECT_EQ(hub.scene->IsMainMenuUnlocked(kFactoryButton), 0);
  GetSave<CXFileIOGame>()->m_XFactoryItemIO[23].bOwned = 1;
  EXPECT_EQ(hub.scene->IsMainMenuUnlocked(kFactoryButton), 1);
  // One owned devil opens both tab and family, while the new deck flag below opens just the bugs
  // tab.
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelDevils][13].bBuy = 1;
  EXPECT_EQ(hub.scene->IsTabsDevilsUnlock(), 1);
  EXPECT_EQ(hub.scene->IsPlayerDevilzUnlock(), 1);

  GetSave<CXFileIOOptionsExt>()->m_iNewDeck01 = 1;
  EXPECT_EQ(hub.scene->IsTabsBugsUnlock(), 1);
  EXPECT_EQ(hub.scene->IsPlayerBugsUnlock(), 0);
  EXPECT_EQ(hub.scene->IsMainMenuUnlocked(kHeroesButton), 0);
  GetSave<CXFileIOOptionsExt>()->m_iUnlockAll = 2;
  EXPECT_EQ(hub.scene->IsMainMenuUnlocked(kHeroesButton), 1);
}

// A deck can go into battle with one owned unit of its family, or with any unit of a new deck.
TEST_F(UnlockRulesTest, ADeckIsReadyWithOneUnit) {
  Clear(5);
  hub.scene->CreateMiniShop();
  CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  // Opens the slots but leaves them empty, so a deck starts without a unit.
  for (auto& deck : save.m_XBattleSlot)
    for (XBattleSlot& slot : deck) slot = {1, -1};
  // Also checks that a refusal adds exactly one notice and a ready deck none.
  const auto isReady = [&] {
    const size_t told = hub.ui->m_vecPopUp.size();
    const int ready = CXGameUIBattleMiniShop::IsBattleStartReady();
    EXPECT_EQ(hub.ui->m_vecPopUp.size(), told + (ready == 0));
    return ready != 0;
  };
  for (int tab = 0; tab < 4; ++tab) {
    SCOPED_TRACE(tab);
    const XUnitFamily& family = kUnitFamilies[tab];
    hub.scene->m_iHeroTab = tab;
    XBattleSlot& slot = save.m_XBattleSlot[family.eLevels][2];
    // The last unit of the family tries the upper end of its slot numbers.
    const int last = family.iCount - 1;
    save.m_XPlayerLevelIO[family.eLevels][last].bBuy = 0;
    slot = {1, family.iFirstSlot + last};
    EXPECT_FALSE(isReady());  // not owned
    save.m_XPlayerLevelIO[family.eLevels][last].bBuy = 1;
    EXPECT_TRUE(isReady());
    slot.bOpen = 0;
    EXPECT_FALSE(isReady());
    // Row 5 is the new deck: its unit makes each tab ready, although no ownership was set for it.
    save.m_XBattleSlot[5][7] = {1, 20003};
    EXPECT_TRUE(isReady());
    save.m_XBattleSlot[5][7] = {1, 0};
    EXPECT_FALSE(isReady());
  }

  hub.scene->m_iBattleVSmodeTeam = 2;
  // The refusal also resets the chosen team and makes the deck alert blink.
  EXPECT_FALSE(isReady());
  EXPECT_EQ(hub.scene->m_iBattleVSmodeTeam, 0);  // no match either
  EXPECT_EQ(hub.scene->m_iDeckAlertBlink, 1);

  // The tutorial, and later a player without a cleared stage, get through with the decks still not
  // ready.
  hub.singletons->m_iTutorial = 1;
  EXPECT_TRUE(isReady());
  hub.singletons->m_iTutorial = 0;
  Clear(0);
  EXPECT_TRUE(isReady());
}

}  // namespace
