#include "net/cloud_save.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <memory>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/level_caps.h"
#include "net/network.h"
#include "net/upload.h"
#include "platform/log.h"

using enum XCloudField;

namespace {

constexpr size_t kDefaultName = 9;  // letters of the code

template <class T, size_t N>
void Copy(const T (&from)[N], T (&to)[N]) {
  std::copy(std::begin(from), std::end(from), to);
}

template <size_t N>
void CopyText(const std::string& from, char (&to)[N]) {
  std::memset(to, 0, N);
  from.copy(to, N - 1);
}

void TakeUnits(XGameUploadDatas& player) {
  const CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  Copy(units.m_XPlayerLevelIO[kLevelHeroes], player.tLevelHeroes);
  Copy(units.m_XPlayerLevelIO[kLevelDroids], player.tLevelDroids);
  Copy(units.m_XPlayerLevelIO[kLevelBugs], player.tLevelBugs);
  Copy(units.m_XPlayerLevelIO[kLevelDevils], player.tLevelDevils);
  for (size_t hero = 0; hero < std::size(player.tCostumeID); ++hero)
    player.tCostumeID[hero] = player.tLevelHeroes[hero].XParts[ID_PARTS06];
  Copy(units.m_XBattleSlot[kLevelHeroes], player.tSlotHeroes);
  Copy(units.m_XBattleSlot[kLevelDroids], player.tSlotDroids);
  Copy(units.m_XBattleSlot[kLevelBugs], player.tSlotBugs);
  Copy(units.m_XBattleSlot[kLevelDevils], player.tSlotDevils);
  Copy(units.m_XBattleSlot[4], player.tSlotSet02);
  Copy(units.m_XBattleSlot[5], player.tSlotSet03);
}

void TakeItems(XGameUploadDatas& player) {
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  const CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  Copy(game.m_XBaseLevelIO, player.tLevelGame);
  Copy(game.m_XFactoryItemIO, player.tGamePairs);
  Copy(equip.m_XGameEquipItems[0], player.tEquipItems);
  Copy(equip.m_XGameEquipItems[1], player.tEquipItems02);
  Copy(GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0], player.tCostumeEquip);
  std::copy_n(GetSave<CXFileIOBattleShip>()->m_XShipLevelIO, std::size(player.tShipLevels),
              player.tShipLevels);
}

void TakeCounters(XGameUploadDatas& player) {
  const CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  const CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  const CXFileIOGameParamsUint64& times = *GetSave<CXFileIOGameParamsUint64>();
  player.iBoughtGold = options.m_iInAppsGoldTotal;
  player.iBoughtGems = options.m_iInAppsGemsTotal;
  player.iOptionsExt13 = counters.m_iFreeGoldAdCount;
  player.iPoint = counters.m_iPVPWin;
  player.iPointBest = counters.m_iBestDamagedWave;
  player.iProgressShared = counters.m_iStageSeason != 0 ? player.iProgress : 0;
  player.iOptionsExtEntry03 = counters.m_iGameSpeed2XBought;
  player.iOptionsExtEntry04 = counters.m_iGameSpeed3XSeconds;
  player.iNation = counters.m_iCurrentNation;
  player.iFamily = counters.m_iBattleFamily;
  player.uiPVPScore = Registry().m_tGamePVPSavedID[0].uiPVPScore;
  player.iOptionsExtEntry17 = counters.m_iSharkStagesCleared;
  player.uiParam00 = times.m_uTotalShark;
  player.iOptionsExt32 = counters.m_iUniform;
  Copy(times.m_uPackMonthly, player.uiParams);
  player.iOptionsExtEntry26 = counters.m_iNewDeck01;
  player.iOptionsExtEntry31 = counters.m_iNewDeck02;
}

// A blank within the name would shift all that follows it in the text.
std::string GetPlayerName() {
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  std::string name = device.m_szPlayerName;
  std::erase_if(name, [](unsigned char letter) { return letter <= ' ' || letter == 127; });
  if (!name.empty()) return name;
  name = std::string(device.m_szGameID).substr(0, kDefaultName);
  CopyText(name, device.m_szPlayerName);
  StoreSave<CXFileIODeviceID>();
  return name;
}

int ToSharkStages(float value) {
  constexpr float kMost = 2147483520;  // that a float and an int can hold
  return static_cast<int>(std::clamp(value, -kMost, kMost));
}

// --- Level caps ---

void Raise(float level, const XLevelCap& cap, float& extra) {
  const float over = level - static_cast<float>(cap.iBase - 1);
  if (cap.iBase != 0 && over >= 0)
    extra = std::min(over, static_cast<float>(cap.iExtra + cap.iBonus));
}

void Raise(float level, const XLevelCap& cap, XGameMaxLVIO& item) {
  float extra = static_cast<float>(item.iExtraLV);
  Raise(level, cap, extra);
  item.iExtraLV = static_cast<int>(extra);
}

void RaiseWeapons(const XCloudRow& row, int first, const XGameUploadDatas& player) {
  const XPlayerPartIO* levels = player.tShipLevels[row.iIndex].XParts;
  XPlayerPartIO* extra = GetSave<CXFileIOBattleShip>()->m_XShipMaxLV[row.iIndex].XParts;
  constexpr int kShips = 6;
  if (row.iIndex >= kShips) return;
  for (int weapon = first; weapon < first + row.iValues; ++weapon)
    Raise(levels[weapon].fLV, GetWeaponCap(weapon, row.iIndex), extra[weapon].fLV);
}

}  // namespace

