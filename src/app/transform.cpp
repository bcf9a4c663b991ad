#include "app/transform.h"

#include <cmath>

#include "platform/clock.h"

namespace {
constexpr float kEpsilon = 1.1920929e-7f;
}

void CXTransform::Delta(float& step, float from, float to, float rate) {
  if (from != to) step = (to - from) * rate;
}

void CXTransform::Delta(PVRTVec3& step, const PVRTVec3& from, const PVRTVec3& to, float rate) {
  Delta(step.x, from.x, to.x, rate);
  Delta(step.y, from.y, to.y, rate);
  Delta(step.z, from.z, to.z, rate);
}

float CXTransform::RoundOff(float x) { return std::floor(x + 0.5f); }
float CXTransform::RoundDown(float x) { return std::floor(x); }
float CXTransform::RoundUp(float x) { return std::ceil(x); }

void CXTransform::SetEpsilon(float& v) { v += kEpsilon; }
int CXTransform::IsEpsilonCompare(float a, float b) { return std::fabs(a - b) <= kEpsilon; }

void CXTransform::SetZeroCount(float& v, float least) {
  if (v < least) v = least;
}

void CXTransform::SetZeroCount(int& v, int least) {
  if (v < least) v = least;
}

void CXTransform::GetLimitedParams(int& v, int low, int count) {
  if (v < low)
    v = low;
  else if (v > count - 1)
    v = count - 1;
}

void CXSystemTime::GetHourMin(int* hour, int* minute) {
  const std::tm time = platform::localTime();
  if (hour != nullptr) *hour = time.tm_hour;
  if (minute != nullptr) *minute = time.tm_min;
}

void CXSystemTime::GetYDay(int* yday, int* year) {
  const std::tm time = platform::localTime();
  if (yday != nullptr) *yday = time.tm_yday;
  if (year != nullptr) *year = time.tm_year;
}

void CXSystemTime::GetWeek(int* wday) {
  if (wday != nullptr) *wday = platform::localTime().tm_wday;
}
