#include <algorithm>

#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "support/hub_test.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/match_steps.h"

namespace {

using UnitCapsTest = HubTest;

}  // namespace

TEST_F(UnitCapsTest, LevelsEndAtTheCapOfTheDifficulty) {
  using Limit = void (CXGameUIScene::*)(float&, int, int, int);
  const struct {
    Limit limit;
    float level;
    int index, bonus, mode;
    float result;
  } cases[] = {
      {&CXGameUIScene::SetBattleHeroLVMax, 60, 0, 0, 0, 55},
      {&CXGameUIScene::SetBattleHeroLVMax, 55, 0, 0, 0, 55},
      {&CXGameUIScene::SetBattleHeroLVMax, 90, 7, 1, 2, 64},
      {&CXGameUIScene::SetBattleHeroLVMax, 900, 0, 0, 3, 900},
      {&CXGameUIScene::SetBattleBaseLVMax, 90, 12, 0, 1, 9},
      {&CXGameUIScene::SetBattleBaseLVMax, 90, 11, 0, 2, 29},
  };
  for (const auto& c : cases) {
    float level = c.level;
    (scene().*c.limit)(level, c.index, c.bonus, c.mode);
    EXPECT_EQ(level, c.result) << c.index << ", mode " << c.mode;
  }
}

TEST_F(UnitCapsTest, SuitsCountForTheirUnitOnly) {
  XGameGetSuits(&suits)[128] = Params().m_XGameGetSuits[1];
  for (int place = 0; place < 3; ++place) suits[0].iSuitsID[place] = 100155;
  suits[1].iSuitsID[0] = 100155;
  suits[2].iSuitsID[1] = 100163;
  suits[3].iSuitsID[0] = 99;  // what other players send
  Params().m_fVSSuitsLV[1][100163 - 100145] = 2;
  GetGameUIStage()->m_bSuitSkill = 0;
  for (int again = 0; again < 2; ++again) scene().SetEnemySuitsLV(1, 2);
  EXPECT_FLOAT_EQ(suits[0].fAbility[12], 1.5f);
  EXPECT_FLOAT_EQ(suits[1].fAbility[12], 0.5f);
  EXPECT_FLOAT_EQ(suits[2].fAbility[20], 0.24f * 1.2f);
  EXPECT_EQ(GetGameUIStage()->m_bSuitSkill, 1);
}

// A hero of the first enemy may make room for a unit of another family.
TEST_F(UnitCapsTest, GuestsTakeAFreePlaceOnce) {
  XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[1];
  int& grade = GetSave<CXFileIOOptionsExt>()->m_iAllyRankLevel;
  constexpr int kHero = 30, kTries = 4000;
  const auto count = [&](int side, float level) {
    int guests = 0;
    for (int i = 0; i < kTries; ++i) {
      std::fill(std::begin(army), std::end(army), XGameVSPlayer());
      army[1] = army[kHero] = {.iLV = 40, .iObjectID = kHero + 1};
      army[1].iObjectID = 2;
      scene().SetNewDeckPVPPlayers(side, kHero, level);
      if (army[kHero].iLV != 0) continue;
      ++guests;
      const XGameVSPlayer& guest = army[2];
      EXPECT_TRUE(guest.iObjectID == 736 || guest.iObjectID == 716 || guest.iObjectID == 726);
      EXPECT_EQ(kUnitFamilies[guest.iType].iFirstObject + 1, guest.iObjectID);
      EXPECT_EQ(guest.iLV, 40);
      EXPECT_LE(guest.XParts[0].fLV, 5);  // as devils
    }
    return guests;
  };
  platform::seedRandom(3);
  grade = 0;
  EXPECT_EQ(count(0, 40), 0);
  grade = 2;
  EXPECT_EQ(count(1, 40), 0);
  EXPECT_NEAR(count(0, 40), kTries * 0.3 * 0.2, 50);
  grade = 1;
  EXPECT_NEAR(count(0, 40), kTries * 0.3 * 0.13, 45);
}
