#include "platform/runtime.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <thread>

#include "platform/clock.h"
#include "platform/device.h"
#include "platform/input.h"
#include "platform/node.h"
#include "platform/sound.h"
#include "support/painter.h"
#include "support/running_game.h"
#include "support/wave.h"

using namespace platform;

namespace {

// Notes what it gets, frame by frame: "began 10 620 | moved ... | draw".
struct Listener : Node {
  explicit Listener(std::string& notes) : notes(notes) {}
  void draw() override { notes += "draw;"; }
  void touches(TouchPhase phase, const std::vector<Touch>& touches) override {
    static constexpr const char* names[] = {"began", "moved", "ended", "cancelled"};
    for (const Touch& touch : touches) {
      notes += names[static_cast<int>(phase)];
      for (const PVRTVec2& at : {touch.at, touch.before})
        notes += " " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y));
      notes += ";";
    }
  }
  void keyReleased(int key) override { notes += "key " + std::to_string(key) + ";"; }
  std::string& notes;
};

struct CountingApp : App {
  bool launch() override { return notes += "launch;", true; }
  void background() override { notes += "background;"; }
  void foreground() override { notes += "foreground;"; }
  std::string notes;
};

}  // namespace

TEST(RuntimeTest, AFrameSeesEachTouchOnceBeforeItDraws) {
  HiddenGame game;
  std::string notes;
  setScene(std::make_unique<Listener>(notes));
  tap(10, 20);
  game.steps(1);
  EXPECT_EQ(notes, "began 10,620 10,620;ended 10,620 10,620;draw;");
  notes.clear();
  game.steps(1);
  EXPECT_EQ(notes, "draw;");
}

TEST(RuntimeTest, FingersMoveApart) {
  HiddenGame game;
  std::string notes;
  setScene(std::make_unique<Listener>(notes));
  press(100, 40, 0);
  press(500, 40, 1);
  drag(110, 40, 0);
  release(500, 40, 1);
  release(500, 40, 1);  // not held any more
  back();
  game.steps(1);
  EXPECT_EQ(notes,
            "began 100,600 100,600;began 500,600 500,600;moved 110,600 100,600;"
            "ended 500,600 500,600;key 6;draw;");
}

// A notice lies over everything: the first touch or back key is for its button.
TEST(RuntimeTest, ANoticeIsClosedBeforeTheGameHears) {
  HiddenGame game;
  std::string notes;
  setScene(std::make_unique<Listener>(notes));
  messageBox("text", "title");
  messageBox("text", "title");
  back();
  tap(10, 20);
  game.steps(1);
  EXPECT_EQ(notes, "draw;");
  back();
  game.steps(1);
  EXPECT_EQ(notes, "draw;key 6;draw;");
}

// A mouse reports many small moves; a drag has their whole length.
TEST(RuntimeTest, TheMovesOfAFrameAreOne) {
  HiddenGame game;
  std::string notes;
  setScene(std::make_unique<Listener>(notes));
  press(100, 40);
  for (float x = 101; x <= 104; ++x) drag(x, 40);
  game.steps(1);
  EXPECT_EQ(notes, "began 100,600 100,600;moved 104,600 100,600;draw;");
}

TEST(RuntimeTest, TheClockMovesWithTheFrames) {
  HiddenGame game;
  frameInterval(0.5);
  game.steps(3);
  EXPECT_EQ(nowMilliseconds(), HiddenGame::kStart * 1000 + 1500);
  addSeconds(60);
  EXPECT_EQ(now(), HiddenGame::kStart + 61);
  EXPECT_EQ(localTime().tm_hour, 12);
}

TEST(RuntimeTest, ReportsFromOtherThreadsComeBeforeTheLaunch) {
  CountingApp app;
  std::thread([&] { onMainThread([&] { app.notes += "report;"; }); }).join();
  HiddenGame game;
  ASSERT_TRUE(game.runtime.launch(app));
  EXPECT_EQ(app.notes, "report;launch;");
}

TEST(RuntimeTest, NothingIsDrawnInTheBackground) {
  HiddenGame game;
  CountingApp app;
  game.runtime.launch(app);
  int frames = 0;
  setScene(std::make_unique<Painter>([&] { ++frames; }));
  toBackground();
  toBackground();
  game.steps(3);
  EXPECT_EQ(frames, 0);
  toForeground();
  game.steps(2);
  EXPECT_EQ(frames, 2);
  EXPECT_EQ(app.notes, "launch;background;foreground;");
}

TEST(RuntimeTest, TheMusicRestsForAPhoneCall) {
  TempFolder files;
  files.write("music.mp3", silentWave());
  Settings settings = NoPicture();
  settings.assets = files.path("");
  RunningGame game(settings);
  playMusic("music.mp3", true);
  EXPECT_FALSE(Mix_PausedMusic());
  toBackground();
  EXPECT_TRUE(Mix_PausedMusic());
  toForeground();
  EXPECT_FALSE(Mix_PausedMusic());
  EXPECT_GT(Mix_VolumeMusic(-1), 0);
}

TEST(RuntimeTest, TheFrameThatEndsTheGameIsFinished) {
  HiddenGame game;
  int frames = 0;
  setScene(std::make_unique<Painter>([&] {
    end();
    EXPECT_GT(frameSize().width, 0);
    ++frames;
  }));
  EXPECT_FALSE(game.runtime.step());
  EXPECT_FALSE(game.runtime.step());
  EXPECT_EQ(frames, 1);
}
