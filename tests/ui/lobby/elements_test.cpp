#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/mouse.h"
#include "app/music.h"
#include "app/view_battle.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "support/battle_hub.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/popup.h"

using testing::ElementsAre;

namespace {

using Element = CXGameUIBattleMiniShop;

class ElementsTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  }

  XBattleSlot* Deck(int deck) { return GetSave<CXFileIOGameExt>()->m_XBattleSlot[deck]; }
  void Own(LevelFamily family, int index) {
    GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family][index].bBuy = 1;
  }
  Element* Find(int list, int id) {
    for (Element* element : hub.scene->m_pvShopPlayer[list])
      if (element->m_iID == id) return element;
    return nullptr;
  }
  std::vector<int> Ids(int list) {
    std::vector<int> ids;
    for (const Element* element : hub.scene->m_pvShopPlayer[list]) ids.push_back(element->m_iID);
    return ids;
  }

  BattleHub hub;
  CXStateLoader states;
};

}  // namespace

TEST_F(ElementsTest, EveryListHasItsElements) {
  hub.scene->CreateMiniShop();
  const size_t counts[ID_SHOPSELECT_COUNT] = {58, 12, 12, 21, 8,  8,  8,  8,  8,  8,
                                              29, 16, 1,  30, 31, 27, 12, 42, 12, 12};
  for (int list = 0; list < ID_SHOPSELECT_COUNT; ++list)
    EXPECT_EQ(hub.scene->m_pvShopPlayer[list].size(), counts[list]) << "list " << list;
  EXPECT_EQ(hub.scene->m_pvShopUnits.size(), 103u);
}

TEST_F(ElementsTest, PacksAreFullBeforeTheMoneyBarIsShown) {
  hub.scene->CreateMiniShop();
  EXPECT_EQ(hub.params->m_iCashMultiple, 4);
}

TEST_F(ElementsTest, ConditionsOfTheHub) {
  hub.params->m_iGameParams[PARAM_FREE_GEMS] = 0;
  hub.params->m_iGameMode = MODE_VS;
  hub.scene->CreateMiniShop();
  EXPECT_EQ(Find(ID_SHOPSELECT_HUB, 262), nullptr);
  EXPECT_EQ(Find(ID_SHOPSELECT_HUB, 279), nullptr);  // asks for a server that knows this version
  EXPECT_TRUE(hub.scene->m_pvShopPlayer[ID_SHOPSELECT_VERSION].empty());
  EXPECT_EQ(Find(ID_SHOPSELECT_HUB, 281)->m_bEnabled, 0);
  EXPECT_EQ(Find(ID_SHOPSELECT_HUB, 281)->m_bShown, 0);
}

TEST_F(ElementsTest, CardsAreSortedByStrength) {
  hub.scene->CreateMiniShop();
  EXPECT_THAT(Ids(ID_SHOPSELECT_WEAPONS),
              ElementsAre(212, 207, 208, 209, 210, 211, 213, 214, 215, 216, 217, 218));
  float weakest = 0;
  for (int place = 0; place < 53; ++place) {
    const Element* card = Find(ID_SHOPSELECT_HEROES, hub.scene->m_piHeroCardOrder[place]);
    ASSERT_NE(card, nullptr) << place;
    EXPECT_EQ(card->m_iNumber, place);
    EXPECT_EQ(card->m_vPos, PVRTVec3(70 + 80 * (place % 3), 183 + 80 * (place / 3), 0));
    EXPECT_GE(card->m_fSortValue, weakest);
    weakest = card->m_fSortValue;
  }
  EXPECT_EQ(Find(ID_SHOPSELECT_HEROES, 152)->m_XRenderDESC.iAniCurFrame, 6);  // locked
}

TEST_F(ElementsTest, FactoryItemsHaveFixedPlaces) {
  hub.scene->CreateMiniShop();
  const struct { int id, place; } places[] = {{225, 0}, {231, 5}, {244, 6}, {237, 7}, {245, 14}};
  for (const auto& row : places)
    EXPECT_EQ(Find(ID_SHOPSELECT_FACTORY, row.id)->m_iNumber, row.place) << row.id;
  EXPECT_EQ(Find(ID_SHOPSELECT_FACTORY, 233)->m_bShown, 0);
}

