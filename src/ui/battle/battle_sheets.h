#pragma once

#include <string>

struct VXSPRITE;

// Sheets that are loaded outside the view's bank, for one battle or one window. They are found by
// iIndex.

// "enemy%02d" with its number, as all sheet files are called.
std::string SheetName(const char* pattern, int number);

// Has the first pictures of the bank read while the game still builds its parts.
void ExpectFirstSheets();
// The same for the landscape of the battle that is about to begin.
void ExpectBackground();

// Texture `name` with the description `description` (empty: none). Null when the texture is
// missing. Whoever asks for it frees it.
VXSPRITE* LoadOwnSheet(const std::string& name, const std::string& description, int id);
void FreeOwnSheet(VXSPRITE* sheet);
