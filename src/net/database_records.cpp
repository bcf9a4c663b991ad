/*
 * Handles the replies about player records: finding them, creating them, filling them and looking
 * up single columns. A reply without JSON mostly means that the server doesn't know the player,
 * and a create request follows; the reply to that sends the player's code and his first values or
 * an upload. While a record is being made, a placeholder id in memory keeps CreateRecord from
 * asking twice. Lookups by column rely on the request's network slot, where m_iSelect remembers
 * which column was asked for.
 */
#include <iterator>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/save_text.h"
#include "net/cloud_save.h"
#include "net/database.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/upload.h"
#include "platform/device.h"
#include "platform/log.h"
#include "platform/utf8.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/name_box.h"

namespace {

constexpr const char* kBeingCreated = "CreateID";  // a user id until the server tells the real one
constexpr int kUserID = 0, kNickName = 1;          // columns of versions 1 and 4

CXSystemGameServer& Records() { return *CXSystemBasic::GetInstPtr()->m_pXGameServer; }

// Any version but 2 gets the record of version 3, so callers for versions 1 and 4 must not use
// this.
XSystemGameServer02& RecordOf(const XDatabaseRow& row) {
  return row.iVersion == 2 ? Records().m_XSystemGameServer02 : Records().m_XSystemGameServer03;
}

std::string PlayerCode() { return GetSave<CXFileIODeviceID>()->m_szGameID; }

// An id that is cut short would name somebody else: one that doesn't fit is refused.
template <size_t N>
void TakeID(const std::string& id, char (&field)[N]) {
  if (id.size() < N) SetText(field, id);
}

template <size_t N>
void TakeNickname(const std::string& name, char (&field)[N]) {
  // One place is kept for the closing zero. A shortened nickname does no harm, unlike a shortened
  // id.
  SetText(field, platform::cutText(name, N - 1));
}

void LogID(const XDatabaseReply& reply, const std::string& id) {
  platform::log("%s, UserID %s", reply.row.strName, platform::masked(id).c_str());
}

// Without a scene nothing is uploaded, and the caller isn't told. The secret numbers are set
// before the upload of the same version starts.
void UploadRecord(int version) {
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr) return;
  if (version == 2) {
    scene->OnSetGameServerUploadSecretNum02();
    scene->OnSetGameServerUpload02();
  } else {
    scene->OnSetGameServerUploadSecretNum03();
    scene->OnSetGameServerUpload03();
  }
}

// The server doesn't know the player: versions 2 and 3 are made together, or the third alone.
bool CreateRecord(const XDatabaseReply& reply) {
  // An id, be it real or the placeholder, means that the record exists or is being made; false
  // then tells the caller that nothing was created.
  if (RecordOf(reply.row).cUserID[0] != '\0') return false;
  // The placeholders are set before the requests go out, so that a reply that comes in between
  // can't start a second creation.
  SetText(Records().m_XSystemGameServer03.cUserID, kBeingCreated);
  if (reply.row.iVersion == 2) {
    SetText(Records().m_XSystemGameServer02.cUserID, kBeingCreated);
    SendDatabase(kDBCreateUserInfo02);
  }
  SendDatabase(kDBCreateUserInfo03);
  return true;
}

// What the opponent of a showdown has at stake: first his gold is asked for, then his gems.
void TakeStake(int column, const std::string& text) {
  constexpr int kGold = 13, kGems = 14;
  CXGameUIParams& params = Params();
  const int amount = CXSystemFiles::ToInt(text);
  if (column == kGems) AddTo(params.m_iBattleShowdownEnemygems, amount);
  // The gems are the last step, so the chain of requests ends here for them.
  if (column != kGold) return;
  AddTo(params.m_iBattleShowdownEnemygold, amount);
  // The slot must name the gems before the request is sent, because FindAsked uses it to find the
  // column in the answer.
  GetNetwork()->m_XNetworkValue[kDBGetUserInfo04].m_iSelect = kGems;
  AskForFile(kDBGetUserInfo04, params.m_cShowdownEnemyName, kGems);
}

// The item that a query asked for, by its column in the request's slot. Without an answer the
// column becomes -1, which tells the window that nobody has it.
bool FindAsked(const XDatabaseReply& reply, std::string& name) {
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return false;
  // A reference into the slot, so the -1 below reaches the window. A second request with the same
  // id before the answer would change which column is looked for.
  int& column = network->m_XNetworkValue[reply.row.iID].m_iSelect;
  if (!reply.json) column = -1;
  name = GetDatabaseColumn(reply.row.iVersion, column);
  return !name.empty() && reply.Has(name);
}

}  // namespace

