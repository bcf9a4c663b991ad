#pragma once

#include <cstdint>

class CXGameUIPopUp;

// The newest popup with buttons, or null.
const CXGameUIPopUp* FindQuestion();

// What takes the player's presses in the battle view, as a number that only the same screen has:
// another window, page of the shop or notice has another one.
std::uint64_t GetShownScreen();
