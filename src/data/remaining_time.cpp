#include "data/remaining_time.h"

#include <algorithm>
#include <cstdio>
#include <limits>

#include "platform/clock.h"

int GetRemainTime(std::int64_t start, std::int64_t length) {
  const std::int64_t longest = std::clamp<std::int64_t>(length, 0, std::numeric_limits<int>::max());
  return static_cast<int>(std::clamp<std::int64_t>(start + length - platform::now(), 0, longest));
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
