#include "data/save_together.h"

#include <unistd.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <string>
#include <utility>
#include <vector>

#include "data/file_io.h"
#include "platform/files.h"

namespace {

// It holds all records until they are in their files: behind its own size, each behind its file's
// name and its size.
std::string GetPath() { return platform::savePath("xfileio_together.csv"); }

using XSize = std::uint64_t;
constexpr size_t kHead = 64;  // at most, of a name and a size

void PutSize(XSize size, char* place) { std::memcpy(place, &size, sizeof size); }

void Pack(std::string& packed, std::string_view file, std::string_view record) {
  packed.append(file).append(1 + sizeof(XSize), '\0');
  PutSize(record.size(), packed.data() + packed.size() - sizeof(XSize));
  packed.append(record);
}

XSize TakeSize(std::string_view& packed) {
  XSize size = 0;
  if (packed.size() < sizeof size) return 0;
  std::memcpy(&size, packed.data(), sizeof size);
  packed.remove_prefix(sizeof size);
  return size;
}

struct XLeftSave {
  std::string_view strFile, strRecord;
};

// None of a file that breaks off or is something else: half a record would replace a whole one.
std::vector<XLeftSave> Unpack(std::string_view packed) {
  std::vector<XLeftSave> saves;
  if (TakeSize(packed) != packed.size()) return {};
  while (!packed.empty()) {
    const std::string_view file = packed.substr(0, packed.find('\0'));
    packed.remove_prefix(std::min(file.size() + 1, packed.size()));
    const XSize size = TakeSize(packed);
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
  const auto changed = static_cast<std::ptrdiff_t>(m_vecWaiting.size());
  XSaveSlot::JoinTogether();  // a killed game must not leave these without what came before them
  ms_pOpen = nullptr;
  auto waiting = std::exchange(m_vecWaiting, {});
  const auto end = waiting.begin() + changed;
  // A new file lies beside the old one until it replaces it: once the greatest has found room, the
  // others find it too.
  for (XWaiting& save : waiting) save.uRoom = platform::roomFor(save.strRecord);
  std::stable_sort(waiting.begin(), end,
                   [](const XWaiting& a, const XWaiting& b) { return a.uRoom > b.uRoom; });
  const bool isKept = waiting.size() > 1 && Keep(waiting);  // on a nearly full disk it goes without
  std::vector<XSaveSlot*> slots;
  for (auto save = waiting.begin(); save != end; ++save) slots.push_back(save->pSlot);
  bool stored = XSaveSlot::Store(slots);
  if (isKept) {
    unlink(GetPath().c_str());
    stored = stored || XSaveSlot::Store(slots);  // with the room that this file took
  }
  return TellUnsaved(stored);
}

bool XSaveTogether::Keep(const std::vector<XWaiting>& waiting) {
  std::string packed(sizeof(XSize), '\0');
  size_t size = packed.size();
  for (const XWaiting& save : waiting) size += save.strRecord.size() + kHead;
  packed.reserve(size);
  for (const XWaiting& save : waiting) Pack(packed, save.pSlot->m_strFileName, save.strRecord);
  PutSize(packed.size() - sizeof(XSize), packed.data());
  return platform::writeFile(GetPath(), packed);
}

void FinishSaves(const std::function<bool(std::string_view file, std::string_view record)>& take) {
  const std::string path = GetPath();
  std::string bytes;
  switch (platform::readFile(path, bytes)) {
    case platform::ReadResult::read: {
      std::vector<XLeftSave> saves = Unpack(bytes);
      const auto finish = [&] {
        std::erase_if(saves, [&](const auto& save) { return take(save.strFile, save.strRecord); });
      };
      finish();
      unlink(path.c_str());
      finish();  // with the room that it took
      break;
    }
    case platform::ReadResult::missing: break;
    case platform::ReadResult::failed:  // a later start must not put it over newer saves
      std::rename(path.c_str(), (path + ".unread").c_str());
      break;
  }
}
