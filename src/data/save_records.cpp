#include "data/save_records.h"

#include <algorithm>
#include <cmath>

#include "platform/clock.h"

namespace {

constexpr XBattleSlot kEmptySlot{1, -1};
constexpr XBattleSlot kFirstHeroSlot{1, 45};

void ResetHeroDeck(XBattleSlot (&deck)[8]) {
  for (XBattleSlot& slot : deck) slot = kEmptySlot;
  deck[0] = kFirstHeroSlot;
}

template <size_t N>
void EndText(char (&text)[N]) {
  text[N - 1] = 0;
}

void HoldWithin(int& choice, int count) {
  if (choice < 0 || choice >= count) choice = 0;
}

void HoldSwitch(float& on) { on = on >= 1 ? 1 : 0; }

// What is earned on top of no number would be lost. Below 0 stands what the player owes.
void HoldMoney(float& money) {
  if (!std::isfinite(money)) money = 0;
}

}  // namespace

XGameIO::XGameIO() {
  m_XPlayerLevelIO[0].bBuy = 1;
  for (int part = 0; part < 3; ++part) m_XBaseLevelIO[part].bBuy = 1;
  const int now = static_cast<int>(platform::now());
  for (XNPCListIO& list : m_XNPCList) {
    list.iTime = now;
    for (XNPCLevelIO& npc : list.XNPC) npc.iRestTime = now;
  }
  ResetHeroDeck(m_XBattleSlot);
  for (auto& page : m_XInven)
    for (XGameInvenIO& item : page) item.bOwned = 1;
  m_XInven[0][0].bComplete = 1;
}

void XGameIO::ResetInventory() {
  for (auto& page : m_XInven)
    for (XGameInvenIO& item : page) item = {};
}

void CXFileIOGame::SetNPCRandom(int list, int count, int time) {
  for (int i = 0; i < count; ++i) {
    XNPCLevelIO& npc = m_XNPCList[list].XNPC[i];
    npc.iHeroID = i;
    npc.XLevel.fGrade = 0;
    npc.XLevel.fLV = static_cast<float>(platform::random() % 10);
    npc.XLevel.fPoint = static_cast<float>(platform::random() % 20 + 10);
    npc.XLevel.bBuy = 0;
    npc.iRestTime = time;
  }
}

CXFileIOGameExt::CXFileIOGameExt() {
  m_XPlayerLevelIO[kLevelHeroes][0].bBuy = 1;
  ResetHeroDeck(m_XBattleSlot[kLevelHeroes]);
}

CXFileIOBattleShip::CXFileIOBattleShip() {
  m_XShipLevelIO[0].bBuy = 1;
  m_XShipLevelIO[1].XParts[4].fLV = 1.0f;
  m_XShipLevelIO[2].XParts[4].fLV = 1.0f;
}

void MendRecord(CXFileIOGame& game) {
  HoldMoney(game.m_fGold);
  HoldMoney(game.m_fGems);
  HoldWithin(game.m_iPlayLevel, 3);
  for (int& cleared : game.m_iStageProgress) cleared = std::max(cleared, 0);
}

void MendRecord(CXFileIOGameExt& units) {
  for (XPlayerLevelIO& hero : units.m_XPlayerLevelIO[kLevelHeroes]) {
    HoldSwitch(hero.XParts[ID_PARTS06].fValue);
    HoldSwitch(hero.XParts[ID_PARTS06].fLV);
  }
}

void MendRecord(CXFileIOGameEquip& equipment) { HoldMoney(equipment.m_fBlackStone); }

void MendRecord(CXFileIOOptionsExt& options) { HoldWithin(options.m_iBattleFamily, 4); }

void MendRecord(CXFileIODeviceID& device) {
  EndText(device.m_szGameID);
  EndText(device.m_szPlayerName);
  EndText(device.m_szSecretNum);
  EndText(device.m_szFriendSearchID);
}

void MendRecord(CXFileIOGamePVPFriendList& friends) {
  for (XFileGamePVPFriendList& one : friends.m_XFriendList) {
    EndText(one.strUserID);
    EndText(one.strNickName);
  }
  for (XFileGamePVPFriendSaved& one : friends.m_XFriendSaved) EndText(one.strUserID);
  friends.m_iTotalList = std::clamp(friends.m_iTotalList, 0, 63);
  friends.m_iTotalSaved = std::clamp(friends.m_iTotalSaved, 0, 127);
}

void MendRecord(CXFileIOGamePVPNameList& names) {
  for (XFileGamePVPFriendSaved& one : names.m_XNameList) EndText(one.strUserID);
}

void MendRecord(CXFileIOBattleShip& ships) { HoldWithin(ships.m_iShipIndex, 6); }
