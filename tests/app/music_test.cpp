#include "app/music.h"

#include <gtest/gtest.h>

#include "data/file_io.h"
#include "platform/sound.h"
#include "support/running_game.h"
#include "support/wave.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

platform::Settings withSounds(const TempFolder& files) {
  files.write("wave01.ogg", silentWave());
  files.write("wave104.ogg", silentWave());
  platform::Settings settings;
  settings.assets = files.path("");
  return settings;
}

TEST(Music, EffectsFollowTheOptionAndTheThrottle) {
  TempFolder files;
  RunningGame game(withSounds(files));
  int& limit = GetGameUIScene()->m_iWaveLimit;
  auto& sound = GetSave<CXFileIOOptions>()->m_iSound;
  struct Case {
    const char* name;
    int index, option, limit;
    CXMusic::eXWaveTypeCount kind;
    int played, limitAfter;
  };
  for (const Case& c : {Case{"always", 0, 1, 1, CXMusic::kWaveAlways, 1, 1},
                        {"last", 103, 1, 0, CXMusic::kWaveAlways, 1, 0},
                        {"first of a frame", 0, 1, 0, CXMusic::kWaveThrottled, 1, 1},
                        {"second of a frame", 0, 1, 1, CXMusic::kWaveThrottled, 0, 1},
                        {"silent", 0, 0, 0, CXMusic::kWaveAlways, 0, 0},
                        {"silent but counted", 0, 0, 0, CXMusic::kWaveThrottled, 0, 1}}) {
    SCOPED_TRACE(c.name);
    game.steps(6);  // the same effect isn't heard again sooner
    const int before = platform::playedEffects();
    limit = c.limit;
    sound = c.option;
    CXMusic::OnPlayWave(c.index, c.kind);
    EXPECT_EQ(platform::playedEffects() - before, c.played);
    EXPECT_EQ(limit, c.limitAfter);
  }
}

TEST(Music, IsSilentBeforeTheGameStarts) {
  CXMusic::OnPlayMusic(1);
  CXMusic::OnPlayWave(1);
  CXMusic::InitVolume();
}

}  // namespace
