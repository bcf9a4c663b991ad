#pragma once

#include <string_view>

// Cuts the game's text tables into tokens. Runs of delimiters count as one.
class Tokens {
 public:
  // Blanks, punctuation and all letters: of the packaged tables only the numbers remain.
  static const char* const kNumbersOnly;

  explicit Tokens(std::string_view text, std::string_view delimiters = kNumbersOnly);

  // Goes on to the next token; false at the end of the text, and from then on.
  bool Next();
  // The present token; empty before the first and after the last.
  std::string_view Get() const { return m_token; }
  int Int() const { return ToInt(m_token); }
  float Float() const { return ToFloat(m_token); }
  bool IsEndMark() const { return m_token == "#"; }

  // The number at the front of a token, 0 when there is none. Too large ones are cut to the range.
  static int ToInt(std::string_view token);
  static float ToFloat(std::string_view token);

 private:
  bool IsDelimiter(char c) const { return m_isDelimiter[static_cast<unsigned char>(c)]; }

  std::string_view m_text;  // not yet cut
  std::string_view m_token;
  bool m_isDelimiter[256] = {};
};
