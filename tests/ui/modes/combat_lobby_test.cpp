#include "ui/modes/combat_lobby.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <memory>
#include <set>
#include <thread>
#include <vector>

#include "app/engine.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/objects/obj.h"
#include "battle/objects/obj_manager.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/upload_datas.h"
#include "support/draws.h"
#include "support/match_lobby.h"
#include "support/server_test.h"
#include "ui/battle/stage/stage_layout.h"

namespace {

constexpr PVRTVec2 kOtherSize{355, 40}, kGrade{345, 570}, kLess{810, 570}, kMore{570, 570};

class CombatLobbyTest : public MatchLobbyTest {
 protected:
  using MatchLobbyTest::MatchLobbyTest;

  void EnterLobby(int team = 1) {
    ASSERT_NO_FATAL_FAILURE(EnterHub(49));
    Options().m_iCombatTeamSize = team;
    Options().m_iCombatGrade = Options().m_iCombatRewardStep = 0;
    Tap(kCombatButton);
    ASSERT_TRUE(IsInLobby());
  }

  static bool IsInLobby() { return scene().m_iBattleCombatmode != 0; }

  static bool IsWritten(const std::string& text) {
    const auto draws = Trace([] { scene().OnDrawUIBattleCombatmode(); });
    return std::any_of(draws.begin(), draws.end(), [&](const auto& draw) {
      return draw.kind == platform::DrawRecord::label && draw.texture == text;
    });
  }

  // Both teams have nothing left and nobody on the field: the player wins.
  void SpendEverything() {
    for (int i = 0; i < 600 && GetGameUIStage()->m_iStageClearTick == 0; ++i) {
      for (XBattleGAS& gas : scene().m_XBattleGASReserve) gas.fGAS = 0;
      for (XBattleGAS& gas : scene().m_XBattleGAS) gas.fGAS = 0;
      for (const int group : {kGroupPlayer, kGroupEnemy})
        for (CXObj* unit : GetObjManager()->m_listType[group])
          unit->OnSendMessage(kMessageRelease, nullptr);
      game.steps(1);
    }
    ASSERT_NE(GetGameUIStage()->m_iStageClearTick, 0);
  }

  // Every unit of a side, with its level
  static std::vector<std::pair<int, int>> GetArmy(int slot) {
    std::vector<std::pair<int, int>> army;
    for (const XGameVSPlayer& unit : Params().m_XGameVSPlayer[slot])
      if (unit.iLV != 0) army.emplace_back(unit.iObjectID, unit.iLV);
    return army;
  }
};

using CombatServerTest = WithAnyServer<CombatLobbyTest>;

class LateOpponentTest : private ServerOnThisMachine, public CombatLobbyTest {
 protected:
  LateOpponentTest() : ServerOnThisMachine(Server::empty), CombatLobbyTest(settings) {}
  void RunFor(int milliseconds) {
    for (int i = 0; i < milliseconds; ++i) {
      game.steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  using ServerOnThisMachine::files, ServerOnThisMachine::server;
};

}  // namespace

TEST_P(CombatServerTest, BothArmiesStandWithinAHundredFrames) {
  Params().m_iCombatStep = 123456;  // of the last match
  ASSERT_NO_FATAL_FAILURE(EnterLobby(2));
  game.steps(10);
  EXPECT_FALSE(IsWritten("123,456"));
  game.steps(84);
  for (int slot = 0; slot < 4; ++slot) EXPECT_GT(CountUnits(slot), 0) << slot;
  EXPECT_FALSE(IsWritten("Loading"));
  EXPECT_GT(Params().m_iCombatStep, 1);
  TapAt(kStart, 3);
  EXPECT_FALSE(IsInLobby());
}

INSTANTIATE_TEST_SUITE_P(All, CombatServerTest, kAnyServer, testing::PrintToStringParamName());

TEST_F(CombatLobbyTest, WhatThePlayerChoosesIsShownAndThereAfterARestart) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby());
  game.steps(94);
  EXPECT_TRUE(IsWritten("1,000,000"));
  const int reward = Params().m_iCombatStep;
  TapAt(kLess);
  EXPECT_TRUE(IsWritten("500,000"));
  EXPECT_EQ(Params().m_iCombatStep, static_cast<int>(static_cast<float>(reward) * 1.3f));
  TapAt(kOtherSize);
  EXPECT_TRUE(IsWritten("900,000"));
  EXPECT_GT(CountUnits(3), 0);
  TapAt(kMore);
  TapAt(kMore);  // comes round
  EXPECT_TRUE(IsWritten("540,000"));
  const auto army = GetArmy(1);
  TapAt(kGrade, 94);
  EXPECT_NE(GetArmy(1), army);
  LoadSave<CXFileIOOptionsExt>();
  EXPECT_EQ(Options().m_iCombatTeamSize, 2);
  EXPECT_EQ(Options().m_iCombatRewardStep, 2);
  EXPECT_EQ(Options().m_iCombatGrade, 1);
}

