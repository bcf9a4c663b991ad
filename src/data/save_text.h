#pragma once

#include <algorithm>
#include <string_view>

// Copies a text into a field of a save record, which always keeps its end.
template <size_t N>
void SetText(char (&field)[N], std::string_view text) {
  std::fill_n(field, N, '\0');
  text.copy(field, N - 1);
}
