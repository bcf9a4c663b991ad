#include "skin.h"

#include <algorithm>

namespace {

Picture drawCell(const Cell& cell, const Line& line, const Art& art, double size = 1) {
  Art::Fills fills;
  for (const char* name : {"main", "trim", "hair", "skin", "legs", "boots"}) {
    std::string colour = line.after(name, "");
    if (!colour.empty()) fills[name] = colour;
  }
  std::string shapes;
  for (const std::string& drawing : split(line.after(cell.word, cell.usual), '+'))
    shapes += art.group(drawing);
  return drawSvg(place(shapes, cell.jointX, cell.jointY, size), art.gradients(fills), cell.width,
                 cell.height);
}

// A cockpit is made for a head of the usual size at the cut's top left. Where the cut is smaller,
// so is the face, as near to that place as it goes.
void layFace(Picture& texture, const Cell& head, const Box& cut, const Line& line, const Art& art) {
  Cell face = head;
  face.width = std::min(head.width, cut.right - cut.left);
  face.height = std::min(head.height, cut.bottom - cut.top);
  const double size = std::min(double(face.width) / head.width, double(face.height) / head.height);
  face.jointX = face.width - (head.width - head.jointX) * size;
  face.jointY = face.height - (head.height - head.jointY) * size;
  texture.lay(drawCell(face, line, art, size), cut.left, cut.top);
}

}  // namespace

Picture drawSkin(const Line& line, const Rigs& rigs, const Art& art, const Box& cockpit) {
  Picture texture(std::max(rigs.textureWidth(), cockpit.right),
                  cockpit.bottom + rigs.textureHeight());
  for (const auto& [name, cell] : rigs.cells())
    texture.lay(drawCell(cell, line, art), cell.x, cockpit.bottom + cell.y);
  if (cockpit.right != 0) layFace(texture, rigs.cells().at("head"), cockpit, line, art);
  return texture;
}
