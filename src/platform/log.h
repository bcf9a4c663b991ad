#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Writes one line to the log, printf style. A line break at the end is dropped.
void log(const char* format, ...) __attribute__((format(printf, 1, 2)));
// The same for what a player has to know who starts the game in a terminal: it stands there always.
void warn(const char* format, ...) __attribute__((format(printf, 1, 2)));

// A player's code opens the cloud backup, so logs show only its beginning.
std::string masked(std::string_view code);

// The last lines written, oldest first; tests read them.
const std::vector<std::string>& logLines();
void clearLog();

}  // namespace platform
