#pragma once

// The game's database on the server: a record per player in four versions, and rankings, behind the
// requests 51 to 112. The client lets go of these requests unsent, so replies come from tests only;
// all that a reply does is kept in these files.
//
//   database_table.cpp     which request is read by whom; the columns of each version
//   database_reply.cpp     the way of every reply
//   database_records.cpp   players' records are made, found and asked for single columns
//   database_progress.cpp  the player's progress as columns, for uploads and restores alike
//   database_restore.cpp   whole records become saves, opponents or friends
//   database_grants.cpp    what the server left for the player
//   database_rankings.cpp  rows and own places of the rankings

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "net/server_update.h"
#include "platform/json.h"

struct XDatabaseReply;
using XDatabaseParser = bool (*)(const XDatabaseReply&);

struct XDatabaseRow {
  int iID;
  int iVersion;             // 1 to 4
  const char* strName;      // in the log
  const char* strScript;    // null: no script of the server bears this name
  XDatabaseParser pParser;  // null: nobody reads a reply
  int iArgument = 0;        // side of a match, or kind of a ranking
  // Told when a reply is JSON without a single item; "" tells nothing. Null: it is read like any
  // other.
  const char* strEmpty = nullptr;
};
const XDatabaseRow* FindDatabaseRow(int id);              // null for other requests
std::string GetDatabaseAddress(const XDatabaseRow& row);  // empty without a script

// Names of a record's items. Versions 2 and 3 share theirs. Empty for a column that there isn't.
std::string GetDatabaseColumn(int version, int column);

struct XDatabaseReply {
  // Items are texts; any other value is there but says nothing.
  bool Has(const std::string& item) const { return json->find(item).has_value(); }
  std::optional<std::string> GetText(const std::string& item) const;
  std::optional<int> GetNumber(const std::string& item) const;
  std::optional<int> GetColumn(int column) const;  // of the record's version, as a number

  const XDatabaseRow& row;
  std::optional<platform::Json> json;  // nothing: the reply is no JSON
};

// Reads a reply that has a text; true when it was taken.
bool ReadDatabaseReply(const XDatabaseRow& row, const std::string& text);

// Hands a request to the client: a column and its value, or a text for it.
void SendDatabase(int id, int column, int64_t value, bool atOnce, const std::string& text = "");
void SendDatabase(int id);                 // at once, without parameters
void SendPlayerCode(int id, bool atOnce);  // into the first column
constexpr int GetDatabaseUpdate(int version) { return version == 2 ? 80 : 93; }

// --- Progress as columns (versions 2 and 3) ---

enum class XProgressKind {
  kHeroLevel,
  kHeroStats,
  kBaseLevel,
  kDroidLevel,
  kDroidStats,
  kBugLevel,
  kBugStats,
  kFactoryItem,
  kSuit
};

struct XColumnRange {
  int iVersion;
  XProgressKind eKind;
  int iFirst, iStep;
  int iSent, iRead;  // how many are written, and how many a reply may restore
};
extern const std::vector<XColumnRange> g_vecColumnRanges;  // in the order of an upload

struct XDatabaseValue {
  int iID;  // the request that writes it
  int iColumn;
  int64_t nValue;
};
using XDatabaseValues = std::vector<XDatabaseValue>;

constexpr int kNotOwned = -1;
XDatabaseValues GetDatabaseRecord(int version);
XDatabaseValues GetDatabaseDeck(int version, int family);  // units of the deck, and their gear
XDatabaseValues GetDatabaseShowdown(int family);

// Three levels of a unit in one number, thousands apart
struct XPackedLevels {
  int iLV[3];
};
constexpr XPackedLevels UnpackLevels(int value) {
  return {{value % 1000, value / 1000 % 1000, value / 1000000 % 1000}};
}

// Puts a column into the player's saves.
void RestoreProgressValue(XProgressKind kind, int index, int value);
void RestoreDatabaseCounters(const XDatabaseReply& reply);  // money, stages, wins

// --- Parsers, by their files ---

// database_records.cpp
bool ReadNothing(const XDatabaseReply& reply);  // that there was a reply is enough
bool ReadUpdate(const XDatabaseReply& reply);
bool ReadCreatedRecord01(const XDatabaseReply& reply);
bool ReadCreatedRecord(const XDatabaseReply& reply);
bool ReadCreatedRecord04(const XDatabaseReply& reply);
bool ReadCreatedInitialisation(const XDatabaseReply& reply);
bool ReadUserID01(const XDatabaseReply& reply);
bool ReadUserID(const XDatabaseReply& reply);
bool ReadUserID04(const XDatabaseReply& reply);
bool ReadKnownUser(const XDatabaseReply& reply);
bool ReadUserInfo01(const XDatabaseReply& reply);
bool ReadUserInfo04(const XDatabaseReply& reply);
bool ReadGetInfo(const XDatabaseReply& reply);
bool ReadDeletedGetInfo(const XDatabaseReply& reply);
bool ReadAskedColumn(const XDatabaseReply& reply);
bool ReadNickname(const XDatabaseReply& reply);
// database_restore.cpp
bool ReadOwnProgress02(const XDatabaseReply& reply);
bool ReadOwnProgress03(const XDatabaseReply& reply);
bool ReadOpponent(const XDatabaseReply& reply);
bool ReadFriend02(const XDatabaseReply& reply);
bool ReadFriend03(const XDatabaseReply& reply);
// database_grants.cpp
bool ReadGrants02(const XDatabaseReply& reply);
bool ReadGrants03(const XDatabaseReply& reply);
bool ReadGrants04(const XDatabaseReply& reply);
// database_rankings.cpp
bool ReadRanking(const XDatabaseReply& reply);
bool ReadShowdownRanking(const XDatabaseReply& reply);
bool ReadOwnRank(const XDatabaseReply& reply);
