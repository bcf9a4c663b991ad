#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// The descriptions are plain text: a line is a list of words between blanks, "quotes" keep blanks
// in a word, a # that starts a word begins a remark.
struct Line {
  std::string file;
  int number = 0;
  std::vector<std::string> words;

  bool has(size_t i) const { return i < words.size(); }
  const std::string& word(size_t i) const;
  double value(size_t i) const;
  double toNumber(const std::string& part) const;  // of a word
  int whole(size_t i) const { return static_cast<int>(value(i)); }
  // The words that follow `key`, up to `count`; empty when the line does not hold it.
  std::string after(std::string_view key, std::string_view otherwise) const;
  double after(std::string_view key, double otherwise) const;
  [[noreturn]] void fail(const std::string& why) const;
};

std::string readText(const std::filesystem::path& file);
void writeText(const std::filesystem::path& file, std::string_view text);
std::vector<std::string> splitWords(std::string_view text);
std::vector<Line> readLines(const std::filesystem::path& file);
std::vector<std::string> split(std::string_view text, char separator);
std::vector<int> numbers(const std::string& text);  // of "1-7,9,12-14"
double toNumber(const std::string& word);
