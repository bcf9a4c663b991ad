#include "words.h"

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>

const std::string& Line::word(size_t i) const {
  if (!has(i)) fail("a word is missing");
  return words[i];
}

double Line::value(size_t i) const { return toNumber(word(i)); }

double Line::toNumber(const std::string& part) const try {
  return ::toNumber(part);
} catch (const std::runtime_error& error) {
  fail(error.what());
}

std::string Line::after(std::string_view key, std::string_view otherwise) const {
  for (size_t i = 0; i + 1 < words.size(); ++i)
    if (words[i] == key) return words[i + 1];
  return std::string(otherwise);
}

double Line::after(std::string_view key, double otherwise) const {
  std::string found = after(key, "");
  return found.empty() ? otherwise : toNumber(found);
}

void Line::fail(const std::string& why) const {
  throw std::runtime_error(file + ":" + std::to_string(number) + ": " + why);
}

std::string readText(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("cannot read " + file.string());
  return {std::istreambuf_iterator<char>(in), {}};
}

void writeText(const std::filesystem::path& file, std::string_view text) {
  if (!(std::ofstream(file, std::ios::binary) << text << std::flush))
    throw std::filesystem::filesystem_error("cannot write", file, {errno, std::generic_category()});
}

std::vector<std::string> splitWords(std::string_view text) {
  std::vector<std::string> words;
  size_t at = 0;
  while ((at = text.find_first_not_of(" \t\r", at)) != std::string_view::npos) {
    if (text[at] == '#' && (at + 1 == text.size() || text[at + 1] == ' ')) break;
    bool quoted = text[at] == '"';
    size_t start = quoted ? at + 1 : at;
    size_t end = quoted ? text.find('"', start) : text.find_first_of(" \t\r", start);
    if (end == std::string_view::npos) end = text.size();
    words.emplace_back(text.substr(start, end - start));
    at = std::min(text.size(), end + (quoted ? 1 : 0));
  }
  return words;
}

std::vector<Line> readLines(const std::filesystem::path& file) {
  std::vector<Line> lines;
  int number = 0;
  for (const std::string& text : split(readText(file), '\n')) {
    ++number;
    Line line{file.filename().string(), number, splitWords(text)};
    if (!line.words.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

std::vector<std::string> split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  size_t at = 0;
  while (true) {
    size_t end = text.find(separator, at);
    parts.emplace_back(text.substr(at, end - at));
    if (end == std::string_view::npos) return parts;
    at = end + 1;
  }
}

std::vector<int> numbers(const std::string& text) {
  std::vector<int> all;
  for (const std::string& part : split(text, ',')) {
    std::vector<std::string> ends = split(part, '-');
    for (int i = static_cast<int>(toNumber(ends[0])); i <= toNumber(ends.back()); ++i)
      all.push_back(i);
  }
  return all;
}

double toNumber(const std::string& word) {
  char* end = nullptr;
  double value = std::strtod(word.c_str(), &end);
  if (word.empty() || *end != 0) throw std::runtime_error("not a number: " + word);
  return value;
}
