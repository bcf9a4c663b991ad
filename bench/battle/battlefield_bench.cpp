// Frames of real battles: usual ones, and one with as many units as both sides may have, of every
// family.
#include "app/self_play.h"
#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/play_type.h"
#include "platform/picture.h"
#include "support/usual_save.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"
#include "ui/frames.h"

namespace {

constexpr float kMiddle = 2000;

// Two armies that never lose a unit.
class CrowdedBattle : public RunningGame {
 public:
  explicit CrowdedBattle(int units) : RunningGame(platform::Settings{}) {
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

void crowded(benchmark::State& state) {
  CrowdedBattle battle(static_cast<int>(state.range(0)));
  Frames(battle).measure(state, [&] { battle.Heal(); });
  state.counters["alive"] = static_cast<double>(CrowdedBattle::Count());
}
BENCHMARK(crowded)->ArgName("units")->Arg(50)->Arg(140)->Arg(500)->Apply(MeasureFrames);

// Half a minute after its start, played by the game itself
void fight(benchmark::State& state, int mode) {
  constexpr int kBegun = 1800, kStage = 60;
  RunningGame game(platform::Settings{});
  if (!game.loadView()) return state.SkipWithError("no view");
  SetUsualSave(kStage);
  if (!game.startStage(kStage)) return state.SkipWithError("no battle");
  if (mode != MODE_STAGE) {
    Params().m_iBattleReady = 1;
    Params().m_iGameMode = mode;
    CXEngine::GetInstPtr()->CreateView(3);
    game.loadView();
  }
  PlayBattle(game.runtime, kBegun);
  Frames(game).measure(state);
  state.counters["alive"] = static_cast<double>(CrowdedBattle::Count());
}
BENCHMARK_CAPTURE(fight, stage, MODE_STAGE)->Apply(MeasureFrames);
BENCHMARK_CAPTURE(fight, wave, MODE_WAVE)->Apply(MeasureFrames);
BENCHMARK_CAPTURE(fight, shark, MODE_SHARK)->Apply(MeasureFrames);

}  // namespace
