#include "skins.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "atlas.h"
#include "compose.h"
#include "skin.h"

namespace {

std::string numbered(const std::string& pattern, int number) {
  char digits[16];
  std::snprintf(digits, sizeof digits, "%02d", number);
  std::string name = pattern;
  return name.replace(name.find("%02d"), 4, digits);
}

}  // namespace

std::vector<const Unit*> Skins::chosen(const Line& line) const {
  std::vector<int> wanted = numbers(line.word(3));
  std::vector<const Unit*> found;
  for (const Unit& unit : units_.all())
    if (unit.family == line.word(2) && std::count(wanted.begin(), wanted.end(), unit.number))
      found.push_back(&unit);
  return found;
}

// The first mention of a word counts, so new colours go in front of the unit's own.
Line Skins::recoloured(const Line& unit, const Line& how) const {
  const auto& words = how.words;
  std::string main = art_.colour(unit.after("main", "red")),
              trim = art_.colour(unit.after("trim", "gold"));
  if (std::count(words.begin(), words.end(), "exchange")) std::swap(main, trim);
  double faded = how.after("faded", 0.0);
  std::vector<std::string> front = {"main", mixColours(main, "#7d8a78", faded), "trim",
                                    mixColours(trim, "#7d8a78", faded)};
  for (const char* name : {"skin", "hair"})
    if (how.after(name, "") != "") front.insert(front.end(), {name, how.after(name, "")});
  Line line = unit;
  line.words.insert(line.words.begin(), front.begin(), front.end());
  return line;
}

Skins::Fit Skins::fitOf(const Unit& unit) const {
  for (const Line& line : lines_)
    if (line.word(0) == "fit" && line.word(1) == unit.family && line.whole(2) == unit.number)
      return {line.after("grow", 1.0), static_cast<int>(line.after("x", 0.0)),
              static_cast<int>(line.after("y", 0.0))};
  return {};
}

void Skins::writePortraits(const std::filesystem::path& folder, const Line& line) const {
  constexpr int step = 2;  // every second frame of the walk is enough
  const double usual = line.after("size", 1.0);
  Atlas atlas;
  struct Placed {
    int animation;
    Box extent;
  };
  std::vector<Placed> placed;
  Sheet sheet;
  for (const Unit* unit : chosen(line)) {
    const Fit fit = fitOf(*unit);
    const double size = usual * fit.grow;
    Picture texture = drawSkin(unit->line, rigs_, art_);
    Animation walk = rigs_.animation(unit->rig(), rigs_.movement(2), unit->tall());
    for (size_t i = 0; i < walk.frames.size(); i += step) {
      Extent extent;
      extent.include(walk.frames[i]);
      int left = static_cast<int>(std::floor(extent.left * size)),
          top = static_cast<int>(std::floor(extent.top * size));
      Picture picture(static_cast<int>(extent.right * size) - left + 1,
                      static_cast<int>(extent.bottom * size) - top + 1);
      drawFrame(picture, texture, walk.frames[i], -left, -top, size);
      atlas.add(std::to_string(unit->number) + "." + std::to_string(i), picture);
      const int x = left + fit.x, y = top + fit.y;
      placed.push_back({unit->number, {x, y, x + picture.width(), y + picture.height()}});
    }
  }
  Picture texture = atlas.pack();
  for (size_t i = 0; i < placed.size(); ++i) {
    sheet.animations.resize(std::max<size_t>(sheet.animations.size(), placed[i].animation + 1));
    Animation& animation = sheet.animations[placed[i].animation];
    animation.delay = 600;
    Frame frame;
    frame.hit = placed[i].extent;
    frame.modules = atlas.modules(i, frame.hit.left, frame.hit.top);
    animation.frames.push_back(frame);
  }
  sheet.width = texture.width(), sheet.height = texture.height();
  texture.save(folder / (line.word(1) + ".png"));
  writeSheet(folder / (line.word(1) + ".sdf"), sheet);
}

void Skins::write(const std::filesystem::path& folder, Jobs& jobs) const {
  for (const Line& line : lines_) {
    if (line.word(0) == "portraits") {
      jobs.add([this, &line, folder] { writePortraits(folder, line); });
      continue;
    }
    if (line.word(0) == "fit") continue;
    for (const Unit* unit : chosen(line))
      jobs.add([this, &line, unit, folder] {
        drawSkin(recoloured(unit->line, line), rigs_, art_, unit->cockpit)
            .save(folder / (numbered(line.word(1), unit->number) + ".png"));
      });
  }
}
