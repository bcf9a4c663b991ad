#include "ships.h"

#include <algorithm>

#include "atlas.h"
#include "compose.h"
#include "skin.h"

namespace {

struct Yard {
  std::vector<Line> lines;
  const std::map<std::string, Rigs>& rigs;
  const Art& art;

  const Rigs& rigsOf(const Line& ship) const { return rigs.at(ship.after("cells", "ship_rigs")); }
};

// The guns of a ship in the air: how much farther than others they reach, and how far down.
void aimGuns(const Rigs& rigs, const Line& ship, Sheet& sheet) {
  const double far = ship.after("far", 1.0);
  const int low = static_cast<int>(ship.after("low", 0.0));
  for (int gun = 6; gun <= 11; ++gun) {
    Movement shooting = rigs.movement(gun);
    shooting.reach *= far;
    sheet.animations[gun] = rigs.animation(ship.after("rig", "fort"), shooting);
    for (const int hit : shooting.hits) sheet.animations[gun].frames[hit].hit.bottom += low;
  }
}

// The last fort has no guns to be bought. Where others show them it has what it throws, and its
// wreck.
void addThrown(const Rigs& rigs, const Line& ship, Sheet& sheet) {
  constexpr int burning = 13, thrown = 16, wreck = 17;
  const std::string shown = ship.after("throws", "");
  if (shown.empty()) return;
  sheet.animations[thrown] = rigs.animation(shown, rigs.movement(thrown));
  sheet.animations[wreck] = sheet.animations[burning];
}

void writeShip(const Yard& yard, const Line& ship, const std::filesystem::path& out) {
  constexpr int animations = 49;
  const Rigs& rigs = yard.rigsOf(ship);
  drawSkin(ship, rigs, yard.art).save(out / (ship.word(1) + ".png"));
  if (ship.word(0) == "texture") return;
  Sheet sheet = rigs.sheet(ship.after("rig", "fort"), animations);
  aimGuns(rigs, ship, sheet);
  rigs.addOwnPieces(ship.word(1), sheet);
  addThrown(rigs, ship, sheet);
  writeSheet(out / (ship.word(1) + ".sdf"), sheet);
}

// All fit into the same frame, whatever their size on the field.
Animation drawAtRest(const Yard& yard, const Line& ship, Atlas& atlas,
                     std::vector<size_t>& pictures) {
  constexpr double width = 250, height = 215;
  const Rigs& rigs = yard.rigsOf(ship);
  const Picture texture = drawSkin(ship, rigs, yard.art);
  Animation rest = rigs.animation(ship.after("rig", "fort"), rigs.movement(1));
  Extent extent;
  for (const Frame& frame : rest.frames) extent.include(frame);
  const double zoom =
      std::min(width / (extent.right - extent.left), height / (extent.bottom - extent.top));
  const int left = static_cast<int>(extent.left * zoom) - 1;
  const int top = static_cast<int>(extent.top * zoom) - 1;
  for (Frame& frame : rest.frames) {
    Picture picture(static_cast<int>(extent.right * zoom) - left + 2,
                    static_cast<int>(extent.bottom * zoom) - top + 2);
    drawFrame(picture, texture, frame, -left, -top, zoom);
    frame = {};
    frame.modules = {{{}, left, top}};
    pictures.push_back(atlas.add(ship.word(1) + std::to_string(pictures.size()), picture));
  }
  return rest;
}

void writePortraits(const Yard& yard, const Line& portraits, const std::filesystem::path& out) {
  Atlas atlas;
  std::vector<size_t> pictures;
  Sheet sheet;
  sheet.animations.resize(1);
  for (size_t i = 2; i < portraits.words.size(); ++i) {
    auto ship = std::find_if(yard.lines.begin(), yard.lines.end(), [&](const Line& line) {
      return line.word(0) == "ship" && line.word(1) == portraits.words[i];
    });
    if (ship == yard.lines.end()) portraits.fail("there is no such ship");
    sheet.animations.push_back(drawAtRest(yard, *ship, atlas, pictures));
  }
  const Picture texture = atlas.pack();
  auto picture = pictures.begin();
  for (Animation& animation : sheet.animations)
    for (Frame& frame : animation.frames) {
      const Module& corner = frame.modules[0];
      frame.modules = atlas.modules(*picture++, corner.x, corner.y);
    }
  sheet.width = texture.width(), sheet.height = texture.height();
  texture.save(out / (portraits.word(1) + ".png"));
  writeSheet(out / (portraits.word(1) + ".sdf"), sheet);
}

}  // namespace

void writeShips(const std::filesystem::path& from, const std::filesystem::path& out,
                const std::map<std::string, Rigs>& rigs, const Art& art, Jobs& jobs) {
  const auto yard = std::make_shared<Yard>(Yard{readLines(from), rigs, art});
  for (const Line& line : yard->lines)
    jobs.add([yard, &line, out] {
      if (line.word(0) == "portraits")
        writePortraits(*yard, line, out);
      else
        writeShip(*yard, line, out);
    });
}
