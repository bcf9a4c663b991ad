#include "data/tokens.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <limits>
#include <string>
#include <type_traits>

const char* const Tokens::kNumbersOnly =
    " ,\t\n\r(){}[];:=_/|%abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

Tokens::Tokens(std::string_view text, std::string_view delimiters) : m_text(text) {
  for (const char c : delimiters) m_isDelimiter[static_cast<unsigned char>(c)] = true;
  m_isDelimiter[0] = true;
  Next();
}

void Tokens::Next() {
  m_last = m_text;
  size_t begin = 0;
  while (begin < m_text.size() && IsDelimiter(m_text[begin])) ++begin;
  size_t end = begin;
  while (end < m_text.size() && !IsDelimiter(m_text[end])) ++end;
  m_token = m_text.substr(begin, end - begin);
  m_text.remove_prefix(std::min(end + 1, m_text.size()));
}

void Tokens::CutAnew(std::string_view delimiters) {
  Tokens other(m_last, delimiters);
  m_token = other.m_token;
  m_text = other.m_text;
}

int Tokens::Int() {
  const int value = ToInt(m_token);
  Next();
  return value;
}

float Tokens::Float() {
  const float value = ToFloat(m_token);
  Next();
  return value;
}

uint64_t Tokens::Uint64() {
  const uint64_t value = ToUint64(m_token);
  Next();
  return value;
}

namespace {

// Also what from_chars leaves: numbers that are too large, or too near to 0
float ReadFloat(std::string_view text) {
  const std::string number(text.substr(0, text.find_first_not_of("+-.0123456789eE \t")));
  using Limits = std::numeric_limits<float>;
  return std::clamp(std::strtof(number.c_str(), nullptr), Limits::lowest(), Limits::max());
}

template <class T>
T Number(std::string_view text) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
  if (text.size() > 1 && text.front() == '+' && text[1] != '-') text.remove_prefix(1);
  T value{};
  const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
  if (result.ec != std::errc::result_out_of_range) return value;
  if constexpr (std::is_same_v<T, float>) return ReadFloat(text);
  return text.front() == '-' ? std::numeric_limits<T>::lowest() : std::numeric_limits<T>::max();
}

}  // namespace

int Tokens::ToInt(std::string_view text) { return Number<int>(text); }

uint64_t Tokens::ToUint64(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t");
  const bool isNegative = first != std::string_view::npos && text[first] == '-';
  return isNegative ? static_cast<uint64_t>(Number<int64_t>(text)) : Number<uint64_t>(text);
}

float Tokens::ToFloat(std::string_view text) {
  // The names of special values are no numbers here.
  const size_t first = text.find_first_not_of("+- \t");
  const bool isNumber = first != std::string_view::npos &&
                        std::string_view(".0123456789").find(text[first]) != std::string_view::npos;
  if (!isNumber) return 0;
#ifdef __cpp_lib_to_chars
  return Number<float>(text);
#else  // the library reads whole numbers only
  return ReadFloat(text);
#endif
}
