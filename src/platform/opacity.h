#pragma once

#include <SDL_rect.h>

#include <cstdint>
#include <optional>
#include <vector>

namespace platform::internal {

// An upright rectangle of the frame, and the area of a picture that it shows.
struct Piece {
  SDL_FPoint from, to;            // in frame pixels
  SDL_FPoint texelFrom, texelTo;  // in parts of the picture
};

// Where a picture hides all that lies below it, and where nothing. It is known by blocks of pixels,
// which is enough for the large surfaces that are worth the question.
class Opacity {
 public:
  Opacity(int width, int height);

  // Notes a pixel that isn't opaque.
  void add(int x, int y, uint8_t alpha) {
    uint8_t& block = m_blocks[blockAt(x / kBlock, y / kBlock)];
    if (alpha != 0)
      block = kMixed;
    else if (block != kMixed)
      ++block;
  }

  struct Split {
    Piece middle;
    bool clear;     // the middle shows nothing; otherwise it is opaque
    Piece rims[4];  // the rest
  };
  std::optional<Split> split(const Piece& piece) const;

 private:
  static constexpr int kBlock = 8;
  static constexpr int kWidestRim = 6;  // in blocks: round corners, shadows
  // Of a block: the number of its clear pixels, or this one when some let light through.
  static constexpr uint8_t kOpaque = 0, kClear = kBlock * kBlock, kMixed = 255;

  size_t blockAt(int column, int row) const {
    return static_cast<size_t>(row) * m_columns + column;
  }
  bool isAll(uint8_t kind, int left, int top, int right, int bottom) const;
  struct Middle {
    SDL_FPoint from, to;
    bool clear;
  };
  std::optional<Middle> findMiddle(const SDL_FPoint& from, const SDL_FPoint& to) const;

  int m_width, m_height;
  int m_columns;
  std::vector<uint8_t> m_blocks;
};

}  // namespace platform::internal
