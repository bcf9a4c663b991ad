#include "platform/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdio>

#include "platform/settings.h"

namespace platform {
namespace {

std::string below(const std::string& folder, std::string_view name) {
  if (folder.empty()) return std::string(name);
  std::string path = folder;
  if (path.back() != '/') path += '/';
  return path.append(name);
}

class File {
 public:
  // It never waits, as a pipe in the place of a file would have it do.
  File(const char* path, int flags)
      : m_descriptor(open(path, flags | O_CLOEXEC | O_NONBLOCK, 0644)) {}
  ~File() { close(); }
  File(const File&) = delete;
  File& operator=(const File&) = delete;

  bool isOpen() const { return m_descriptor >= 0; }
  int descriptor() const { return m_descriptor; }
  bool close() {
    const int descriptor = m_descriptor;
    m_descriptor = -1;
    return descriptor < 0 || ::close(descriptor) == 0;
  }

 private:
  int m_descriptor;
};

bool writeAll(int descriptor, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = write(descriptor, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    bytes.remove_prefix(static_cast<size_t>(written));
  }
  return true;
}

constexpr size_t kPiece = 65536;

// A save that holds little yet is mostly zeros: long runs of them become holes in the file, which
// reads the same and takes no time to write.
bool isHole(std::string_view piece) {
  static const std::string zeros(kPiece, '\0');
  return piece == zeros;
}

bool writeSparse(int descriptor, std::string_view bytes) {
  const auto size = static_cast<off_t>(bytes.size());
  for (; !bytes.empty(); bytes.remove_prefix(std::min(kPiece, bytes.size()))) {
    const std::string_view piece = bytes.substr(0, kPiece);
    if (isHole(piece) ? lseek(descriptor, kPiece, SEEK_CUR) < 0 : !writeAll(descriptor, piece))
      return false;
  }
  return ftruncate(descriptor, size) == 0;
}

}  // namespace

std::string savePath(std::string_view name) { return below(settings().saves, name); }

std::string assetPath(std::string_view name) {
  if (!name.empty() && name.front() == '/') return std::string(name);
  return below(settings().assets, name);
}

std::optional<std::string> readAsset(std::string_view name) { return readFile(assetPath(name)); }

bool assetExists(std::string_view name) {
  struct stat info {};
  return stat(assetPath(name).c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

ReadResult readFile(const std::string& path, std::string& bytes, size_t most) {
  bytes.clear();
  File file(path.c_str(), O_RDONLY);
  if (!file.isOpen())
    return errno == ENOENT || errno == ENOTDIR ? ReadResult::missing : ReadResult::failed;
  struct stat info {};
  if (fstat(file.descriptor(), &info) != 0 || !S_ISREG(info.st_mode)) return ReadResult::failed;
  bytes.resize(static_cast<size_t>(std::min<uintmax_t>(info.st_size, most)));
  size_t filled = 0;
  while (filled < bytes.size()) {
    const ssize_t got = read(file.descriptor(), bytes.data() + filled, bytes.size() - filled);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) return ReadResult::failed;
    if (got == 0) break;
    filled += static_cast<size_t>(got);
  }
  bytes.resize(filled);
  return ReadResult::read;
}

std::optional<std::string> readFile(const std::string& path) {
  std::string bytes;
  if (readFile(path, bytes) != ReadResult::read) return std::nullopt;
  return bytes;
}

// The folder itself is not synced: that takes longer than a frame. After a power cut the name may
// still stand for the old file, which is whole.
bool writeFile(const std::string& path, std::string_view bytes) {
  const std::string fresh = path + ".new";
  File file(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC);
  const bool stored = file.isOpen() && writeSparse(file.descriptor(), bytes) &&
                      fdatasync(file.descriptor()) == 0 && file.close() &&
                      std::rename(fresh.c_str(), path.c_str()) == 0;
  if (stored) return true;
  const int error = errno;
  file.close();
  unlink(fresh.c_str());
  errno = error;
  return false;
}

size_t roomFor(std::string_view bytes) {
  size_t room = 0;
  for (size_t start = 0; start < bytes.size(); start += kPiece) {
    const std::string_view piece = bytes.substr(start, kPiece);
    if (!isHole(piece)) room += piece.size();
  }
  return room;
}

bool isPlainName(std::string_view name) {
  return !name.empty() && name.find_first_of("/\\") == std::string_view::npos && name != "." &&
         name.find("..") == std::string_view::npos && name.find('\0') == std::string_view::npos;
}

}  // namespace platform
