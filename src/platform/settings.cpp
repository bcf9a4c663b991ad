#include "platform/settings.h"

#include <sstream>

#include "platform/files.h"
#include "platform/log.h"

namespace platform {
namespace {

std::string trimmed(const std::string& text) {
  const size_t first = text.find_first_not_of(" \t\r");
  if (first == std::string::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

// "link3" and "leaderboard0" name entries of a list.
template <size_t N>
bool setEntry(std::array<std::string, N>& list, const std::string& name, const std::string& prefix,
              const std::string& value) {
  if (name.size() != prefix.size() + 1 || name.compare(0, prefix.size(), prefix) != 0) return false;
  const size_t index = static_cast<size_t>(name.back() - '0');
  if (index >= N) return false;
  list[index] = value;
  return true;
}

void apply(const std::string& name, const std::string& value, Settings& settings) {
  if (name == "assets")
    settings.assets = value;
  else if (name == "server")
    settings.server = value;
  else if (name == "replies")
    settings.replies = value;
  else if (name == "errorPageMarker")
    settings.errorPageMarker = value;
  else if (name == "supportMail")
    settings.supportMail = value;
  else if (!setEntry(settings.links, name, "link", value) &&
           !setEntry(settings.leaderboards, name, "leaderboard", value))
    log("unknown setting \"%s\"", name.c_str());
}

}  // namespace

void readSettings(const std::string& file, Settings& settings) {
  const auto text = readFile(file);
  if (!text) return;
  std::istringstream lines(*text);
  for (std::string line; std::getline(lines, line);) {
    line = trimmed(line);
    const size_t cut = line.find('=');
    if (line.empty() || line[0] == '#' || cut == std::string::npos) continue;
    apply(trimmed(line.substr(0, cut)), trimmed(line.substr(cut + 1)), settings);
  }
}

}  // namespace platform
