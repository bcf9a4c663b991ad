#pragma once

#include <cstdint>

// The seconds left of a wait that was started at `start`: 0 when it is over or was never started,
// and never more than its length, also after the clock was set back.
int GetRemainTime(std::int64_t start, std::int64_t length);
