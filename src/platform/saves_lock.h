#pragma once

#include <string>

namespace platform {

// Keeps the folder of the saves for one game at a time: of two, the last one to save would undo
// what the other has saved. It ends with the process, in whatever way that ends.
class SavesLock {
 public:
  // Makes the folder if it is missing.
  explicit SavesLock(const std::string& folder);
  ~SavesLock();
  SavesLock(const SavesLock&) = delete;
  SavesLock& operator=(const SavesLock&) = delete;

  // Why the game can't use the folder; empty when it can.
  const std::string& error() const { return m_error; }

 private:
  int m_descriptor = -1;
  std::string m_error;
};

}  // namespace platform
