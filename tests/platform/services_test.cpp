#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/device.h"
#include "platform/input.h"
#include "platform/json.h"
#include "platform/label.h"
#include "platform/sound.h"
#include "support/hidden_game.h"
#include "support/painter.h"
#include "support/wave.h"

using namespace platform;
using testing::ElementsAre;

namespace {

// Bright points of the frame below a line from the top.
int brightPoints(int fromRow = 0) {
  const Image frame = readFrame();
  int count = 0;
  for (int y = fromRow; y < frame.height; ++y)
    for (int x = 0; x < frame.width; ++x) count += frame.at(x, y).r > 128;
  return count;
}

int lastBrightColumn() {
  const Image frame = readFrame();
  for (int x = frame.width - 1; x >= 0; --x)
    for (int y = 0; y < frame.height; ++y)
      if (frame.at(x, y).r > 128) return x;
  return -1;
}

TEST(Label, WritesEveryAlphabetWhereItIsAsked) {
  HiddenGame game;
  for (const char* text : {"Battle", "\xED\x95\x9C\xEA\xB5\xAD", "\xD0\x91\xD0\xBE\xD0\xB9",
                           "\xE0\xB8\xA3\xE0\xB8\x9A", "Tr\xE1\xBA\xADn", "田中太郎"}) {
    Label label("", 40);
    label.text(text);
    label.anchor({0, 0});
    label.position({100, 100});
    setScene(std::make_unique<Painter>([&] { label.draw(); }));
    game.steps(1);
    EXPECT_GT(brightPoints(), 100) << text;
    EXPECT_EQ(brightPoints(), brightPoints(480)) << text;
    EXPECT_GT(label.extent().x, 30) << text;
  }
}

// Players may have names of nothing else.
TEST(Label, LettersThatNoFontHasLeaveAMark) {
  HiddenGame game;
  Label label("", 40);
  const auto width = [&](const char* text) {
    label.text(text);
    return label.extent().x;
  };
  constexpr struct {
    const char *name, *marks;
  } kCases[] = {
      {"\U0001F525\u2B50", "??"},
      {"राम", "???"},
      {"\U0001F44D\U0001F3FD\u2B50\uFE0F", "??"},  // a colour of skin, a star as a picture
      {"1\uFE0F\u20E3", "1"},                      // on a key
      {"\u2068Ana\u2069", "Ana"},                  // as copied from a chat
      {"\U0001F468\u200d\U0001F469\u200d\U0001F467", "???"},  // a family
      {"क्\u200cष", "???"},                                    // letters kept apart
      {"\u200b\u2060", "?"},                                  // nothing to see
      {"\ufeff\u202a한\u200b국\u202c\u200e", "한국"},
  };
  for (const auto& [name, marks] : kCases) EXPECT_EQ(width(name), width(marks)) << name;
}

// High marks, as of Vietnamese, would change words in the line above.
TEST(Label, LinesLieEvenlyAndKeepClearOfMarks) {
  HiddenGame game;
  Label label("fonts/LilitaOne-Regular.ttf", 40);
  const auto height = [&](const char* text) {
    label.text(text);
    return label.extent().y;
  };
  EXPECT_GT(height("a\nẨ"), height("a\na"));
  EXPECT_EQ(height("a\nẨ\na") - height("a\nẨ"), height("a\nẨ") - height("a"));
  EXPECT_EQ(height("Ẩ\na\na") - height("Ẩ\na"), height("a\na\na") - height("a\na"));
  EXPECT_EQ(height("\n\n"), 0);
}

// What begins with a Hebrew letter ends with it on the screen; numbers are still read as ever.
TEST(Label, HebrewRunsToTheLeft) {
  HiddenGame game;
  Label label("", 40);
  label.anchor({0, 0});
  label.position({100, 100});
  setScene(std::make_unique<Painter>([&] { label.draw(); }));
  const auto draw = [&](const char* text) {
    label.text(text);
    game.steps(1);
    return readFrame().rgb;
  };
  const auto drawn = draw("ש 12");
  EXPECT_GT(brightPoints(), 100);
  EXPECT_EQ(drawn, draw("12 ש"));
  EXPECT_EQ(drawn, draw("\u202bש \u200e12\u202c")) << "as copied from a chat";
}

// Texts keep to their places on the pictures, which are stretched to the screen.
TEST(Label, TakesTheSameShareOfEveryScreen) {
  constexpr Size kScreens[] = {{1136, 640}, {1024, 768}, {1600, 720}};
  constexpr float kPlace = 100;
  float width = 0;
  for (const Size& screen : kScreens) {
    SCOPED_TRACE(testing::Message() << screen.width << " by " << screen.height);
    Settings settings;
    settings.width = screen.width;
    settings.height = screen.height;
    HiddenGame game(settings);
    Label label("", 40);
    label.text("Battle");
    label.anchor({0, 0});
    label.position({kPlace, kPlace});
    setScene(std::make_unique<Painter>([&] { label.draw(); }));
    game.steps(1);
    if (width == 0) width = label.extent().x;
    EXPECT_NEAR(label.extent().x, width, 3);
    const float end = static_cast<float>(lastBrightColumn()) * designWidth / screen.width;
    EXPECT_NEAR(end - kPlace, width, 6);
  }
}

TEST(Sound, PlaysOnAnyMachineAndForgivesMissingFiles) {
  TempFolder files;
  files.write("wave01.ogg", silentWave());
  files.write("music01.mp3", silentWave());
  files.write("broken.ogg", "no sound");

  Settings settings;
  settings.assets = files.path("");
  HiddenGame game(settings);
  for (const char* file : {"wave01.ogg", "broken.ogg", "missing.ogg", "wave01.ogg"}) {
    loadEffect(file);
    playEffect(file);
  }
  int played = 1;
  EXPECT_EQ(playedEffects(), played);
  for (const int rate : {30, 60}) {  // the game's speeds are frames a second
    frameInterval(1.0 / rate);
    game.steps(1);
    playEffect("wave01.ogg");
    EXPECT_EQ(playedEffects(), played) << "so soon again, it would only buzz";
    game.steps(rate / 10 - 1);
    playEffect("wave01.ogg");
    EXPECT_EQ(playedEffects(), ++played) << "a quick player's taps are all heard";
  }
  playMusic("missing.mp3", true);
  playMusic("music01.mp3", true);
  playMusic("music01.mp3", true);
  musicVolume(0.5f);
  pauseMusic();
  resumeMusic();
  stopMusic();
  unloadEffect("wave01.ogg");
  stopEffects();
}

TEST(Device, AMessageKeepsItsTouchFromTheGame) {
  HiddenGame game;
  struct Counter : Node {
    void touches(TouchPhase, const std::vector<Touch>&) override { ++count; }
    int count = 0;
  };
  auto counter = std::make_unique<Counter>();
  const int& touches = counter->count;
  setScene(std::move(counter));
  press(130, 390, 1);
  game.steps(1);
  messageBox("text", "title");
  game.steps(1);
  EXPECT_GT(brightPoints(), 100);
  EXPECT_EQ(touches, 1);
  release(130, 390, 1);  // the stick was held before: it has to be let go
  game.steps(1);
  EXPECT_EQ(touches, 2);
  tap(568, 400);
  game.steps(1);
  EXPECT_EQ(touches, 2);
  tap(568, 400);
  game.steps(1);
  EXPECT_EQ(touches, 4);
}

TEST(Device, OpensOnlyPagesStoresAndMails) {
  HiddenGame game;
  const size_t before = openedLinks().size();
  for (const char* link : {"https://a.example/", "file:///etc/passwd", "/bin/sh", "", "market://x",
                           "javascript:alert(1)", "mailto:a@b.example"})
    openLink(link);
  const std::vector<std::string> opened(openedLinks().begin() + static_cast<long>(before),
                                        openedLinks().end());
  EXPECT_THAT(opened, ElementsAre("https://a.example/", "market://x", "mailto:a@b.example"));
}

TEST(Json, FindsTextsByName) {
  const auto json = Json::parse(R"({"name": "x", "list": [1, 2]})");
  ASSERT_TRUE(json);
  EXPECT_EQ(json->size(), 2);
  EXPECT_EQ(json->find("name")->text(), "x");
  EXPECT_EQ(json->find("list")->size(), 2);
  EXPECT_FALSE(json->find("list")->isText());
  EXPECT_FALSE(json->find("other"));
  EXPECT_FALSE(Json::parse("{broken"));
}

TEST(ReadSettings, ReadsLinesAndPassesOverOthers) {
  TempFolder files;
  files.write("settings.txt",
              "# comment\n server = https://a.example/ \r\nlink3=b\nleaderboard8 = c=d\n"
              "link9 = x\nunknown = y\nno line\n");
  Settings settings;
  readSettings(files.path("settings.txt"), settings);
  readSettings(files.path("missing.txt"), settings);
  EXPECT_EQ(settings.server, "https://a.example/");
  EXPECT_EQ(settings.links[3], "b");
  EXPECT_EQ(settings.leaderboards[8], "c=d");
}

}  // namespace
