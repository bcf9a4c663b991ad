#include "platform/saves_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>

namespace platform {

SavesLock::SavesLock(const std::string& folder) {
  const std::filesystem::path path = folder;
  std::error_code error;
  std::filesystem::create_directories(path, error);
  if (!error) m_descriptor = open((path / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (m_descriptor < 0 || access(path.c_str(), W_OK) != 0)
    m_error = "Nothing can be saved in " + folder + ": " +
              (error ? error.message() : std::strerror(errno));
  // Where files can't be locked the game plays all the same.
  else if (flock(m_descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
    m_error = "The game is running already with the saves in " + folder;
}

SavesLock::~SavesLock() {
  if (m_descriptor >= 0) close(m_descriptor);
}

}  // namespace platform
