#pragma once

#include "platform/vectors.h"

class CXObj;

// A rectangle turned about its centre.
struct XRectOBB {
  void Set(const PVRTVec3& centre, const PVRTVec3& size, const PVRTVec3& rotation) {
    vCentre = centre;
    vSize = size;
    vRotate = rotation;
  }
  PVRTVec3 vCentre{0, 0, 0};
  PVRTVec3 vSize{0, 0, 0};
  PVRTVec3 vRotate{0, 0, 0};  // z in degrees
};

// The geometric tests of the battle, all in the plane of the field.
class CXCollide {
 public:
  // Touching edges overlap; an empty rectangle overlaps nothing.
  static bool IsRect2D(float x1, float y1, float w1, float h1, float x2, float y2, float w2,
                       float h2) {
    if (w1 == 0 || h1 == 0 || w2 == 0 || h2 == 0) return false;
    return !(x1 > x2 + w2 || x1 + w1 < x2 || y1 > y2 + h2 || y1 + h1 < y2);
  }
  static bool IsRect2D(const PVRTVec4& a, const PVRTVec4& b) {
    return IsRect2D(a.x, a.y, a.z, a.w, b.x, b.y, b.z, b.w);
  }
  static bool IsRect2D(const XRectOBB* a, const XRectOBB* b);
  static bool IsRectOBB(const CXObj* a, float x1, float y1, float w1, float h1, const CXObj* b,
                        float x2, float y2, float w2, float h2);
  static bool IsLength2D(const PVRTVec2& a, const PVRTVec2& b, float radius);
  static bool IsLength3D(const PVRTVec3& a, const PVRTVec3& b, float radius);
  // Distance from min on and below max; with min >= max only the lower bound counts.
  static bool IsDistance(const PVRTVec3& a, const PVRTVec3& b, float min, float max);
};
