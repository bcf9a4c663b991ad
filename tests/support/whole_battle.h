#pragma once

#include "battle/structures/box.h"
#include "support/hub_test.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

// Battles of a usual player, from the first frame on, with their ends.
class WholeBattleTest : public HubTest {
 protected:
  static constexpr int kMission = 13, kBosses = 27, kMarch = 83;  // stages (from 0) with a mission

  // Begins this stage, or its mission, as the victory before does; or what another mode has.
  void Begin(int stage, int mode = MODE_STAGE) {
    SetUsualSave(stage);
    Registry().m_iPopUpDone = 1;
    scene().SetBattleMissionStage(stage);
    ASSERT_TRUE(game.startStage(stage));
    if (mode != MODE_STAGE) {
      Params().m_iGameMode = mode;
      Params().m_iBattleReady = 1;
      CXEngine::GetInstPtr()->CreateView(3);
      ASSERT_TRUE(game.loadView());
    }
    ASSERT_EQ(IsMissionStage(), mode == MODE_STAGE && FindStageMission(stage).has_value());
    game.steps(5);
    CloseNotices();  // of a first mission
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    game.steps(60);
  }

  static void LoseFort() { GetLiveBase(0)->OnSendMessage(kMessageRelease, GetLiveBase(1)); }
};
