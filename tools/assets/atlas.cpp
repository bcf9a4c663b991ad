#include "atlas.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

namespace {
// The game never reads the last row and column of a texture, and smooth drawing looks one point
// past a piece's edge.
constexpr int gap = 2;
constexpr int largest = 4096;
}  // namespace

size_t Atlas::add(const std::string& name, Picture picture) {
  names_[name] = pictures_.size();
  pictures_.push_back(std::move(picture));
  return pictures_.size() - 1;
}

// Shelves: the tallest pictures first, left to right.
int Atlas::arrange(int width) {
  std::vector<size_t> order(pictures_.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
    return pictures_[a].height() > pictures_[b].height();
  });
  places_.assign(pictures_.size(), {});
  int x = gap, y = gap, shelf = 0;
  for (size_t i : order) {
    int w = pictures_[i].width(), h = pictures_[i].height();
    if (x + w + gap > width) x = gap, y += shelf + gap, shelf = 0;
    if (w + 2 * gap > width) return largest + 1;
    places_[i] = {x, y, x + w, y + h};
    x += w + gap;
    shelf = std::max(shelf, h);
  }
  return y + shelf + gap;
}

Picture Atlas::pack() {
  for (int width = 64; width <= largest; width *= 2) {
    int height = arrange(width);
    if (height > width && width < largest) continue;
    if (height > largest) throw std::runtime_error("the pictures do not fit in one texture");
    Picture texture(width, height);
    for (size_t i = 0; i < pictures_.size(); ++i)
      texture.lay(pictures_[i], places_[i].left, places_[i].top);
    return texture;
  }
  throw std::runtime_error("the pictures do not fit in one texture");
}
