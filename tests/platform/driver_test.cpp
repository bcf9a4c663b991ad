#include "platform/driver.h"

#include <gtest/gtest.h>

#include <sstream>

#include "platform/clock.h"
#include "platform/node.h"
#include "support/hidden_game.h"

using namespace platform;

namespace {

struct Notebook : Node {
  void touches(TouchPhase phase, const std::vector<Touch>& touches) override {
    for (const Touch& touch : touches)
      notes << "bme"[static_cast<int>(phase)] << touch.at.x << "," << touch.at.y << " ";
  }
  void keyReleased(int key) override { notes << "key" << key << " "; }
  std::ostringstream notes;
};

class DriverTest : public testing::Test, public App {
 protected:
  bool launch() override {
    auto node = std::make_unique<Notebook>();
    notebook = node.get();
    setScene(std::move(node));
    return true;
  }
  void background() override {}
  void foreground() override {}

  std::string answers(const std::string& commands) {
    std::istringstream in(commands);
    std::ostringstream out;
    drive(game.runtime, *this, in, out);
    return out.str();
  }

  HiddenGame game;
  Notebook* notebook = nullptr;
};

}  // namespace

TEST_F(DriverTest, AnswersEachCommandWithOneLine) {
  const std::string picture = game.saves.path("frame.png");
  EXPECT_EQ(
      answers("step 3\nback\nseed 5\nseconds 60\nstep 2\npicture " + picture + "\nquit\nstep 1\n"),
      "frame 3\nok\nok\nok\nframe 5\nok\nok\n");
  EXPECT_EQ(notebook->notes.str(), "key6 ");
  EXPECT_GE(now(), HiddenGame::kStart + 60);
  EXPECT_TRUE(std::filesystem::exists(picture));
}

TEST_F(DriverTest, MoveAndReleaseTakeTheNearestFinger) {
  answers("press 100 40\npress 900 40\nmove 800 40\nrelease 110 40\nrelease 800 40\nstep 1\n");
  EXPECT_EQ(notebook->notes.str(), "b100,600 b900,600 m800,600 e110,600 e800,600 ");
}

TEST_F(DriverTest, TellsWhatItDoesNotUnderstand) {
  for (const char* line : {"jump", "step", "step x", "step -1", "tap 3", "move 1 1", "release 1 1",
                           "picture /missing/folder/a.png"})
    EXPECT_EQ(answers(line).substr(0, 6), "error:") << line;
}
