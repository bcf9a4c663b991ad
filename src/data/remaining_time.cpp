#include "data/remaining_time.h"

#include <algorithm>
#include <limits>

#include "platform/clock.h"

int GetRemainTime(std::int64_t start, std::int64_t length) {
  const std::int64_t longest = std::clamp<std::int64_t>(length, 0, std::numeric_limits<int>::max());
  return static_cast<int>(std::clamp<std::int64_t>(start + length - platform::now(), 0, longest));
}
