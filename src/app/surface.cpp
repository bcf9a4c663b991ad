#include "app/surface.h"

#include <cmath>

#include "platform/clock.h"
#include "platform/picture.h"
#include "platform/runtime.h"
#include "render/quad.h"

PVRTVec2 CXSurface::m_vSize{platform::designWidth, platform::designHeight};

void CXSurface::OnLandScape(tpoint* quad) {
  for (int i = 0; i < 4; ++i) quad[i].y = m_vSize.y - quad[i].y;
}

void CXSurface::OnLandScape(float&, float& y) { y = m_vSize.y - y; }
void CXSurface::OnLandScape(PVRTVec2& point) { point.y = m_vSize.y - point.y; }

void CXSurface::OnBeginClip(const PVRTVec4& rect) {
  if (rect.z == 0 || rect.w == 0) return;
  const platform::Size frame = platform::frameSize();
  const float x = static_cast<float>(frame.width) / m_vSize.x;
  const float y = static_cast<float>(frame.height) / m_vSize.y;
  platform::clip(static_cast<int>(rect.x * x), static_cast<int>((m_vSize.y - rect.y - rect.w) * y),
                 static_cast<int>(rect.z * x), static_cast<int>(rect.w * y));
}

void CXSurface::OnEndClip(const PVRTVec4& rect) {
  if (rect.z != 0 && rect.w != 0) platform::clipOff();
}

int CXSurface::IsRandom(float range, float chance, float* roll) {
  if (chance == 0) return 0;
  const float rolled = std::fmod(static_cast<float>(platform::random()), range);
  if (roll != nullptr) *roll = rolled;
  return rolled < chance;
}

int CXSurface::IsRandom(float range, float low, float high, float* roll) {
  const float rolled = std::fmod(static_cast<float>(platform::random()), range);
  if (roll != nullptr) *roll = rolled;
  return low <= rolled && rolled < high;
}
