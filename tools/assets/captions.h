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

  struct Letter {
    Picture picture;
    int baseline;  // from the picture's upper edge
  };
  // One letter of the given height, stretched sideways but never wider than `width`.
  Letter drawLetter(const std::string& letter, int size, double stretch, int width,
                    const std::string& colour, int outline);

 private:
  TTF_Font* font(int size);
  Picture render(TTF_Font* face, const std::string& text, const std::string& colour, int outline);

  std::filesystem::path file_;
  std::map<int, TTF_Font*> fonts_;
  std::mutex lock_;  // the font library does not share
};
