#pragma once

#include <filesystem>

// Writes the tile map that every battle is fought on, from the markers in the description.
void writeBattlefield(const std::filesystem::path& description, const std::filesystem::path& file);
