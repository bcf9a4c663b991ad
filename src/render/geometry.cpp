#include "render/geometry.h"

#include <cmath>

namespace {

// The default projection centre: the middle of the screen, a little above its upper edge.
constexpr float kCentreX = 568;
constexpr float kCentreY = -60;

}  // namespace

float CXGeometry::MulSinf(float v, float radians) { return v * std::sin(radians); }
float CXGeometry::MulCosf(float v, float radians) { return v * std::cos(radians); }

void CXGeometry::SetRotationAxis(float x, float y, float z) {
  m_fLocalRotate_AxisX = x;
  m_fLocalRotate_AxisY = y;
  m_fLocalRotate_AxisZ = z;
}

float CXGeometry::OnRotationf(float& x, float& y, float& z, float a, float b, float c) {
  const float dx = x - m_fLocalRotate_AxisX;
  const float dy = y - m_fLocalRotate_AxisY;
  const float dz = z - m_fLocalRotate_AxisZ;
  const float x1 = MulCosf(dx, b) - MulSinf(dz, b);
  const float z1 = MulSinf(dx, b) + MulCosf(dz, b);
  const float y2 = MulCosf(dy, a) + MulSinf(z1, a);
  x = m_fLocalRotate_AxisX + MulCosf(x1, c) - MulSinf(y2, c);
  y = m_fLocalRotate_AxisY + MulSinf(x1, c) + MulCosf(y2, c);
  z = m_fLocalRotate_AxisZ - MulSinf(dy, a) + MulCosf(z1, a);
  return y;
}

void CXGeometry::Reset() {
  SetRotationAxis(0, 0, GetGameModeProjZ());
  SetProj(kCentreX, kCentreY, GetGameModeProjZ());
}

void CXGeometry::SetProj(float x, float y, float z) {
  PROJ_AXIS_X = x;
  PROJ_AXIS_Y = y;
  PROJ_AXIS_Z = z;
}