int& GetClearedStages() {
  auto& stages = GetSave<CXFileIOGame>()->m_iStageProgress;
  return stages[std::clamp(Params().m_iCurrentSeason, 0, static_cast<int>(std::size(stages)) - 1)];
}

void TakeProgress(XGameUploadDatas& player) {
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  player.strUserID = GetSave<CXFileIODeviceID>()->m_szGameID;
  player.iVersion = 1;
  player.iProgress = GetClearedStages();
  player.uiGold = ToWhole(game.m_fGold);
  player.uiGems = ToWhole(game.m_fGems);
  player.uiBlackStone = ToWhole(GetSave<CXFileIOGameEquip>()->m_fBlackStone);
  TakeCounters(player);
  TakeUnits(player);
  TakeItems(player);
}

void ApplyProgress(const XGameUploadDatas& player) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  Copy(player.tLevelHeroes, units.m_XPlayerLevelIO[kLevelHeroes]);
  Copy(player.tLevelDroids, units.m_XPlayerLevelIO[kLevelDroids]);
  Copy(player.tLevelBugs, units.m_XPlayerLevelIO[kLevelBugs]);
  Copy(player.tLevelDevils, units.m_XPlayerLevelIO[kLevelDevils]);
  for (size_t hero = 0; hero < std::size(player.tCostumeID); ++hero)
    units.m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06] = player.tCostumeID[hero];
  Copy(player.tLevelGame, game.m_XBaseLevelIO);
  Copy(player.tGamePairs, game.m_XFactoryItemIO);
  Copy(player.tEquipItems, equip.m_XGameEquipItems[0]);
  Copy(player.tEquipItems02, equip.m_XGameEquipItems[1]);
  Copy(player.tCostumeEquip, GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0]);
  std::copy_n(player.tShipLevels, std::size(player.tShipLevels),
              GetSave<CXFileIOBattleShip>()->m_XShipLevelIO);
}

void RaiseLevelCap(const XCloudRow& row, const XGameUploadDatas& player) {
  const int index = row.iIndex;
  if (row.eField == kWeapons) return RaiseWeapons(row, 0, player);
  if (row.eField == kWeapons02) return RaiseWeapons(row, 4, player);
  if (row.iValues < 2) return;  // the level hasn't come
  auto& units = GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV;
  auto& items = GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV;
  const auto raiseUnit = [&](UnitFamily family, const XPlayerLevelIO& unit) {
    Raise(unit.fLV, GetUnitCap(family, index), units[family][index]);
  };
  switch (row.eField) {
    case kHeroLevels: return raiseUnit(kHeroes, player.tLevelHeroes[index]);
    case kDroidLevels: return raiseUnit(kDroids, player.tLevelDroids[index]);
    case kBugLevels: return raiseUnit(kBugs, player.tLevelBugs[index]);
    case kDevilLevels: return raiseUnit(kDevils, player.tLevelDevils[index]);
    case kToolLevels:
      return Raise(player.tLevelGame[index].fLV, GetPartCap(index), items[0][index]);
    case kSuits:
      return Raise(static_cast<float>(player.tEquipItems[index].iLV), GetSuitCap(index),
                   items[2][index]);
    case kMechanics:
      return Raise(static_cast<float>(player.tEquipItems02[index].iLV), GetMechanicCap(index),
                   items[3][index]);
    case kShipLevels:
      return Raise(player.tShipLevels[index].fLV, GetShipCap(index),
                   GetSave<CXFileIOBattleShip>()->m_XShipMaxLV[index].fLV);
    default: return;
  }
}

void SetAdsFree(const XGameUploadDatas& player) {
  constexpr int kMuchGold = 1000000, kMuchGems = 1000;
  if (player.iBoughtGold > kMuchGold || player.iBoughtGems > kMuchGems ||
      player.iOptionsExtEntry03 != 0)
    GetSave<CXFileIOOptions>()->m_iAdsFree = 1;
}

bool StoreProgress() {
  bool stored = StoreSave<CXFileIODeviceID>();
  stored &= StoreSave<CXFileIOOptions>();
  stored &= StoreSave<CXFileIOOptionsExt>();
  stored &= StoreSave<CXFileIOGame>();
  stored &= StoreSave<CXFileIOGameExt>();
  stored &= StoreSave<CXFileIOGameEquip>();
  stored &= StoreSave<CXFileIOGameMaxLV>();
  stored &= StoreSave<CXFileIOCostumeEquip>();
  stored &= StoreSave<CXFileIOBattleShip>();
  stored &= StoreSave<CXFileIOGameParamsUint64>();
  return stored;
}

std::string CCNetwork::SetGameUploadDatas(const XGameUploadExt& extra) {
  const auto player = std::make_unique<XGameUploadDatas>();
  TakeProgress(*player);
  player->strName = GetPlayerName();
  if (extra.m_vValue.x != 0) player->uiPVPScore = ToWhole(extra.m_vValue.x);
  if (extra.m_vValue.y != 0) player->iOptionsExtEntry17 = ToSharkStages(extra.m_vValue.y);
  for (XGameItemStock& item : player->tGamePairs)
    if (item.bOwned == 0) item.iCount = 0;
  SetAdsFree(*player);
  std::string text = WriteCloudText(*player);
  platform::log("SetGameUploadDatas, = %zu", text.size());
  return text;
}
