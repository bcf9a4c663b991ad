#include "data/state_loader.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>

#include "data/state_global.h"
#include "platform/files.h"
#include "support/hidden_game.h"

namespace {

// Values 1 to 69 of a record, then its parts, delays and attacks.
std::string record(int id, const std::string& lists) {
  std::string text = std::to_string(id);
  for (int token = 2; token <= 69; ++token) text += " " + std::to_string(token);
  return text + " " + lists + "\n";
}

const char* const kNoLists = "0 0 0";
const char* const kLists =
    "2 (1 1.5 -2 50) (-1 0 0 0)  1 {3 250}"
    " 1 [101 2.5 0 100 10 300 1 2 3 4 55.5 6 7 8 9 10 11]";

struct StateTables : testing::Test {
  StateTables() { states.Release(); }

  HiddenGame game;
  CXStateLoader states;
};

TEST_F(StateTables, ReadRecordsByPlace) {
  states.LoadData(record(5, kLists) + record(6, kNoLists) + "#", kStateEnemy);
  ASSERT_EQ(states.GetCount(kStateEnemy), 2);
  const XStatePlayer& state = *states.GetXState(kStateEnemy, 5);
  EXPECT_EQ(state.iTableKind, kStateEnemy);
  EXPECT_EQ(state.fScale, 2);
  EXPECT_EQ(state.vCollide, PVRTVec3(3, 4, 5));
  EXPECT_EQ(state.iMoveID, 13);
  EXPECT_EQ(state.iLV, 38);
  EXPECT_EQ(state.fPatternMaxHP, 52);
  EXPECT_EQ(state.iPatternID, 54);  // 53 is left out
  EXPECT_EQ(state.fLV, 55);
  EXPECT_EQ(state.fHPParam, 60);
  EXPECT_FLOAT_EQ(state.fAttackMin, 0.68f);
  EXPECT_FLOAT_EQ(state.fAttackMax, 0.69f);

  ASSERT_EQ(state.iPartsMax, 2);
  EXPECT_EQ(state.GetParts(0)->sx, 1.5f);
  EXPECT_EQ(state.GetParts(1)->iID, -1);
  ASSERT_EQ(state.iAniFrameDelayMax, 1);
  EXPECT_EQ(state.GetFrameDelay(0)->fDelay, 250);
  ASSERT_EQ(state.iAttackMax, 1);
  const XStateAttack& attack = *state.GetAttack(0);
  EXPECT_EQ(attack.iMotion, 101);
  EXPECT_EQ(attack.fAP, 2.5f);
  EXPECT_EQ(attack.fRate, 55.5f);
  EXPECT_EQ(attack.iLV, 11);
}

TEST_F(StateTables, AnswerForPlacesOutside) {
  states.LoadData(record(5, kNoLists), kStatePlayer);
  const XStatePlayer& state = *states.GetXState(kStatePlayer, 5);
  EXPECT_EQ(state.GetAttack(0)->fAP, 0);
  EXPECT_EQ(state.GetAttack(-1)->fAP, 0);
  EXPECT_EQ(state.GetParts(0)->iID, -1);
  EXPECT_EQ(state.GetFrameDelay(3)->fDelay, 0);
  EXPECT_EQ(states.GetXState(kStateEnemy, 5), nullptr);
  EXPECT_EQ(states.GetXState(4, 5), nullptr);
  EXPECT_EQ(states.GetXState(-1, 5), nullptr);
}

TEST_F(StateTables, DropARecordThatIsCutShort) {
  const std::string whole = record(1, kLists);
  for (const size_t size : {whole.size() - 4, whole.size() / 2, size_t{10}}) {
    states.Release();
    states.LoadData(record(7, kNoLists) + whole.substr(0, size), kStatePlayer);
    EXPECT_EQ(states.GetCount(kStatePlayer), 1) << size;
  }
  states.Release();
  states.LoadData("", kStatePlayer);
  EXPECT_EQ(states.GetCount(kStatePlayer), 0);
}

TEST_F(StateTables, DownloadedRecordsComeBehindAndMoveNone) {
  states.LoadData(record(1, kLists), kStatePlayer);
  const XStatePlayer* held = states.GetXState(kStatePlayer, 1);
  std::string more = record(1, kNoLists);
  for (int id = 2; id < 200; ++id) more += record(id, kNoLists);
  states.Release(kStatePlayer);
  states.LoadData(more, kStatePlayer);
  EXPECT_EQ(states.GetXState(kStatePlayer, 1), held);
  EXPECT_EQ(held->iAttackMax, 1);
  EXPECT_EQ(states.GetCount(kStatePlayer), 200);
}

// The tables that come with the game. The game's own share of the fastest of several loads, so that
// a busy machine doesn't matter; most of the time goes into telling the log.
TEST_F(StateTables, PackagedOnesLoadInMilliseconds) {
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets";
  std::clock_t best = CLOCKS_PER_SEC;
  for (int i = 0; i < 5; ++i) {
    const std::clock_t start = std::clock();
    states.OnCreate();
    best = std::min(best, std::clock() - start);
  }
  const double milliseconds = static_cast<double>(best) * 1000 / CLOCKS_PER_SEC;
  std::printf("%.1f ms\n", milliseconds);
  EXPECT_LT(milliseconds, 100);
  EXPECT_GT(states.GetCount(kStatePlayer), 50);
  EXPECT_GT(states.GetCount(kStateEnemy), 50);
  EXPECT_GT(states.GetXState(kStatePlayer, 1)->fHP, 0);
  EXPECT_GT(states.GetXState(kStatePlayer, 1)->GetAttack(0)->fAP, 0);
}

TEST(StateGlobal, ReadsItsBlock) {
  const HiddenGame game;
  CXStateGlobalLoader settings;
  settings.Release();
  EXPECT_EQ(settings.m_pXClipping->vRender.x, 0);
  EXPECT_EQ(settings.m_fFadeLength, 0);

  std::string text;
  for (int token = 1; token <= 56; ++token) text += std::to_string(token) + " ";
  settings.LoadData(text + "#");
  EXPECT_EQ(settings.m_pXClipping->vCollide, PVRTVec2(9, 10));
  EXPECT_EQ(settings.m_pXClipping->iClipDeleteEnemy, 11);
  EXPECT_EQ(settings.m_pXJoyStick->vArea[5], PVRTVec4(32, 33, 34, 35));
  EXPECT_EQ(settings.m_pXJoyStick->vArea[6], PVRTVec4(0, 0, 0, 0));
  EXPECT_EQ(settings.m_pXJoyStick->vArea[7], PVRTVec4(36, 37, 38, 39));
  EXPECT_EQ(settings.m_pXJoyStick360->vPos, PVRTVec3(40, 41, 0));
  EXPECT_EQ(settings.m_pXJoyStick360->fRadius, 42);
  EXPECT_EQ(settings.m_pXCameraArea->vArea.w, 46);
  EXPECT_EQ(settings.m_fFadeLength, 47);
  EXPECT_EQ(settings.m_fSpare[8], 56);

  // A second block replaces the first, also where the text ends.
  settings.LoadData(text + " 7");
  EXPECT_EQ(settings.m_pXClipping->vMapSort, PVRTVec2(7, 0));
  EXPECT_EQ(settings.m_fFadeLength, 0);
}

}  // namespace
