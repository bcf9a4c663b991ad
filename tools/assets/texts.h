#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// The texts that the game shows: tables of lines, one block for every language. The descriptions
// hold a line each of "table:line text", and every language has all lines of the first. Only names
// that were added from elsewhere may be missing: those are the same everywhere.
class Texts {
 public:
  explicit Texts(const std::filesystem::path& folder);
  // A line of the first language that comes from elsewhere; a line in its file holds over it.
  void add(int table, int line, const std::string& text) {
    languages_[0][table].emplace(line, text);
  }
  void write(const std::filesystem::path& folder) const;

 private:
  using Lines = std::map<int, std::string>;
  struct Table {
    std::string file;
    int lines = 0;
  };
  void readLanguage(const std::filesystem::path& file, std::map<int, Lines>& tables);
  void expectAllLines(const std::map<int, Lines>& tables, const std::string& file) const;
  std::string line(size_t language, int table, int number) const;

  std::map<int, Table> tables_;
  std::vector<std::map<int, Lines>> languages_;
};
