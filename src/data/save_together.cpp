#include "data/save_together.h"

#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <string>
#include <utility>
#include <vector>

#include "data/file_io.h"
#include "platform/files.h"

namespace {

// It holds all records, each behind its file's name and its size, until they are in their files.
std::string GetPath() { return platform::savePath("xfileio_together.csv"); }

constexpr size_t kHead = 64;  // at most, of a name and a size

void Pack(std::string& packed, std::string_view file, std::string_view record) {
  const std::uint64_t size = record.size();
  packed.append(file).push_back('\0');
  packed.append(reinterpret_cast<const char*>(&size), sizeof size).append(record);
}

struct XLeftSave {
  std::string_view strFile, strRecord;
};

// None of a file that breaks off or is something else: half a record would replace a whole one.
std::vector<XLeftSave> Unpack(std::string_view packed) {
  std::vector<XLeftSave> saves;
  while (!packed.empty()) {
    const std::string_view file = packed.substr(0, packed.find('\0'));
    std::uint64_t size = 0;
    const size_t head = file.size() + 1 + sizeof size;
    if (head > packed.size()) return {};
    std::memcpy(&size, packed.data() + file.size() + 1, sizeof size);
    packed.remove_prefix(head);
    if (size == 0 || size > packed.size()) return {};
    saves.push_back({file, packed.substr(0, size)});
    packed.remove_prefix(size);
  }
  return saves;
}

}  // namespace

XSaveTogether::XSaveTogether() {
  if (ms_pOpen == nullptr) ms_pOpen = this;
}

bool XSaveTogether::Add(XSaveSlot& slot, std::string_view record) {
  if (ms_pOpen == nullptr) return false;
  auto& waiting = ms_pOpen->m_vecWaiting;
  if (std::none_of(waiting.begin(), waiting.end(),
                   [&slot](const XWaiting& other) { return other.pSlot == &slot; }))
    waiting.push_back({&slot, record});
  return true;
}

bool XSaveTogether::Store() {
  if (ms_pOpen != this) return true;
  ms_pOpen = nullptr;
  const auto waiting = std::exchange(m_vecWaiting, {});
  if (waiting.size() > 1) {
    std::string packed;
    size_t size = 0;
    for (const XWaiting& save : waiting) size += save.strRecord.size() + kHead;
    packed.reserve(size);
    for (const XWaiting& save : waiting) Pack(packed, save.pSlot->m_strFileName, save.strRecord);
    platform::writeFile(GetPath(), packed);  // on a nearly full disk it goes without
  }
  // Behind one that fails the others wait as well, for the next load or save.
  bool stored = true;
  for (const XWaiting& save : waiting) stored = stored && save.pSlot->OnSave();
  if (waiting.size() > 1) unlink(GetPath().c_str());
  return stored;
}

void FinishSaves(const std::function<void(std::string_view file, std::string_view record)>& take) {
  const std::string path = GetPath();
  std::string bytes;
  switch (platform::readFile(path, bytes)) {
    case platform::ReadResult::read:
      for (const XLeftSave& save : Unpack(bytes)) take(save.strFile, save.strRecord);
      unlink(path.c_str());
      break;
    case platform::ReadResult::missing: break;
    case platform::ReadResult::failed:  // a later start must not put it over newer saves
      std::rename(path.c_str(), (path + ".unread").c_str());
      break;
  }
}
