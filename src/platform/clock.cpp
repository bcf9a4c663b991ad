#include "platform/clock.h"

#include <chrono>
#include <random>

#include "platform/internal.h"

namespace platform {
namespace {

std::mt19937& generator() {
  static std::mt19937 engine;
  return engine;
}

}  // namespace

int64_t nowMilliseconds() {
  if (const auto& own = internal::ownClock()) return *own;
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

int64_t now() { return nowMilliseconds() / 1000; }

std::tm localTime() { return localTime(now()); }

std::tm localTime(int64_t seconds) {
  const std::time_t time = static_cast<std::time_t>(seconds);
  std::tm result{};
  if (internal::ownClock())
    gmtime_r(&time, &result);  // the same day everywhere
  else
    localtime_r(&time, &result);
  return result;
}

void addSeconds(int64_t seconds) {
  if (auto& own = internal::ownClock()) *own += seconds * 1000;
}

int random() { return static_cast<int>(generator()() >> 1); }

void seedRandom(uint32_t seed) { generator().seed(seed); }

}  // namespace platform
