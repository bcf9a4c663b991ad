#include <string>

#include "net/network.h"
#include "net/opponent_record.h"
#include "support/draws.h"
#include "support/hub_test.h"

namespace {

using RankingListsTest = HubTest;

TEST_F(RankingListsTest, EverybodyHasOneRowAndOnlyThoseInViewAreDrawn) {
  constexpr int kPage = 5, kRequest = 70;
  const auto draw = [] { return Trace([] { scene().OnDrawUIRanking(); }).size(); };
  EXPECT_EQ(draw(), 0u);
  scene().m_iUIRanking = kPage;
  const size_t loading = draw();
  EXPECT_NE(loading, 0u);
  for (int i = 0; i < 300; ++i) {
    CXGameUIGameServer& player = *scene().CreateRanking(0);
    player.m_strUserID = "Player" + std::to_string(i / 2);
    player.m_iRank = i;
  }
  const size_t many = draw();
  EXPECT_EQ(scene().m_iRankingCount[0], 150);
  scene().m_pvListScroll[1].y = -75.0f * 200;
  EXPECT_GT(many, draw() + 10);

  std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "player140");
  const size_t own = draw();
  GetNetwork()->m_XNetworkValue[kRequest].m_iBusy = 1;
  EXPECT_NE(draw(), own);
  scene().m_iUIRanking = 0;
}

}  // namespace
