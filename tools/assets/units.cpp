#include "units.h"

#include <algorithm>
#include <cmath>

#include "skin.h"
#include "stats.h"

namespace {

constexpr int animationCount =
    52;  // the game stops a shorter sheet's units half way through a fall

Blow readBlow(const Line& line, const std::string& text) {
  std::vector<std::string> part = split(text, ':');
  if (part.size() < 2)
    line.fail("an attack is STYLE:FRAMES:LAST:END; the last two may be left out");
  Blow blow{part[0], {}};
  if (part[1] != "-")
    for (const std::string& frame : split(part[1], ','))
      blow.hits.push_back(static_cast<int>(toNumber(frame)));
  blow.end = part.size() > 2 ? static_cast<int>(toNumber(part[2])) : blow.hits.back();
  blow.frames = part.size() > 3 ? static_cast<int>(toNumber(part[3])) + 1 : blow.end + 3;
  return blow;
}

// "armB:50,head:0": limbs and their marks. The arm in front stays, since it holds the weapon.
std::vector<BreakingLimb> readBreaking(const Line& line, const Rigs& rigs, int top) {
  static const std::map<std::string, int> pieces = {{"head", 31}, {"armB", 40}};
  std::vector<BreakingLimb> limbs;
  for (const std::string& text : split(line.after("breaks", ""), ',')) {
    if (text.empty()) continue;
    const std::vector<std::string> part = split(text, ':');
    const auto piece = pieces.find(part[0]);
    if (part.size() != 2 || piece == pieces.end()) line.fail("what breaks is head:HP or armB:HP");
    const Cell& cell = rigs.cells().at(part[0]);
    limbs.push_back({piece->second, cell.x, top + cell.y, toNumber(part[1])});
  }
  return limbs;
}

struct Key {
  int frame;
  Pose pose;
};

// Draws back before every blow, swings through it and returns to standing.
std::vector<Key> keysOf(const Rigs& rigs, const Blow& blow) {
  const Pose &stand = rigs.pose("stand"), &wind = rigs.pose(blow.style + "-wind"),
             &hit = rigs.pose(blow.style + "-hit"), &after = rigs.pose(blow.style + "-after");
  std::vector<Key> keys = {{0, stand}};
  for (int beat : blow.hits.empty() ? std::vector<int>{blow.end} : blow.hits) {
    int ready = beat - (beat - keys.back().frame > 3 ? 2 : 1);
    if (ready <= 0)
      keys[0].pose = wind;
    else if (ready > keys.back().frame)
      keys.push_back({ready, wind});
    keys.push_back({beat, hit});
  }
  keys.push_back({keys.back().frame + 1, after});
  if (blow.frames > keys.back().frame) keys.push_back({blow.frames, stand});
  return keys;
}

// How far down and up all its attacks strike, beyond what their pictures show.
void heighten(Box& box, const Unit& unit) {
  box.bottom = std::max(box.bottom, static_cast<int>(unit.line.after("low", 0.0)));
  box.top -= static_cast<int>(unit.line.after("high", 0.0));
}

bool isCell(const Module& module, const Cell& cell) {
  return module.source.left == cell.x && module.source.top == cell.y;
}

void moveDown(Box& box, int by) {
  box.top += by;
  box.bottom += by;
}

}  // namespace

Units::Units(const std::filesystem::path& file, const Art& art, const Rigs& rigs)
    : art_(art), rigs_(rigs) {
  for (Line& line : readLines(file)) units_.push_back(read(std::move(line)));
}

// A unit that is "like" another takes every word that it does not say itself from there.
Unit Units::read(Line line) const {
  std::vector<std::string> like = split(line.after("like", ""), ':');
  if (like.size() == 2) {
    auto model = std::find_if(units_.begin(), units_.end(), [&](const Unit& unit) {
      return unit.family == like[0] && unit.number == toNumber(like[1]);
    });
    if (model == units_.end()) line.fail("the unit it is like must come first");
    const auto& words = model->line.words;
    line.words.insert(line.words.end(), words.begin() + 2, words.end());
  }
  Unit unit;
  unit.family = line.word(0);
  unit.number = line.whole(1);
  unit.cockpit = rigs_.cockpit(unit.family + std::to_string(unit.number));
  unit.blows = {readBlow(line, line.after("a6", "slash:3")),
                readBlow(line, line.after("a7", "smash:4")),
                readBlow(line, line.after("a8", "dash:4,5,6:7"))};
  unit.breaking = readBreaking(line, rigs_, unit.cockpit.bottom);
  unit.line = std::move(line);
  return unit;
}

Animation Units::attack(const Unit& unit, const Blow& blow) const {
  Animation animation;
  animation.delay = 200;
  std::vector<Key> keys = keysOf(rigs_, blow);
  size_t next = 1;
  for (int i = 0; i < blow.frames; ++i) {
    while (next + 1 < keys.size() && keys[next].frame < i) ++next;
    const Key &a = keys[next - 1], &b = keys[next];
    double share = std::min(1.0, double(i - a.frame) / std::max(1, b.frame - a.frame));
    Frame frame = rigs_.frame(unit.rig(), between(a.pose, b.pose, share), {}, unit.tall());
    if (std::count(blow.hits.begin(), blow.hits.end(), i)) {
      rigs_.strike(frame, 8, unit.reach() / unit.size() + 6, unit.tall());
      frame.hit.left -= static_cast<int>(unit.line.after("behind", 0.0));
      heighten(frame.hit, unit);
    }
    if (blow.hits.empty() && i == blow.end) {
      frame.hit2 = {0, static_cast<int>(-110 * unit.tall()), unit.near(), 0};
      heighten(frame.hit2, unit);
    }
    animation.frames.push_back(std::move(frame));
  }
  return animation;
}

