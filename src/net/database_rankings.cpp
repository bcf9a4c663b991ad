/*
 * Turns ranking replies into entries of the ranking window and keeps the player's own rank.
 * XRankingRows cuts the flat list of items into rows, with an XRowForm naming the places within a
 * row. ReadRanking fills the list of a mode and then asks for the own rank, which ReadOwnRank
 * stores. ReadShowdownRanking uses such a stored rank for the player's own row, so that rank
 * should be there before the page is read.
 */
#include <algorithm>

#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "net/database.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "platform/utf8.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

constexpr int kMostRows = 512;
constexpr size_t kLongestID = 63, kLongestName = 31;

// Replies number their items a0, a1...; so many make a row. Places within it:
struct XRowForm {
  int iLength;
  int iScore, iPlayer, iLevel, iNation;
};
// With kStages a row has 7 items and the score is the third, so row 2 has its score in a16: 2 * 7
// + 2.
constexpr XRowForm kStages{7, 2, 4, 5, 6}, kOthers{6, 2, 3, 4, 5}, kShowdown04{12, 7, 9, 10, 11};

// Holds references to the reply and the form, which must both outlive it. The reply must have
// JSON, as GetCount looks into it without a check. An incomplete row at the end is dropped: 20
// items at 7 a row make 2 rows.
class XRankingRows {
 public:
  XRankingRows(const XDatabaseReply& reply, const XRowForm& form) : m_reply(reply), m_form(form) {}

  // A row counts when its last item is a text.
  int GetCount() const { return std::min(m_reply.json->size() / m_form.iLength, kMostRows); }
  bool IsWhole(int row) const { return Text(row, m_form.iLength - 1).has_value(); }

  CXGameUIGameServer* Create(CXGameUIScene& scene, int row, int rank) const {
    CXGameUIGameServer* player = scene.CreateRanking(m_reply.row.iArgument);
    player->m_iRank = rank;
    player->m_strUserID = Text(row, 0).value_or("");
    // A long id is emptied, not cut, since a cut one could match another player. The name is just
    // shown, so it may be shortened.
    if (player->m_strUserID.size() > kLongestID) player->m_strUserID.clear();
    player->m_strNickName = platform::cutText(Text(row, 1).value_or(""), kLongestName);
    player->m_fScore = static_cast<float>(Number(row, m_form.iScore));
    player->m_iBestUnit = Number(row, m_form.iPlayer);
    player->m_iBestLevel = Number(row, m_form.iLevel);
    player->m_iNation = Number(row, m_form.iNation);
    return player;
  }

 private:
  std::string Name(int row, int item) const {
    return "a" + std::to_string(row * m_form.iLength + item);
  }
  std::optional<std::string> Text(int row, int item) const {
    return m_reply.GetText(Name(row, item));
  }
  // Missing and negative numbers both become 0.
  int Number(int row, int item) const {
    return std::max(m_reply.GetNumber(Name(row, item)).value_or(0), 0);
  }

  const XDatabaseReply& m_reply;
  const XRowForm& m_form;
};

bool IsOwnID(const std::string& id) {
  const char* const own = GetSave<CXFileIODeviceID>()->m_szGameID;
  // Without an id of his own the player matches nobody, not even a row whose id was emptied.
  return own[0] != '\0' && IsSamePlayer(id, own);
}

}  // namespace

// The rows of a mode; the player's own place is asked for next.
bool ReadRanking(const XDatabaseReply& reply) {
  if (!reply.json) return false;
  const int kind = reply.row.iArgument;
  const XRankingRows rows(reply, kind <= 1 ? kStages : kOthers);
  if (CXGameUIScene* scene = GetGameUIScene())
    for (int row = 0; row < rows.GetCount(); ++row)
      if (rows.IsWhole(row)) rows.Create(*scene, row, row);
  // Relies on the request ids: the one for the own rank must directly follow that of its ranking.
  // It is sent even when there is no scene to show the rows.
  SendDatabase(reply.row.iID + 1);
  return true;
}

// One page of the showdown's ranking
bool ReadShowdownRanking(const XDatabaseReply& reply) {
  if (!reply.json) return false;
  const XRankingRows rows(reply, kShowdown04);
  CXGameUIScene* scene = GetGameUIScene();
  for (int row = 0; scene != nullptr && row < rows.GetCount(); ++row) {
    if (!rows.IsWhole(row)) continue;
    // The page's start is added to the row: from 100 on, the third row gets rank 102.
    CXGameUIGameServer* player = rows.Create(*scene, row, row + Params().m_iShowdownPoint);
    if (IsOwnID(player->m_strUserID)) player->m_iRank = Params().m_iShowdownRanking;
  }
  return true;
}

bool ReadOwnRank(const XDatabaseReply& reply) {
  if (!reply.json) return false;
  const auto rank = reply.GetNumber("MyRanking");
  // A reply without a rank still counts as read, and the rank known so far stays.
  if (!rank) return true;
  CXSystemGameServer& records = *CXSystemBasic::GetInstPtr()->m_pXGameServer;
  if (reply.row.iID == kDBRankingShowdownMy04) Params().m_iShowdownRanking = *rank;
  if (reply.row.iID == kDBRankingShowdownGetID04) Params().m_iShowdownRankingID = *rank;
  // Modes from 4 on have no place in m_iRankingMy; the showdown ranks are kept in Params instead.
  if (reply.row.iArgument < 4) records.m_iRankingMy[reply.row.iArgument] = *rank;
  return true;
}
