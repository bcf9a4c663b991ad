#pragma once

#include <gtest/gtest.h>

#include "data/equipment.h"
#include "platform/files.h"
#include "platform/input.h"
#include "support/heroes_screen.h"

// The screens of suits and walkers, opened and used by taps. The player owns the first items of
// both, and ten units of each family.
class EquipScreensTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.open());
    for (const int page : {0, 1})
      for (int i = 0; i < 12; ++i) equip().m_XGameEquipItems[page][i].bBuy = 1;
    HeroesScreen::select(kHeroes, 0);
    hero(0).fLV = 50;  // every place is open
  }

  static CXGameUIScene& scene() { return HeroesScreen::scene(); }
  static CXFileIOGameEquip& equip() { return *GetSave<CXFileIOGameEquip>(); }
  static XPlayerLevelIO& hero(int unit) {
    return HeroesScreen::saved().m_XPlayerLevelIO[kLevelHeroes][unit];
  }
  static int* worn(int family, int unit) {
    return equip().m_XGameEquipPlayerSlot[family][unit].iItem;
  }
  static int wearer(int suit) { return GetEquipment(kSuitKind, suit).iWearer; }

  void tap(float x, float y) {
    platform::tap(x, y);
    game.steps(4);
  }
  void openSuits() {
    tap(100, 575);
    game.steps(10);
    ASSERT_GE(scene().m_iMenuSuits, 3);
  }
  void openWalkers() {
    tap(800, 575);
    game.steps(10);
    ASSERT_GE(scene().m_iMenuMechanic, 3);
  }
  void close() {
    platform::back();
    game.steps(4);
    ASSERT_EQ(scene().m_iMenuSuits + scene().m_iMenuMechanic, 0);
  }

  void choose(int item) {
    const bool suit = IsOfKind(kSuitKind, item);
    const PVRTVec3& offset = scene().m_vShopScroll[suit ? kSelectSuits : kSelectMechanic];
    const auto cards = scene().m_pvShopPlayer[suit ? ID_SHOPSELECT_SUITS : ID_SHOPSELECT_MECHANIC];
    for (const CXGameUIBattleMiniShop* card : cards)
      if (card->m_iID == item) tap(card->m_vPos.x, card->m_vPos.y + offset.y);
    ASSERT_EQ(scene().m_iMiniShopSelectID, item);
  }
  // The button that puts the chosen item on or takes it off.
  void pressAgain() { tap(463, 575); }
  void press(int item) {
    choose(item);
    pressAgain();
  }

  HeroesScreen game;
};
