#pragma once

#include "picture.h"
#include "sheet.h"

// How far a frame reaches around its origin.
struct Extent {
  double left = 0, top = 0, right = 0, bottom = 0;
  void include(const Frame& frame);
};

// Draws a frame of a sheet into a picture as the game would, its origin at x, y.
void drawFrame(Picture& target, const Picture& texture, const Frame& frame, double x, double y,
               double zoom);
