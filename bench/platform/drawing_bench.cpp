// Whole frames on a hidden screen. What counts is the time on the wall: the software rasteriser
// draws with several threads.
#include <benchmark/benchmark.h>

#include <cmath>

#include "platform/picture.h"
#include "support/hidden_game.h"
#include "support/painter.h"

using namespace platform;

namespace {

std::shared_ptr<Texture> spriteSheet(const HiddenGame& game, const char* name) {
  constexpr int size = 512;
  std::vector<Colour> pixels(size * size);
  for (int i = 0; i < size * size; ++i)
    pixels[i] = {uint8_t(i), uint8_t(i >> 8), 128, uint8_t(i % 3 == 0 ? 0 : 255)};
  const std::string file = game.saves.path(name);
  writePicture(file, size, size, pixels.data());
  return loadTexture(file);
}

// Sprites of 40 by 40 units from a few sheets, some of them blended as light.
void quads(benchmark::State& state) {
  HiddenGame game;
  const std::shared_ptr<Texture> sheets[] = {spriteSheet(game, "1.png"), spriteSheet(game, "2.png"),
                                             spriteSheet(game, "3.png")};
  const int count = static_cast<int>(state.range(0));
  const int run = static_cast<int>(state.range(1));  // neighbours from one sheet
  setScene(std::make_unique<Painter>([&] {
    for (int i = 0; i < count; ++i) {
      const float x = std::fmod(i * 37.0f, 1096.0f), y = std::fmod(i * 53.0f, 600.0f);
      blend(i / run % 8 == 0 ? Factor::srcAlpha : Factor::one,
            i / run % 8 == 0 ? Factor::one : Factor::oneMinusSrcAlpha);
      drawQuad(*sheets[i / run % 3], {{{x, y}, {x + 40, y}, {x, y + 40}, {x + 40, y + 40}},
                                      {{0, 0.1f}, {0.1f, 0.1f}, {0, 0}, {0.1f, 0}},
                                      {}});
    }
  }));
  for (auto _ : state) {
    game.runtime.step();
    benchmark::DoNotOptimize(readFrame().rgb.data());  // waits until all is drawn
  }
}
BENCHMARK(quads)
    ->ArgNames({"quads", "neighbours"})
    ->Args({0, 1})
    ->Args({1000, 1})
    ->Args({3000, 1})
    ->Args({3000, 10})
    ->Args({3000, 3000})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
