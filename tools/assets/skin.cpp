#include "skin.h"

Picture drawSkin(const Line& line, const Rigs& rigs, const Art& art) {
  Art::Fills fills;
  for (const char* name : {"main", "trim", "hair", "skin", "legs", "boots"}) {
    std::string colour = line.after(name, "");
    if (!colour.empty()) fills[name] = colour;
  }
  std::string gradients = art.gradients(fills);
  Picture texture(rigs.textureWidth(), rigs.textureHeight());
  for (const auto& [name, cell] : rigs.cells()) {
    std::string shapes;
    for (const std::string& drawing : split(line.after(cell.word, cell.usual), '+'))
      shapes += art.group(drawing);
    texture.lay(
        drawSvg(place(shapes, cell.jointX, cell.jointY), gradients, cell.width, cell.height),
        cell.x, cell.y);
  }
  return texture;
}
