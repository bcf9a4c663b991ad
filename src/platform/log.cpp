#include "platform/log.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <mutex>

namespace platform {
namespace {

constexpr size_t kKeptLines = 4096;

struct Log {
  std::mutex mutex;
  std::vector<std::string> lines;
  bool echo = std::getenv("GAME_LOG") != nullptr;
};

Log& book() {
  static Log log;
  return log;
}

void write(bool echo, const char* format, va_list arguments) {
  char text[1024];
  std::vsnprintf(text, sizeof text, format, arguments);
  std::string line = text;
  while (!line.empty() && line.back() == '\n') line.pop_back();

  Log& target = book();
  std::lock_guard lock(target.mutex);
  if (echo || target.echo) std::fprintf(stderr, "%s\n", line.c_str());
  if (target.lines.size() >= kKeptLines)
    target.lines.erase(target.lines.begin(), target.lines.begin() + kKeptLines / 2);
  target.lines.push_back(std::move(line));
}

}  // namespace

void log(const char* format, ...) {
  va_list arguments;
  va_start(arguments, format);
  write(false, format, arguments);
  va_end(arguments);
}

void warn(const char* format, ...) {
  va_list arguments;
  va_start(arguments, format);
  write(true, format, arguments);
  va_end(arguments);
}

std::string masked(std::string_view code) {
  return std::string(code.substr(0, 4)) + (code.size() > 4 ? "..." : "");
}

const std::vector<std::string>& logLines() { return book().lines; }

void clearLog() {
  std::lock_guard lock(book().mutex);
  book().lines.clear();
}

}  // namespace platform
