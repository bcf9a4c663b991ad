// The desktop program.
//   game                 plays in a window; without a display it plays by itself and tells how
//   game drive FOLDER    plays off-screen by commands from standard input; saves lie in FOLDER
// Options: --assets DIR, --saves DIR, --pictures DIR.

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <memory>
#include <string>
#include <vector>

#include "app/application.h"
#include "app/self_play.h"
#include "platform/driver.h"
#include "platform/picture.h"
#include "platform/runtime.h"
#include "platform/saves_lock.h"

namespace {

// A driven game starts on Monday, 1 January 2024, 12:00, so that it can be repeated.
constexpr int64_t kDrivenStart = 1704110400;

struct Arguments {
  std::vector<std::string> words;
  std::string assets, saves, pictures;
  bool valid = true;
};

Arguments readArguments(int count, char** values) {
  Arguments result;
  for (int i = 1; i < count; ++i) {
    const std::string word = values[i];
    std::string* option = word == "--assets"     ? &result.assets
                          : word == "--saves"    ? &result.saves
                          : word == "--pictures" ? &result.pictures
                                                 : nullptr;
    if (option == nullptr) {
      result.words.push_back(word);
      if (word.starts_with('-')) result.valid = false;
    } else if (++i < count) {
      *option = values[i];
    } else {
      result.valid = false;
    }
  }
  const bool plays = result.words.empty();
  const bool drives = result.words.size() == 2 && result.words[0] == "drive";
  result.valid = result.valid && (plays || drives);
  return result;
}

int fail(const std::string& reason) {
  std::fprintf(stderr, "%s\n", reason.c_str());
  return 1;
}

// The player's own saves. A game that fights by itself has others: it would spend his gold.
std::string userFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data != nullptr && *data != '\0') return std::string(data) + "/battle";
  const char* home = std::getenv("HOME");
  return std::string(home != nullptr ? home : ".") + "/.local/share/battle";
}

std::unique_ptr<platform::App> makeGame() { return std::make_unique<XApplication>(); }

// Fights a whole battle by itself, tells how it goes and leaves pictures of it and of its result.
// False when the battle never ended.
bool fightHidden(platform::Runtime& runtime, const std::string& pictures) {
  std::error_code error;
  std::filesystem::create_directories(pictures, error);
  if (error) {
    fail("No pictures can be left in " + pictures + ": " + error.message());
    return false;
  }
  const auto app = makeGame();
  if (!runtime.launch(*app)) return false;
  const auto takePicture = [&pictures](const std::string& name) {
    const std::string file = pictures + "/" + name + ".png";
    const bool written = platform::writePicture(file, platform::readFrame());
    std::printf("%s%s\n", file.c_str(), written ? "" : " was not written");
    std::fflush(stdout);
  };
  constexpr int step = 600, limit = 36000;
  const XBattleReport report = PlayBattle(runtime, limit, [&](int tick) {
    if (tick % step == 0) takePicture(std::to_string(tick / step));
  });
  if (report.eEnd == XBattleReport::kUndecided) {
    std::puts("The battle did not end.");
    return false;
  }
  ShowResult(runtime);
  takePicture("result");
  std::printf(
      "Stage %d %s after %d frames, with %.0f%% of the own base and %.0f%% of the enemy's.\n",
      report.iStage + 1, report.eEnd == XBattleReport::kWon ? "won" : "lost", report.iTicks,
      100 * report.fBase, 100 * report.fEnemyBase);
  return true;
}

}  // namespace

int main(int count, char** values) {
  const Arguments arguments = readArguments(count, values);
  if (!arguments.valid) {
    std::fputs("game [drive FOLDER] [--assets DIR] [--saves DIR] [--pictures DIR]\n", stderr);
    return 2;
  }
  const bool driven = !arguments.words.empty();
  platform::Settings settings;
  settings.hidden = driven || !platform::hasDisplay();
  settings.saves = driven                     ? arguments.words[1]
                   : !arguments.saves.empty() ? arguments.saves
                   : settings.hidden          ? platform::programFolder() + "saves"
                                              : userFolder();
  settings.store = platform::Store::practice;
  const platform::SavesLock lock(settings.saves);
  if (!lock.error().empty()) return fail(lock.error());
  platform::readSettings(settings.saves + "/settings.txt", settings);
  if (!arguments.assets.empty()) settings.assets = arguments.assets;

  if (driven) {
    settings.startTime = kDrivenStart;
    platform::Runtime runtime(settings);
    const auto game = makeGame();
    platform::drive(runtime, *game, std::cin, std::cout);
    platform::end();
    return 0;
  }
  platform::Runtime runtime(settings);
  if (!runtime.error().empty()) return fail("Nothing can be drawn: " + runtime.error());
  if (settings.hidden) {
    std::puts("There is no display: the game fights a battle off-screen.");
    const std::string pictures = arguments.pictures.empty() ? "pictures" : arguments.pictures;
    return fightHidden(runtime, pictures) ? 0 : 1;
  }
  const auto game = makeGame();
  runtime.run(*game);
  return 0;
}
