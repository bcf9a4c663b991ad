#pragma once

// Shared among the sources of the platform layer only.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/picture.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace platform {
struct DrawRecord;
}

namespace platform::internal {

// Milliseconds of a clock that runs by frames; empty while the real one counts.
std::optional<int64_t>& ownClock();

// Null while there is no runtime.
SDL_Renderer* renderer();
SDL_Window* window();
bool hidden();
// Frame pixels for one design unit, across and down.
float scaleX();
float scaleY();

// picture.cpp: sends the quads gathered so far; call before drawing past the batch.
void flush();
void beginFrame();
void closePictures();
// Where to note what is drawn; null while nobody listens.
std::vector<DrawRecord>* trace();
// Draws a picture whose colours are multiplied by alpha, at frame pixels from the top left.
void drawPixels(SDL_Texture* texture, float x, float y, float w, float h, uint8_t r, uint8_t g,
                uint8_t b, uint8_t a);

void traceLabel(const std::string& text, const PVRTVec2& position, Colour colour);

// request.cpp
void openRequests();
void moveRequests();    // as far as they get without waiting
void deliverReplies();  // of those that have finished
void closeRequests();

// sound.cpp
void openSound();
void beginSounds();  // of a frame
void closeSound();

// label.cpp
void openLabels();
void closeLabels();

// device.cpp: message boxes and toasts over the scene. `closeNotice` answers whether there was one,
// which then took the touch or the back key.
void drawNotices();
void closeNotices();
bool closeNotice();

// entrybox.cpp: who receives typed text.
struct TextTarget {
  virtual ~TextTarget() = default;
  virtual bool listens() const = 0;
  virtual void typed(const std::string& text) = 0;
  virtual void erased() = 0;
  virtual void entered() = 0;
};
void setTextTarget(TextTarget* target);
TextTarget* textTarget();

}  // namespace platform::internal
