#pragma once

#include <functional>
#include <string_view>
#include <vector>

class XSaveSlot;

// While one lives, saves wait for its end, which stores them together: a game that is killed
// meanwhile has either all of them at its next start, or none.
class XSaveTogether {
 public:
  XSaveTogether();
  ~XSaveTogether() { Store(); }
  XSaveTogether(const XSaveTogether&) = delete;
  XSaveTogether& operator=(const XSaveTogether&) = delete;

  // Ends it. False when something could not be stored. Within another one it is that which stores.
  bool Store();

  // For a slot that is about to be saved: whether it waits for the others.
  static bool Add(XSaveSlot& slot, std::string_view record);

 private:
  struct XWaiting {
    XSaveSlot* pSlot;
    std::string_view strRecord;
    size_t uRoom = 0;  // on the disk
  };
  static bool Keep(const std::vector<XWaiting>& waiting);

  std::vector<XWaiting> m_vecWaiting;
  static inline XSaveTogether* ms_pOpen = nullptr;
};

// Hands over what a killed game has left: the names of files, and their records. What can't be
// stored is handed over once more.
void FinishSaves(const std::function<bool(std::string_view file, std::string_view record)>& take);
