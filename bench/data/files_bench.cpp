// What blocks a frame, or the start, with files.
#include <benchmark/benchmark.h>

#include "data/file_io.h"
#include "data/state_loader.h"
#include "support/hidden_game.h"

namespace {

void saveMainRecord(benchmark::State& state) {
  HiddenGame game;
  CXFileIO saves;
  for (auto _ : state) saves.Get<CXFileIOGame>().OnSave();
}
BENCHMARK(saveMainRecord)->Unit(benchmark::kMillisecond)->UseRealTime();

void loadUnitTables(benchmark::State& state) {
  HiddenGame game;
  CXStateLoader units;
  for (auto _ : state) units.OnCreate();
}
BENCHMARK(loadUnitTables)->Unit(benchmark::kMillisecond);

}  // namespace
