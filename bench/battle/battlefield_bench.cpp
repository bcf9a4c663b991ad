// Frames of a real battle with many units of every family on both sides.
#include <benchmark/benchmark.h>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/play_type.h"
#include "platform/picture.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"

namespace {

constexpr float kMiddle = 2000;

// Two armies that never lose a unit.
class Battle : public RunningGame {
 public:
  explicit Battle(int units) {
    startStage();
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) steps(1);
    for (CXObj* base : GetGameUIScene()->m_pXBase)
      if (base != nullptr) base->AsPlayer()->m_bDamageEnable = 0;
    CXPlayer* middle = GetCamera()->m_pMainCamera[kCameraMap];
    middle->m_vTransform.x = kMiddle;
    GetCamera()->SetCamera(middle);
    for (int i = 0; i < units; ++i) Add(i / 2, i % 2);
    for (int i = 0; i < 60; ++i) {
      Heal();
      steps(1);
    }
  }

  static size_t Count() {
    return GetObjManager()->m_vecUnits[0].size() + GetObjManager()->m_vecUnits[1].size();
  }

  // No hit takes this much.
  void Heal() {
    for (const auto& side : GetObjManager()->m_vecUnits)
      for (CXPlayer* unit : side) unit->m_fHP = 1e9f;
  }

 private:
  void Add(int number, int side) {
    constexpr int kHeroes = 53, kFirstTroop = 715, kTroops = 35;
    const int kind = number % (kHeroes + kTroops);
    const int type = kind < kHeroes ? 1 + kind : kFirstTroop + kind - kHeroes;
    CXGameUIPlayType::GetInstPtr()->CreateBattlePlayer(side, type, 0);
    CXObj* made = CXCreateObj::SetGroup(type, side == 0 ? kGroupPlayer : kGroupEnemy);
    CXPlayer* unit = made->AsPlayer();
    unit->m_iSideIndex = side;
    unit->m_vTransform = {kMiddle + static_cast<float>(number * 37 % 400), kFloorLine, 600};
    if (side == 0) unit->m_vTransform.x -= 450;
  }
};

void update(benchmark::State& state) {
  Battle battle(static_cast<int>(state.range(0)));
  for (auto _ : state) {
    GetView()->OnTransform();
    state.PauseTiming();
    battle.Heal();
    battle.steps(1);  // animations run in the drawing
    state.ResumeTiming();
  }
  state.counters["alive"] = static_cast<double>(battle.Count());
}

// Whole frames. What counts is the time on the wall: the software rasteriser draws with several
// threads.
void frame(benchmark::State& state) {
  Battle battle(static_cast<int>(state.range(0)));
  for (auto _ : state) {
    battle.Heal();
    battle.steps(1);
    benchmark::DoNotOptimize(platform::readFrame().rgb.data());  // waits until all is drawn
  }
}

BENCHMARK(update)->Iterations(300)->ArgName("units")->Arg(0)->Arg(50)->Arg(140)->Arg(500)->Unit(
    benchmark::kMicrosecond);
BENCHMARK(frame)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(200)
    ->ArgName("units")
    ->Arg(0)
    ->Arg(50)
    ->Arg(140)
    ->Unit(benchmark::kMicrosecond);

}  // namespace
