#pragma once

#include <filesystem>

#include "jobs.h"

// Writes short synthesised effects and music loops, under the names that the game asks for. They
// hold plain wave data whatever the ending says: players go by the content.
void writeSounds(const std::filesystem::path& description, const std::filesystem::path& folder,
                 Jobs& jobs);
