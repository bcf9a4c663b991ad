#include <gtest/gtest.h>

#include "platform/hostapp.h"
#include "support/equip_screens.h"
#include "ui/battle/battle_ui.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kSuit = 100148, kOtherSuit = 100149, kWalker = 140001;
constexpr int kNobody = 0;

class EquipTest : public EquipScreensTest {
 protected:
  static int holders(int item) {
    int count = 0;
    for (const auto& family : equip().m_XGameEquipPlayerSlot)
      for (const XGameEquipPlayerSlot& unit : family)
        count += static_cast<int>(std::count(std::begin(unit.iItem), std::end(unit.iItem), item));
    return count;
  }
};

}  // namespace

TEST_F(EquipTest, ItemsArePutOnTakenOffAndSaved) {
  openSuits();
  press(kSuit);
  press(kOtherSuit);
  press(100150);  // no place is left for it
  EXPECT_EQ(wearer(100150), kNobody);
  EXPECT_NE(scene().m_iSuitsEquipState, 0) << "the places blink";
  close();
  openWalkers();
  press(kWalker);
  close();
  LoadSave<CXFileIOGameEquip>();  // what a restart finds
  EXPECT_EQ(worn(kHeroes, 0)[0], kSuit);
  EXPECT_EQ(worn(kHeroes, 0)[1], kOtherSuit);
  EXPECT_EQ(worn(kHeroes, 0)[4], kWalker);
  EXPECT_EQ(wearer(kOtherSuit), 99);
  EXPECT_EQ(GetEquipment(kMechanicKind, kWalker).iSlot, 4);

  openSuits();
  for (const int family : {kDevils, kBugs}) {
    HeroesScreen::select(family, 3);
    press(kSuit);  // comes off, whoever is shown
    LoadSave<CXFileIOGameEquip>();
    EXPECT_EQ(worn(kHeroes, 0)[0], 0);
    EXPECT_EQ(worn(kHeroes, 0)[1], kOtherSuit);
    EXPECT_EQ(holders(kSuit), 0);
    pressAgain();
    EXPECT_EQ(worn(family, 3)[0], kSuit);
    EXPECT_EQ(wearer(kSuit), kUnitFamilies[family].iFirstCard + 3);
  }
}

TEST_F(EquipTest, LastPlacesOpenWithTheUnitsLevel) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iUnlockAll = 4;
  hero(0).fLV = 3;
  openSuits();
  press(kSuit);
  press(kOtherSuit);
  EXPECT_EQ(wearer(kSuit), 99);
  EXPECT_EQ(wearer(kOtherSuit), kNobody);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u) << "the level is told";
  game.steps(130);
  options.m_iUnlockAll = 1;  // saves of old players know no such level
  pressAgain();
  EXPECT_EQ(wearer(kOtherSuit), 99);
  close();
  openWalkers();
  press(kWalker);
  EXPECT_EQ(worn(kHeroes, 0)[4], 0);
  game.steps(130);
  hero(0).fLV = 43;
  pressAgain();
  EXPECT_EQ(worn(kHeroes, 0)[4], kWalker);
}

TEST_F(EquipTest, DamagedRecordsCanBePutOnAndTakenOff) {
  constexpr struct {
    int wearer, slot;
    int held[3];  // by the shown hero
  } cases[] = {
      {99, 77777, {0, kSuit, 0}},       // a place that doesn't exist
      {99, 0, {kOtherSuit, kSuit, 0}},  // another suit's place
      {99, -1, {0, 0, 0}},              // held nowhere
      {0, 0, {0, kSuit, 0}},            // the record lost its wearer
      {156, 2, {0, 0, 0}},              // no unit at all
      {-2147483647 - 1, 2, {12345, -7, 0}},
  };
  openSuits();
  press(kSuit);
  for (const auto& row : cases) {
    SCOPED_TRACE(testing::Message() << row.wearer << " in " << row.slot);
    XGameEquipItems& record = GetEquipment(kSuitKind, kSuit);
    record.iWearer = row.wearer;
    record.iSlot = row.slot;
    std::copy(std::begin(row.held), std::end(row.held), worn(kHeroes, 0));
    worn(kDroids, 5)[1] = kSuit;  // somebody else holds it, too
    pressAgain();
    for (int i = 0; i < 2; ++i) {
      const bool on = record.iWearer != kNobody;
      EXPECT_EQ(holders(kSuit), on ? 1 : 0);
      if (on) {
        EXPECT_EQ(worn(kHeroes, 0)[record.iSlot], kSuit);
      }
      pressAgain();
      EXPECT_EQ(record.iWearer, on ? kNobody : 99);
    }
    EXPECT_EQ(holders(kOtherSuit), row.held[0] == kOtherSuit);
  }
}

