#pragma once

// Ids as the tables write them: single ones and ranges, "10 12 16-18".
template <class Function>
constexpr void ForEachID(const char* text, Function function) {
  const auto readNumber = [&text] {
    int number = 0;
    while (*text >= '0' && *text <= '9') number = number * 10 + (*text++ - '0');
    return number;
  };
  while (*text) {
    const int first = readNumber();
    int last = first;
    if (*text == '-') {
      ++text;
      last = readNumber();
    }
    for (int id = first; id <= last; ++id) function(id);
    while (*text == ' ') ++text;
  }
}
