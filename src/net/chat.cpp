// Messages between players: a file each, read into the log and then deleted.

#include "data/tokens.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "platform/log.h"

namespace {

constexpr int kMost = 300;  // messages of a folder, and words of a message

}  // namespace

bool CCNetwork::OnDownloadGameReadFilePVPChat(const std::string& text) {
  Tokens names(text, "/\t\n\r\b");
  int count = 0;
  for (; count < kMost && !names.IsEnd() && !names.IsEndMark(); names.Next(), ++count) {
    XGameServerUpdate update;
    update.SetName2(std::string(names.Get()));
    OnSend(kGetChat, &update);
  }
  platform::log("OnDownloadGameReadFilePVPChat, %d", count);
  return count > 0;
}

bool CCNetwork::OnDownloadUserIDGamePVPChat(const XReply& reply) {
  Tokens words(reply.strText, " \t\n\r");
  if (words.IsEnd()) return false;
  for (int i = 0; i < kMost && !words.IsEnd() && !words.IsEndMark(); words.Next(), ++i)
    platform::log("%.*s", static_cast<int>(words.Get().size()), words.Get().data());
  XGameServerUpdate update;
  update.SetName2(reply.strFile);
  OnPost(kDeleteChat, &update);
  return true;
}
