#pragma once

#include <string>
#include <vector>

#include "platform/vectors.h"

namespace platform {

// A finger on the screen, in design units with the origin at the bottom left.
struct Touch {
  PVRTVec2 at{0, 0};
  PVRTVec2 before{0, 0};
};

enum class TouchPhase { began, moved, ended, cancelled };

inline constexpr int backKey = 6;

// Input made by a driver or a test, in design units from the top left. It takes the same way as
// fingers and keys do and arrives in the next frame.
void press(float x, float y, int finger = 0);
void drag(float x, float y, int finger = 0);
void release(float x, float y, int finger = 0);
void tap(float x, float y);
void back();
void type(const std::string& text);
void enter();

// The keys that stand for fingers on the battle's controls press them in the next frame only: asked
// for in each frame that shows the controls. They can always be let go.
void keysSteer();

}  // namespace platform
