#pragma once

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Positions, sizes and colours. A new vector is unset: declare members and variables with {}.
using PVRTVec2 = glm::vec2;
using PVRTVec3 = glm::vec3;
using PVRTVec4 = glm::vec4;

// The direction of a vector; a zero vector stays zero.
inline PVRTVec3 normalised(const PVRTVec3& v) {
  const float length = glm::length(v);
  return length > 0.0f ? v / length : PVRTVec3{0, 0, 0};
}
