#include "data/file_io.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>

#include "app/system_basic.h"
#include "data/messages.h"
#include "data/save_together.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/log.h"

void XSaveSlot::OnLoad() {
  m_bLoaded = true;
  if (m_bSaveFailed) {
    OnSave();
    return;
  }
  std::string bytes;
  switch (platform::readFile(platform::savePath(m_strFileName), bytes, m_uSize)) {
    case platform::ReadResult::read:
      std::memcpy(m_pRecord, bytes.data(), bytes.size());
      Mend();
      m_bKnown = true;
      break;
    case platform::ReadResult::missing:
      m_bKnown = true;
      OnSave();
      break;
    case platform::ReadResult::failed:
      platform::warn("%s could not be read; memory is kept", m_strFileName.c_str());
      break;
  }
}

bool XSaveSlot::OnSave() {
  if (!XSaveTogether::Add(*this, GetBytes())) return Store({this});
  m_bSaveFailed = true;  // until then
  return true;
}

bool XSaveSlot::Store(const std::vector<XSaveSlot*>& slots) {
  for (XSaveSlot* slot : slots) {
    slot->m_bSaveFailed = true;
    if (std::find(ms_vecWaiting.begin(), ms_vecWaiting.end(), slot) == ms_vecWaiting.end())
      ms_vecWaiting.push_back(slot);
  }
  for (auto slot = ms_vecWaiting.begin(); slot != ms_vecWaiting.end();) {
    const int error = (*slot)->Write();
    const bool isNew = std::find(slots.begin(), slots.end(), *slot) != slots.end();
    if (error == 0)
      slot = ms_vecWaiting.erase(slot);
    else if (error == ENOSPC || error == EDQUOT || isNew)
      return false;
    else
      ++slot;  // only this file is out of order
  }
  return true;
}

void XSaveSlot::JoinTogether() {
  for (XSaveSlot* slot : ms_vecWaiting) XSaveTogether::Add(*slot, slot->GetBytes());
}

int XSaveSlot::Write() {
  const std::string path = platform::savePath(m_strFileName);
  if (m_bLoaded && !m_bKnown) std::rename(path.c_str(), (path + ".unread").c_str());
  m_bKnown = true;
  m_bSaveFailed = !platform::writeFile(path, GetBytes());
  if (!m_bSaveFailed) return 0;
  const int error = errno;
  platform::warn("%s could not be saved: %s", m_strFileName.c_str(), std::strerror(error));
  return error;
}

namespace {

template <class T>
void MakeSlot(std::unique_ptr<CXFileIOBase<T>>& slot, int kind, const char* name,
              bool loadsOnDemand = false) {
  slot = std::make_unique<CXFileIOBase<T>>(kind, std::string("xfileio_") + name + ".csv",
                                           loadsOnDemand);
}

// False when it is this slot's, but can't be stored.
template <class T>
bool Finish(CXFileIOBase<T>& slot, std::string_view file, std::string_view record) {
  if (slot.m_strFileName != file || record.size() < sizeof(T)) return true;
  std::memcpy(static_cast<void*>(slot.GetClass()), record.data(), sizeof(T));
  if (!slot.OnSave()) return false;
  slot.OnLoad();  // mends it
  return true;
}

}  // namespace

CXFileIO::CXFileIO() {
  // The first thing in a run that needs chance; tests seed again.
  platform::seedRandom(static_cast<uint32_t>(platform::now()));
  MakeSlot(std::get<0>(m_XSlots), 0, "game");
  MakeSlot(std::get<1>(m_XSlots), 1, "gameext");
  MakeSlot(std::get<2>(m_XSlots), 2, "gamepilot");
  MakeSlot(std::get<3>(m_XSlots), 3, "gamemaxlv");
  MakeSlot(std::get<4>(m_XSlots), 4, "gameequip");
  MakeSlot(std::get<5>(m_XSlots), 5, "options");
  MakeSlot(std::get<6>(m_XSlots), 6, "optionsext");
  MakeSlot(std::get<7>(m_XSlots), 7, "gamegiftserver");
  MakeSlot(std::get<8>(m_XSlots), 8, "gameparamsuint64");
  MakeSlot(std::get<9>(m_XSlots), 10, "deviceid");
  MakeSlot(std::get<10>(m_XSlots), 11, "gamegift");
  MakeSlot(std::get<11>(m_XSlots), 12, "gamepvpfriendlist", true);
  MakeSlot(std::get<12>(m_XSlots), 13, "gamepvpnamelist", true);
  MakeSlot(std::get<13>(m_XSlots), 14, "campaignbuildings");
  MakeSlot(std::get<14>(m_XSlots), 15, "costumequip");  // so it is called on players' devices
  MakeSlot(std::get<15>(m_XSlots), 16, "battleship");
  FinishSaves([this](std::string_view file, std::string_view record) {
    return std::apply([&](auto&... slots) { return (Finish(*slots, file, record) && ...); },
                      m_XSlots);
  });
}

void CXFileIO::LoadForBattleView() {
  Get<CXFileIOGame>().OnLoad();
  Get<CXFileIOGameExt>().OnLoad();
  Get<CXFileIOGamePilot>().OnLoad();
  Get<CXFileIOGameMaxLV>().OnLoad();
  Get<CXFileIOGameEquip>().OnLoad();
  Get<CXFileIOOptions>().OnLoad();
  Get<CXFileIOOptionsExt>().OnLoad();
  Get<CXFileIOGameGiftServer>().OnLoad();
  Get<CXFileIOGameParamsUint64>().OnLoad();
  Get<CXFileIODeviceID>().OnLoad();
  Get<CXFileIOGameGift>().OnLoad();
  Get<CXFileIOCampaignBuildings>().OnLoad();
  Get<CXFileIOCostumeEquip>().OnLoad();
  Get<CXFileIOBattleShip>().OnLoad();
}

bool TellUnsaved(bool stored) {
  CXFileIO* saves = CXSystemBasic::GetInstPtr() != nullptr ? GetFileIO() : nullptr;
  if (stored || saves == nullptr || saves->m_bFailureTold) return stored;
  saves->m_bFailureTold = true;
  platform::messageBox(GetAlertText(g_strAlertUnsaved, 0), "Alert");
  return false;
}

CXFileIO* GetFileIO() { return CXSystemBasic::GetInstPtr()->m_pXFileIO.get(); }
