#include "compose.h"

#include <algorithm>
#include <cmath>

namespace {

struct Quad {
  double centreX, centreY, width, height, cosine, sine;
};

Quad quadOf(const Module& m) {
  double w = (m.source.right - m.source.left) * (m.growX + 100) / 100.0;
  double h = (m.source.bottom - m.source.top) * (m.growY + 100) / 100.0;
  double a = m.rotate * M_PI / 180;
  return {m.x + w / 2, m.y + h / 2, w, h, std::cos(a), std::sin(a)};
}

// Lays the texture's colour at u, v, smoothed between its four points, over a point of the picture.
void laySample(const Picture& texture, double u, double v, uint8_t* to) {
  int x = static_cast<int>(std::floor(u - 0.5)), y = static_cast<int>(std::floor(v - 0.5));
  double fx = u - 0.5 - x, fy = v - 0.5 - y, colour[3] = {}, alpha = 0;
  for (int i = 0; i < 4; ++i) {
    int px = std::clamp(x + (i & 1), 0, texture.width() - 1);
    int py = std::clamp(y + (i >> 1), 0, texture.height() - 1);
    double share = ((i & 1) ? fx : 1 - fx) * ((i >> 1) ? fy : 1 - fy);
    const uint8_t* p = texture.at(px, py);
    for (int c = 0; c < 3; ++c) colour[c] += share * p[c] * p[3] / 255;
    alpha += share * p[3] / 255;
  }
  double under = to[3] / 255.0 * (1 - alpha), sum = alpha + under;
  if (sum <= 0) return;
  for (int c = 0; c < 3; ++c)
    to[c] = static_cast<uint8_t>(std::min(255.0, (colour[c] + to[c] * under) / sum + 0.5));
  to[3] = static_cast<uint8_t>(std::min(255.0, sum * 255 + 0.5));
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
      laySample(texture, from.left + s * (from.right - from.left),
                from.top + t * (from.bottom - from.top), target.at(px, py));
    }
  }
}

}  // namespace

void Extent::include(const Frame& frame) {
  for (const Module& module : frame.modules) {
    Quad q = quadOf(module);
    double w = (std::abs(q.width * q.cosine) + std::abs(q.height * q.sine)) / 2;
    double h = (std::abs(q.width * q.sine) + std::abs(q.height * q.cosine)) / 2;
    left = std::min(left, q.centreX - w);
    right = std::max(right, q.centreX + w);
    top = std::min(top, q.centreY - h);
    bottom = std::max(bottom, q.centreY + h);
  }
}

void drawFrame(Picture& target, const Picture& texture, const Frame& frame, double x, double y,
               double zoom) {
  for (const Module& module : frame.modules) drawModule(target, texture, module, x, y, zoom);
}
