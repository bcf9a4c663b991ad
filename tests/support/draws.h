#pragma once

#include <vector>

#include "platform/picture.h"

using Draws = std::vector<platform::DrawRecord>;

// Everything that is drawn while `draw` runs.
template <class Draw>
Draws Trace(Draw&& draw) {
  Draws draws;
  platform::traceDraws(&draws);
  draw();
  platform::traceDraws(nullptr);
  return draws;
}
