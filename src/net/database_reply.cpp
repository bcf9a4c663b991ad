#include "app/engine.h"
#include "app/system_files.h"
#include "net/database.h"
#include "net/network.h"
#include "net/reply.h"
#include "platform/device.h"
#include "platform/log.h"
#include "platform/request.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

constexpr size_t kLongest = 1 << 20;  // nested brackets of some megabytes would take seconds
constexpr int kFindNickname = 105;

void Send(int id, const XGameServerUpdate& update) {
  if (CCNetwork* network = GetNetwork()) network->OnSend(id, &update);
}

void EndNicknameSearch() {
  platform::messageBox("Your internet connection is unstable. \nPlease search in English.",
                       "NETWORK");
  if (CXGameUIScene* scene = GetGameUIScene()) scene->m_iUIListFriend = 0;
}

}  // namespace

std::optional<std::string> XDatabaseReply::GetText(const std::string& item) const {
  const auto found = json->find(item);
  if (!found || !found->isText()) return std::nullopt;
  return found->text();
}

std::optional<int> XDatabaseReply::GetNumber(const std::string& item) const {
  const auto text = GetText(item);
  return text ? std::optional(CXSystemFiles::ToInt(*text)) : std::nullopt;
}

std::optional<int> XDatabaseReply::GetColumn(int column) const {
  return GetNumber(GetDatabaseColumn(row.iVersion, column));
}

bool ReadDatabaseReply(const XDatabaseRow& row, const std::string& text) {
  if (row.pParser == nullptr) return false;
  // Replies hold players' codes: the log tells their length only.
  platform::log("CCNetwork::OnDownloadGameDB%s, %d", row.strName, static_cast<int>(text.size()));
  const XDatabaseReply reply{row, platform::Json::parse(text)};
  if (reply.json && reply.json->size() == 0 && row.strEmpty != nullptr) {
    platform::log("CCNetwork::OnDownloadGameDB%s, nothing in the reply", row.strName);
    if (row.strEmpty[0] != '\0') platform::messageBox(row.strEmpty, "Alert");
    return false;
  }
  return row.pParser(reply);
}

// Replies of the four updates change nothing, not even the slot.
void CCNetwork::OnFinishedGameDB(int id, const platform::Response& response) {
  const XDatabaseRow* row = FindDatabaseRow(id);
  if (row == nullptr || row->pParser == nullptr || row->pParser == ReadUpdate) return;
  XGameNetworkValue& slot = m_XNetworkValue[id];
  const std::string text = GetResponseData(response);
  const bool sound = !text.empty() && text.size() <= kLongest;
  if (!sound && id == kFindNickname) EndNicknameSearch();
  // A parser may send the same request again: the slot is the old one's until it is told.
  if (sound && ReadDatabaseReply(*row, text)) slot.m_iDone = 1;
  slot.m_iBusy = 0;
}

void SendDatabase(int id, int column, int64_t value, bool atOnce, const std::string& text) {
  XGameServerUpdate update;
  update.m_iSelect = column;
  update.m_nInfo = static_cast<uint64_t>(value);
  update.m_iSendMode = atOnce;
  update.SetName(text);
  Send(id, update);
}

void SendDatabase(int id) { SendDatabase(id, 0, 0, true); }
