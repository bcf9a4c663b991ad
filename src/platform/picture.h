#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/vectors.h"

struct SDL_Texture;

namespace platform {

// A picture in graphics memory. Its colours are multiplied by alpha. Whoever loads the same file
// gets the same texture; it is freed with its last holder.
class Texture {
 public:
  Texture(SDL_Texture* handle, int width, int height, std::string file);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int width() const { return m_width; }
  int height() const { return m_height; }
  const std::string& file() const { return m_file; }
  // Null once the runtime that loaded the texture has gone; nothing is drawn then.
  SDL_Texture* handle() const { return m_handle; }
  void release();

 private:
  SDL_Texture* m_handle;
  int m_width;
  int m_height;
  std::string m_file;
};

// Null when the file is missing or no picture. Relative names lie in the assets folder.
std::shared_ptr<Texture> loadTexture(const std::string& file);
// Other threads read these meanwhile, for `loadTexture`. They take the place of those named before.
void expectTextures(const std::vector<std::string>& files);
std::vector<std::shared_ptr<Texture>> loadedTextures();

enum class Factor : uint8_t { zero, one, srcAlpha, srcColor, oneMinusSrcAlpha };

struct Colour {
  uint8_t r = 255, g = 255, b = 255, a = 255;
};

// Four corners in design units from the bottom left: bottom left, bottom right, top left, top
// right. Texture coordinates run from 0 to 1, v downwards.
struct Quad {
  PVRTVec2 corners[4]{};
  PVRTVec2 texels[4]{};
  Colour colour;
};

// How everything after this is mixed with what lies below.
void blend(Factor source, Factor target);
void drawQuad(const Texture& texture, const Quad& quad);
// Shapes in one colour, as given: it is not multiplied by alpha.
void drawPoint(const PVRTVec2& at, Colour colour);
void drawLine(const PVRTVec2& from, const PVRTVec2& to, Colour colour);
void fillRect(const PVRTVec2& bottomLeft, const PVRTVec2& topRight, Colour colour);
void fillPolygon(const PVRTVec2* points, int count, Colour colour);
// Frame pixels from the bottom left.
void clip(int left, int bottom, int width, int height);
void clipOff();

struct Image {
  int width = 0;
  int height = 0;
  std::vector<uint8_t> rgb;
  Colour at(int x, int y) const;  // from the top left
};

// The picture of the last frame, or of the running one as far as it is drawn.
Image readFrame();
// Both write a PNG file; pixels go row by row from the top left.
bool writePicture(const std::string& file, const Image& image);
bool writePicture(const std::string& file, int width, int height, const Colour* pixels);

// Everything drawn, for tests.
struct DrawRecord {
  enum Kind { quad, point, line, rectangle, polygon, label } kind = quad;
  std::string texture;  // file of a quad, text of a label
  Factor source = Factor::one, target = Factor::zero;
  std::vector<PVRTVec2> corners;
  std::vector<PVRTVec2> texels;
  Colour colour;
};
// Records into `records` until called with null.
void traceDraws(std::vector<DrawRecord>* records);

}  // namespace platform
