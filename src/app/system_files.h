#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct XGameUIFileTXT {
  std::string m_strText;
};

// The texts of all screens in every language, and the small conversions between texts and numbers.
class CXSystemFiles {
 public:
  static constexpr int kTables = 46;
  static constexpr int kGroups = 10;  // one per language code, and a spare one

  CXSystemFiles();
  virtual ~CXSystemFiles() = default;

  // The whole text file `name` + ".txt"; nothing when it is missing.
  std::optional<std::string> Load(const std::string& name);
  // Reads a file into a table, unless the table is loaded.
  void LoadFileTXT(const std::string& name, int table);
  // Replaces a table. A file holds one block "{ ... }" for each language, one text a line; "#" ends
  // it.
  void LoadData(std::string_view file, int table);
  // Line `line` of a table in the current language; empty when there is none.
  std::string GetGameUIFileTXT(int table, int line);
  void ResetGameUIFileTXT(int table);
  void ResetAllGameUIFileTXT();

  static std::string ToString(int value);
  static std::string ToString(unsigned long long value);
  static std::string ToString(float value);
  static std::string ToString(const std::string& value) { return value; }
  static int ToInt(const std::string& text);
  static float ToFloat(const std::string& text);
  // 1,234,567
  static std::string GetComma(uint64_t number);
  static std::string GetComma(int number);  // below nothing it shows nothing
  static std::string GetComma(const std::string& text);
  // 123M
  static std::string GetMKFont(uint64_t number);
  static int GetStringCountSpaces(std::string_view text);
  static int GetStringCountReturn(std::string_view text);
  // Length in UTF-16 units, as the limits of typed names count.
  static int GetConvertStringLength(std::string_view text);
  // Empties a text that has `limit` units or more.
  static void SetConvertStringLength(std::string& text, int limit);
  static char* ToLower(char* text, char stop);
  static char* ToUpper(char* text, char stop);

 private:
  using Group = std::vector<XGameUIFileTXT>;
  std::array<std::array<Group, kGroups>, kTables> m_vXGameUIFileTXT;
};
