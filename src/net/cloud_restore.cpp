#include <algorithm>
#include <cstdio>
#include <iterator>
#include <memory>
#include <vector>

#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/save_text.h"
#include "data/save_together.h"
#include "data/seasons.h"
#include "net/cloud_save.h"
#include "net/network.h"
#include "net/request_table.h"
#include "platform/files.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/modes/vs_slots.h"

using enum XCloudField;

namespace {

// Older texts have no ships: the first ship and its weapons were tools.
void MoveToolsToShip() {
  const XPlayerLevelIO* tools = GetSave<CXFileIOGame>()->m_XBaseLevelIO;
  const XGameMaxLVIO* extra = GetSave<CXFileIOGameMaxLV>()->m_XItemMaxLV[0];
  XPlayerLevelIO& ship = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[0];
  XPlayerLevelIO& shipExtra = GetSave<CXFileIOBattleShip>()->m_XShipMaxLV[0];
  ship.bBuy = tools[0].bBuy;
  ship.fLV = tools[0].fLV;
  shipExtra.fLV = static_cast<float>(extra[0].iExtraLV);
  for (int weapon = 0; weapon < 4; ++weapon) {
    const int tool = kShipWeapons[weapon];
    ship.XParts[weapon].fLV = tools[tool].fLV;
    shipExtra.XParts[weapon].fLV = static_cast<float>(extra[tool].iExtraLV);
  }
}

bool HasOpenSlot(const XBattleSlot (&deck)[8]) {
  return std::any_of(std::begin(deck), std::end(deck),
                     [](const XBattleSlot& slot) { return slot.bOpen != 0; });
}

// Texts from before the new decks could be bought tell it by the slots alone.
void OpenNewDecks(const XGameUploadDatas& player) {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  if (counters.m_iNewDeck01 == 0 && HasOpenSlot(player.tSlotSet02)) counters.m_iNewDeck01 = 1;
  if (counters.m_iNewDeck02 == 0 && HasOpenSlot(player.tSlotSet03)) counters.m_iNewDeck02 = 1;
  constexpr int kOpened = 3;
  if (counters.m_iNewDeck01 != 0)
    counters.m_iNewDeckStage = std::max(counters.m_iNewDeckStage, kOpened);
}

// The hub hides most of its buttons from players who have never begun a battle. A new installation
// doesn't know that this one has.
void EndFirstSteps() {
  int& progress = GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress;
  if (GetClearedStages() > 0) progress = std::max(progress, 1);
}

void ShowFamily(int family) {
  Params().m_XGameVSPlayer[0][0].iType = family;
  if (CXGameUIScene* scene = GetGameUIScene()) scene->m_iHeroTab = family;
}

void ApplyCurrencies(const XGameUploadDatas& player) {
  const auto toFloat = [](uint64_t value) {  // -1 has become the highest one
    return static_cast<float>(std::max<int64_t>(static_cast<int64_t>(value), 0));
  };
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  game.m_fGold = toFloat(player.uiGold);
  game.m_fGems = toFloat(player.uiGems);
  GetSave<CXFileIOGameEquip>()->m_fBlackStone = toFloat(player.uiBlackStone);
}

void ApplyName(const std::string& name) {
  SetText(GetSave<CXFileIODeviceID>()->m_szPlayerName, name.empty() ? "Player" : name);
}

// The waves' season follows their best damage. The last one shown would open it again.
void SettleWaves() {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  counters.m_iWaveSeason = counters.m_iBestDamagedWave >= kWaveSeasonScore ? 1 : 0;
  Params().m_iDamagedWave = 0;
}

// What is not saved comes from the files once more.
void Reload() {
  LoadSave<CXFileIOGame>();
  LoadSave<CXFileIOGameExt>();
  LoadSave<CXFileIODeviceID>();
  LoadSave<CXFileIOOptionsExt>();
  LoadSave<CXFileIOGameParamsUint64>();
}

// A text over the player's own progress. What it doesn't reach stays as he has it.
class XRestoreText {
 public:
  explicit XRestoreText(const std::string& text) {
    TakeProgress(m_player);
    m_player.iProgressShared = Registry().m_iSeasonStageValue;
    m_eReached =
        ReadCloudText(text, m_player, kLater, [this](const XCloudRow& row) { return Take(row); });
    for (int* cleared :
         {&m_player.iProgress, &m_player.iProgressShared, &m_player.iOptionsExtEntry17})
      *cleared = std::clamp(*cleared, 0, kMostStages);
  }

