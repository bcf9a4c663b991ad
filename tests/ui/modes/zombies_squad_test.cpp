#include <set>

#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "support/hub_test.h"
#include "ui/modes/match_steps.h"

namespace {

class ZombiesSquadTest : public HubTest {
 protected:
  void SetUp() override {
    HubTest::SetUp();
    EnterHub(250);
  }

  void Draw(int own, int family) {
    scene().m_iHeroTab = own;
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iZombiesAllyFamily = family;
    options.m_iZombiesAlly = 1;
    scene().OnSetBattleZombeisMode();
  }

  static int CountFielded(int family) {
    const XGameVSPlayer* deck = Squad();
    return static_cast<int>(std::count_if(deck, deck + kUnitFamilies[family].iCount,
                                          [](const auto& unit) { return unit.iLV != 0; }));
  }

  static XGameVSPlayer* Squad() { return Params().m_XGameVSPlayer[2]; }
};

TEST_F(ZombiesSquadTest, EveryFamilyComesFromEveryOther) {
  for (int own = 0; own < 3; ++own)
    for (int family = 0; family < 3; ++family)
      for (int seed = 1; seed <= 20; ++seed) {
        SCOPED_TRACE(testing::Message() << own << " to " << family << ", seed " << seed);
        platform::seedRandom(seed);
        Draw(own, family);
        EXPECT_EQ(Params().m_iZombiesModeType, 1);
        EXPECT_GE(CountFielded(family), 4);
        std::set<int> suits;
        int total = 0;
        for (int unit = 0; unit < kArmyEntries; ++unit) {
          const XGameGetSuits& worn = Params().m_XGameGetSuits[2][unit];
          total += Squad()[unit].iLV + 5 * worn.iPilotLV;
          for (const int suit : {worn.iSuitsID[0], worn.iSuitsID[1]}) {
            if (suit == 0) continue;
            total += 20;
            EXPECT_NE(Squad()[unit].iLV, 0);
            EXPECT_TRUE(suits.insert(suit).second) << "worn twice: " << suit;
          }
          if (unit >= kUnitFamilies[family].iCount) continue;
          EXPECT_EQ(Squad()[unit].iType, family);
          EXPECT_LE(static_cast<float>(Squad()[unit].iLV),
                    GetHighestLevel(GetUnitCap(family, unit), 0));
        }
        EXPECT_EQ(Params().m_iVSValue02, std::max(total - total % 2, 10));
      }
}

TEST_F(ZombiesSquadTest, APlayerWithoutUnitsOfAFamilyGetsItsBeginners) {
  for (XPlayerLevelIO& unit : GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelBugs])
    unit = XPlayerLevelIO();
  Draw(kBugs, kBugs);
  for (int unit = 0; unit < kUnitFamilies[kBugs].iCount; ++unit)
    EXPECT_EQ(Squad()[unit].iLV, 1) << unit;
}

TEST_F(ZombiesSquadTest, DevilsAreNotDrawnButTheDeckIsPaidAsItStands) {
  for (int unit = 0; unit < 128; ++unit) Squad()[unit].iLV = 60;
  Draw(kHeroes, kDevils);
  EXPECT_EQ(Squad()[0].iType, kDevils);
  EXPECT_EQ(Squad()[1].iLV, 60);
  EXPECT_EQ(Params().m_iVSValue02, 3180);
}

}  // namespace