TEST_F(ElementsTest, AUnitStandsOnceInItsDeck) {
  Own(kLevelHeroes, 7);
  Deck(kLevelHeroes)[2] = {1, 52};
  Deck(kLevelHeroes)[5] = {1, 52};
  hub.scene->CreateMiniShop();
  EXPECT_EQ(Deck(kLevelHeroes)[2].iDeckID, 52);
  EXPECT_EQ(Deck(kLevelHeroes)[5].iDeckID, -1);
  EXPECT_EQ(Deck(kLevelHeroes)[5].bOpen, 0);
  EXPECT_EQ(Find(ID_SHOPSELECT_DECK_HEROES, 47)->m_bSlotInUse, 1);
}

TEST_F(ElementsTest, AUnitOfSeveralDecksStaysInTheLast) {
  Own(kLevelDroids, 3);
  Deck(kLevelDroids)[0] = {1, 10003};
  Deck(4)[1] = {1, 10003};
  Deck(4)[2] = {1, 20001};
  Deck(5)[6] = {1, 20001};
  hub.scene->CreateMiniShop();
  EXPECT_EQ(Find(ID_SHOPSELECT_DECK_DROIDS, 10000)->m_iSlotUnit, -1);
  EXPECT_EQ(Deck(kLevelDroids)[0].bOpen, 0);
  EXPECT_EQ(Find(ID_SHOPSELECT_DECK_NEW01, 40001)->m_iSlotUnit, 10003);
  EXPECT_EQ(Find(ID_SHOPSELECT_DECK_NEW01, 40002)->m_iSlotUnit, -1);
  EXPECT_EQ(Find(ID_SHOPSELECT_DECK_NEW02, 40014)->m_iSlotUnit, 20001);
}

// Saves come from outside: codes of no unit must not reach outside the records.
TEST_F(ElementsTest, DamagedDecksAreRead) {
  for (int deck = 0; deck < 8; ++deck)
    for (int slot = 0; slot < 8; ++slot)
      Deck(deck)[slot] = {1, slot % 2 ? 2000000000 : -2000000000};
  hub.scene->CreateMiniShop();
  EXPECT_EQ(hub.scene->m_pvShopPlayer[ID_SHOPSELECT_DECK_HEROES].size(), 8u);
}

TEST_F(ElementsTest, ASlotsUnitIsHeldWithinItsFamily) {
  const struct {
    int unit, base, wanted;
  } cases[] = {{-1, 45, 45},       {97, 45, 97},          {98, 45, 97},
               {-1, 10000, 10000}, {30013, 30000, 30013}, {30014, 30000, 30013},
               {-1, 40000, -1},    {20005, 10000, 10009}};
  Element slot;
  for (const auto& row : cases) {
    slot.m_iSlotUnit = row.unit;
    EXPECT_EQ(slot.GetPlayerID(row.base), row.wanted) << row.unit << " in " << row.base;
  }
}

TEST_F(ElementsTest, TheSavedSelectionComesBackMoreThanOnce) {
  hub.scene->m_iMenuList = 2;
  hub.scene->m_iMiniShopSelectID = 100150;
  hub.scene->SetMiniShopSelectSave();
  for (int i = 0; i < 2; ++i) {
    hub.scene->m_iMenuList = 1;
    hub.scene->m_iMiniShopSelectID = 225;
    hub.scene->ResumeMiniShopSelectSave();
    EXPECT_EQ(hub.scene->m_iMenuList, 2);
    EXPECT_EQ(hub.scene->m_iMiniShopSelectID, 100150);
  }
}

TEST_F(ElementsTest, TheMoneyBarCapsMoneyAndChoosesTheOffers) {
  GetSave<CXFileIOGame>()->m_fGold = 2e10f;
  GetSave<CXFileIOGameEquip>()->m_fBlackStone = 5;
  platform::addSeconds(15 * 86400);  // the 16th
  Element bar;
  bar.m_iID = 300;
  bar.Initialize();
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 2e10f);
  bar.m_iID = 299;
  bar.Initialize();
  EXPECT_EQ(GetSave<CXFileIOGame>()->m_fGold, 1e10f);
  EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_fBlackStone, 5);
  EXPECT_EQ(hub.shop->m_iSaleDayFrom, 16);
  EXPECT_EQ(hub.shop->m_iSaleDayTo, 23);
}
