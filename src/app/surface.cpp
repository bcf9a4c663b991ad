#include "app/surface.h"

#include <cmath>
#include <cstdint>

#include "platform/clock.h"
#include "platform/picture.h"
#include "platform/runtime.h"
#include "render/quad.h"

namespace {

// fmod of a random number, which as a float is nearly always a multiple of 4: chances of 1 to 4 %
// are all one of 4 %, and the game is balanced with it. Ranges are whole nearly always, and then
// the same remainder comes much quicker from whole numbers: units roll many times a frame.
float Roll(float range) {
  const auto number = static_cast<float>(platform::random());
  const auto whole = static_cast<int64_t>(range >= 1 && range <= 1e6f ? range : 0);
  if (whole == 0 || static_cast<float>(whole) != range) return std::fmod(number, range);
  return static_cast<float>(static_cast<int64_t>(number) % whole);
}

}  // namespace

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
  const float rolled = Roll(range);
  if (roll != nullptr) *roll = rolled;
  return rolled < chance;
}

int CXSurface::IsRandom(float range, float low, float high, float* roll) {
  const float rolled = Roll(range);
  if (roll != nullptr) *roll = rolled;
  return low <= rolled && rolled < high;
}
