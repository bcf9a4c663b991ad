#pragma once

#include <SDL_ttf.h>

#include <filesystem>
#include <map>
#include <mutex>
#include <string>

#include "picture.h"

// Short texts drawn into the pictures: outlined, in the font of the game's buttons.
class Captions {
 public:
  explicit Captions(const std::filesystem::path& font);
  ~Captions();
  Captions(const Captions&) = delete;
  Captions& operator=(const Captions&) = delete;

  Picture draw(const std::string& text, int size, const std::string& colour, int outline);

 private:
  TTF_Font* font(int size);

  std::filesystem::path file_;
  std::map<int, TTF_Font*> fonts_;
  std::mutex lock_;  // the font library does not share
};
