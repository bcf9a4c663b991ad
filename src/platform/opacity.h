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

// Where a picture hides what lies below it. It is known by blocks of pixels, which is enough for
// the large surfaces that are worth the question.
class Opacity {
 public:
  Opacity(int width, int height);

  void seeThrough(int x, int y) { m_opaque[blockAt(x / kBlock, y / kBlock)] = 0; }

  struct Split {
    Piece middle;   // opaque
    Piece rims[4];  // the rest
  };
  std::optional<Split> split(const Piece& piece) const;

 private:
  static constexpr int kBlock = 8;
  static constexpr int kWidestRim = 6;  // in blocks: round corners, shadows

  size_t blockAt(int column, int row) const {
    return static_cast<size_t>(row) * m_columns + column;
  }
  bool isOpaque(int left, int top, int right, int bottom) const;
  std::optional<SDL_FRect> findMiddle(const SDL_FPoint& from, const SDL_FPoint& to) const;

  int m_width, m_height;
  int m_columns;
  std::vector<uint8_t> m_opaque;
};

}  // namespace platform::internal