TEST_F(EquipTest, WhatIsNotOwnedStaysOff) {
  GetEquipment(kSuitKind, kSuit).bBuy = 0;
  openSuits();
  press(kSuit);
  EXPECT_EQ(wearer(kSuit), kNobody);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  game.steps(130);
  hero(0).bBuy = 0;
  press(kOtherSuit);
  EXPECT_EQ(wearer(kOtherSuit), kNobody);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
}

TEST_F(EquipTest, PlacesBesideAUnitLeadToTheirScreens) {
  openSuits();
  press(kSuit);
  press(100156);
  tap(812, 455);  // the first place
  EXPECT_EQ(scene().m_iMiniShopSelectID, kSuit);
  close();

  // From the unit's card
  HeroesScreen::select(kHeroes, 0);
  HeroesScreen::tap({401, 350});
  EXPECT_EQ(scene().m_iMenuSuits, 1);
  EXPECT_EQ(scene().m_iMiniShopSelectID, 99) << "the heroes are in sight until the suits are";
  EXPECT_NE(scene().m_iScrollToCount, 0);
  game.steps(10);
  EXPECT_EQ(scene().m_iMiniShopSelectID, 100156);
  ASSERT_NO_FATAL_FAILURE(close());

  HeroesScreen::select(kHeroes, 0);
  scene().m_iLastSelectID[kSelectMechanic] = kWalker;
  HeroesScreen::tap({329, 460});  // empty: what was looked at last
  EXPECT_EQ(scene().m_iMenuMechanic, 1);
  game.steps(10);
  EXPECT_EQ(scene().m_iMiniShopSelectID, kWalker);
  ASSERT_NO_FATAL_FAILURE(close());

  HeroesScreen::select(kHeroes, 37);
  HeroesScreen::tap({820, 355});
  EXPECT_EQ(scene().m_iMenuPilot, 1);
  EXPECT_FALSE(GetBattleUI()->m_vecPopUp.empty()) << "he is not owned";
}

TEST_F(EquipTest, AnOwnedShipIsChosenAndItemsAreSoldAfterAQuestion) {
  platform::offer("OnRequest", [](const platform::HostArgs&) { return platform::HostValue{}; });
  const auto pressPanel = [](int id, int item) {
    scene().m_iMiniShopSelectID = item;
    for (CXGameUIBattleMiniShop* panel : scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (panel->m_iID == id) {
        const PVRTVec2 at{panel->m_vPos.x, 640 - panel->m_vPos.y};
        for (const int touch : {+ID_TOUCH_BEGAN, +ID_TOUCH_ENDED}) {
          GetMouse()->Set(touch, at, at);
          panel->OnTransform();
          GetMouse()->Release();
        }
        panel->OnTransform();
      }
  };
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  scene().m_bPause = 1;
  pressPanel(kShipSelectButton, 196);
  EXPECT_TRUE(GetBattleUI()->m_vecPopUp.empty()) << "nobody sees the button of a foreign ship";
  scene().m_bPause = 0;
  pressPanel(kShipSelectButton, 196);
  EXPECT_EQ(ships.m_iShipIndex, 0);
  ships.m_XShipLevelIO[2].bBuy = 1;
  pressPanel(kShipSelectButton, 196);
  LoadSave<CXFileIOBattleShip>();
  EXPECT_EQ(ships.m_iShipIndex, 2);

  platform::forgetHostCalls();
  pressPanel(kFactoryStoreButton, 240);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_iKind, kPopUpSpecialItem);
  const auto requests = [] {
    const auto calls = platform::hostCalls();
    return std::count_if(calls.begin(), calls.end(),
                         [](const auto& call) { return call.method == "OnRequest"; });
  };
  EXPECT_EQ(requests(), 0);
  pressPanel(kFactoryStoreButton, 240);
  EXPECT_EQ(requests(), 1);

  XItemProgress item = FindItem(240, 0);
  for (const int below : {1, 0}) {
    item.SetLevel(item.GetLevelCap() - 1 - below);
    platform::forgetHostCalls();
    pressPanel(kFactoryStoreButton, 240);
    EXPECT_EQ(requests(), below) << "nobody pays for more than he can have";
  }
}
