#include <algorithm>

#include "net/upload_datas.h"
#include "platform/request.h"
#include "support/hub_test.h"
#include "ui/battle/stage.h"

namespace {

using StageResultTest = HubTest;

// The folder keeps one file for each player: two gifts would overwrite each other.
TEST_F(StageResultTest, AnAllyGetsGoldAndGemsOfAWonMatchInOneGift) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  Params().m_iBattleTeamMode = 2;
  Params().m_iVSValue01 = 50000;
  Params().m_iVSValue02 = 300;
  XGameUploadDatas& ally = Registry().m_tGamePVPUploadDatas[2];
  ally.strUserID = "Friend7";
  ally.iLoadedLeader = 1;
  GetGameUIStage()->m_iStageClearTick = 1;
  platform::forgetRequests();
  GetGameUIStage()->SetGameClearPVP();
  const auto& sent = platform::sentRequests();
  ASSERT_EQ(std::count_if(sent.begin(), sent.end(),
                          [](const auto& request) {
                            return request.body.find("Friend7.txt") != std::string::npos;
                          }),
            1);
  EXPECT_NE(sent.front().body.find("Friend7\n0, 0, 500, 3, 0, \n"), std::string::npos);
}

// New players have no points of matches; their scores in the lists differ from the start.
TEST_F(StageResultTest, ABeatenOpponentGivesPointsByHisScoreInTheLists) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(30));
  Params().m_iBattleTeamMode = 1;
  XGameUploadDatas& own = Registry().m_tGamePVPSavedID[0];
  own.uiPVPScore = 10;
  own.uiPowerScore = 100;
  GetGameUIStage()->m_iStageClearTick = 1;
  for (const auto& [theirs, points] : {std::pair(99u, 10u), std::pair(500u, 30u)}) {
    Registry().m_tGamePVPUploadDatas[1].uiPowerScore = theirs;
    GetGameUIStage()->SetGameClearPVP();
    EXPECT_EQ(own.uiPVPScore, points);
  }
}

}  // namespace
