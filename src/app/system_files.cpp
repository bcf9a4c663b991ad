/*
 * Cuts text files into tables of lines, one group for each language, and serves a line by table,
 * current language and line number. The constructor fills the start tables through LoadFileTXT,
 * which reads the asset and gives it to LoadData; a reset table can be loaded again the same way.
 * The static helpers keep no state.
 */
#include "app/system_files.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "app/text_tables.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/utf8.h"

namespace {

// The space has to stay first: GetStringCountReturn cuts it off to count only the others.
constexpr std::string_view kSpaces = " \t\n\v\f\r";

// Walks a text by delimiters that may change from token to token.
class TextCutter {
 public:
  // Only views the text, so the text must outlive the cutter and its tokens.
  explicit TextCutter(std::string_view text) : m_text(text) {}

  // Runs of delimiters give no empty tokens: with line breaks as delimiters, "\n\nA\nB" gives A,
  // then B, then false.
  bool Next(std::string_view delimiters) {
    const size_t start = m_text.find_first_not_of(delimiters);
    if (start == std::string_view::npos) return false;
    m_text.remove_prefix(start);
    const size_t length = std::min(m_text.find_first_of(delimiters), m_text.size());
    token = m_text.substr(0, length);
    // Drops the delimiter behind the token too; the last token may have none, and the minimum
    // keeps the cut inside the text.
    m_text.remove_prefix(std::min(length + 1, m_text.size()));
    return true;
  }

  std::string_view token;

 private:
  std::string_view m_text;
};

// One line of a table as the screens show it; empty when the line is only a comment. Two slashes at
// the very start are text.
std::string ToEntry(std::string_view token) {
  std::string text(token);
  std::replace(text.begin(), text.end(), '\\', '\n');
  const size_t comment = text.find("//");
  if (comment == std::string::npos || comment == 0) return text;
  // Takes away the character before the slashes as well, so "Gold //x" becomes "Gold". The
  // position is at least 1 here, so the subtraction cannot wrap.
  text.resize(comment - 1);
  if (text.find_first_not_of(kSpaces) == std::string::npos) text.clear();
  return text;
}

int CountOf(std::string_view text, std::string_view characters) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), [&](char c) {
    return characters.find(c) != std::string_view::npos;
  }));
}

template <class Change>
char* ChangeUntil(char* text, char stop, Change change) {
  // Works in place and leaves the stop character and what follows as they are. The text has to end
  // in a zero unless it holds the stop character.
  for (char* c = text; *c != 0 && *c != stop; ++c) *c = change(*c);
  return text;
}

}  // namespace

CXSystemFiles::CXSystemFiles() {
  struct Files {
    const char* pattern;
    int count;
    int table;  // of the first file
  };
  constexpr Files kStartFiles[] = {
      {"context%02d", 19, kTextCostumes},          {"context_wave%02d", 1, kTextWaves},
      {"context_suits%02d", 2, kTextSuits},        {"context_mechanic%02d", 1, kTextWalkers},
      {"context_heroname%02d", 4, kTextHeroNames},
  };
  for (const Files& files : kStartFiles) {
    for (int i = 0; i < files.count; ++i) {
      char name[64];
      std::snprintf(name, sizeof(name), files.pattern, i + 1);
      // File numbers start at 1 and tables follow one another: the two suits files fill kTextSuits
      // and the table after it.
      LoadFileTXT(name, files.table + i);
    }
  }
}

std::optional<std::string> CXSystemFiles::Load(const std::string& name) {
  if (name.empty()) return std::nullopt;
  return platform::readAsset(name + ".txt");
}

void CXSystemFiles::LoadFileTXT(const std::string& name, int table) {
  // The first group alone tells whether a table is loaded. A missing file leaves it empty, so the
  // next call tries again.
  if (table < 0 || table >= kTables || !m_vXGameUIFileTXT[table][0].empty()) return;
  if (const auto file = Load(name)) LoadData(*file, table);
}

void CXSystemFiles::LoadData(std::string_view file, int table) {
  // A closing brace is no delimiter inside a block, so it arrives as a token of its own and ends
  // the group. Between blocks it is skipped like the opening one.
  constexpr std::string_view kLine = "{\t\n\r\b";
  constexpr std::string_view kFirstLine = "{}\t\n\r\b";
  auto& groups = m_vXGameUIFileTXT[table];
  for (Group& texts : groups) texts.clear();
  int group = 0;
  TextCutter cutter(file);
  bool more = cutter.Next(kLine);
  while (more) {
    if (cutter.token == "}") {
      platform::log("#end \n\n");
      // Counts the group first, so reading stops after the last one. The token fetched here is
      // already the first line of the next block, hence the jump back without another Next.
      more = ++group < kGroups && cutter.Next(kFirstLine) && cutter.token != "#";
      continue;
    }
    Group& texts = groups[group];
    platform::log("context_%02d, [%d] %.*s", table + 1, static_cast<int>(texts.size()),
                  static_cast<int>(cutter.token.size()), cutter.token.data());
    std::string text = ToEntry(cutter.token);
    // Dropped comment lines take no line number, and neither do empty lines, which the cutter
    // skips. A line holding one space does count and keeps its place.
    if (!text.empty()) texts.push_back({std::move(text)});
    more = cutter.Next(kLine);
  }
}

