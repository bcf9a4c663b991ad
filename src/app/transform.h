#pragma once

#include "platform/vectors.h"

// Small helpers for steps, limits and comparisons.
class CXTransform {
 public:
  // The step that covers `rate` of the way; equal values leave `step` alone.
  static void Delta(float& step, float from, float to, float rate);
  static void Delta(PVRTVec3& step, const PVRTVec3& from, const PVRTVec3& to, float rate);
  static float RoundOff(float x);
  static float RoundDown(float x);
  static float RoundUp(float x);
  static void SetEpsilon(float& v);
  static int IsEpsilonCompare(float a, float b);
  // A lower bound.
  static void SetZeroCount(float& v, float least);
  static void SetZeroCount(int& v, int least);
  // Keeps an index within `low` to `count` - 1.
  static void GetLimitedParams(int& v, int low, int count);
};

class CXPVRTVec3 : public PVRTVec3 {
 public:
  CXPVRTVec3(float x, float y, float z) : PVRTVec3(x, y, z) {}
  explicit CXPVRTVec3(const PVRTVec3& v) : PVRTVec3(v) {}
};

class CXPVRTVec2 : public PVRTVec2 {
 public:
  CXPVRTVec2(float x, float y) : PVRTVec2(x, y) {}
  explicit CXPVRTVec2(const PVRTVec2& v) : PVRTVec2(v) {}
};

// Local time, field by field; a null pointer asks for nothing.
class CXSystemTime {
 public:
  static void GetHourMin(int* hour, int* minute);
  static void GetYDay(int* yday, int* year);
  static void GetWeek(int* wday);
};