void Units::addShots(const Unit& unit, Sheet& sheet) const {
  Animation &first = sheet.animations[9], &other = sheet.animations[10];
  const std::string second = unit.line.after("second", "");
  if (!second.empty()) other = rigs_.pieceAnimation({second, 2}, unit.tall());
  const double jet = unit.line.after("jet", 0.0);
  if (jet != 0)
    first =
        rigs_.pieceAnimation({.cell = "shot", .frames = 3, .row = jet / unit.size()}, unit.tall());
  const int flight = static_cast<int>(unit.line.after("flight", 0.0));
  if (flight != 0) first = rigs_.pieceAnimation({"shot", flight, 0}, unit.tall());
  const int raise = static_cast<int>(unit.line.after("raise", 0.0));
  for (Frame& frame : first.frames)
    for (Module& module : frame.modules) module.y -= raise;
  rigs_.addOwnPieces(unit.family + std::to_string(unit.number), sheet, unit.tall());
  for (Animation* shot : {&first, &other})
    for (Frame& frame : shot->frames) heighten(frame.hit, unit);
}

Sheet Units::sheet(const Unit& unit) const {
  Sheet sheet = rigs_.sheet(unit.rig(), animationCount, unit.tall());
  Movement walk = rigs_.movement(2);
  walk.frames = static_cast<int>(unit.line.after("walk", double(walk.frames)));
  sheet.animations[2] = rigs_.animation(unit.rig(), walk, unit.tall());
  for (size_t i = 0; i < unit.blows.size(); ++i)
    sheet.animations[6 + i] = attack(unit, unit.blows[i]);
  sheet.animations[6].delay = static_cast<int>(unit.line.after("beat", 200.0));
  addShots(unit, sheet);
  for (Animation& animation : sheet.animations)
    for (Frame& frame : animation.frames)
      for (Module& module : frame.modules) moveDown(module.source, unit.cockpit.bottom);
  return sheet;
}

std::string Units::ownRecords(const std::string& family) const {
  std::string text;
  for (const Unit& unit : units_)
    if (unit.family == family)
      text += statRecord(unit, unit.number, unit.line.after("worth", 50.0));
  return text + "#\n";
}

std::string Units::heroTable() const { return ownRecords("hero"); }
std::string Units::walkerTable() const { return ownRecords("walker"); }

// Droids, bugs and devils have a record of their own beside those of their like among the foes.
std::string Units::enemyTable() const {
  static const std::map<std::string, int> firstRecord = {
      {"foe", 0}, {"droid", 10001}, {"bug", 10200}, {"devil", 10300}};
  std::string text;
  for (const Unit& unit : units_) {
    auto first = firstRecord.find(unit.family);
    if (first != firstRecord.end())
      text += statRecord(unit, first->second + unit.number, unit.line.after("worth", 30.0));
    std::string foes = unit.line.after("foes", "");
    if (foes.empty()) continue;
    for (const std::string& foe : split(foes, ',')) {
      const std::vector<std::string> part = split(foe, ':');
      text += statRecord(unit, static_cast<int>(toNumber(part.at(0))), toNumber(part.at(1)),
                         part.size() > 2 ? toNumber(part[2]) : 1);
    }
  }
  return text + "#\n";
}

void Units::writeSheets(const std::filesystem::path& folder, Jobs& jobs) const {
  for (const Unit& unit : units_) {
    std::string texture = unit.line.after("texture", "");
    bool ownFrames = texture.empty();
    std::string name = ownFrames ? unit.line.after("sheet", "") : texture;
    jobs.add([=, this, &unit] {
      const Picture skin = drawSkin(unit.line, rigs_, art_, unit.cockpit);
      skin.save(folder / (name + ".png"));
      if (!ownFrames) return;
      Sheet frames = sheet(unit);
      frames.width = skin.width(), frames.height = skin.height();
      writeSheet(folder / (name + ".sdf"), frames);
    });
  }
}

// The textures lie below each other. The game replaces the pilot by the place of his cell, so all
// take that of the first; pilots that are too large for the first walker sit in a cell of their
// own.
void Units::writeWalkerPortraits(const std::filesystem::path& folder,
                                 const std::string& name) const {
  constexpr Box seat{14, 508, 14 + 110, 508 + 104};
  constexpr double large = 1.25;  // cards show them at a fifth of this
  const Cell &pilot = rigs_.cells().at("pilot"), &giant = rigs_.cells().at("giant");
  const int height = seat.bottom + 28;
  Sheet sheet{rigs_.textureWidth(), height * static_cast<int>(units_.size()), {}};
  Picture texture(sheet.width, sheet.height);
  for (const Unit& unit : units_) {
    const int top = height * static_cast<int>(sheet.animations.size());
    texture.lay(drawSkin(unit.line, rigs_, art_), 0, top);
    Animation rest =
        rigs_.animation(unit.rig(), rigs_.movement(1), large * unit.line.after("portrait", 1.0));
    for (Frame& frame : rest.frames) {
      for (Module& module : frame.modules) {
        if (isCell(module, giant) && top == 0)
          module.source = seat;
        else if (!isCell(module, pilot))
          moveDown(module.source, top);
      }
    }
    sheet.animations.push_back(std::move(rest));
  }
  texture.save(folder / (name + ".png"));
  writeSheet(folder / (name + ".sdf"), sheet);
}
