/*
 * Plays the lobbies of matches by taps at fixed and random places, and checks that battles begin
 * with units in the slots of both teams and pay their reward once. The fixture builds on the
 * hub's: its helpers close windows, sit out the end of a battle or tap at random. WithAnyServer
 * runs such a fixture against one kind of server per parameter, whose settings must be ready
 * before the game is launched.
 */
#pragma once

#include <algorithm>
#include <iterator>
#include <random>
#include <string>

#include "data/game_params.h"
#include "data/game_singletons.h"
#include "support/http_server.h"
#include "support/hub_test.h"
#include "support/temp_folder.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

// The lobbies of VS and combat matches by real taps.
class MatchLobbyTest : public HubTest {
 protected:
  using HubTest::HubTest;

  static constexpr PVRTVec2 kStart{1030, 570}, kName{200, 125}, kNobody{600, 320};

  void TapAt(const PVRTVec2& pos, int frames = 12) {
    platform::tap(pos.x, pos.y);
    game.steps(frames);
  }

  void CloseAbove() {
    const CXRenderBattleUI& root = *GetBattleUI();
    // Stops as soon as neither a pop-up nor the shop is open, so that no further press reaches the
    // lobby beneath. After 20 presses it gives up without a failure.
    for (int i = 0; i < 20 && (!root.m_vecPopUp.empty() || root.m_pGameUIShop->IsOpen()); ++i) {
      platform::back();
      game.steps(6);
    }
  }

  // Friends, players and nations
  void CloseWindows() {
    const CXGameUIScene& lobby = scene();
    // Pointers, so that each round reads the present values and not those from before the first
    // press.
    const int* const windows[] = {&lobby.m_iUIPVPFriends, &lobby.m_iUIListFriend,
                                  &lobby.m_iUIAddFriend, &lobby.m_iNationChange};
    const auto isOpen = [](const int* window) { return *window != 0; };
    for (int i = 0; i < 20 && std::any_of(std::begin(windows), std::end(windows), isOpen); ++i) {
      platform::back();
      game.steps(6);
    }
  }

  // Closes what comes after a won battle, once a second, until the hub is there.
  template <class Close>
  void FinishBattle(Close close) {
    const CXGameUIScene* battle = &scene();
    // The next scene may lie in the same place.
    for (int i = 0; i < 1500 && GetGameUIScene() == battle && battle->m_iBattleTick != 0; ++i) {
      // The first call comes at i = 59 and there are at most 25 in 1500 frames. None is made while
      // a change of view is pending.
      if (i % 60 == 59 && GetView()->IsNextView() == 0) close();
      game.steps(1);
    }
    ASSERT_TRUE(game.loadView());
  }

  // The reward of a won match comes once.
  template <class Close>
  void FinishWonMatch(float goldBefore, int reward, Close close) {
    // A reference, which shows the sum after the battle too; `paid` is the copy that a second
    // payment would differ from.
    const float& gold = GetSave<CXFileIOGame>()->m_fGold;
    ASSERT_NO_FATAL_FAILURE(FinishBattle(close));
    const float paid = gold;
    EXPECT_GE(paid, goldBefore + static_cast<float>(reward));
    game.steps(150);
    EXPECT_EQ(gold, paid);
  }

  // A child plays with the lobby that this button opens: it never locks up, no battle begins
  // without opponents, and there is always a way out.
  template <class Enter>
  void PlayAtRandom(int taps, int battles, int button, bool (*isOpen)(), Enter enter) {
    ASSERT_NO_FATAL_FAILURE(enter());
    // The fixed seed repeats the same taps in each run, so a failure can be reproduced from its
    // tap number.
    std::mt19937 random(7);
    int begun = 0;
    for (int tap = 0; tap < taps; ++tap) {
      // Braces evaluate from left to right, so x is drawn before y with any compiler.
      PVRTVec2 pos{static_cast<float>(random() % 1136), static_cast<float>(random() % 640)};
      if (random() % 40 == 0 && begun < battles) pos = kStart;
      const bool starts = pos.x > 920 && pos.y > 510;
      // Once the battles are used up, taps into the corner around kStart are dropped; with
      // `battles` 0 none is made there.
      if (starts && begun >= battles) continue;
      TapAt(pos, 1 + static_cast<int>(random() % 8));
      if (GetView()->IsNextView() != 0 || scene().m_iBattleTick != 0) {
        ++begun;
        const int team = Params().m_iBattleTeamMode;
        ASSERT_GE(team, 1);
        // A team of 2 means slots 0 to 3, and each needs at least one unit.
        for (int slot = 0; slot < 2 * team; ++slot) ASSERT_GT(CountUnits(slot), 0) << tap;
        ASSERT_TRUE(game.loadView());
        ASSERT_NO_FATAL_FAILURE(enter());
      }
      // What opens above it takes some of the taps.
      if (tap % 10 == 9 && isOpen()) {
        CloseAbove();
        CloseWindows();
      }
      if (isOpen()) continue;
      ASSERT_NO_FATAL_FAILURE(CloseNotices()) << tap;
      Tap(button);
      ASSERT_TRUE(isOpen()) << tap;
    }
    // `taps` must be large enough for all the battles to come up, or this fails.
    EXPECT_EQ(begun, battles);
    ASSERT_NO_FATAL_FAILURE(CloseNotices());
    EXPECT_FALSE(isOpen());
  }

  // An army has 128 places; those with level 0 are empty.
  static int CountUnits(int slot) {
    const XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[slot];
    return static_cast<int>(
        std::count_if(std::begin(army), std::end(army), [](auto& unit) { return unit.iLV != 0; }));
  }

  static CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }
};

enum class Server { none, local, empty, silent };

// The names stand in the order of the enum, whose value is the index: a new kind needs its name at
// the same place.
inline std::ostream& operator<<(std::ostream& out, Server server) {
  constexpr const char* kNames[] = {"none", "local", "empty", "silent"};
  return out << kNames[static_cast<int>(server)];
}

inline const auto kAnyServer =
    testing::Values(Server::none, Server::local, Server::empty, Server::silent);

// The members' order matters: the server is built on the path of `files`, and goes before that
// folder does.
struct ServerOnThisMachine {
  explicit ServerOnThisMachine(Server kind) : server(files.path("")) {
    settings = NoPicture();
    if (kind == Server::none) settings.replies.clear();
    if (kind == Server::empty || kind == Server::silent) settings.server = server.url;
    if (kind == Server::silent) server.hold();
  }
  // The game has ended by now, since the fixture is the later base and is destroyed first. The
  // release lets go of held requests before the server itself goes.
  ~ServerOnThisMachine() { server.release(); }

  TempFolder files;
  HttpServer server;
  platform::Settings settings;
};

// A lobby's tests with each of these servers
template <class LobbyTest>
class WithAnyServer : public testing::WithParamInterface<Server>,
                      private ServerOnThisMachine,
                      public LobbyTest {
 protected:
  WithAnyServer() : ServerOnThisMachine(GetParam()), LobbyTest(settings) {}
};
