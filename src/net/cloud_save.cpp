#include "net/cloud_save.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <iterator>
#include <memory>
#include <type_traits>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/level_caps.h"
#include "data/save_text.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/upload.h"
#include "platform/log.h"

using enum XCloudField;

namespace {

// --- The record's members beside their places in the saves, for both directions ---

// Values and arrays alike; of two arrays the shorter one counts.
template <class To, class From>
void Copy(To& to, const From& from) {
  static_assert(std::is_same_v<std::remove_all_extents_t<To>, std::remove_all_extents_t<From>>);
  std::memcpy(&to, &from, std::min(sizeof to, sizeof from));
}

constexpr auto kTake = [](auto& own, const auto& saved) { Copy(own, saved); };
constexpr auto kApply = [](const auto& own, auto& saved) { Copy(saved, own); };

template <class Player, class Function>
void ForPossessions(Player& player, Function function) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  function(player.tLevelHeroes, units.m_XPlayerLevelIO[kLevelHeroes]);
  function(player.tLevelDroids, units.m_XPlayerLevelIO[kLevelDroids]);
  function(player.tLevelBugs, units.m_XPlayerLevelIO[kLevelBugs]);
  function(player.tLevelDevils, units.m_XPlayerLevelIO[kLevelDevils]);
  for (size_t hero = 0; hero < std::size(player.tCostumeID); ++hero)
    function(player.tCostumeID[hero],
             units.m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06]);
  function(player.tLevelGame, game.m_XBaseLevelIO);
  function(player.tGamePairs, game.m_XFactoryItemIO);
  function(player.tEquipItems, equip.m_XGameEquipItems[0]);
  function(player.tEquipItems02, equip.m_XGameEquipItems[1]);
  function(player.tCostumeEquip, GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0]);
  function(player.tShipLevels, GetSave<CXFileIOBattleShip>()->m_XShipLevelIO);
}

template <class Player, class Function>
void ForDecks(Player& player, Function function) {
  auto& decks = GetSave<CXFileIOGameExt>()->m_XBattleSlot;
  function(player.tSlotHeroes, decks[kLevelHeroes]);
  function(player.tSlotDroids, decks[kLevelDroids]);
  function(player.tSlotBugs, decks[kLevelBugs]);
  function(player.tSlotDevils, decks[kLevelDevils]);
  function(player.tSlotSet02, decks[4]);
  function(player.tSlotSet03, decks[5]);
}

// What a gift adds to
template <class Player, class Function>
void ForTotals(Player& player, Function function) {
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  function(player.iBoughtGold, options.m_iInAppsGoldTotal);
  function(player.iBoughtGems, options.m_iInAppsGemsTotal);
  function(player.iPoint, counters.m_iPVPWin);
  function(player.iPointBest, counters.m_iBestDamagedWave);
  function(player.iOptionsExtEntry03, counters.m_iGameSpeed2XBought);
  function(player.iOptionsExtEntry04, counters.m_iGameSpeed3XSeconds);
  function(player.iOptionsExtEntry17, counters.m_iSharkStagesCleared);
}

template <class Player, class Function>
void ForCounters(Player& player, Function function) {
  ForTotals(player, function);
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  CXFileIOGameParamsUint64& times = *GetSave<CXFileIOGameParamsUint64>();
  function(player.iNation, counters.m_iCurrentNation);
  function(player.iFamily, counters.m_iBattleFamily);
  function(player.uiParam00, times.m_uTotalShark);
  function(player.iOptionsExt32, counters.m_iUniform);
  function(player.uiParams, times.m_uPackMonthly);
  function(player.iOptionsExtEntry26, counters.m_iNewDeck01);
  function(player.iOptionsExtEntry31, counters.m_iNewDeck02);
}

// A blank within the name would shift all that follows it in the text.
std::string GetPlayerName() {
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  std::string name = device.m_szPlayerName;
  std::erase_if(name, [](unsigned char letter) { return letter <= ' ' || letter == 127; });
  if (!name.empty()) return name;
  name = GetDefaultName(device.m_szGameID);
  SetText(device.m_szPlayerName, name);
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
  if (cap.iBase != 0 && over >= 0)  // one that was bought may still be ahead of the level
    extra = std::max(extra, std::min(over, static_cast<float>(cap.iExtra + cap.iBonus)));
}

