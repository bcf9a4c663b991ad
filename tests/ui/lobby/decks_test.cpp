#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

#include "platform/files.h"
#include "support/heroes_screen.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/widgets/popup.h"

namespace {

using Slot = CXGameUIBattleMiniShop;

constexpr int kHeroRow = 0, kNewDeck1 = kNewDeckRow;

struct Hands {
  int iNewDecks;
  bool bPaused;
};
std::ostream& operator<<(std::ostream& out, const Hands& hands) {
  return out << hands.iNewDecks << "NewDecks" << (hands.bPaused ? "InAPause" : "InTheHub");
}

class RandomHands : public testing::TestWithParam<Hands> {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(screen.open(GetParam().iNewDecks, GetParam().bPaused));
  }

  int Roll(int range) { return static_cast<int>(random() % static_cast<unsigned>(range)); }

  // The next hero that the player doesn't own yet comes into the decks.
  void BuyHero() {
    constexpr int kOwned = 10, kAll = 53;
    const int hero = kOwned + bought;
    if (hero >= kAll) return;
    ++bought;
    HeroesScreen::saved().m_XPlayerLevelIO[kLevelHeroes][hero].bBuy = 1;
    screen.scene().SetBuyPlayerBattleSlotHeroes(hero, 1);
    if (SavedFighters().contains(45 + hero)) began[45 + hero] = 1;
  }

  void Act() {
    const int action = Roll(12);
    if (action == 0) return screen.pressTab(Roll(4));
    if (Roll(40) == 0) return screen.pressEmptyButton();
    if (Roll(40) == 0 && GetParam().iNewDecks == 0) return screen.pressNewDeckButton();
    if (Roll(40) == 0) return BuyHero();
    if (action < 6) {
      screen.select(screen.scene().m_iHeroTab, Roll(12));
      return screen.pressDeckButton();
    }
    const PVRTVec2 from = screen.slotPlace(Roll(8));
    const bool lost = Roll(8) == 0;
    if (action < 9)
      screen.drag(from, {Roll(1136), 560 + Roll(30)}, 1 + Roll(25), lost);
    else if (action < 11)
      screen.drag(from, {from.x, from.y - 80.0f + static_cast<float>(Roll(160))}, 1 + Roll(6),
                  lost);
    else
      screen.tap(from);
  }

  // How often each unit fights.
  std::map<int, int> Fighters() {
    std::map<int, int> count;
    for (int row = 0; row < kDeckRows; ++row)
      for (const Slot* slot : screen.row(row))
        if (slot->m_bSlotInUse != 0 && slot->m_iSlotUnit > 0) ++count[slot->m_iSlotUnit];
    return count;
  }
  std::map<int, int> SavedFighters() {
    std::map<int, int> count;
    for (int row = 0; row < kDeckRows; ++row)
      for (int place = 0; place < kSlotsInDeck; ++place)
        if (const XBattleSlot& slot = screen.savedDeck(row)[place];
            slot.bOpen != 0 && slot.iDeckID > 0)
          ++count[slot.iDeckID];
    return count;
  }

  // The units that the buttons of the running battle make.
  std::set<int> Producible() {
    std::set<int> units;
    for (const auto& deck : screen.scene().m_vecDeckButtons)
      for (const CXGameUIBattleCreateButton* button : deck)
        if (button->m_iButtonKind == CXGameUIBattleCreateButton::kPlayerUnit &&
            button->m_bUnlocked != 0 && button->m_bProduceEnabled != 0)
          units.insert(button->m_iID);
    return units;
  }

  // Every place of a row has one slot, and its saved pair tells that slot's unit.
  void CheckRow(int row) {
    SCOPED_TRACE(row);
    int places = 0;
    for (const Slot* slot : screen.row(row)) {
      places |= 1 << slot->m_iSlotIndex;
      const XBattleSlot& pair = GetSavedSlot(*slot);
      const bool shown = row == screen.front() || slot->m_bSlotInUse != 0;
      EXPECT_EQ(pair.iDeckID, shown ? slot->m_iSlotUnit : pair.iDeckID) << slot->m_iID;
      EXPECT_EQ(pair.bOpen, GetParam().bPaused ? pair.bOpen : slot->m_bSlotInUse) << slot->m_iID;
    }
    EXPECT_EQ(places, 0xff);
  }

  HeroesScreen screen;
  std::mt19937 random{7};
  int bought = 0;
  std::map<int, int> began;  // who fights in the battle that is paused
};

}  // namespace

TEST_P(RandomHands, NeverPutAUnitIntoTwoPlaces) {
  began = SavedFighters();
  std::map<int, int> last = Fighters();
  int changes = 0;
  for (int i = 0; i < 2500 && !HasFailure(); ++i) {
    SCOPED_TRACE(i);
    Act();
    GetBattleUI()->m_vecPopUp.clear();
    screen.frame();
    for (int row = 0; row < kDeckRows; ++row) CheckRow(row);
    const std::map<int, int> fighters = Fighters();
    std::set<int> units;
    for (const auto& [unit, times] : fighters) {
      EXPECT_EQ(times, 1) << unit;
      units.insert(UnitOfDeckCode(unit));
    }
    if (GetParam().bPaused) {
      EXPECT_EQ(SavedFighters(), began);
      EXPECT_EQ(Producible(), units);
    }
    changes += fighters != last;
    last = fighters;
  }
  EXPECT_GT(changes, 200);
  if (GetParam().bPaused) return;
  screen.tap(screen.slotPlace(0));  // each release saves
  last = Fighters();
  ASSERT_TRUE(screen.reload());
  EXPECT_EQ(Fighters(), last);
}

INSTANTIATE_TEST_SUITE_P(Decks, RandomHands,
                         testing::Values(Hands{0, false}, Hands{1, false}, Hands{2, false},
                                         Hands{0, true}, Hands{1, true}, Hands{2, true}),
                         testing::PrintToStringParamName());

// The new decks mix the families: a tap on one of their units shows the list it belongs to, until
// the decks of the family that fights lie in front again.
TEST(DeckSlots, ATapShowsTheUnitAmongItsFamily) {
  HeroesScreen screen;
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(screen.open(1));
  const auto turn = [&screen] {
    screen.swipe(1);
    for (int i = 0; i < 20; ++i) screen.frame();
  };
  turn();
  ASSERT_EQ(screen.front(), kNewDeck1);
  screen.tap(screen.slotPlace(2));
  EXPECT_EQ(screen.scene().m_iMiniShopSelectID, 337);
  EXPECT_EQ(screen.scene().m_iHeroTab, kBugs);
  turn();
  EXPECT_EQ(screen.front(), kHeroRow);
  screen.tap(screen.slotPlace(3));
  EXPECT_EQ(screen.scene().m_iMiniShopSelectID, 102);
}
