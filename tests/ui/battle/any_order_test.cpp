#include <gtest/gtest.h>

#include <random>

#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/input.h"
#include "support/running_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

// Where something can be pressed: the HUD, the pause, popups, the result and the game over.
constexpr PVRTVec2 kButtons[] = {{35, 35},    {85, 550},  {214, 575}, {313, 575}, {1007, 575},
                                 {1083, 555}, {1048, 33}, {1104, 33}, {418, 375}, {568, 375},
                                 {718, 375},  {450, 430}, {568, 430}, {690, 430}, {463, 535},
                                 {673, 535},  {958, 535}};
constexpr int kFrames = 1500;

// A player who presses anything at any time, and battles that end at any time. All along, money
// only comes from what a battle pays, once, and what has been paid lies in the save.
class AnyOrderTest : public testing::TestWithParam<unsigned> {
 protected:
  void SetUp() override {
    if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
    ASSERT_TRUE(game.startStage());
    platform::seedRandom(GetParam());
    GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 9999999;  // no day pays beside the battles
    StoreSave<CXFileIOOptionsExt>();
    gold = GetSave<CXFileIOGame>()->m_fGold;
  }

  int Roll(int range) { return static_cast<int>(random() % range); }

  static bool IsRunning() {
    return GetView()->GetState() == CXViewEntry::kRunning && GetGameUIStage() != nullptr;
  }

  void Act() {
    const int action = Roll(40);
    if (action < 24) {
      const PVRTVec2 place = kButtons[Roll(std::size(kButtons))];
      platform::tap(place.x, place.y);
    } else if (action < 30) {
      platform::tap(static_cast<float>(Roll(1136)), static_cast<float>(Roll(640)));
    } else if (action < 34) {
      platform::back();
    } else if (action < 37) {
      SetAway(!away);
    } else if (IsRunning()) {
      EndBattle(action == 37);
    }
  }

  void SetAway(bool leaves) {
    if (leaves != away) leaves ? platform::toBackground() : platform::toForeground();
    away = leaves;
  }

  void EndBattle(bool won) {
    CXGameUIStage& stage = *GetGameUIStage();
    if (GetGameUIScene()->m_iBattleTick < 2 || stage.m_iGameOverTick || stage.m_iStageClearTick)
      return;
    (won ? stage.m_iStageClearTick : stage.m_iGameOverTick) = 1;
    stage.m_XGameResult.fGetGold += 100;
  }

  void Step(int frames) {
    while (frames-- > 0) {
      game.steps(1);
      GetView()->m_bExit = 0;  // whoever leaves the game comes back
      if (IsRunning())
        CheckMoney();
      else
        scene = nullptr;  // the next one may lie in the same place
    }
  }

  void CheckMoney() {
    const CXGameUIStage& stage = *GetGameUIStage();
    if (scene != GetGameUIScene()) {
      scene = GetGameUIScene();
      paid = false;
    }
    const float now = GetSave<CXFileIOGame>()->m_fGold;
    if (now == gold) return;
    if (CXGameUIParams::GetInstPtr()->m_iGameMode == MODE_SHARK) {  // gold goes home at once
      gold = now;
      return;
    }
    const int bonuses = CountBonuses();
    if (bonuses == reviewBonuses) {  // else a review was paid for, once a stage
      EXPECT_FALSE(paid) << "paid twice: " << gold << " to " << now;
      EXPECT_TRUE(stage.m_bResultShown != 0 || stage.m_bGameOverDone != 0);
      paid = true;
    }
    reviewBonuses = bonuses;
    gold = now;
    CXFileIO disk;
    disk.Get<CXFileIOGame>().OnLoad();
    EXPECT_EQ(disk.Get<CXFileIOGame>().GetClass()->m_fGold, gold);
  }

  static int CountBonuses() {
    int count = 0;
    for (int taken : GetSave<CXFileIOOptions>()->m_iReviewBonus) count += taken;
    return count;
  }

  // Another kind of battle, as a lobby would start it.
  void StartMode(int mode) {
    CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
    params.m_iBattleReady = 1;
    params.m_iResetGameMode = 0;
    params.m_iGameMode = mode;
    params.m_iBattleTeamMode =
        mode == MODE_VS || mode == MODE_COMBAT || mode == MODE_COLONY || mode == MODE_SHOWDOWN;
    GetView()->SetNextViewID(3);
    Step(1);
    ASSERT_TRUE(game.loadView());
    scene = nullptr;
  }

  // Whatever stands open: a player who only wants to go on gets back into a running battle.
  bool GetsOn() {
    SetAway(false);
    for (int i = 0; i < 60; ++i) {
      const int tick = IsRunning() ? GetGameUIScene()->m_iBattleTick : 0;
      Step(20);
      if (IsRunning() && GetGameUIScene()->m_iBattleTick >= tick + 20 && tick > 1 &&
          GetGameUIStage()->m_iStageClearTick == 0 && GetGameUIStage()->m_iGameOverTick == 0) {
        return true;
      }
      // Resume, yes, next stage, OK; in the hub, once all is closed, the battle button. In the shop
      // these are offers: there he only looks for the way out.
      const PVRTVec2 on[] = {{568, 375}, {568, 430}, {673, 535}, {463, 535}, {}, {1030, 570}};
      if (i % 6 == 4 || GetBattleUI()->m_pGameUIShop->IsOpen()) {
        platform::back();
      } else {
        platform::tap(on[i % 6].x, on[i % 6].y);
      }
    }
    return false;
  }

  RunningGame game;
  std::mt19937 random{GetParam()};
  bool away = false;
  const CXGameUIScene* scene = nullptr;
  bool paid = false;  // this battle
  float gold = 0;
  int reviewBonuses = 0;
};

}  // namespace

TEST_P(AnyOrderTest, NothingLocksUpPaysTwiceOrGetsLost) {
  constexpr int kModes[] = {MODE_STAGE,   MODE_SHARK,  MODE_WAVE, MODE_COMBAT,
                            MODE_ZOMBIES, MODE_COLONY, MODE_VS,   MODE_SHOWDOWN};
  for (int round = 0; round < 3 && !HasFailure(); ++round) {
    const int mode = kModes[(GetParam() * 3 + round) % std::size(kModes)];
    SCOPED_TRACE(testing::Message() << "mode " << mode);
    if (mode != MODE_STAGE) {
      ASSERT_NO_FATAL_FAILURE(StartMode(mode));
    }
    for (int frame = 0; frame < kFrames / 3 && !HasFailure();) {
      Act();
      const int frames = 1 + Roll(Roll(4) != 0 ? 10 : 60);
      Step(frames);
      frame += frames;
    }
    ASSERT_TRUE(GetsOn()) << "pause " << GetGameUIScene()->m_bPause << ", popups "
                          << GetBattleUI()->m_vecPopUp.size() << ", game over "
                          << GetGameUIStage()->m_iGameOverTick << ", clear "
                          << GetGameUIStage()->m_iStageClearTick;
  }
}

INSTANTIATE_TEST_SUITE_P(Seeds, AnyOrderTest, testing::Range(1u, 4u));