// An older or damaged save holds any numbers.
TEST_F(CombatLobbyTest, ChoicesThatThereArentBecomeTheFirst) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(49));
  Options().m_iCombatTeamSize = -7;
  Options().m_iCombatGrade = 99;
  Options().m_iCombatRewardStep = 1'000'000;
  Tap(kCombatButton);
  game.steps(94);
  EXPECT_TRUE(IsWritten("1vs1"));
  EXPECT_TRUE(IsWritten("1,000,000"));
  EXPECT_GT(CountUnits(1), 0);
}

TEST_F(CombatLobbyTest, StartRestsUntilTheMatchStands) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby());
  game.steps(94);
  scene().m_iBattleVSmodeWait = 1;
  scene().SetBattleVSmodeMatch();
  scene().SetBattleVSmodeSwitch(1);
  GetNetwork()->m_XNetworkValue[26].m_iBusy = 1;
  TapAt(kStart, 6);
  EXPECT_TRUE(IsInLobby());
  EXPECT_EQ(Params().m_iCombatFactory, 0);
}

// Who was picked for a VS match leaves no gap here, and his place there is still his.
TEST_F(CombatLobbyTest, APickedOpponentLeavesNoEmptySide) {
  Registry().m_tGamePVPSavedID[3].strUserID = "friend";
  ASSERT_NO_FATAL_FAILURE(EnterLobby());
  game.steps(94);
  for (const int team : {1, 2}) {
    if (team == 2) TapAt(kOtherSize, 110);
    for (int slot = 0; slot < 2 * team; ++slot) EXPECT_GT(CountUnits(slot), 0) << slot;
    for (int slot = 1; slot < 4; ++slot)
      EXPECT_NE(Registry().m_tGamePVPUploadDatas[slot].strName, "") << slot;
  }
  EXPECT_EQ(Registry().m_tGamePVPSavedID[3].strUserID, "friend");
}

// The player has gone from one lobby to the other before the server answered.
TEST_F(LateOpponentTest, WhoComesForAVSMatchJoinsNoOther) {
  const std::string file = "gameserver/tarvolinpvp/Foe.txt";
  const auto foe = std::make_unique<XGameUploadDatas>();
  foe->strUserID = foe->strName = "Foe";
  foe->tLevelHeroes[4] = {.fLV = 10, .bBuy = 1};
  foe->tSlotHeroes[2] = {1, 49};
  files.write(file, WriteCloudText(*foe));
  server.spoil(HttpServer::Fault::late, file);
  ASSERT_NO_FATAL_FAILURE(EnterHub(49));
  Options().m_iVSHintCount = 3;
  std::snprintf(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[1].strUserID, 64, "Foe");
  StoreSave<CXFileIOGamePVPNameList>();
  Tap(kVSButton);
  ASSERT_TRUE(WaitUntil(game, [&] { return std::ranges::count(server.asked(), "GET " + file); }));
  platform::back();
  game.steps(10);
  Tap(kCombatButton);
  game.steps(94);
  ASSERT_TRUE(IsInLobby());
  const auto army = GetArmy(1);
  server.release();
  RunFor(300);
  EXPECT_EQ(GetArmy(1), army);
  EXPECT_NE(Registry().m_tGamePVPUploadDatas[1].strName, "Foe");
}

TEST_F(CombatLobbyTest, ANewNameIsKept) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby());
  game.steps(94);
  TapAt(kName);
  platform::type("Jane");
  game.steps(3);
  TapAt(kNobody);
  LoadSave<CXFileIODeviceID>();
  EXPECT_STREQ(GetSave<CXFileIODeviceID>()->m_szPlayerName, "Jane");
}

// From the hub into exactly the match that was shown, and with its reward back into the lobby.
TEST_F(CombatLobbyTest, AWonMatchPaysWhatWasShownAndLeadsBack) {
  ASSERT_NO_FATAL_FAILURE(EnterLobby(2));
  TapAt(kLess, 94);
  const int reward = Params().m_iCombatStep;
  std::vector<std::vector<std::pair<int, int>>> armies;
  for (int slot = 0; slot < 4; ++slot) armies.push_back(GetArmy(slot));
  TapAt(kStart, 3);
  game.steps(20);
  ASSERT_TRUE(game.loadView());
  game.steps(60);
  ASSERT_GT(scene().m_iBattleTick, 1);
  EXPECT_EQ(Params().m_iGameMode, MODE_COMBAT);
  EXPECT_EQ(Params().m_iBattleTeamMode, 2);
  for (int slot = 0; slot < 4; ++slot) EXPECT_EQ(GetArmy(slot), armies[slot]) << slot;

  const float gold = GetSave<CXFileIOGame>()->m_fGold;
  ASSERT_NO_FATAL_FAILURE(SpendEverything());
  ASSERT_NO_FATAL_FAILURE(FinishWonMatch(gold, reward, [] {
    if (!GetBattleUI()->m_vecPopUp.empty()) return platform::back();  // asks for a review
    const PVRTVec2 ok = GetOKButton().vPos;
    platform::tap(ok.x, ok.y);
  }));
  EXPECT_TRUE(IsInLobby());
}

TEST_F(CombatLobbyTest, AnyTapsLeaveItAtWork) {
  PlayAtRandom(600, 2, kCombatButton, IsInLobby, [this] { EnterLobby(2); });
}
