#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "data/save_records.h"

// One save file and the record in memory that it mirrors. The file is replaced as a whole, so that
// an interrupted or failed save leaves the old one.
class XSaveSlot {
 public:
  XSaveSlot(int kind, std::string fileName, void* record, size_t size, bool loadsOnDemand)
      : m_strFileName(std::move(fileName)),
        m_iKind(kind),
        m_pRecord(record),
        m_uSize(size),
        m_bLoadsOnDemand(loadsOnDemand) {}
  virtual ~XSaveSlot() { std::erase(ms_vecWaiting, this); }
  XSaveSlot(const XSaveSlot&) = delete;
  XSaveSlot& operator=(const XSaveSlot&) = delete;

  // Fills the record from its file. A missing file is made from memory; a short one fills the
  // front of the record. After a failed save memory is newer than the file and is kept.
  void OnLoad();
  // Replaces the file by the record. A file that was there but could not be read may hold the
  // player's progress: it is put aside, not replaced. False when the record could not be stored.
  bool OnSave();
  // The same for several. On a full disk all wait behind the one that found no room, also later
  // ones, until the next load or save: a mark must not outlast the money that it stands for.
  static bool Store(const std::vector<XSaveSlot*>& slots);
  // Adds those that wait to what is about to be stored together.
  static void JoinTogether();

  const std::string m_strFileName;
  const int m_iKind;

 protected:
  void LoadOnDemand() {
    if (m_bLoadsOnDemand && !m_bLoaded) OnLoad();
  }

 private:
  virtual void Mend() = 0;  // what was read
  std::string_view GetBytes() const { return {static_cast<const char*>(m_pRecord), m_uSize}; }
  int Write();  // 0, or the error

  static inline std::vector<XSaveSlot*> ms_vecWaiting;  // the first one could not be stored

  void* m_pRecord;
  size_t m_uSize;
  bool m_bLoadsOnDemand;  // read at its first use, not with the battle view
  bool m_bLoaded = false;
  bool m_bSaveFailed = false;
  bool m_bKnown = false;  // memory is as new as the file, or newer
};

template <class T>
class CXFileIOBase : public XSaveSlot {
 public:
  CXFileIOBase(int kind, std::string fileName, bool loadsOnDemand = false)
      : CXFileIOBase(kind, std::move(fileName), loadsOnDemand, std::make_unique<T>()) {}

  T* GetClass() {
    LoadOnDemand();
    return m_pClass.get();
  }

 private:
  CXFileIOBase(int kind, std::string fileName, bool loadsOnDemand, std::unique_ptr<T> record)
      : XSaveSlot(kind, std::move(fileName), record.get(), sizeof(T), loadsOnDemand),
        m_pClass(std::move(record)) {}

  void Mend() override { MendRecord(*m_pClass); }

  std::unique_ptr<T> m_pClass;
};

// The player's whole progress: sixteen records, each in its own file. Whoever changes a record
// saves it right after the change.
class CXFileIO {
 public:
  CXFileIO();

  template <class T>
  CXFileIOBase<T>& Get() {
    return *std::get<Slot<T>>(m_XSlots);
  }

  // Reads what a battle view needs, in the order of the kinds.
  void LoadForBattleView();

  bool m_bFailureTold = false;

 private:
  template <class T>
  using Slot = std::unique_ptr<CXFileIOBase<T>>;

  std::tuple<Slot<CXFileIOGame>, Slot<CXFileIOGameExt>, Slot<CXFileIOGamePilot>,
             Slot<CXFileIOGameMaxLV>, Slot<CXFileIOGameEquip>, Slot<CXFileIOOptions>,
             Slot<CXFileIOOptionsExt>, Slot<CXFileIOGameGiftServer>, Slot<CXFileIOGameParamsUint64>,
             Slot<CXFileIODeviceID>, Slot<CXFileIOGameGift>, Slot<CXFileIOGamePVPFriendList>,
             Slot<CXFileIOGamePVPNameList>, Slot<CXFileIOCampaignBuildings>,
             Slot<CXFileIOCostumeEquip>, Slot<CXFileIOBattleShip>>
      m_XSlots;
};

// The save manager of the run.
CXFileIO* GetFileIO();

// A record in place: GetSave<CXFileIOGame>()->m_fGold. Write it back with StoreSave.
template <class T>
T* GetSave() {
  return GetFileIO()->Get<T>().GetClass();
}

inline CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }

// Tells the player, once in a run, when something could not be stored. Returns whether it was.
bool TellUnsaved(bool stored);

template <class T>
bool StoreSave() {
  return TellUnsaved(GetFileIO()->Get<T>().OnSave());
}

template <class T>
void LoadSave() {
  GetFileIO()->Get<T>().OnLoad();
}
