#pragma once

#include "platform/runtime.h"
#include "support/temp_folder.h"

// The platform without display, sound device, network and real time, with an empty writable folder.
// The clock starts on Monday, 1 January 2024, 12:00 and moves with the frames.
class HiddenGame {
 public:
  static constexpr int64_t kStart = 1704110400;

  explicit HiddenGame(platform::Settings settings = {}) : runtime(hide(std::move(settings))) {}

  void steps(int count) {
    while (count-- > 0) runtime.step();
  }

  TempFolder saves;
  platform::Runtime runtime;

 private:
  platform::Settings hide(platform::Settings settings) const {
    settings.hidden = true;
    if (settings.saves.empty()) settings.saves = saves.path("");
    if (!settings.startTime) settings.startTime = kStart;
    return settings;
  }
};
