#pragma once

#include <cstdlib>
#include <memory>

#include "support/running_game.h"

// The game that a fuzz target plays with. Without assets it starts at once, and without a folder
// for saves it keeps them in memory.
inline RunningGame& GetFuzzedGame() {
  static std::unique_ptr<RunningGame> game;
  if (game) return *game;
  static const TempFolder empty;
  platform::Settings settings;
  settings.assets = empty.path();
  settings.saves = empty.path("none/");
  game = std::make_unique<RunningGame>(settings);
  if (!game->loadView()) __builtin_trap();
  // Later than what the game itself keeps until the end, and so before it
  std::atexit([] { game.reset(); });
  return *game;
}
