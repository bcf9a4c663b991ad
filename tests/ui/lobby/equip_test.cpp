#include <gtest/gtest.h>

#include "data/equipment.h"
#include "platform/files.h"
#include "support/heroes_screen.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/popup.h"
#include "ui/lobby/elements/element_catalogue.h"

namespace {

constexpr int kSuit = 100148, kOtherSuit = 100149, kWalker = 140001;
constexpr int kNobody = 0;

// The buttons that put on and take off what is selected, pressed by taps.
class EquipTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.open());
    for (XGameEquipItems(&page)[256] : equip().m_XGameEquipItems)
      for (int i = 0; i < 12; ++i) page[i].bBuy = 1;
    HeroesScreen::select(kHeroes, 0);
    hero(0).fLV = 50;  // every place is open
  }

  static CXFileIOGameEquip& equip() { return *GetSave<CXFileIOGameEquip>(); }
  static XPlayerLevelIO& hero(int unit) {
    return HeroesScreen::saved().m_XPlayerLevelIO[kLevelHeroes][unit];
  }
  static int* worn(int family, int unit) {
    return equip().m_XGameEquipPlayerSlot[family][unit].iItem;
  }
  static int wearer(const XEquipmentKind& kind, int item) {
    return GetEquipment(kind, item).iWearer;
  }

  static void press(int item) {
    HeroesScreen::scene().m_iMiniShopSelectID = item;
    const int id = IsOfKind(kSuitKind, item)       ? kSuitPanel
                   : IsOfKind(kMechanicKind, item) ? kMechanicPanel
                   : item < 225                    ? kShipSelectButton
                                                   : kFactoryStoreButton;
    for (CXGameUIBattleMiniShop* panel : HeroesScreen::scene().m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (panel->m_iID == id)
        for (const int touch : {ID_TOUCH_BEGAN, ID_TOUCH_ENDED, 0}) {
          const PVRTVec2 at{panel->m_vPos.x, 640 - panel->m_vPos.y};
          if (touch != 0) GetMouse()->Set(touch, at, at);
          panel->OnTransform();
          GetMouse()->Release();
        }
  }

  HeroesScreen game;
};

}  // namespace

TEST_F(EquipTest, AnItemIsPutOnTakenOffAndSaved) {
  press(kSuit);
  press(kOtherSuit);
  press(kWalker);
  LoadSave<CXFileIOGameEquip>();  // what a restart finds
  EXPECT_EQ(worn(kHeroes, 0)[0], kSuit);
  EXPECT_EQ(worn(kHeroes, 0)[1], kOtherSuit);
  EXPECT_EQ(worn(kHeroes, 0)[4], kWalker);
  EXPECT_EQ(wearer(kSuitKind, kOtherSuit), 99);
  EXPECT_EQ(GetEquipment(kMechanicKind, kWalker).iSlot, 4);

  press(100150);  // no place is left for it
  EXPECT_EQ(wearer(kSuitKind, 100150), kNobody);
  EXPECT_NE(HeroesScreen::scene().m_iSuitsEquipState, 0) << "the places blink";

  HeroesScreen::select(kBugs, 3);
  press(kSuit);  // comes off, whoever is shown
  LoadSave<CXFileIOGameEquip>();
  EXPECT_EQ(worn(kHeroes, 0)[0], 0);
  EXPECT_EQ(worn(kHeroes, 0)[1], kOtherSuit);
  press(kSuit);
  EXPECT_EQ(worn(kBugs, 3)[0], kSuit);
  EXPECT_EQ(wearer(kSuitKind, kSuit), 335);
}

TEST_F(EquipTest, LastPlacesOpenWithTheUnitsLevel) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iUnlockAll = 4;
  hero(0).fLV = 3;
  press(kSuit);
  press(kOtherSuit);
  press(kWalker);
  EXPECT_EQ(wearer(kSuitKind, kSuit), 99);
  EXPECT_EQ(wearer(kSuitKind, kOtherSuit), kNobody);
  EXPECT_EQ(wearer(kMechanicKind, kWalker), kNobody);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 2u) << "the levels are told";
  options.m_iUnlockAll = 1;  // saves of old players know no such level
  press(kOtherSuit);
  EXPECT_EQ(wearer(kSuitKind, kOtherSuit), 99);
  hero(0).fLV = 43;
  press(kWalker);
  EXPECT_EQ(wearer(kMechanicKind, kWalker), 99);
}

TEST_F(EquipTest, DamagedRecordsCanBePutOnAndTakenOff) {
  constexpr struct {
    int wearer, slot;
    int held[3];  // by the shown hero
    bool puts;    // the first press puts on
  } cases[] = {
      {99, 77777, {0, kSuit, 0}, false},       // a place that doesn't exist
      {99, 0, {kOtherSuit, kSuit, 0}, false},  // somebody else's place
      {99, -1, {0, 0, 0}, false},              // held nowhere
      {0, 0, {0, kSuit, 0}, true},             // the record lost its wearer
      {156, 2, {0, 0, 0}, true},               // no unit at all
      {-2147483647 - 1, 2, {12345, -7, 0}, true},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(testing::Message() << row.wearer << " in " << row.slot);
    XGameEquipItems& record = GetEquipment(kSuitKind, kSuit);
    record.iWearer = row.wearer;
    record.iSlot = row.slot;
    std::copy(std::begin(row.held), std::end(row.held), worn(kHeroes, 0));
    worn(kDroids, 5)[1] = row.puts ? kSuit : 0;  // another unit holds it, too
    const auto holders = [] {
      int count = 0;
      for (const auto& family : equip().m_XGameEquipPlayerSlot)
        for (const XGameEquipPlayerSlot& unit : family)
          count +=
              static_cast<int>(std::count(std::begin(unit.iItem), std::end(unit.iItem), kSuit));
      return count;
    };
    for (int i = 0; i < 2; ++i) {
      const bool puts = row.puts == (i == 0);
      press(kSuit);
      EXPECT_EQ(holders(), puts ? 1 : 0);
      EXPECT_EQ(record.iWearer, puts ? 99 : kNobody);
      if (puts) EXPECT_EQ(worn(kHeroes, 0)[record.iSlot], kSuit);
    }
    if (row.held[0] == kOtherSuit) EXPECT_EQ(worn(kHeroes, 0)[0], kOtherSuit);
  }
}

TEST_F(EquipTest, WhatIsNotOwnedStaysOff) {
  GetEquipment(kSuitKind, kSuit).bBuy = 0;
  press(kSuit);
  EXPECT_EQ(wearer(kSuitKind, kSuit), kNobody);
  hero(0).bBuy = 0;
  press(kOtherSuit);
  EXPECT_EQ(wearer(kSuitKind, kOtherSuit), kNobody);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 2u);
}

TEST_F(EquipTest, AnOwnedShipIsChosenAndItemsAreSoldAfterAQuestion) {
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  press(196);
  EXPECT_EQ(ships.m_iShipIndex, 0);
  ships.m_XShipLevelIO[2].bBuy = 1;
  press(196);
  LoadSave<CXFileIOBattleShip>();
  EXPECT_EQ(ships.m_iShipIndex, 2);

  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  press(240);
  ASSERT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp[0]->m_iKind, kPopUpSpecialItem);
  EXPECT_EQ(shop.m_iSendInAppIndex, -1);
  press(240);
  EXPECT_EQ(shop.m_iSendInAppIndex, 43);
}
