#pragma once

#include <SDL_surface.h>

#include <filesystem>
#include <memory>
#include <string>

// A picture in memory: four bytes a point, red first, alpha not multiplied in.
class Picture {
 public:
  Picture() = default;
  Picture(int width, int height);
  explicit Picture(SDL_Surface* owned);  // any format; converted

  static Picture load(const std::filesystem::path& file);
  void save(const std::filesystem::path& file) const;

  int width() const { return surface_ ? surface_->w : 0; }
  int height() const { return surface_ ? surface_->h : 0; }
  uint8_t* at(int x, int y) const {
    return static_cast<uint8_t*>(surface_->pixels) + y * surface_->pitch + x * 4;
  }
  // Lays `other` over this picture, its top left corner at x, y.
  void lay(const Picture& other, int x, int y);
  // So many times smaller, each point the mean of those it stands for.
  Picture shrunk(int times) const;

 private:
  struct Free {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
  };
  std::unique_ptr<SDL_Surface, Free> surface_;
};

// Draws the inside of an SVG document. Names its gradients may use come from `definitions`.
Picture drawSvg(const std::string& shapes, const std::string& definitions, int width, int height);
