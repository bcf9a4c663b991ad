#pragma once

#include "platform/vectors.h"

struct tpoint;

// The design surface, 1136 by 640 with the origin at the top left, and the dice.
class CXSurface {
 public:
  static PVRTVec2 GetSize() { return m_vSize; }

  // Turns a point over between the design surface (y down) and the platform (y up).
  static void OnLandScape(tpoint* quad);
  static void OnLandScape(float& x, float& y);
  static void OnLandScape(PVRTVec2& point);

  // Limits drawing to a rectangle (x, y, width, height); one without size changes nothing.
  static void OnBeginClip(const PVRTVec4& rect);
  static void OnEndClip(const PVRTVec4& rect);

  // Rolls a remainder of `range` and tells whether it is below `chance`; 0 rolls nothing.
  static int IsRandom(float range, float chance, float* roll = nullptr);
  static int IsRandom(float range, float low, float high, float* roll);

  static PVRTVec2 m_vSize;
};
