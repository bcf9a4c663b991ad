#include "data/remaining_time.h"

#include <algorithm>
#include <cstdio>
#include <limits>

#include "platform/clock.h"

namespace {

// Starts are saved in 32 bits, which end in 2038: the difference wraps around with them.
int GetSecondsSince(std::int64_t start) { return static_cast<int>(platform::now() - start); }

}  // namespace

int GetRemainTime(std::int64_t start, std::int64_t length) {
  if (start == 0) return 0;
  const std::int64_t longest = std::clamp<std::int64_t>(length, 0, std::numeric_limits<int>::max());
  return static_cast<int>(std::clamp<std::int64_t>(length - GetSecondsSince(start), 0, longest));
}

bool StartNowIfAhead(int& start) {
  if (start == 0 || GetSecondsSince(start) >= 0) return false;
  start = static_cast<int>(platform::now());
  return true;
}

std::string GetMinutesText(int seconds) {
  char text[16];
  std::snprintf(text, sizeof text, "%02d: %02d", seconds / 60 % 60, seconds % 60);
  return text;
}

std::string GetHoursText(int seconds, const char* between) {
  char text[48];
  std::snprintf(text, sizeof text, "%02d%s%02d%s%02d", seconds / 3600, between, seconds / 60 % 60,
                between, seconds % 60);
  return text;
}
