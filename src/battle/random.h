#pragma once

#include "platform/clock.h"

// A roll from 0 to range - 1. Sheets may lack what is asked for, so a range may be 0: then 0.
inline int RandomBelow(int range) { return range > 0 ? platform::random() % range : 0; }

// The same for a size in whole steps.
inline float RandomWithin(float size) {
  return static_cast<float>(RandomBelow(static_cast<int>(size)));
}
