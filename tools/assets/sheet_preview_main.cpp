// Shows frames of a sheet side by side, at the size the game draws them:
//   sheet_preview OUT.png ZOOM SHEET[:ANIMATION[:FRAME]]...
// SHEET is the path without its ending; several of them share the picture.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <exception>

#include "picture.h"
#include "sheet.h"
#include "words.h"

namespace {

struct Shown {
  const Picture* texture;
  const Frame* frame;
};

struct Extent {
  double left = 0, top = 0, right = 0, bottom = 0;
};

struct Quad {
  double centreX, centreY, width, height, cosine, sine;
};

Quad quadOf(const Module& m) {
  double w = (m.source.right - m.source.left) * (m.growX + 100) / 100.0;
  double h = (m.source.bottom - m.source.top) * (m.growY + 100) / 100.0;
  double a = m.rotate * M_PI / 180;
  return {m.x + w / 2, m.y + h / 2, w, h, std::cos(a), std::sin(a)};
}

void include(Extent& extent, const Frame& frame) {
  for (const Module& module : frame.modules) {
    Quad q = quadOf(module);
    double w = (std::abs(q.width * q.cosine) + std::abs(q.height * q.sine)) / 2;
    double h = (std::abs(q.width * q.sine) + std::abs(q.height * q.cosine)) / 2;
    extent.left = std::min(extent.left, q.centreX - w);
    extent.right = std::max(extent.right, q.centreX + w);
    extent.top = std::min(extent.top, q.centreY - h);
    extent.bottom = std::max(extent.bottom, q.centreY + h);
  }
}

void blendSample(const Picture& texture, double u, double v, uint8_t* to) {
  int x = static_cast<int>(std::floor(u - 0.5)), y = static_cast<int>(std::floor(v - 0.5));
  double fx = u - 0.5 - x, fy = v - 0.5 - y, sum[4] = {};
  for (int i = 0; i < 4; ++i) {
    int px = std::clamp(x + (i & 1), 0, texture.width() - 1);
    int py = std::clamp(y + (i >> 1), 0, texture.height() - 1);
    double share = ((i & 1) ? fx : 1 - fx) * ((i >> 1) ? fy : 1 - fy);
    const uint8_t* p = texture.at(px, py);
    for (int c = 0; c < 3; ++c) sum[c] += share * p[c] * p[3] / 255;
    sum[3] += share * p[3];
  }
  for (int c = 0; c < 3; ++c)
    to[c] = static_cast<uint8_t>(std::min(255.0, sum[c] + to[c] * (1 - sum[3] / 255)));
}

void drawModule(Picture& target, const Picture& texture, const Module& m, double x, double y,
                double zoom) {
  Quad q = quadOf(m);
  double reach = std::hypot(q.width, q.height) / 2 * zoom;
  double cx = x + q.centreX * zoom, cy = y + q.centreY * zoom;
  int right = std::min<int>(target.width() - 1, cx + reach);
  int bottom = std::min<int>(target.height() - 1, cy + reach);
  for (int py = std::max<int>(0, cy - reach); py <= bottom; ++py) {
    for (int px = std::max<int>(0, cx - reach); px <= right; ++px) {
      double dx = (px + 0.5 - cx) / zoom, dy = (py + 0.5 - cy) / zoom;
      double s = (dx * q.cosine + dy * q.sine) / q.width + 0.5;
      double t = (-dx * q.sine + dy * q.cosine) / q.height + 0.5;
      if (s < 0 || s >= 1 || t < 0 || t >= 1) continue;
      if (m.mirror) s = 1 - s;
      const Box& from = m.source;
      blendSample(texture, from.left + s * (from.right - from.left),
                  from.top + t * (from.bottom - from.top), target.at(px, py));
    }
  }
}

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
  for (const Shown& one : all) include(extent, *one.frame);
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
    for (const Module& module : all[i].frame->modules)
      drawModule(target, *all[i].texture, module, x, y, zoom);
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
    std::vector<std::string> part = split(words[i], ':');
    sheets.push_back(std::make_unique<Sheet>(readSheet(part[0] + ".sdf")));
    textures.push_back(std::make_unique<Picture>(Picture::load(part[0] + ".png")));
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
