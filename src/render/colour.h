#pragma once

#include <algorithm>

#include "platform/picture.h"
#include "platform/vectors.h"

// A colour of 0 to 1 in bytes. Effects ask for more than the full value now and then.
inline platform::Colour ToBytes(const PVRTVec4& colour) {
  const auto byte = [](float value) {
    return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255.0f);
  };
  return {byte(colour.r), byte(colour.g), byte(colour.b), byte(colour.a)};
}
