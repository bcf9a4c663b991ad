#pragma once

#include <cstdint>
#include <string>

// The seconds left of a wait that was started at `start`: 0 when it is over or was never started,
// and never more than its length, also after the clock was set back.
int GetRemainTime(std::int64_t start, std::int64_t length);
// A wait that starts in the future, since the clock was set back, starts now: it would last until
// the date has caught up. True when `start` has changed and is to be saved.
bool StartNowIfAhead(int& start);

// How waits are written: "59: 59" for those below an hour, "01:59:59" for others.
std::string GetMinutesText(int seconds);
std::string GetHoursText(int seconds, const char* between = ":");
