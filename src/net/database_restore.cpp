// Whole records: the player's own become his saves again, another player's an opponent or a friend.

#include <algorithm>
#include <cstdio>
#include <random>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/save_text.h"
#include "data/save_together.h"
#include "net/cloud_save.h"
#include "net/database.h"
#include "net/network.h"
#include "net/requests.h"
#include "platform/device.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

using enum XProgressKind;

namespace {

constexpr int kSecretNumber = 1;            // its column
constexpr int kFailed = 2, kCompleted = 3;  // its lines

// Calls `function` with kind, index and value of each column that the reply has.
template <class Function>
void ForColumns(const XDatabaseReply& reply, Function function) {
  for (const XColumnRange& range : g_vecColumnRanges) {
    if (range.iVersion != reply.row.iVersion) continue;
    for (int i = 0; i < range.iRead; ++i)
      if (const auto value = reply.GetColumn(range.iFirst + i * range.iStep))
        function(range.eKind, i, *value);
  }
}

// The texts of the backup windows are loaded only while one of them is open.
std::string GetBackupText(int line) {
  CXSystemFiles& files = *CXSystemBasic::GetInstPtr()->m_pXSystemFiles;
  const bool open = !files.GetGameUIFileTXT(kTextBackups, 0).empty();
  if (!open) files.LoadFileTXT("context_upload01", kTextBackups);
  const std::string text = files.GetGameUIFileTXT(kTextBackups, line);
  if (!open) files.ResetGameUIFileTXT(kTextBackups);
  return text;
}

void EndDownloadWindow() {
  if (CXGameUIScene* scene = GetGameUIScene()) scene->m_iGameServerDownload = 0;
}

bool TellFailure(const std::string& prefix) {
  platform::messageBox(prefix + GetBackupText(kFailed), "Alert");
  EndDownloadWindow();
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iLobbyProgress != 0) return false;
  options.m_iLobbyProgress = 1;
  StoreSave<CXFileIOOptionsExt>();
  return false;
}

// Seven letters of the player's code and six digits that nobody can guess
std::string DrawSecretNumber() {
  std::random_device random;
  char digits[8];
  std::snprintf(digits, sizeof digits, "%06u",
                std::uniform_int_distribution<unsigned>(0, 999999)(random));
  return std::string(GetSave<CXFileIODeviceID>()->m_szGameID).substr(0, 7) + digits;
}

// --- Other players ---

// The record's column as it belongs to a side of a match; levels of units that the side doesn't
// have change nothing.
void SetSide(int side, XProgressKind kind, int index, int value, int leastLevel) {
  constexpr struct {
    XProgressKind eKind;
    int iFamily;
    bool bStats;
  } kUnits[] = {{kHeroLevel, kHeroes, false},  {kHeroStats, kHeroes, true},
                {kDroidLevel, kDroids, false}, {kDroidStats, kDroids, true},
                {kBugLevel, kBugs, false},     {kBugStats, kBugs, true}};
  if (value < 0) return;
  CXGameUIParams& params = Params();
  if (kind == kBaseLevel) params.m_XGameVSBase[side][index].iLV = value;
  if (kind == kSuit) params.m_fVSSuitsLV[side][index] = static_cast<float>(value);
  if (kind == kFactoryItem) params.m_XBattleFactoryItem[side][index].iLV = value;
  const auto row = std::find_if(std::begin(kUnits), std::end(kUnits),
                                [kind](const auto& unit) { return unit.eKind == kind; });
  const int family = params.m_XGameVSPlayer[side][0].iType;
  XGameVSPlayer& unit = params.m_XGameVSPlayer[side][index];
  if (row == std::end(kUnits) || row->iFamily != family || unit.iLV == 0) return;
  if (row->bStats) {
    const XPackedLevels stats = UnpackLevels(value);
    for (int i = 0; i < 3; ++i) unit.XParts[i].fLV = static_cast<float>(stats.iLV[i]);
  } else {
    unit.iLV = std::max(value, leastLevel);
    unit.iType = family;
  }
}

void SetSide(const XDatabaseReply& reply, int leastLevel) {
  ForColumns(reply, [&](XProgressKind kind, int index, int value) {
    SetSide(reply.row.iArgument, kind, index, value, leastLevel);
  });
}

