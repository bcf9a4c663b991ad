// Shows frames of a sheet side by side, at the size the game draws them, with their boxes:
//   sheet_preview OUT.png ZOOM SHEET[:ANIMATION[:FRAME]]...
// SHEET is the path without its ending; several of them share the picture. TEXTURE+SHEET shows the
// frames of one sheet with the texture of another.
#include <algorithm>
#include <cstdio>
#include <exception>

#include "compose.h"
#include "words.h"

namespace {

struct Shown {
  const Picture* texture;
  const Frame* frame;
};

void outline(Picture& target, const Box& box, double x, double y, double zoom) {
  if (box.right <= box.left) return;
  auto dot = [&](double u, double v) {
    int px = static_cast<int>(x + u * zoom), py = static_cast<int>(y + v * zoom);
    if (px < 0 || py < 0 || px >= target.width() || py >= target.height()) return;
    target.at(px, py)[0] = 255, target.at(px, py)[1] = target.at(px, py)[2] = 0;
  };
  for (double u = box.left; u < box.right; u += 4) dot(u, box.top), dot(u, box.bottom);
  for (double v = box.top; v < box.bottom; v += 4) dot(box.left, v), dot(box.right, v);
}

void show(const std::string& out, double zoom, const std::vector<Shown>& all) {
  Extent extent;
  for (const Shown& one : all) extent.include(*one.frame);
  double w = (extent.right - extent.left) * zoom + 6, h = (extent.bottom - extent.top) * zoom + 6;
  int columns = std::clamp(static_cast<int>(1500 / w), 1, static_cast<int>(all.size()));
  int rows = (static_cast<int>(all.size()) + columns - 1) / columns;
  Picture target(static_cast<int>(w * columns), static_cast<int>(h * rows));
  for (int y = 0; y < target.height(); ++y)
    for (int x = 0; x < target.width(); ++x) {
      uint8_t* p = target.at(x, y);
      p[0] = 126, p[1] = 168, p[2] = 142, p[3] = 255;
    }
  for (size_t i = 0; i < all.size(); ++i) {
    double x = (i % columns) * w + 3 - extent.left * zoom;
    double y = (i / columns) * h + 3 - extent.top * zoom;
    drawFrame(target, *all[i].texture, *all[i].frame, x, y, zoom);
    outline(target, all[i].frame->hit, x, y, zoom);
  }
  target.save(out);
}

}  // namespace

int main(int count, char** words) try {
  if (count < 4) {
    std::fputs("sheet_preview OUT.png ZOOM SHEET[:ANIMATION[:FRAME]]...\n", stderr);
    return 1;
  }
  std::vector<std::unique_ptr<Sheet>> sheets;
  std::vector<std::unique_ptr<Picture>> textures;
  std::vector<Shown> all;
  for (int i = 3; i < count; ++i) {
    std::vector<std::string> part = split(words[i], ':'), names = split(part[0], '+');
    sheets.push_back(std::make_unique<Sheet>(readSheet(names.back() + ".sdf")));
    textures.push_back(std::make_unique<Picture>(Picture::load(names[0] + ".png")));
    const auto& animations = sheets.back()->animations;
    for (size_t a = 0; a < animations.size(); ++a) {
      if (part.size() > 1 && toNumber(part[1]) != double(a)) continue;
      for (size_t f = 0; f < animations[a].frames.size(); ++f)
        if (part.size() < 3 || toNumber(part[2]) == double(f))
          all.push_back({textures.back().get(), &animations[a].frames[f]});
    }
  }
  if (all.empty()) return 1;
  show(words[1], toNumber(words[2]), all);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
