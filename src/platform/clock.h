#pragma once

#include <cstdint>
#include <ctime>

namespace platform {

// Seconds since 1970. With a start time in the settings the clock moves only with the frames.
int64_t now();
// The same in milliseconds.
int64_t nowMilliseconds();
std::tm localTime();
std::tm localTime(int64_t seconds);
// Jumps the clock of a game that runs by its own time.
void addSeconds(int64_t seconds);

// Random numbers from 0 to 2^31 - 1. The range is part of the game's balance: chances are rolled
// as a remainder of these numbers.
int random();
void seedRandom(uint32_t seed);

}  // namespace platform
