/*
 * Checks that worn suits turn into hero abilities: each test fills the three slots of a hero in
 * the save, lets the scene recompute, and compares the ability table.
 */
#include <gtest/gtest.h>

#include "support/battle_hub.h"

namespace {

class SuitLevelsTest : public testing::Test {
 protected:
  float Ability(int hero, int ability) {
    return hub.params->m_fSuitsAbility[0][hero][static_cast<size_t>(ability)];
  }
  void Wear(int hero, std::array<int, 3> suits) {
    std::copy(suits.begin(), suits.end(),
              GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[0][hero].iItem);
    hub.scene->SetPlayerSuitsLV();
  }
  BattleHub hub;
};

TEST_F(SuitLevelsTest, GrowWithTheirLevelAndAddUp) {
  const struct {
    int suit, level, ability;
    float value;
  } cases[] = {
      {100148, 0, 5, 0.05f}, {100148, 4, 5, 0.09f}, {100156, 3, 13, 1170}, {100158, 2, 15, 3}};
  for (const auto& row : cases) {
    // Levels count from 0: suit 100148 gives 0.05 at level 0 and 0.05 + 4 * 0.01 = 0.09 at level
    // 4.
    GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][row.suit - 100145].iLV = row.level;
    Wear(2, {row.suit, 0, 0});
    EXPECT_NEAR(Ability(2, row.ability), row.value, 1e-4) << row.suit << " at " << row.level;
  }
  Wear(2, {100151, 0, 100154});
  EXPECT_NEAR(Ability(2, 0), 0.6f, 1e-5);
  // Suit 100154 sits in entry 100154 - 100145 = 9, and its wearer is the card number of hero 2, 99
  // + 2 = 101.
  EXPECT_EQ(GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][9].iWearer, 101);
}

TEST_F(SuitLevelsTest, OneSuitWornTwiceComesOffAndTheOtherStays) {
  Wear(2, {100160, 100160, 100145});
  const int* worn = GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[0][2].iItem;
  EXPECT_EQ(worn[0], 0);
  EXPECT_EQ(worn[1], 0);
  EXPECT_EQ(worn[2], 100145);
  EXPECT_EQ(Ability(2, 17), 0);
  EXPECT_NEAR(Ability(2, 7), 0.05f, 1e-5);
}

}  // namespace
