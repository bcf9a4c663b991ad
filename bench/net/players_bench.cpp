// What a long list of other players costs the frames in which it comes in.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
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

// Of the processor: other programs don't count.
double Milliseconds(RunningGame& game) {
  const std::clock_t start = std::clock();
  GetGameUIScene()->m_iBattleCombatmode = 1;  // in a lobby
  game.steps(1);
  return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

void listPlayers(benchmark::State& state) {
  platform::Settings settings;  // next to nothing is drawn
  settings.width = 71;
  settings.height = 40;
  RunningGame game(settings);
  if (!game.loadView()) return state.SkipWithError("no view");
  std::string listing;
  for (int i = 0; i < 800; ++i) listing += "Player" + std::to_string(i) + ".txt/";
  platform::answer("_Read_GamePVP.php", 200, listing);
  platform::answer(".txt", 200, WritePlayer());
  double usual = 0, worst = 0;
  game.steps(300);
  GetSave<CXFileIOOptionsExt>()->m_iPVPFriendsTab = 1;
  LoadSave<CXFileIOGamePVPFriendList>();  // as the hub does before it opens the lobby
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
BENCHMARK(listPlayers)->Unit(benchmark::kMillisecond)->Iterations(50);

}  // namespace
