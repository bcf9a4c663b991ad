/*
 * Takes the place of the C library's rename, so that each success copies the save folder to a
 * temporary one, and later plays these copies back in order.
 */
#include "support/saves_at_kills.h"

#include <fcntl.h>

#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

std::function<void()> g_onReplaced;

}  // namespace

// The game's own calls come here too, before those of the C library.
extern "C" int rename(const char* from, const char* to) noexcept {
  // Calling rename here would recurse without end.
  const int result = renameat(AT_FDCWD, from, AT_FDCWD, to);
  if (result == 0 && g_onReplaced) g_onReplaced();
  return result;
}

SavesAtKills::SavesAtKills(const TempFolder& saves) : m_saves(saves) {
  Keep();
  g_onReplaced = [this] { Keep(); };
}

SavesAtKills::~SavesAtKills() { g_onReplaced = nullptr; }

void SavesAtKills::ForEach(const std::function<void()>& look) {
  // Unhooked first: a rename within `look` would otherwise add to m_states during the loop over
  // it.
  g_onReplaced = nullptr;
  for (const auto& state : m_states) {
    for (const auto& file : fs::directory_iterator(m_saves.path())) fs::remove_all(file);
    fs::copy(state->path(), m_saves.path(), fs::copy_options::recursive);
    look();
  }
}

void SavesAtKills::Keep() {
  m_states.push_back(std::make_unique<TempFolder>());
  fs::copy(m_saves.path(), m_states.back()->path(), fs::copy_options::recursive);
}
