// Frames of a battle with many units, update and drawing apart.
#include <benchmark/benchmark.h>

#include "support/battlefield.h"

namespace {

constexpr int kHeroes = 53;

void Fill(Battlefield& field, int units) {
  for (int i = 0; i < units; ++i) {
    const bool enemy = i % 2 != 0;
    CXPlayer* unit = CXCreateObj::SetPlayer(enemy ? 106 + i % 48 : 1 + i % kHeroes);
    unit->m_vTransform = {enemy ? 2200.0f : 1000.0f, 1728, 600};
    unit->m_vTransform.x += static_cast<float>(i * 7 % 400);
  }
  field.step(2);
}

void update(benchmark::State& state) {
  Battlefield field;
  Fill(field, static_cast<int>(state.range(0)));
  for (auto _ : state) {
    field.manager().OnTransform();
    state.PauseTiming();
    field.manager().OnRender2D();  // deaths end there
    field.manager().OBM_MessageProc();
    state.ResumeTiming();
  }
}

void draw(benchmark::State& state) {
  Battlefield field;
  Fill(field, static_cast<int>(state.range(0)));
  for (auto _ : state) field.manager().OnRender2D();
}

BENCHMARK(update)->ArgName("units")->Arg(50)->Arg(140)->Arg(500)->Unit(benchmark::kMicrosecond);
BENCHMARK(draw)->ArgName("units")->Arg(50)->Arg(140)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