// The code travels as text; the number that goes with it is just 0.
void SendPlayerCode(int id, bool atOnce) { SendDatabase(id, kUserID, 0, atOnce, PlayerCode()); }

bool ReadNothing(const XDatabaseReply& /*reply*/) { return true; }

bool ReadUpdate(const XDatabaseReply& reply) {
  // Version 1 must answer with JSON that has HiScore1; for other versions any reply counts as
  // success.
  return reply.row.iVersion != 1 || (reply.json && reply.Has("HiScore1"));
}

// A new record gets its first columns.
bool ReadCreatedRecord01(const XDatabaseReply& /*reply*/) {
  constexpr int kUpdate = 57, kPlayer = 8, kNation = 10, kGold = 11;
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  // The player's code goes first, then hero, nation, gold and a default name made from the same
  // code.
  SendPlayerCode(kUpdate, true);
  SendDatabase(kUpdate, kPlayer, game.m_iLeadHero, true);
  SendDatabase(kUpdate, kNation, GetSave<CXFileIOOptionsExt>()->m_iCurrentNation, true);
  SendDatabase(kUpdate, kGold, static_cast<int64_t>(ToWhole(game.m_fGold)), true);
  SendDatabase(kUpdate, kNickName, 0, true, GetDefaultName(PlayerCode()));
  GetSave<CXFileIODeviceID>()->m_iGameDBAccount = 1;
  StoreSave<CXFileIODeviceID>();
  CXGameUIScene* scene = GetGameUIScene();
  // Moves on from the notice that ReadUserInfo01 has put up. Any other state of the rankings stays
  // as it is.
  if (scene != nullptr && scene->m_iUIRanking == 1) scene->m_iUIRanking = 2;
  return true;
}

bool ReadCreatedRecord(const XDatabaseReply& reply) {
  // The code is sent before the upload, so that the new record has its owner before his progress.
  SendPlayerCode(GetDatabaseUpdate(reply.row.iVersion), false);
  UploadRecord(reply.row.iVersion);
  return true;
}

bool ReadCreatedRecord04(const XDatabaseReply& /*reply*/) {
  SendPlayerCode(106, true);
  // The code is sent even without a scene; the upload then doesn't happen here.
  if (CXGameUIScene* scene = GetGameUIScene()) scene->OnSetGameServerUpload04();
  return true;
}

bool ReadCreatedInitialisation(const XDatabaseReply& reply) {
  SendPlayerCode(GetDatabaseUpdate(reply.row.iVersion), false);
  RecordOf(reply.row).iInitialized = 1;
  return true;
}

// Changes nothing, just checks and logs. A UserID that is there but isn't a text still gives true,
// which is why ReadUserID04 looks at the text again.
bool ReadUserID01(const XDatabaseReply& reply) {
  if (!reply.json || !reply.Has("UserID")) return false;
  if (const auto id = reply.GetText("UserID")) LogID(reply, *id);
  return true;
}

// A known player's progress goes up to his record.
bool ReadUserID(const XDatabaseReply& reply) {
  if (!reply.json) return CreateRecord(reply);
  if (!reply.Has("UserID")) return false;
  XSystemGameServer02& record = RecordOf(reply.row);
  if (const auto id = reply.GetText("UserID")) {
    TakeID(*id, record.cUserID);
    LogID(reply, *id);
  }
  // Still empty when the server gave an empty id, or one too long for the field, and none was
  // known before. There is no owner to upload for then, but the reply counts as read.
  if (record.cUserID[0] == '\0') return true;
  UploadRecord(reply.row.iVersion);
  // Version 3 is asked for once version 2 has been found, so the two are handled one after the
  // other.
  if (reply.row.iVersion == 2)
    if (CCNetwork* network = GetNetwork()) network->OnSend(kDBDownloadUserID03);
  return true;
}

bool ReadUserID04(const XDatabaseReply& reply) {
  if (!ReadUserID01(reply)) return false;
  CXGameUIScene* scene = GetGameUIScene();
  if (scene != nullptr && !reply.GetText("UserID").value_or("").empty())
    scene->OnSetGameServerUpload04();
  return true;
}

