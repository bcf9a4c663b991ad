/*
 * Creates a folder of its own below the system's temporary one, writes and reads files there as
 * raw bytes, and deletes the whole folder at the end.
 */
#include "support/temp_folder.h"

#include <cstdlib>
#include <fstream>
#include <stdexcept>

TempFolder::TempFolder() {
  std::string name = (std::filesystem::temp_directory_path() / "game-test-XXXXXX").string();
  // The call replaces the X's in `name` itself, so the path is known only afterwards.
  if (mkdtemp(name.data()) == nullptr) throw std::runtime_error("no temporary folder");
  m_path = name;
}

TempFolder::~TempFolder() {
  // With an error code remove_all reports failures there instead of throwing out of the
  // destructor.
  std::error_code ignored;
  std::filesystem::remove_all(m_path, ignored);
}

void TempFolder::write(std::string_view name, std::string_view bytes) const {
  const std::filesystem::path file = m_path / name;
  std::filesystem::create_directories(file.parent_path());
  std::ofstream(file, std::ios::binary) << bytes;
}

std::map<std::string, std::string> TempFolder::contents() const {
  std::map<std::string, std::string> files;
  for (const auto& entry : std::filesystem::directory_iterator(m_path)) {
    if (!entry.is_regular_file()) continue;
    std::ifstream file(entry.path(), std::ios::binary);
    files[entry.path().filename().string()] = {std::istreambuf_iterator<char>(file), {}};
  }
  return files;
}
