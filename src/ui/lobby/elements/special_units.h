#pragma once

#include <string>

// What makes a unit special, by its card; empty for most. The pages are those of the power-up
// panel: 1 life, 2, 3 and 5 attacks.
std::string GetSpecialText(int card);
std::string GetSpecialText(int card, int page);