bool ReadKnownUser(const XDatabaseReply& reply) {
  if (reply.json) return true;
  SendDatabase(reply.row.iVersion == 2 ? 82 : 95);
  // The record gets the player's own code at once instead of the placeholder. CreateRecord then
  // sees an id and makes no second record.
  SetText(RecordOf(reply.row).cUserID, PlayerCode());
  platform::log("%s, a user id is created", reply.row.strName);
  return true;
}

// A player without a record gets one; until then he sees the notice of the rankings.
bool ReadUserInfo01(const XDatabaseReply& reply) {
  if (reply.json) return true;
  // Marked and requested before the scene is looked at, so the record is created even when no
  // window can show the notice.
  SetText(Records().m_XSystemGameServer.cUserID, kBeingCreated);
  SendDatabase(kDBCreateUserInfo);
  CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr) return true;
  // State 1 lasts until ReadCreatedRecord01 turns it into 2. The showdown mode and the name box
  // are closed meanwhile.
  scene->m_iUIRanking = 1;
  scene->m_iUIBattleShowdownMode = 0;
  CloseNameBox();
  return true;
}

bool ReadUserInfo04(const XDatabaseReply& reply) {
  if (!reply.json)
    SendDatabase(kDBCreateUserInfo04);
  else if (const auto id = reply.GetText("UserID"))
    LogID(reply, *id);
  return true;
}

bool ReadGetInfo(const XDatabaseReply& reply) {
  if (!reply.json) {
    // The record from an earlier lookup stays as it was, since it is cleared further down.
    platform::messageBox("", "Warning");
    return false;
  }
  // Pairs of a column and its place in iValues: column 11 goes to place 3. Places 2 and 6 have no
  // column and stay 0.
  constexpr int kTexts = 2, kNumbers[][2] = {{8, 0},  {9, 1},  {11, 3}, {12, 4},
                                             {15, 5}, {38, 7}, {39, 8}, {40, 9}};
  XSystemGameServer04& record = Records().m_XSystemGameServer05;
  // Cleared first, because TakeID leaves a field alone when the text doesn't fit: otherwise an id
  // of the player looked up before could remain.
  record = {};
  const auto text = [&reply](int column) {
    return reply.GetText(GetDatabaseColumn(4, column)).value_or("");
  };
  TakeID(text(kUserID), record.cUserID);
  TakeNickname(text(kNickName), record.cNickName);
  // The texts stand in consecutive columns from 2 on, one for each entry of cString.
  for (size_t i = 0; i < std::size(record.cString); ++i)
    TakeID(text(kTexts + static_cast<int>(i)), record.cString[i]);
  for (const auto& [column, value] : kNumbers)
    record.iValues[value] = reply.GetColumn(column).value_or(0);
  LogID(reply, record.cUserID);
  return true;
}

// The showdown lobby starts its steps again.
bool ReadDeletedGetInfo(const XDatabaseReply& /*reply*/) {
  if (CXGameUIScene* scene = GetGameUIScene()) scene->m_iShowdownNameSet = 1;
  return true;
}

bool ReadAskedColumn(const XDatabaseReply& reply) {
  std::string item;
  if (!FindAsked(reply, item)) return false;
  const auto text = reply.GetText(item);
  // The column was found but holds no text: the reply is done, with nothing to take.
  if (!text) return true;
  // FindAsked has already made sure that there is a network.
  const int column = GetNetwork()->m_XNetworkValue[reply.row.iID].m_iSelect;
  if (reply.row.iID == kDBGetUserInfo02 && column == kNickName)
    TakeNickname(*text, Records().m_XSystemGameServer06.cNickName);
  // For gold this sends the same request again for the gems, and that answer comes back through
  // this function.
  if (reply.row.iID == kDBGetUserInfo04) TakeStake(column, *text);
  return true;
}

bool ReadNickname(const XDatabaseReply& reply) {
  std::string item;
  if (!FindAsked(reply, item)) return false;
  XGameNetworkValue& slot = GetNetwork()->m_XNetworkValue[reply.row.iID];
  if (const auto text = reply.GetText(item)) {
    // Both answers land in m_szName, under different rules: a long nickname is cut, while a long
    // id is refused and the old text stays.
    if (slot.m_iSelect == kNickName)
      TakeNickname(*text, slot.m_szName);
    else
      TakeID(*text, slot.m_szName);
  }
  return true;
}
