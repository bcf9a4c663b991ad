#include "ui/modes/missions.h"

#include <gtest/gtest.h>

#include <cmath>
#include <utility>
#include <vector>

#include "battle/objects/create_obj.h"
#include "support/battle_hub.h"
#include "ui/battle/items/item.h"
#include "ui/battle/production/lineup.h"
#include "ui/battle/production/production_tables.h"

TEST(MissionTablesTest, AllRowsAreThere) {
  int first = 0, late = 0, shark = 0;
  for (int key = 0; key < 1000; ++key) {
    first += FindStageMission(key).has_value();
    late += FindStageMission(1000 + key).has_value();
    shark += FindSharkMission(key).has_value();
  }
  EXPECT_EQ(first, 90);
  EXPECT_EQ(late, 90);
  EXPECT_EQ(shark, 208);
  EXPECT_EQ(FindStageMission(105)->iMission, MISSION_TIME);
  EXPECT_FALSE(FindStageMission(2105));  // the second table has no such key
  EXPECT_FLOAT_EQ(FindSharkMission(1030)->fValue, -0.5f);
  EXPECT_FLOAT_EQ(FindSharkMission(32)->fValue, -0.7f);
}

TEST(LineupTest, WhoeverItNamesCanBeMade) {
  std::vector<const XLineup*> all = {&WaveLineup(false), &WaveLineup(true), &ZombiesLineup()};
  for (int kind = 0; kind < kMissionLineups; ++kind) all.push_back(&MissionLineup(kind));
  for (int season = 0; season < 5; ++season)
    for (int stage = 0; stage < kLineupStages; ++stage) all.push_back(&StageLineup(season, stage));
  for (const XLineup* lineup : all) {
    EXPECT_NE(lineup->XEntry[0].iID, 0);
    for (const XLineupEntry& entry : lineup->XEntry)
      if (entry.iID != 0) {
        EXPECT_NE(FindProductionRow(entry.iID), nullptr) << entry.iID;
      }
  }
}

class MissionsTest : public testing::Test {
 protected:
  void Clear(int stages) { GetSave<CXFileIOGame>()->m_iStageProgress[0] = stages; }

  // The mission of the newest stage
  void Play(int stage) {
    Clear(stage);
    hub.params->m_iCurrentStage = stage;
    hub.scene->SetBattleMissionStage(stage);
    hub.scene->SetGameModeMissionStage();
  }

  BattleHub hub;
};

TEST_F(MissionsTest, OnlyAnArmedMissionIsPlayed) {
  hub.params->m_iGameParams[PARAM_MISSIONS] = 0;  // the server switches them off
  Play(105);
  EXPECT_EQ(hub.params->m_iStageKind, MISSION_NONE);

  hub.params->m_iGameParams[PARAM_MISSIONS] = 1;
  Play(105);
  EXPECT_EQ(hub.params->m_iMissionStage, MISSION_TIME);
  EXPECT_EQ(hub.params->m_iStageKind, MISSION_TIME);
  EXPECT_EQ(hub.params->m_iMissionSelect, 99);
  EXPECT_EQ(hub.params->m_iBattleTeamMode, 2);

  hub.scene->SetBattleMissionStage(106);
  EXPECT_EQ(hub.params->m_iMissionStage, 0);
}

TEST_F(MissionsTest, AMarchBeginsAnewThoughAPackHasOpenedLaterStages) {
  hub.params->m_iGameParams[PARAM_MISSIONS] = 1;
  Play(83);
  const int distance = std::exchange(hub.params->m_iBaseDistanceShark, 0);  // he has arrived
  Clear(99);
  hub.scene->SetGameModeMissionStage();  // "Retry"
  EXPECT_EQ(hub.params->m_iStageKind, MISSION_MARCH);
  EXPECT_EQ(hub.params->m_iBaseDistanceShark, distance);
}

TEST_F(MissionsTest, AMissionBringsItsBoss) {
  hub.params->m_iGameParams[PARAM_MISSIONS] = 1;
  Play(332);
  const int wanted[] = {724, 1, 3, 239, 1};
  for (int i = 0; i < 5; ++i) EXPECT_EQ(hub.params->m_iMissionParams[i], wanted[i]) << i;
  EXPECT_FLOAT_EQ(hub.params->m_fMissionValue02, 0.3f);
}

TEST_F(MissionsTest, TheMarchGrowsWithTheSharkStage) {
  const struct {
    int stage, length, distance;
  } marches[] = {
      {0, 300, 2500}, {100, 435, 4120}, {500, 690, 5020}, {1200, 570, 5020}, {5000, 900, 5020}};
  for (const auto& march : marches) {
    SetSharkMarch(march.stage);
    EXPECT_EQ(hub.params->m_iBaseLengthShark, march.length) << march.stage;
    EXPECT_EQ(hub.params->m_iBaseDistanceShark, march.distance) << march.stage;
  }
}

TEST_F(MissionsTest, AMarchPaysTheRichToo) {
  constexpr int kFoes = 1000, kGold = 19;
  for (const float owned : {0.0f, 3e8f, 2e9f}) {
    CXFileIOGame& game = *GetSave<CXFileIOGame>();
    game.m_fGold = game.m_fGems = owned;
    for (int foe = 0; foe < kFoes; ++foe) {
      GetGameUIStage()->m_XGameResult.fGetGold += kGold;
      GetGameUIStage()->m_XGameResult.iGems += 1;
      PayMarch();
    }
    constexpr float kStep = 128;  // of the largest amount
    EXPECT_NEAR(game.m_fGold - owned, kFoes * kGold, kStep) << owned;
    EXPECT_NEAR(game.m_fGems - owned, kFoes, kStep) << owned;
    GetGameUIStage()->m_XGameResult = {};
  }
}

TEST_F(MissionsTest, SharkMissionsChangeTheMarch) {
  hub.params->m_iGameMode = MODE_SHARK;
  hub.params->m_iCurrentShark = 169;
  SetSharkMarch(169);
  const int length = hub.params->m_iBaseLengthShark;
  hub.scene->SetGameModeMissionShark();
  EXPECT_EQ(hub.params->m_iStageKind, MISSION_OTHER_BASE);
  EXPECT_EQ(hub.params->m_iBaseLengthShark, static_cast<int>(length * 0.4f));
  EXPECT_EQ(hub.params->m_iMissionParams[2], 2);
}

TEST_F(MissionsTest, SomeSharksBringCoolingTime) {
  hub.params->m_iGameMode = MODE_SHARK;
  hub.params->m_iCurrentShark = 9;
  hub.scene->SetGameModeMissionShark();
  GetGameUIStage()->SetUseFactoryItems();
  const auto& items = hub.scene->m_pXGameUIItemManager->m_listItem[1];
  ASSERT_EQ(items.size(), 1u);
  EXPECT_EQ(items.front()->m_iKind, ID_COUNTITEM_COOLINGTIME);
  hub.params->m_iCurrentShark = 10;
  hub.scene->SetGameModeMissionShark();
  EXPECT_EQ(hub.params->m_XBattleFactoryItem[1][241 - 225].iLV, 0);
}
