#pragma once

#include <algorithm>
#include <string_view>

namespace platform {

// False for the bytes that continue a letter of a UTF-8 text.
constexpr bool beginsLetter(char byte) { return (byte & 0xc0) != 0x80; }

// The beginning of a text, as many whole letters as `most` bytes hold.
constexpr std::string_view cutText(std::string_view text, size_t most) {
  if (text.size() <= most) return text;
  while (most > 0 && !beginsLetter(text[most])) --most;
  return text.substr(0, most);
}

// Takes the first letter off a text that isn't empty. A broken byte is a letter of its own.
inline char32_t takeLetter(std::string_view& text) {
  const auto first = static_cast<unsigned char>(text[0]);
  const size_t length = first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : first >= 0xc0 ? 2 : 1;
  const size_t taken = std::min(length, text.size());
  char32_t letter = length == 1 ? first : first & (0xff >> (length + 1));
  for (const char next : text.substr(1, taken - 1)) letter = letter << 6 | (next & 0x3f);
  text.remove_prefix(taken);
  return letter;
}

}  // namespace platform
