#pragma once

#include <algorithm>
#include <iterator>
#include <string>

#include "data/game_params.h"
#include "data/game_singletons.h"
#include "support/http_server.h"
#include "support/hub_test.h"
#include "support/temp_folder.h"
#include "ui/battle/popup.h"
#include "ui/battle/stage.h"
#include "ui/shop/shop.h"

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
    for (int i = 0; i < 20 && (!root.m_vecPopUp.empty() || root.m_pGameUIShop->IsOpen()); ++i) {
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
      if (i % 60 == 59 && GetView()->IsNextView() == 0) close();
      game.steps(1);
    }
    ASSERT_TRUE(game.loadView());
  }

  static int CountUnits(int slot) {
    const XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[slot];
    return static_cast<int>(
        std::count_if(std::begin(army), std::end(army), [](auto& unit) { return unit.iLV != 0; }));
  }

  static CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }
};

enum class Server { none, local, empty, silent };

inline std::string GetServerName(const testing::TestParamInfo<Server>& info) {
  constexpr const char* kNames[] = {"none", "local", "empty", "silent"};
  return kNames[static_cast<int>(info.param)];
}

inline const auto kAnyServer =
    testing::Values(Server::none, Server::local, Server::empty, Server::silent);

struct ServerOnThisMachine {
  explicit ServerOnThisMachine(Server kind) : server(files.path("")) {
    settings = SmallPicture();
    if (kind == Server::none) settings.replies.clear();
    if (kind == Server::empty || kind == Server::silent) settings.server = server.url;
    if (kind == Server::silent) server.hold();
  }
  ~ServerOnThisMachine() { server.release(); }

  TempFolder files;
  HttpServer server;
  platform::Settings settings;
};
