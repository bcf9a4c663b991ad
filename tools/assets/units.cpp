#include "units.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>

#include "skin.h"

namespace {

constexpr int animationCount = 52;

Blow readBlow(const Line& line, const std::string& text) {
  std::vector<std::string> part = split(text, ':');
  if (part.size() < 2) line.fail("an attack is STYLE:FRAMES or STYLE:FRAMES:END");
  Blow blow{part[0], {}, 0};
  if (part[1] != "-")
    for (const std::string& frame : split(part[1], ','))
      blow.hits.push_back(static_cast<int>(toNumber(frame)));
  blow.end = part.size() > 2 ? static_cast<int>(toNumber(part[2])) : blow.hits.back();
  return blow;
}

std::string format(const char* pattern, auto... values) {
  char text[400];
  std::snprintf(text, sizeof text, pattern, values...);
  return text;
}

}  // namespace

Units::Units(const std::filesystem::path& file, const Art& art, const Rigs& rigs)
    : art_(art), rigs_(rigs) {
  for (const Line& line : readLines(file)) units_.push_back(read(line));
}

Unit Units::read(const Line& line) const {
  Unit unit;
  unit.family = line.word(0);
  unit.id = line.whole(1);
  unit.sheet = line.after("sheet", "");
  unit.line = line;
  unit.blows[0] = readBlow(line, line.after("a6", "slash:3"));
  unit.blows[1] = readBlow(line, line.after("a7", "smash:4"));
  unit.blows[2] = readBlow(line, line.after("a8", "dash:4,5,6:7"));
  return unit;
}

Animation Units::attack(const Unit& unit, const Blow& blow) const {
  struct Key {
    int frame;
    Pose pose;
  };
  const Pose &stand = rigs_.pose("stand"), &wind = rigs_.pose(blow.style + "-wind"),
             &hit = rigs_.pose(blow.style + "-hit"), &after = rigs_.pose(blow.style + "-after");
  std::vector<int> beats = blow.hits.empty() ? std::vector<int>{blow.end} : blow.hits;
  std::vector<Key> keys = {{0, stand}};
  for (int beat : beats) {
    int ready = std::max(keys.back().frame, beat - (beat - keys.back().frame > 3 ? 2 : 1));
    if (ready == 0) keys[0].pose = wind;
    else if (ready > keys.back().frame) keys.push_back({ready, wind});
    keys.push_back({beat, hit});
  }
  int frames = blow.end + 3;
  keys.push_back({beats.back() + 1, after});
  if (frames > keys.back().frame) keys.push_back({frames, stand});

  Animation animation;
  animation.delay = 200;
  size_t next = 1;
  for (int i = 0; i < frames; ++i) {
    while (next + 1 < keys.size() && keys[next].frame < i) ++next;
    const Key &a = keys[next - 1], &b = keys[next];
    double share = double(i - a.frame) / std::max(1, b.frame - a.frame);
    Pose pose;
    for (int t = 0; t < turns; ++t) pose[t] = a.pose[t] + (b.pose[t] - a.pose[t]) * share;
    Frame frame = rigs_.frame(unit.line.after("rig", "biped"), pose);
    if (std::count(blow.hits.begin(), blow.hits.end(), i))
      rigs_.strike(frame, 8, unit.reach() / unit.scale() + 6);
    animation.frames.push_back(std::move(frame));
  }
  return animation;
}

Sheet Units::sheet(const Unit& unit) const {
  Sheet sheet = rigs_.sheet(unit.line.after("rig", "biped"), animationCount);
  for (size_t i = 0; i < unit.blows.size(); ++i)
    sheet.animations[6 + i] = attack(unit, unit.blows[i]);
  return sheet;
}

// The stat record in the order in which the game reads it. Labels are for people; the game skips
// letters, so they must not hold digits.
std::string Units::record(const Unit& unit) const {
  const Line& u = unit.line;
  double size = unit.scale(), width = 56 * size, height = 104 * size;
  std::string text = format("id: %d  scale: %g  collide: %g %g %g  weight: %g  height: 0  spread: 0\n",
                            unit.id, size, width, height, width, u.after("weight", 100.0));
  text += "fx: 0 0 0 0  move: 1  view: 700  offset: 0  jump: 0 0 0 0  attack: 0 0 0 0 0 0\n";
  text += "up: 0 0 0  hit: 0 0  guard: 0 0 0 0 0 0 0  gate: 1\n";
  text += "forward: 0 100 100 30  back: 0 0 0 0  stop: 0 0 0 0  pattern: 0 0 0 0\n";
  double speed = u.after("speed", 3.0);
  text += format("base: 0 %g %g 0 0  growth: 0.1 0 0.1 0  speed: %g %g 0  critical: 5  damage: 98 102\n",
                 u.after("hp", 100.0), u.after("armour", 0.0), speed, speed);
  text += "parts: 0  delays: 0\n";
  bool hero = unit.family == "hero";
  double power = u.after("ap", 10.0), reach = unit.reach();
  int attacks = hero ? 3 : static_cast<int>(u.after("attacks", 1.0));
  text += format("attacks: %d\n", attacks);
  const double shares[] = {1, 2.4, 1.6};
  for (int i = 0; i < attacks; ++i) {
    double far = i == 0 ? reach : u.after(i == 1 ? "reach7" : "reach8", reach);
    text += format("{ %d %g  0 100  0 %g  %d %d  %d %d  %d %d  %d 0 0 0  1 }\n", 7 + i,
                   std::round(power * shares[i]), far, 0, 5, i ? 20 : 10, i ? 30 : 20, 100, 30,
                   i ? 50 : 8);
  }
  return text;
}

std::string Units::table(bool heroes) const {
  std::string text;
  for (const Unit& unit : units_)
    if ((unit.family == "hero") == heroes) text += record(unit) + "\n";
  return text + "#\n";
}

void Units::write(const std::filesystem::path& folder, Jobs& jobs) const {
  for (const Unit& unit : units_) {
    if (unit.sheet.empty()) continue;
    jobs.add([this, &unit, folder] {
      drawSkin(unit.line, rigs_, art_).save(folder / (unit.sheet + ".png"));
      writeSheet(folder / (unit.sheet + ".sdf"), sheet(unit));
    });
  }
  jobs.add([this, folder] {
    std::ofstream(folder / "state_player.txt") << table(true);
    std::ofstream(folder / "state_enemy.txt") << table(false);
    std::ofstream(folder / "state_mechanic.txt") << "#\n";
  });
}
