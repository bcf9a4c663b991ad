#include "texts.h"

#include <array>
#include <cstdlib>
#include <sstream>
#include <stdexcept>

#include "words.h"

namespace {

// In the order of the game's language numbers.
constexpr std::array<const char*, 9> languageFiles = {"en", "ko", "ru", "pt", "vi",
                                                      "th", "es", "de", "fr"};

// The game's reader would split or cut these.
bool isSafe(const std::string& text) {
  return text.find_first_of("\t{}") == std::string::npos && text.find("//") == std::string::npos;
}

}  // namespace

Texts::Texts(const std::filesystem::path& folder) {
  for (const Line& line : readLines(folder / "tables.txt"))
    tables_[line.whole(0)] = {line.word(1), line.whole(2)};
  for (const char* name : languageFiles) {
    languages_.emplace_back();
    std::filesystem::path file = folder / (std::string(name) + ".txt");
    readLanguage(file, languages_.back());
    expectAllLines(languages_.back(), file.filename().string());
  }
}

// Forgotten lines would speak the first language in the middle of another.
void Texts::expectAllLines(const std::map<int, Lines>& tables, const std::string& file) const {
  for (const auto& [table, lines] : languages_[0])
    for (const auto& [line, words] : lines) {
      auto found = tables.find(table);
      if (found == tables.end() || !found->second.count(line))
        throw std::runtime_error(file + ": lacks " + std::to_string(table) + ":" +
                                 std::to_string(line) + " " + words);
    }
}

void Texts::readLanguage(const std::filesystem::path& file, std::map<int, Lines>& tables) {
  int number = 0;
  for (const std::string& text : split(readText(file), '\n')) {
    ++number;
    if (text.empty() || text[0] == '#') continue;
    size_t colon = text.find(':'), blank = text.find(' ');
    std::string where = file.filename().string() + ":" + std::to_string(number);
    if (colon == std::string::npos || blank == std::string::npos || blank < colon)
      throw std::runtime_error(where + ": expected TABLE:LINE TEXT");
    int table = std::atoi(text.c_str()), line = std::atoi(text.c_str() + colon + 1);
    std::string words = text.substr(blank + 1);
    if (!tables_.count(table) || line >= tables_[table].lines)
      throw std::runtime_error(where + ": tables.txt has no such line");
    if (!isSafe(words)) throw std::runtime_error(where + ": the game cannot read this text");
    if (!tables[table].emplace(line, words).second) throw std::runtime_error(where + ": twice");
  }
}

std::string Texts::line(size_t language, int table, int number) const {
  for (size_t source : {language, size_t{0}}) {
    auto lines = languages_[source].find(table);
    if (lines == languages_[source].end()) continue;
    auto found = lines->second.find(number);
    if (found != lines->second.end()) return found->second;
  }
  return "-";  // an empty line would vanish and shift all others
}

void Texts::write(const std::filesystem::path& folder) const {
  for (const auto& [number, table] : tables_) {
    std::ostringstream out;
    for (size_t language = 0; language < languages_.size(); ++language) {
      out << "{\n";
      for (int i = 0; i < table.lines; ++i) out << line(language, number, i) << "\n";
      out << "}\n";
    }
    out << "#\n";
    writeText(folder / (table.file + ".txt"), out.str());
  }
}
