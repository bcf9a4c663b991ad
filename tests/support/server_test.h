#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <memory>
#include <string>
#include <thread>

#include "net/cloud_save.h"
#include "net/network.h"
#include "platform/request.h"
#include "support/http_server.h"
#include "support/running_game.h"
#include "support/usual_save.h"

inline void SetCode(const std::string& code) {
  std::snprintf(GetSave<CXFileIODeviceID>()->m_szGameID, 64, "%s", code.c_str());
  StoreSave<CXFileIODeviceID>();
}

// A game without assets, which loads at once, with a server of its own.
inline platform::Settings ServerSettings(const std::string& server) {
  platform::Settings settings = NoPicture();
  settings.server = server;
  settings.assets = "no assets";
  return settings;
}

inline bool IsRequestUnderWay() {
  for (const auto& players : GetNetwork()->m_vecContentsType)
    if (!players.empty()) return true;
  // Those between were the database's: they never end.
  for (int id = 0; id < CCNetwork::kRequests; ++id)
    if ((id < 50 || id >= CCNetwork::kFirstPost) && GetNetwork()->m_XNetworkValue[id].m_iBusy != 0)
      return true;
  return false;
}

// Runs frames until it is so; false when it never is. Transfers run in real time, and end after a
// minute.
template <class Condition>
[[nodiscard]] bool WaitUntil(RunningGame& game, Condition isSo) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(70);
  while (!isSo()) {
    if (std::chrono::steady_clock::now() > end) return false;
    game.steps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}

// Until no request is under way
inline void WaitForServer(RunningGame& game) {
  EXPECT_TRUE(WaitUntil(game, [] { return !IsRequestUnderWay(); }));
}

// A player who has cleared some stages. His hub has put his decks in order.
inline void PlayStages(RunningGame& game, int stages) {
  SetUsualSave(stages);
  CXEngine::GetInstPtr()->CreateView(3);
  EXPECT_TRUE(game.loadView());
  game.steps(1);
  StoreProgress();
}

class ServerTest : public testing::Test {
 protected:
  ServerTest() : server(files.path("")) { Start("AbC123"); }

  // A new installation on a device with this code
  void Start(const std::string& code, const std::string& assets = "no assets") {
    game.reset();
    platform::Settings settings = ServerSettings(server.url);
    settings.assets = assets;
    game = std::make_unique<RunningGame>(settings);
    EXPECT_TRUE(game->loadView());
    wait();
    SetCode(code);
    server.forget();
    platform::forgetRequests();
  }

  // Starts the game with the saves of this folder, which it leaves to the next one.
  void StartWith(const TempFolder& saves) {
    game.reset();
    platform::Settings settings = ServerSettings(server.url);
    settings.saves = saves.path("");
    game = std::make_unique<RunningGame>(settings);
    ASSERT_TRUE(game->loadView());
    wait();
  }

  static XGameNetworkValue& slot(int id) { return GetNetwork()->m_XNetworkValue[id]; }
  void wait() { WaitForServer(*game); }

  TempFolder files;
  HttpServer server;
  std::unique_ptr<RunningGame> game;
};
