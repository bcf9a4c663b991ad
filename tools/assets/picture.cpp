#include "picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <stdexcept>

Picture::Picture(int width, int height)
    : surface_(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32)) {
  if (!surface_) throw std::runtime_error(SDL_GetError());
}

Picture::Picture(SDL_Surface* owned) {
  std::unique_ptr<SDL_Surface, Free> given(owned);
  if (!given) throw std::runtime_error(SDL_GetError());
  if (given->format->format == SDL_PIXELFORMAT_RGBA32) {
    surface_ = std::move(given);
  } else {
    surface_.reset(SDL_ConvertSurfaceFormat(given.get(), SDL_PIXELFORMAT_RGBA32, 0));
  }
}

Picture Picture::load(const std::filesystem::path& file) { return Picture(IMG_Load(file.c_str())); }

void Picture::save(const std::filesystem::path& file) const {
  std::FILE* out = std::fopen(file.c_str(), "wb");
  // IMG_SavePNG_RW doesn't notice a full disk.
  bool saved = out && IMG_SavePNG_RW(surface_.get(), SDL_RWFromFP(out, SDL_FALSE), 1) == 0 &&
               !std::ferror(out);
  if (out && std::fclose(out) != 0) saved = false;
  if (!saved)
    throw std::filesystem::filesystem_error("cannot write", file, {errno, std::generic_category()});
}

void Picture::lay(const Picture& other, int x, int y) {
  int right = std::min(width(), x + other.width()), bottom = std::min(height(), y + other.height());
  for (int v = std::max(0, y); v < bottom; ++v) {
    for (int u = std::max(0, x); u < right; ++u) {
      const uint8_t* from = other.at(u - x, v - y);
      uint8_t* to = at(u, v);
      int over = from[3] * 255, under = to[3] * (255 - from[3]), sum = over + under;
      if (from[3] == 0) continue;
      for (int i = 0; i < 3; ++i) to[i] = (from[i] * over + to[i] * under + sum / 2) / sum;
      to[3] = (sum + 127) / 255;
    }
  }
}

Picture Picture::shrunk(int times) const {
  Picture small(width() / times, height() / times);
  for (int y = 0; y < small.height(); ++y)
    for (int x = 0; x < small.width(); ++x) {
      int sums[4] = {};  // colours by their alpha
      for (int i = 0; i < times * times; ++i) {
        const uint8_t* point = at(x * times + i % times, y * times + i / times);
        for (int c = 0; c < 3; ++c) sums[c] += point[c] * point[3];
        sums[3] += point[3];
      }
      uint8_t* mean = small.at(x, y);
      for (int c = 0; c < 3 && sums[3] != 0; ++c) mean[c] = static_cast<uint8_t>(sums[c] / sums[3]);
      mean[3] = static_cast<uint8_t>(sums[3] / (times * times));
    }
  return small;
}

Picture drawSvg(const std::string& shapes, const std::string& definitions, int width, int height) {
  std::string size = std::to_string(width) + "\" height=\"" + std::to_string(height);
  std::string text = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size + "\"><defs>" +
                     definitions + "</defs>" + shapes + "</svg>";
  SDL_RWops* source = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
  SDL_Surface* drawn = IMG_LoadSVG_RW(source);
  SDL_RWclose(source);
  return Picture(drawn);
}
