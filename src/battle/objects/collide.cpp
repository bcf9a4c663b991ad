/*
 * Answers overlap and distance questions without keeping any state. Turned rectangles are
 * projected onto the directions of their edges, and one direction that shows a gap proves them
 * apart. Distances are compared as squares, which spares the root.
 */
#include "battle/objects/collide.h"

#include <cmath>

#include "battle/objects/obj.h"

namespace {

constexpr float kPi = 3.1415927f;

// The two half-axes of a turned rectangle.
struct HalfAxes {
  explicit HalfAxes(const XRectOBB& box) {
    const float angle = box.vRotate.z * kPi / 180;
    const float c = std::cos(angle), s = std::sin(angle);
    u = {box.vSize.x * c / 2, box.vSize.x * s / 2};
    v = {-box.vSize.y * s / 2, box.vSize.y * c / 2};
  }
  PVRTVec2 u, v;
};

float Dot(const PVRTVec2& a, const PVRTVec2& b) { return a.x * b.x + a.y * b.y; }

// Do the boxes overlap along one half-axis of the first?
bool Overlap(const PVRTVec2& axis, const HalfAxes& other, const PVRTVec2& distance) {
  // The axis is half an edge, so its length is also the reach of its own box. The test is strict:
  // boxes 4 and 2 wide, 3 apart, give 3 < 2 + 1, so touching does not count here, unlike in the
  // IsRect2D for upright rectangles.
  const float length = std::sqrt(Dot(axis, axis));
  if (length == 0) return false;  // a rectangle without area
  const PVRTVec2 n = axis / length;
  return std::fabs(Dot(distance, n)) <
         length + std::fabs(Dot(other.u, n)) + std::fabs(Dot(other.v, n));
}

XRectOBB MakeOBB(const CXObj* obj, float x, float y, float w, float h) {
  // A flipped object is mirrored left to right, which turns 30 degrees into 150.
  const float angle = obj->m_XRenderDESC.m_iFlip ? 180 - obj->m_vRotate.z : obj->m_vRotate.z;
  return {{x + w / 2, y + h / 2, 0}, {w, h, 0}, {0, 0, angle}};
}

}  // namespace

bool CXCollide::IsRect2D(const XRectOBB* a, const XRectOBB* b) {
  const HalfAxes axesA(*a), axesB(*b);
  const PVRTVec2 distance = {b->vCentre.x - a->vCentre.x, b->vCentre.y - a->vCentre.y};
  return Overlap(axesB.u, axesA, distance) && Overlap(axesB.v, axesA, distance) &&
         Overlap(axesA.u, axesB, distance) && Overlap(axesA.v, axesB, distance);
}

bool CXCollide::IsRectOBB(const CXObj* a, float x1, float y1, float w1, float h1, const CXObj* b,
                          float x2, float y2, float w2, float h2) {
  const XRectOBB boxA = MakeOBB(a, x1, y1, w1, h1);
  const XRectOBB boxB = MakeOBB(b, x2, y2, w2, h2);
  return IsRect2D(&boxA, &boxB);
}

bool CXCollide::IsLength2D(const PVRTVec2& a, const PVRTVec2& b, float radius) {
  const PVRTVec2 d = a - b;
  // The sign is tested because squaring would turn a negative radius into a valid one.
  return radius > 0 && Dot(d, d) < radius * radius;
}

bool CXCollide::IsLength3D(const PVRTVec3& a, const PVRTVec3& b, float radius) {
  const PVRTVec3 d = a - b;
  return radius > 0 && d.x * d.x + d.y * d.y + d.z * d.z < radius * radius;
}

bool CXCollide::IsDistance(const PVRTVec3& a, const PVRTVec3& b, float min, float max) {
  if (min == 0 && max == 0) return false;
  // Height z is left out here, though IsLength3D counts it.
  const float x = a.x - b.x, y = a.y - b.y;
  const float square = x * x + y * y;
  if (square < min * min) return false;
  return min >= max || square < max * max;
}
