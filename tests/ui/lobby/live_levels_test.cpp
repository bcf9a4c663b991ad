#include "data/file_io.h"
#include "data/unit_families.h"
#include "support/unit_field.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

class LiveLevelsTest : public UnitFieldTest {
 protected:
  CXPlayer* MakeHurt(int type, float hp) {
    CXPlayer* unit = Make(type, 500);
    unit->m_fHP = hp;
    unit->m_fLV = 2;
    unit->m_bSkillLock = 1;
    return unit;
  }
  static void SetLevel(int family, int index, float level) {
    GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kUnitFamilies[family].eLevels][index].fLV = level;
  }

  CXGameUIBattleMiniShop header;
};

TEST_F(LiveLevelsTest, AllLivingUnitsOfTheCardTakeTheLevelAndTheirWholeStrength) {
  CXPlayer* units[] = {Make(10, 300), Make(10, 500), Make(10, 700), Make(11, 900), Make(10, 1100)};
  for (CXPlayer* unit : units) unit->m_fHP = 300;
  units[2]->m_fHP = 0;
  units[4]->m_iSideIndex = 2;  // a partner's
  const float before = units[3]->m_fLV;
  SetLevel(kHeroes, 9, 7);
  header.SetPlayerUpgradeLevelUp(108);
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(units[i]->m_fLV, 7);
    EXPECT_EQ(units[i]->m_fHP, units[i]->m_fFullHP);
    EXPECT_NE(units[i]->m_bFieldDamaged, 0);
  }
  EXPECT_EQ(units[2]->m_fHP, 0);
  EXPECT_NE(units[2]->m_fLV, 7);
  for (int i = 3; i < 5; ++i) {
    EXPECT_EQ(units[i]->m_fHP, 300);
    EXPECT_EQ(units[i]->m_fLV, before);
  }
}

// Attacks that wait for level 5, counted from 0 in the saves. Droids have none.
TEST_F(LiveLevelsTest, LockedAttacksOpenWithTheirLevel) {
  const struct {
    int iFamily, iUnit, iType;
    void (CXGameUIBattleMiniShop::*raise)(int);
    int iLockedAt3, iLockedAt4;
  } cases[] = {
      {kHeroes, 6, 7, &CXGameUIBattleMiniShop::SetPlayerUpgradeLevelUp, 1, 0},
      {kDevils, 2, 737, &CXGameUIBattleMiniShop::SetDevilsUpgradeLevelUp, 1, 0},
      {kDevils, 1, 736, &CXGameUIBattleMiniShop::SetDevilsUpgradeLevelUp, 1, 1},
      {kDroids, 2, 717, &CXGameUIBattleMiniShop::SetDroidsUpgradeLevelUp, 1, 1},
      {kBugs, 2, 727, &CXGameUIBattleMiniShop::SetBugsUpgradeLevelUp, 1, 1},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(row.iType);
    const CXPlayer* unit = MakeHurt(row.iType, 300);
    const int card = kUnitFamilies[row.iFamily].iFirstCard + row.iUnit;
    SetLevel(row.iFamily, row.iUnit, 3);
    (header.*row.raise)(card);
    EXPECT_EQ(unit->m_fLV, 3);
    EXPECT_EQ(unit->m_bSkillLock, row.iLockedAt3);
    SetLevel(row.iFamily, row.iUnit, 4);
    (header.*row.raise)(card);
    EXPECT_EQ(unit->m_bSkillLock, row.iLockedAt4);
  }
}

}  // namespace