std::string CXSystemFiles::GetGameUIFileTXT(int table, int line) {
  static_assert(LANGUAGE_COUNT <= kGroups);
  // Asked on every call, so a change of language needs no reloading.
  const int language = CXGameUIParams::GetInstPtr()->GetLanguageCode();
  if (table < 0 || table >= kTables || language < 0 || language >= kGroups) return {};
  const Group& texts = m_vXGameUIFileTXT[table][language];
  if (line < 0 || line >= static_cast<int>(texts.size())) return {};
  return texts[line].m_strText;
}

void CXSystemFiles::ResetGameUIFileTXT(int table) {
  if (table < 0 || table >= kTables || m_vXGameUIFileTXT[table][0].empty()) return;
  for (Group& texts : m_vXGameUIFileTXT[table]) texts.clear();
}

void CXSystemFiles::ResetAllGameUIFileTXT() {
  for (int table = 0; table < kTables; ++table) ResetGameUIFileTXT(table);
}

std::string CXSystemFiles::ToString(int value) { return std::to_string(value); }
std::string CXSystemFiles::ToString(unsigned long long value) { return std::to_string(value); }

std::string CXSystemFiles::ToString(float value) {
  char text[32];
  // %g keeps six significant digits: 0.5 stays "0.5", but 1234567 becomes "1.23457e+06".
  std::snprintf(text, sizeof(text), "%g", static_cast<double>(value));
  return text;
}

int CXSystemFiles::ToInt(const std::string& text) {
  // Reads leading digits, so "12abc" gives 12 and a text without a number 0. Clamping matters
  // where long is wider than int.
  return static_cast<int>(
      std::clamp<long>(std::strtol(text.c_str(), nullptr, 10), INT_MIN, INT_MAX));
}

float CXSystemFiles::ToFloat(const std::string& text) {
  const float value = std::strtof(text.c_str(), nullptr);
  // Words such as "inf" and "nan" parse as numbers, and "1e99" overflows to infinity; all of these
  // become 0.
  return std::isfinite(value) ? value : 0.0f;
}

std::string CXSystemFiles::GetComma(const std::string& text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    out += text[i];
    const size_t after = text.size() - i - 1;
    // A comma follows a digit when the digits left are a multiple of three but not none: in
    // 1234567 six are left after the 1 and three after the 4.
    if (after > 0 && after % 3 == 0) out += ',';
  }
  return out;
}

std::string CXSystemFiles::GetComma(uint64_t number) { return GetComma(std::to_string(number)); }

std::string CXSystemFiles::GetComma(int number) {
  // Negative numbers show as "0"; cast directly they would wrap to huge ones.
  return GetComma(static_cast<uint64_t>(std::max(number, 0)));
}

std::string CXSystemFiles::GetMKFont(uint64_t number) {
  constexpr char kUnits[] = {'K', 'M', 'G', 'T', 'E'};
  // Up to five digits stay in full: 99999 gives "99,999", while 123456 gives "123K", the rest
  // being cut off, not rounded.
  if (number < 100'000) return GetComma(number);
  uint64_t limit = 100'000'000;
  uint64_t unit = 1000;
  size_t letter = 0;
  // Moves up a letter once the count would need six digits: 99,999,999 is still "99,999K", but
  // 123,456,789 is "123M". The letter test must come first, because at the last letter the limit
  // has wrapped past 64 bits.
  while (letter + 1 < std::size(kUnits) && number >= limit) {
    limit *= 1000;
    unit *= 1000;
    ++letter;
  }
  return GetComma(number / unit) + kUnits[letter];
}

int CXSystemFiles::GetStringCountSpaces(std::string_view text) { return CountOf(text, kSpaces); }

int CXSystemFiles::GetStringCountReturn(std::string_view text) {
  return CountOf(text, kSpaces.substr(1));
}

// Letters from 0x10000 up take two units, a surrogate pair in UTF-16. Letters are taken off the
// local view, so the caller's text stays whole.
int CXSystemFiles::GetConvertStringLength(std::string_view text) {
  int length = 0;
  while (!text.empty()) length += platform::takeLetter(text) < 0x10000 ? 1 : 2;
  return length;
}

void CXSystemFiles::SetConvertStringLength(std::string& text, int limit) {
  // The limit itself is already too long: with 10, nine units stay and ten are cleared entirely,
  // not shortened.
  if (GetConvertStringLength(text) >= limit) text.clear();
}

char* CXSystemFiles::ToLower(char* text, char stop) {
  // Changes ASCII letters only, so the bytes of other UTF-8 letters pass unchanged.
  return ChangeUntil(text, stop, [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
}

char* CXSystemFiles::ToUpper(char* text, char stop) {
  return ChangeUntil(text, stop, [](char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; });
}
