#include "ui/social/guide_pages.h"

#include <cstdlib>
#include <iterator>

#include "app/system_basic.h"

namespace {

using Texts = std::vector<XGuideText>;

constexpr int kAlways = 1 << 30;  // last frame of what stays
constexpr TextHAlignment kLeft = TextHAlignment::left, kRight = TextHAlignment::right;
constexpr TextHAlignment kCentre = TextHAlignment::center;
constexpr PVRTVec3 kGold{1, 0.85098f, 0}, kGreen{0.0823529f, 0.988235f, 0.384314f}, kRed{1, 0, 0},
    kGrey{0.5f, 0.5f, 0.5f};

Texts operator+(Texts all, const Texts& more) {
  all.insert(all.end(), more.begin(), more.end());
  return all;
}

// What a page explains, below its picture.
XGuideText Body(int first, int last, const char* text, float size = 33) {
  return {first, last, text, {305, 520}, size, kLeft};
}
Texts Body(const char* text, float size = 33) { return {Body(0, kAlways, text, size)}; }

// --- Screens that several pages show ---

// The pause's menu with its three buttons
Texts Menu(int first, int last, const char* playType, float size, float secondY) {
  return {{first, last, playType, {583, 253}, size},
          {first, last, "[1:40]", {583, secondY}, 24},
          {first, last, "[1:41]", {583, 328}, 24}};
}

// A unit with its level and three values
struct Values {
  const char* toughness;
  const char* strength;
  const char* skill;
};

Texts Unit(int first, int last, int level, const Values& values) {
  Texts texts{{first, last, "[15:20]", {627, 210}, 20},
              {first, last, "[0:11]", {593, 210}, 14},
              {first, last, "[15:11] " + std::to_string(level), {516, 210}, 23, kLeft},
              {first, last, "[15:0]", {575, 368}, 30}};
  float y = 260;
  for (const auto& [name, value] : {std::pair{"[15:13]", values.toughness},
                                    {"[15:14]", values.strength},
                                    {"[15:15]", values.skill}}) {
    texts.push_back({first, last, name, {667, y}, 18, kLeft});
    texts.push_back({first, last, value, {752, y}, 18, kRight});
    y += 21;
  }
  return texts;
}

// How the power-up of one value changes it
Texts Power(int first, int last, int level, const char* before, const char* after) {
  return {{first, last, "[15:21]", {470, 247}, 20, kLeft},
          {first, last, "[15:11] " + std::to_string(level), {630, 247}, 20, kLeft},
          {first, last, "[15:2]", {570, 340}, 30},
          {first, last, before, {525, 270}, 30},
          {first, last, after, {610, 270}, 30, kCentre, kGold}};
}

// The button of the tools, then a tool that is bought and upgraded
struct Tool {
  const char* bought;
  const char* upgraded;
  PVRTVec3 colour;
  const char* description;
  float y, size;  // of the description
};

Texts Card(const Tool& tool) {
  return {{0, 3, "[12:15]", {612, 452}, 20},
          {4, 9, "[15:1]", {568, 436}, 30},
          {10, 13, "[15:0]", {568, 436}, 30},
          {4, 9, "[15:1]", {585, 207}, 20, kLeft},
          {10, 13, "[15:11] 2", {585, 207}, 20, kLeft},
          {4, 9, tool.bought, {640, 320}, 23, kCentre, tool.colour},
          {10, 13, tool.upgraded, {640, 320}, 23, kCentre, tool.colour},
          {4, 13, tool.description, {585, tool.y}, tool.size, kLeft}};
}

// --- Single pages ---

Texts Offers(int first, int last) {
  Texts texts{{first, last, "[28:11]", {575, 214}, 25}};
  for (int column = 0; column < 4; ++column) {
    const float x = 435 + 92 * static_cast<float>(column);
    texts.push_back({first, last, column == 0 ? "[28:7]" : "[15:1]", {x, 372}, 22});
    texts.push_back({first, last, "[28:" + std::to_string(3 + column) + "]", {x, 330}, 22});
  }
  return texts;
}

Texts PlayType(int first, int last, const char* line, const char* name) {
  const std::string body = std::string("[23:4]\n") + line;
  return Texts{Body(first, last, body.c_str())} + Menu(first, last, name, 22, 292);
}

Texts Stages() {
  return {Body(0, 8, "[23:8]"),
          Body(9, 17, "[23:9]"),
          Body(18, 23, "[23:10]"),
          {9, 23, "[8:13]", {583, 228}, 24},
          {9, 23, "[12:8]", {568, 283}, 33},
          {9, 20, "10", {568, 319}, 33},
          {21, 23, "9", {568, 319}, 33},
          {9, 23, "[10:0]", {530, 371}, 24}};
}

Texts Team() {
  return {Body(0, 4, "[23:18]"),
          Body(5, 19, "[23:17]"),
          {5, 12, "[15:20]", {627, 210}, 20},
          {13, 17, "[15:20]", {627, 210}, 20, kCentre, kGrey},
          {18, 19, "[15:20]", {627, 210}, 20},
          {5, 19, "[0:11]", {593, 210}, 14},
          {13, 17, "[15:10]", {410, 433}, 20},
          {13, 17, "[15:10]", {575, 285}, 40},
          {0, 4, "[12:3]", {677, 452}, 20}};
}

Texts Costume() {
  return {Body(0, 8, "[23:26]"),
          Body(9, 15, "[23:27]"),
          Body(16, kAlways, "[23:26]"),
          {4, 8, "[15:1]", {715, 369}, 28},
          {9, 15, "[15:31]", {715, 369}, 28},
          {13, 15, "10.0%", {718, 239}, 13}};
}

// Places for suits that are still free, and the suit that is bought and put on
Texts Suits() {
  constexpr const char* free = "[15:8]";
  constexpr float kSize = 15;
  return {{0, 4, free, {674, 369}, kSize},    {0, 4, free, {712, 369}, kSize},
          {20, 22, free, {712, 369}, kSize},  {5, 15, free, {694, 368}, kSize},
          {5, 19, free, {733, 368}, kSize},   {5, 15, "[15:8]", {575, 366}, 24},
          {16, 19, "[15:7]", {575, 366}, 24}, {5, 10, "[15:1]", {575, 431}, 30},
          {11, 19, "[15:0]", {575, 431}, 30}};
}

Texts PowerUps() {
  Texts texts = Body("[23:48]");
  for (int i = 0; i < 8; ++i) {
    const PVRTVec2 at{366 + 282 * static_cast<float>(i % 2), 180 + 79 * static_cast<float>(i / 2)};
    texts.push_back({0, kAlways, "[23:" + std::to_string(36 + i) + "]", at, 28, kLeft});
  }
  return texts;
}

Texts Modes() {
  constexpr int kNames[] = {8, 6, 7, 5, 4, 11};
  Texts texts = Body("[23:45]");
  for (int i = 0; i < 6; ++i) {
    const PVRTVec2 at{375 + 192 * static_cast<float>(i % 3), i < 3 ? 249.0f : 401.0f};
    texts.push_back({0, kAlways, "[12:" + std::to_string(kNames[i]) + "]", at, 30});
  }
  return texts;
}

Texts Advice() {
  std::string block;
  for (int line = 0; line < 7; ++line) block += "[24:" + std::to_string(line) + "]\n\n";
  return Body("[24:7]", 30) +
         Texts{{0, kAlways, block, {320, 175}, 33, kLeft, g_vColorWhite, TextVAlignment::top}};
}

std::vector<XGuidePage> MakePages() {
  constexpr Values kOld{"1,946", "107", "269"};
  return {
      {kGuideBattles, 2, "[23:11]", Body("[23:0]")},
      {kGuideBattles, 3, "[23:12]",
       Menu(5, 9, "[10:5]", 24, 291) + Menu(15, 20, "[10:5]", 24, 291) +
           Texts{{5, 9, "[7:16]", {312, 327}, 20}, {15, 20, "03:00:00", {312, 327}, 20}} +
           Offers(10, 14) +
           Texts{Body(0, 4, "[23:1]"), Body(5, 26, "[23:2]"), Body(27, kAlways, "[23:1]")}},
      {kGuideBattles, 4, "[23:13]", Body("[23:3]")},
      {kGuideBattles, 5, "[23:14]",
       PlayType(0, 2, "[23:5]", "[10:5]") + PlayType(3, 5, "[23:6]", "[10:6]") +
           PlayType(6, kAlways, "[23:7]", "[10:7]")},
      {kGuideBattles, 6, "[23:15]", Stages()},
      {kGuideBattles, 7, "[23:16]", Team()},
      {kGuideBattles, 8, "[23:19]", Body("[23:20]")},
      {kGuideBattles, 9, "[23:21]",
       Body("[23:22]") + Unit(0, 3, 1, {"300", "20", "50"}) + Unit(4, 7, 2, {"666", "44", "111"}) +
           Unit(8, 11, 3, {"1,105", "73", "184"}) + Unit(12, kAlways, 4, {"1,616", "107", "269"})},
      {kGuideBattles, 10, "[23:23]",
       Body("[23:24]") + Unit(0, 4, 4, {"1,616", "107", "269"}) + Power(5, 8, 1, "1,616", "1,946") +
           Power(9, 11, 2, "1,946", "2,276") + Unit(12, kAlways, 4, kOld)},
      {kGuideBattles, 11, "[23:25]", Unit(0, 3, 4, kOld) + Costume()},
      {kGuideBattles, 12, "[23:28]",
       Body("[23:29]") + Unit(0, 4, 4, kOld) + Unit(20, 20, 4, kOld) +
           Unit(21, 22, 4, {"2,425", "161", "269"}) + Suits()},
      {kGuideTools, 13, "[23:30]",
       Body("[23:31]") + Card({"MAX: 1,200", "MAX: 1,700", kGreen, "[31:9]", 345, 22})},
      {kGuideTools, 14, "[23:32]",
       Body("[23:33]") + Card({"+SPEED UP", "+SPEED UP", kRed, "[31:11]", 345, 18})},
      {kGuideTools, 15, "[23:34]",
       Body("[23:35]") + Card({"+ITEM RATE", "+ITEM RATE", kGold, "[31:23]", 350, 18})},
      {kGuideTools, 16, "[23:47]", PowerUps(), true},
      {kGuideTools, 17, "[23:44]", Modes()},
      {kGuideTools, 18, "[23:46]", Advice()},
  };
}

}  // namespace

const std::vector<XGuidePage>& GetGuidePages() {
  static const std::vector<XGuidePage> pages = MakePages();
  return pages;
}

std::string GetGuideText(const std::string& text) {
  std::string result;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (text[at] != '[') {
      result += text[at];
      continue;
    }
    const std::size_t colon = text.find(':', at), end = text.find(']', at);
    result += GameText(std::atoi(&text[at + 1]), std::atoi(&text[colon + 1]));
    at = end;
  }
  return result;
}
