#pragma once

#include <cmath>

#include "platform/vectors.h"
#include "render/quad.h"

// Turns of a whole quad, in degrees; an angle of 0 costs nothing.

inline float Radians(float degrees) { return degrees * 0.017453292f; }

inline void Turn(tpoint (&quad)[4], const PVRTVec2& centre, float degrees) {
  if (degrees == 0) return;
  const float cosine = std::cos(Radians(degrees));
  const float sine = std::sin(Radians(degrees));
  for (tpoint& corner : quad) {
    const float x = corner.x - centre.x;
    const float y = corner.y - centre.y;
    corner.x = centre.x + x * cosine - y * sine;
    corner.y = centre.y + x * sine + y * cosine;
  }
}

// Tips the quad over about a level line: seen from the front it gets lower.
inline void TiltY(tpoint (&quad)[4], float centre, float degrees) {
  if (degrees == 0) return;
  const float cosine = std::cos(Radians(degrees));
  for (tpoint& corner : quad) corner.y = centre + (corner.y - centre) * cosine;
}

// The same about an upright line: it gets narrower.
inline void TiltX(tpoint (&quad)[4], float centre, float degrees) {
  if (degrees == 0) return;
  const float cosine = std::cos(Radians(degrees));
  for (tpoint& corner : quad) corner.x = centre + (corner.x - centre) * cosine;
}
