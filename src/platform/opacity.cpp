#include "platform/opacity.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace platform::internal {
namespace {

// The part of a piece between two places, given by their ways through it from 0 to 1.
Piece cut(const Piece& piece, const SDL_FPoint& from, const SDL_FPoint& to) {
  const auto at = [](const SDL_FPoint& a, const SDL_FPoint& b, const SDL_FPoint& way) {
    return SDL_FPoint{std::lerp(a.x, b.x, way.x), std::lerp(a.y, b.y, way.y)};
  };
  return {at(piece.from, piece.to, from), at(piece.from, piece.to, to),
          at(piece.texelFrom, piece.texelTo, from), at(piece.texelFrom, piece.texelTo, to)};
}

}  // namespace

Opacity::Opacity(int width, int height)
    : m_width(width),
      m_height(height),
      m_columns((width + kBlock - 1) / kBlock),
      m_blocks(static_cast<size_t>(m_columns) * ((height + kBlock - 1) / kBlock), kOpaque) {}

bool Opacity::isAll(uint8_t kind, int left, int top, int right, int bottom) const {
  for (int row = top; row < bottom; ++row) {
    // Each block against its neighbour: many at once, as backgrounds ask for thousands a frame.
    const uint8_t* first = &m_blocks[blockAt(left, row)];
    if (*first != kind || std::memcmp(first, first + 1, right - left - 1) != 0) return false;
  }
  return true;
}

// In an area of the picture, in parts of it.
std::optional<Opacity::Middle> Opacity::findMiddle(const SDL_FPoint& from,
                                                   const SDL_FPoint& to) const {
  const auto width = static_cast<float>(m_width), height = static_cast<float>(m_height);
  int left = static_cast<int>(std::ceil(from.x * width / kBlock));
  int top = static_cast<int>(std::ceil(from.y * height / kBlock));
  int right = static_cast<int>(to.x * width / kBlock);
  int bottom = static_cast<int>(to.y * height / kBlock);
  for (int rim = 0; rim <= kWidestRim && left < right && top < bottom; ++rim) {
    const uint8_t kind = m_blocks[blockAt(left, top)];
    // A pixel is mixed with its neighbours, which may lie outside.
    if ((kind == kOpaque || kind == kClear) && isAll(kind, left, top, right, bottom))
      return Middle{{static_cast<float>(left * kBlock + 1) / width,
                     static_cast<float>(top * kBlock + 1) / height},
                    {static_cast<float>(right * kBlock - 1) / width,
                     static_cast<float>(bottom * kBlock - 1) / height},
                    kind == kClear};
    ++left, ++top, --right, --bottom;
  }
  return {};
}

std::optional<Opacity::Split> Opacity::split(const Piece& piece) const {
  const SDL_FPoint &a = piece.texelFrom, &z = piece.texelTo;  // either may be the smaller one
  const auto middle = findMiddle({std::min(a.x, z.x), std::min(a.y, z.y)},
                                 {std::max(a.x, z.x), std::max(a.y, z.y)});
  if (!middle) return {};
  const auto [left, right] =
      std::minmax({(middle->from.x - a.x) / (z.x - a.x), (middle->to.x - a.x) / (z.x - a.x)});
  const auto [top, bottom] =
      std::minmax({(middle->from.y - a.y) / (z.y - a.y), (middle->to.y - a.y) / (z.y - a.y)});
  return Split{cut(piece, {left, top}, {right, bottom}),
               middle->clear,
               {cut(piece, {0, 0}, {1, top}), cut(piece, {0, top}, {left, bottom}),
                cut(piece, {right, top}, {1, bottom}), cut(piece, {0, bottom}, {1, 1})}};
}

}  // namespace platform::internal
