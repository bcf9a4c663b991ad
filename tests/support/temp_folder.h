#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

// A fresh folder that goes with its owner.
class TempFolder {
 public:
  TempFolder();
  ~TempFolder();
  TempFolder(const TempFolder&) = delete;
  TempFolder& operator=(const TempFolder&) = delete;

  std::string path(std::string_view name = {}) const { return (m_path / name).string(); }
  // Writes a file, with the folders on its way.
  void write(std::string_view name, std::string_view bytes) const;
  // All files that lie directly in it, by name.
  std::map<std::string, std::string> contents() const;

 private:
  std::filesystem::path m_path;
};
