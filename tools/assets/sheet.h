#pragma once

#include <filesystem>
#include <vector>

// A sprite sheet's description as the game reads it: animations of frames, frames of modules, each
// module a piece of the texture.
struct Box {
  int left = 0, top = 0, right = 0, bottom = 0;
};

struct Module {
  Box source;
  int x = 0, y = 0;          // top left corner, from the frame's origin
  int rotate = 0;            // degrees clockwise, about the piece's centre
  int mirror = 0;            // 1: left and right swapped
  int code = 0;              // see-through or glowing drawing
  int growX = 0, growY = 0;  // extra size in percent, applied from the top left corner
};

struct Frame {
  Box hit;  // attack rectangle of a unit, touch area of a button
  Box hit2;
  int delay = 0;  // hundredths of a tick; 0: the animation's
  std::vector<Module> modules;
};

struct Animation {
  int delay = 300;  // hundredths of a tick per frame
  std::vector<Frame> frames;
};

struct Sheet {
  int width = 0, height = 0;  // of the texture
  std::vector<Animation> animations;
};

void writeSheet(const std::filesystem::path& file, const Sheet& sheet);
Sheet readSheet(const std::filesystem::path& file);
