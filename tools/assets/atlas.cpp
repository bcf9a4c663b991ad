#include "atlas.h"

#include <algorithm>
#include <cstring>
#include <numeric>
#include <stdexcept>

namespace {

// What is small on the screen is drawn from copies of the texture at half and quarter size. Also in
// those a clear point lies between two pictures.
constexpr int gap = 4;
constexpr int largest = 4096;

// What a picture takes, with the gap behind it.
int room(int size) { return (size + 2 * gap - 1) / gap * gap; }

// What isn't clear, with a rim into which smooth drawing fades.
Box seenPart(const Picture& picture) {
  constexpr int rim = 2;
  const int w = picture.width(), h = picture.height();
  Box seen{w - 1, h - 1, 1, 1};
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x)
      if (picture.at(x, y)[3] != 0)
        seen = {std::min(seen.left, x), std::min(seen.top, y), std::max(seen.right, x + 1),
                std::max(seen.bottom, y + 1)};
  if (seen.left >= seen.right || seen.top >= seen.bottom) return {0, 0, 1, 1};
  return {std::max(seen.left - rim, 0), std::max(seen.top - rim, 0), std::min(seen.right + rim, w),
          std::min(seen.bottom + rim, h)};
}

}  // namespace

// Panels are alike over most of their width: of the longest run of equal columns 200 are stored.
std::vector<Atlas::Band> Atlas::cut(const Picture& picture, const Box& seen) {
  const auto isSame = [&](int a, int b) {
    for (int y = seen.top; y < seen.bottom; ++y)
      if (std::memcmp(picture.at(a, y), picture.at(b, y), 4) != 0) return false;
    return true;
  };
  int start = seen.left, same = 0;
  for (int from = seen.left, x = from; x <= seen.right; ++x) {
    if (x < seen.right && isSame(from, x)) continue;
    if (x - from > same) start = from, same = x - from;
    from = x;
  }
  // Its ends stay beside it, for a driver mixes neighbours; and its growth must be whole percents.
  ++start, same = (same - 2) / 2 * 2;
  // What is small stays whole: the game can't tell of a stretched part that a copy would fit
  // better.
  constexpr int kept = 200, worth = 50'000;  // pixels
  if ((same - kept) * (seen.bottom - seen.top) < worth)
    return {{seen.left, 0, seen.right - seen.left, 0}};
  const int before = start - seen.left, after = start + same;
  return {{seen.left, 0, before, 0},
          {start, before, kept, (same - kept) * 100 / kept},
          {after, before + kept, seen.right - after, 0}};
}

size_t Atlas::add(const std::string& name, const Picture& picture) {
  const Box seen = seenPart(picture);
  Stored stored{{}, seen.top, cut(picture, seen)};
  const Band& last = stored.bands.back();
  stored.picture = Picture(last.from + last.size, seen.bottom - seen.top);
  for (const Band& band : stored.bands)
    for (int y = seen.top; y < seen.bottom; ++y)
      std::memcpy(stored.picture.at(band.from, y - seen.top), picture.at(band.at, y),
                  4 * band.size);
  names_[name] = pictures_.size();
  pictures_.push_back(std::move(stored));
  return pictures_.size() - 1;
}

// Each picture, the tallest first, as far up as it can lie below the earlier ones.
int Atlas::arrange(int width) {
  std::vector<size_t> order(pictures_.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
    return pictures_[a].picture.height() > pictures_[b].picture.height();
  });
  places_.assign(pictures_.size(), {});
  std::vector<int> ends(width, gap);  // of what lies in each column
  for (size_t i : order) {
    const int w = pictures_[i].picture.width(), h = pictures_[i].picture.height();
    int left = 0, top = largest;
    for (int x = gap; x + room(w) <= width; x += gap) {
      if (x > gap && ends[x] == ends[x - 1]) continue;
      const int y = *std::max_element(&ends[x], &ends[x] + room(w));
      if (y < top) left = x, top = y;
    }
    if (top + room(h) > largest) return largest + 1;
    places_[i] = {left, top, left + w, top + h};
    std::fill_n(&ends[left], room(w), top + room(h));
  }
  return *std::max_element(ends.begin(), ends.end());
}

Picture Atlas::pack() {
  constexpr int step = 64;
  int best = 0, least = largest * largest + 1;
  for (int width = step; width <= largest; width += step) {
    const int height = arrange(width);
    if (height <= largest && width * height < least) best = width, least = width * height;
  }
  if (best == 0) throw std::runtime_error("the pictures do not fit in one texture");
  Picture texture(best, arrange(best));
  for (size_t i = 0; i < pictures_.size(); ++i)
    texture.lay(pictures_[i].picture, places_[i].left, places_[i].top);
  return texture;
}

std::vector<Module> Atlas::modules(size_t index, int x, int y, int times) const {
  const Stored& stored = pictures_.at(index);
  const Box& place = places_.at(index);
  std::vector<Module> all;
  for (const Band& band : stored.bands) {
    const int left = place.left + band.from;
    Module module{{left, place.top, left + band.size, place.bottom},
                  x + band.at * times,
                  y + stored.top * times};
    module.growX = (100 + band.grow) * times - 100;
    module.growY = 100 * times - 100;
    all.push_back(module);
  }
  return all;
}