  // Anything may come in place of a save: it has a code and five numbers.
  bool IsSave() const { return m_eReached >= kBlackStone; }

  // False when something could not be stored.
  bool Apply() {
    GetClearedStages() = m_player.iProgress;
    Registry().m_iSeasonStageValue = m_player.iProgressShared;
    ApplyCurrencies(m_player);
    ApplyCounters(m_player);
    if (m_eReached >= kFreeGold)
      for (int* count : GetVideoCounts()) *count = m_player.iOptionsExt13;
    SetAdsFree(m_player);
    ApplyProgress(m_player);
    ApplyDecks(m_player);
    OpenNewDecks(m_player);
    TakeOffLost();  // makes room for what the text puts on
    const bool stored = ApplyLater(m_player.strLater);
    for (const XCloudRow& row : m_rows) RaiseLevelCap(row, m_player);
    if (m_player.iVersion == 0) MoveToolsToShip();
    SettleRestored(m_eReached >= kSeasonStage && m_player.iProgressShared != 0);
    SettleWaves();
    ApplyName(m_player.strName);
    EndFirstSteps();
    ShowFamily(m_player.iFamily);
    return StoreProgress() && stored;
  }

 private:
  bool Take(const XCloudRow& row) {
    m_rows.push_back(row);
    LeaveRoom(row);
    if (row.eField == kCostumes) OwnCostumes(row.iIndex);
    if (m_player.iFamily < 0 || m_player.iFamily > 3) m_player.iFamily = 0;
    const bool isHead = row.eField >= kVersion && row.eField <= kBlackStone;
    return !isHead || (row.bNumbers && m_player.iVersion >= 0);
  }

  // No number stands at the end of its range.
  void LeaveRoom(const XCloudRow& row) {
    for (const XCloudValue& value : GetCloudTuple(row.eField, row.iIndex, m_player))
      if (int* const* number = std::get_if<int*>(&value))
        **number = std::clamp(**number, -kMostCounted, kMostCounted);
  }

  // The own look, and the costume if it is worn
  void OwnCostumes(int hero) {
    XCostumeIO* costumes = m_player.tCostumeEquip[hero].XCostume;
    costumes[0].bBuy = 1;
    if (m_player.tCostumeID[hero].fValue != 0) costumes[1].bBuy = 1;
  }

  XGameUploadDatas m_player;
  std::vector<XCloudRow> m_rows;
  XCloudField m_eReached;
};

}  // namespace

// Units and their things come without a word of what is in use.
void SettleRestored(bool isSecondSeason) {
  CXFileIOOptionsExt& counters = *GetSave<CXFileIOOptionsExt>();
  CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  TakeOffLost();
  ships.m_iShipIndex = FindStrongestShip(ships.m_XShipLevelIO);
  counters.m_iStageSeason = isSecondSeason || GetClearedStages() >= kSeasonStart ? 1 : 0;
  // Choices that may not be open any more
  counters.m_iGameSpeed = counters.m_iStagePanelTarget = 0;
}

XRestored RestoreProgress(const std::string& text) {
  Reload();
  const auto restore = std::make_unique<XRestoreText>(text);
  if (!restore->IsSave()) return XRestored::kRefused;
  const bool stored = restore->Apply();
  if (CXGameUIScene* scene = GetGameUIScene()) scene->ResetViewBattle();
  return stored ? XRestored::kStored : XRestored::kNotStored;
}

// The files of a new installation are nearly empty. On a full disk some would grow, and others
// stay.
static bool IsRoomForRestore() {
  constexpr size_t kMostGrowth = 1 << 20;
  const std::string path = platform::savePath("xfileio_room");
  const bool isRoom = platform::writeFile(path, std::string(kMostGrowth, 'x'));
  std::remove(path.c_str());
  return isRoom;
}

// What breaks off is none: it would leave the player with a part of his game.
bool IsBackup(const std::string& text) {
  return !IsBrokenOff(text, kLater) && std::make_unique<XRestoreText>(text)->IsSave();
}

bool CCNetwork::OnDownloadGameDownloadData(const XReply& reply) {
  if (reply.update.m_nInfo != m_nRestore || !IsBackup(reply.strText)) return false;
  if (!IsRoomForRestore()) return false;
  XSaveTogether saves;
  return RestoreProgress(reply.strText) == XRestored::kStored && saves.Store();
}

bool CCNetwork::OnDownloadGameDownloadData02(const XReply& reply) {
  return OnDownloadGameDownloadData(reply);
}
