#pragma once

#include <filesystem>

#include "art.h"
#include "captions.h"

// Writes the game's five fonts of drawn letters: one cell per letter, three rows of 26.
void writeGlyphs(const std::filesystem::path& folder, const Art& art, Captions& captions);
