#pragma once

#include <cstdint>
#include <string_view>

// Cuts the game's text tables into tokens and reads them one after the other. Runs of delimiters
// count as one.
class Tokens {
 public:
  // Blanks, punctuation and all letters: of the packaged tables only the numbers remain.
  static const char* const kNumbersOnly;

  // Stands on the first token.
  explicit Tokens(std::string_view text, std::string_view delimiters = kNumbersOnly);

  bool IsEnd() const { return m_token.empty(); }
  // The present token; empty at the end of the text.
  std::string_view Get() const { return m_token; }
  bool IsEndMark() const { return m_token == "#"; }
  void Next();
  // Cuts the present token once more, from where the last one ended, and only at these delimiters.
  void CutAnew(std::string_view delimiters);

  // The present token as a number, 0 when it is none; and on to the next.
  int Int();
  float Float();
  uint64_t Uint64();

  // The number at the front of a text. Too large ones are cut to the range.
  static int ToInt(std::string_view text);
  static uint64_t ToUint64(std::string_view text);  // -1 becomes the highest one, and so on
  static float ToFloat(std::string_view text);

 private:
  bool IsDelimiter(char c) const { return m_isDelimiter[static_cast<unsigned char>(c)]; }

  std::string_view m_text;  // not yet cut
  std::string_view m_last;  // what the present token was cut from
  std::string_view m_token;
  bool m_isDelimiter[256] = {};
};