bool StoreRestored() {
  SettleRestored(false);
  XSaveTogether saves;
  return StoreProgress() && saves.Store();
}

bool RefuseFriend() {
  platform::messageBox("", "Warning");
  return false;
}

}  // namespace

// The second half of the progress lies in the record of version 3, which is asked for next.
bool ReadOwnProgress02(const XDatabaseReply& reply) {
  if (!reply.json) return TellFailure("DB02.");
  constexpr int kGems = 251;
  CXSystemGameServer& records = *CXSystemBasic::GetInstPtr()->m_pXGameServer;
  ForColumns(reply, RestoreProgressValue);
  RestoreDatabaseCounters(reply);
  if (const auto gems = reply.GetColumn(kGems)) {
    records.m_XSystemGameServer02.iGem = *gems;
    records.m_XSystemGameServer02.iInitialized = 1;
  }
  const std::string secret = DrawSecretNumber();
  SendDatabase(kDBUpdateUserInfoSecretNum02, kSecretNumber, 0, false, secret);
  SetText(records.m_XSystemGameServer03.cSecretNum, secret);
  const bool stored = StoreRestored();
  if (CCNetwork* network = GetNetwork()) network->OnSend(kDBDownloadUserInfo03);
  if (!stored) return TellFailure("DB02.");
  platform::messageBox(GetBackupText(kCompleted), "DB02.Completed");
  return true;
}

bool ReadOwnProgress03(const XDatabaseReply& reply) {
  if (!reply.json) return TellFailure("DB03.");
  CXSystemGameServer& records = *CXSystemBasic::GetInstPtr()->m_pXGameServer;
  ForColumns(reply, RestoreProgressValue);
  SendDatabase(kDBUpdateUserInfoSecretNum03, kSecretNumber, 0, false,
               records.m_XSystemGameServer03.cSecretNum);
  SetText(records.m_XSystemGameServer03.cSecretNum, "");
  SetText(GetSave<CXFileIODeviceID>()->m_szSecretNum, "");
  records.m_XSystemGameServer02.m_strLoadID.clear();
  EndDownloadWindow();
  const bool stored = StoreRestored();
  if (CXGameUIScene* scene = GetGameUIScene()) scene->ResetViewBattle();
  if (!stored) return TellFailure("DB03.");
  platform::messageBox(GetBackupText(kCompleted), "DB03.Completed");
  return true;
}

bool ReadOpponent(const XDatabaseReply& reply) {
  CXGameUIScene* scene = GetGameUIScene();
  const int side = reply.row.iArgument;
  if (!reply.json) {
    if (scene != nullptr) scene->m_iShowdownStepReady = 0;
    AskForFile(kDBDeleteGetInfo04, Params().m_cShowdownEnemyName);
    return RefuseFriend();
  }
  SetSide(reply, 1);
  if (reply.row.iVersion == 3 && scene != nullptr) scene->SetEnemySuitsLV(side, side + 1);
  return true;
}

// The first eight heroes of a friend become his deck.
bool ReadFriend02(const XDatabaseReply& reply) {
  if (!reply.json) return RefuseFriend();
  const int side = reply.row.iArgument;
  Params().m_XGameVSPlayer[side][0].iType = kHeroes;
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr) return true;
  auto& deck = scene->m_vFriendDeck[side];
  deck[0].x = 1;
  size_t count = 0;
  const XColumnRange& levels = g_vecColumnRanges[0];
  for (int hero = 0; hero < levels.iRead && count < std::size(deck); ++hero) {
    const std::string column = GetDatabaseColumn(2, levels.iFirst + hero * levels.iStep);
    const std::string level = reply.GetText(column).value_or("");
    if (level.empty() || CXSystemFiles::ToInt(level) < 0) continue;
    deck[count++] = {static_cast<float>(hero + 1), static_cast<float>(CXSystemFiles::ToInt(level))};
  }
  return true;
}

bool ReadFriend03(const XDatabaseReply& reply) {
  if (!reply.json) return RefuseFriend();
  SetSide(reply, 0);
  return true;
}