void RaiseWeapons(const XCloudRow& row, int first, const XGameUploadDatas& player) {
  const XPlayerPartIO* levels = player.tShipLevels[row.iIndex].XParts;
  XPlayerPartIO* extra = GetSave<CXFileIOBattleShip>()->m_XShipMaxLV[row.iIndex].XParts;
  if (row.iIndex >= kBattleShips) return;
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
  const CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  player.strUserID = GetSave<CXFileIODeviceID>()->m_szGameID;
  player.iVersion = 1;
  player.iProgress = GetClearedStages();
  player.iProgressShared = counters.m_iStageSeason != 0 ? player.iProgress : 0;
  player.uiGold = ToWhole(game.m_fGold);
  player.uiGems = ToWhole(game.m_fGems);
  player.uiBlackStone = ToWhole(GetSave<CXFileIOGameEquip>()->m_fBlackStone);
  player.iOptionsExt13 = counters.m_iFreeGoldAdCount;
  player.uiPVPScore = Registry().m_tGamePVPSavedID[0].uiPVPScore;
  ForCounters(player, kTake);
  ForPossessions(player, kTake);
  ForDecks(player, kTake);
}

void ApplyProgress(const XGameUploadDatas& player) { ForPossessions(player, kApply); }

void ApplyDecks(const XGameUploadDatas& player) { ForDecks(player, kApply); }

void ApplyCounters(const XGameUploadDatas& player) { ForCounters(player, kApply); }

void RaiseExtraLevels(float level, const XLevelCap& cap, XGameMaxLVIO& item) {
  float extra = static_cast<float>(item.iExtraLV);
  Raise(level, cap, extra);
  item.iExtraLV = static_cast<int>(extra);
}

void AddTo(int& total, int64_t amount) {
  total = static_cast<int>(std::clamp<int64_t>(total + amount, 0, INT_MAX));
}

void AddTotals(const XGameUploadDatas& gift) {
  ForTotals(gift, [](int given, int& total) { AddTo(total, given); });
}

void RaiseLevelCap(const XCloudRow& row, const XGameUploadDatas& player) {
  const int index = row.iIndex;
  if (row.eField == kWeapons) return RaiseWeapons(row, 0, player);
  if (row.eField == kWeapons02) return RaiseWeapons(row, 4, player);
  if (row.iValues < 2) return;  // the level hasn't come
  auto& units = GetSave<CXFileIOGameMaxLV>()->m_XUnitMaxLV;
  auto& items = GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV;
  const auto raiseUnit = [&](UnitFamily family, const XPlayerLevelIO& unit) {
    RaiseExtraLevels(unit.fLV, GetUnitCap(family, index), units[family][index]);
  };
  switch (row.eField) {
    case kHeroLevels: return raiseUnit(kHeroes, player.tLevelHeroes[index]);
    case kDroidLevels: return raiseUnit(kDroids, player.tLevelDroids[index]);
    case kBugLevels: return raiseUnit(kBugs, player.tLevelBugs[index]);
    case kDevilLevels: return raiseUnit(kDevils, player.tLevelDevils[index]);
    case kToolLevels:
      return RaiseExtraLevels(player.tLevelGame[index].fLV, GetPartCap(index), items[0][index]);
    case kSuits:
      return RaiseExtraLevels(static_cast<float>(player.tEquipItems[index].iLV), GetSuitCap(index),
                              items[2][index]);
    case kMechanics:
      return RaiseExtraLevels(static_cast<float>(player.tEquipItems02[index].iLV),
                              GetMechanicCap(index), items[3][index]);
    case kShipLevels:
      return Raise(player.tShipLevels[index].fLV, GetShipCap(index),
                   GetSave<CXFileIOBattleShip>()->m_XShipMaxLV[index].fLV);
    default: return;
  }
}

std::array<int*, 3> GetVideoCounts() {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  return {&counters.m_iFreeGoldAdCount, &counters.m_iFactoryGoldAdCount,
          &counters.m_iFreeGemsAdCount};
}

void SetAdsFree(const XGameUploadDatas& player) {
  if (player.iBoughtGold > kMuchGold || player.iBoughtGems > kMuchGems ||
      player.iOptionsExtEntry03 != 0)
    GetSave<CXFileIOOptions>()->m_iAdsFree = 1;
}

bool StoreProgress() {
  bool stored = StoreSave<CXFileIODeviceID>();
  stored &= StoreSave<CXFileIOOptions>();
  stored &= StoreSave<CXFileIOOptionsExt>();
  stored &= StoreSave<CXFileIOGameExt>();
  stored &= StoreSave<CXFileIOGameEquip>();
  stored &= StoreSave<CXFileIOGameMaxLV>();
  stored &= StoreSave<CXFileIOCostumeEquip>();
  stored &= StoreSave<CXFileIOBattleShip>();
  stored &= StoreSave<CXFileIOGameParamsUint64>();
  stored &= StoreSave<CXFileIOGame>();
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
  player->strLater = WriteLater();
  std::string text = WriteCloudText(*player);
  platform::log("SetGameUploadDatas, = %zu", text.size());
  return text;
}
