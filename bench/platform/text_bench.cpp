// Texts with a rim, as buttons and counters show them.
#include <benchmark/benchmark.h>

#include <string>

#include "platform/label.h"
#include "support/hidden_game.h"
#include "support/painter.h"

using namespace platform;

namespace {

void texts(benchmark::State& state) {
  HiddenGame game;
  const int count = static_cast<int>(state.range(0));
  const int changing = static_cast<int>(state.range(1));
  int frame = 0;
  setScene(std::make_unique<Painter>([&] {
    ++frame;
    Label label("fonts/LilitaOne-Regular.ttf", 20);
    label.outline(2);
    for (int i = 0; i < count; ++i) {
      label.position({100.0f * (i % 10), 30.0f * (i / 10)});
      label.text("text " + std::to_string(i < changing ? i + frame * 1000 : i));
      label.draw();
    }
  }));
  for (auto _ : state) {
    game.runtime.step();
    benchmark::DoNotOptimize(readFrame().rgb.data());
  }
}
BENCHMARK(texts)
    ->ArgNames({"texts", "changing"})
    ->Args({100, 0})
    ->Args({100, 10})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
