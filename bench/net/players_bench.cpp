// What a long list of other players costs the frames in which it comes in.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <memory>

#include "net/cloud_fields.h"
#include "net/network.h"
#include "platform/request.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

std::string WritePlayer() {
  auto player = std::make_unique<XGameUploadDatas>();
  player->strUserID = "Player";
  player->iVersion = 1;
  for (int hero = 0; hero < 53; ++hero) {
    player->tLevelHeroes[hero].fLV = 20;
    player->tLevelHeroes[hero].bBuy = 1;
  }
  for (int slot = 0; slot < 8; ++slot) player->tSlotHeroes[slot] = {1, 45 + slot};
  return WriteCloudText(*player);
}

double Milliseconds(RunningGame& game) {
  const auto start = std::chrono::steady_clock::now();
  GetGameUIScene()->m_iGameModePVPStep = 3;
  game.steps(1);
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
      .count();
}

void listPlayers(benchmark::State& state) {
  RunningGame game;
  if (!game.loadView()) return state.SkipWithError("no view");
  std::string listing;
  for (int i = 0; i < 800; ++i) listing += "Player" + std::to_string(i) + ".txt/";
  platform::answer("_Read_GamePVP.php", 200, listing);
  platform::answer(".txt", 200, WritePlayer());
  GetSave<CXFileIOOptionsExt>()->m_iPVPFriendsTab = 1;
  double usual = 0, worst = 0;
  for (int i = 0; i < 100; ++i) usual = std::max(usual, Milliseconds(game));
  for (auto _ : state) {
    XGameServerUpdate update;
    update.m_iSendMode = 1;
    GetNetwork()->OnSend(30, &update);
    do worst = std::max(worst, Milliseconds(game));
    while (!GetNetwork()->m_vecContentsType[0].empty());
  }
  state.counters["players"] = GetGameUIScene()->m_plRanking[1].size();
  state.counters["worst frame, ms"] = worst;
  state.counters["worst without, ms"] = usual;
}
BENCHMARK(listPlayers)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
