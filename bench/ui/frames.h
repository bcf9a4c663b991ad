#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>

#include "app/view_entry.h"
#include "platform/picture.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

// Runs frames one by one and tells in milliseconds what they take. Each is finished before the next
// begins, as it is on a display.
class Frames {
 public:
  explicit Frames(RunningGame& game) : m_game(game) {}

  double next() {
    const auto start = std::chrono::steady_clock::now();
    m_game.steps(1);
    benchmark::DoNotOptimize(platform::readFrame().rgb.data());  // waits until all is drawn
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
        .count();
  }

  double slowestOf(int count) {
    double slowest = 0;
    while (count-- > 0) slowest = std::max(slowest, next());
    return slowest;
  }

  // What moves, without what is drawn. Of this thread's processor time, which other programs don't
  // lengthen.
  double update() {
    const double start = threadTime();
    if (GetGameUIScene()->m_bPause != 0)
      GetGameUIScene()->OnMoveUIMiniShop();
    else
      GetView()->OnTransform();
    return threadTime() - start;
  }

  // The benchmark's time is the mean frame. `before` runs untimed before each frame.
  template <class Before>
  void measure(benchmark::State& state, Before before) {
    double worst = 0, updates = 0;
    for (auto _ : state) {
      before();
      const double frame = next();
      worst = std::max(worst, frame);
      state.SetIterationTime(frame / 1000);
    }
    constexpr int kUpdates = 100;
    for (int i = 0; i < kUpdates; ++i) {
      before();
      updates += update();
      m_game.steps(1);  // animations run in the drawing
    }
    state.counters["worst, ms"] = worst;
    state.counters["update, ms"] = updates / kUpdates;
  }
  void measure(benchmark::State& state) {
    measure(state, [] {});
  }

 private:
  static double threadTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e3 * static_cast<double>(time.tv_sec) + 1e-6 * static_cast<double>(time.tv_nsec);
  }

  RunningGame& m_game;
};

inline void MeasureFrames(benchmark::internal::Benchmark* benchmark) {
  benchmark->Iterations(200)->UseManualTime()->Unit(benchmark::kMillisecond);
}
