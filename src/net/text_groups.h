#pragma once

#include <initializer_list>
#include <string>
#include <variant>

#include "data/tokens.h"

// Delimiters of the server's files
inline constexpr const char* kLines = "\t\n\r";  // a text may hold blanks
inline constexpr const char* kWords = " \t\n\r";
inline const std::string kWholeNumbers = std::string(Tokens::kNumbersOnly) + ".";  // 1.2 is two

// Many of the server's files are groups of fields: a "#" in the place of a group ends the file, and
// each group overwrites the one before. The function reads one and tells whether it was whole.
// False for a text that ends before its mark.
template <class ReadGroup>
bool ReadGroups(Tokens& tokens, ReadGroup readGroup) {
  do {
    if (!readGroup()) return false;
  } while (!tokens.IsEnd() && !tokens.IsEndMark());
  return tokens.IsEndMark();
}

// Fills the fields in their order; false when the text ends before the last.
using XTextField = std::variant<std::string*, int*, float*>;
bool ReadFields(Tokens& tokens, std::initializer_list<XTextField> fields);

inline bool ReadGroups(Tokens tokens, std::initializer_list<XTextField> fields) {
  return ReadGroups(tokens, [&] { return ReadFields(tokens, fields); });
}
