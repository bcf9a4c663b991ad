#include "net/reply.h"

#include "net/network.h"
#include "net/opponent_record.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "platform/log.h"
#include "platform/request.h"
#include "platform/settings.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/window_parts.h"

namespace {

bool IsErrorPage(const std::string& text) {
  const std::string& marker = platform::settings().errorPageMarker;
  if (!marker.empty() && text.find(marker) != std::string::npos) return true;
  const size_t start = text.find_first_not_of(" \t\r\n\xEF\xBB\xBF");  // or a byte order mark
  return start != std::string::npos && text[start] == '<';
}

// The lists of other players are gone, and with them what was chosen there.
void CloseVSPlayers(CXGameUIScene& scene) {
  if (scene.m_iUIPVPFriends != 0) TellOffline();  // else its button would seem to do nothing
  scene.m_iUIPVPFriends = 0;
  scene.ResetSelectRect();
  scene.m_pPVPFriendsPick.reset();
  scene.ReleaseRanking(1);
}

void CloseSharkPlayers(CXGameUIScene& scene) {
  if (scene.m_iUISharkRankings != 0) TellOffline();
  scene.m_iUISharkRankings = 0;
  scene.ResetSelectRect();
  scene.ReleaseRanking(5);
}

}  // namespace

std::string GetResponseData(const platform::Response& response) {
  if (!response.tag.empty()) platform::log("%s completed", response.tag.c_str());
  platform::log("response code: %d", response.status);
  if (response.status == 404) platform::log("File not found - Server");
  if (!response.ok) platform::log("response failed, error buffer: %s", response.error.c_str());
  if (!response.ok || response.status < 200 || response.status > 299) return "";
  if (!IsErrorPage(response.body)) return response.body;
  platform::log("<!DOCTYPE html PUBLIC");
  return "";
}

int GetResponseStatus(const platform::Response& response) {
  const bool isPage =
      response.status >= 200 && response.status <= 299 && IsErrorPage(response.body);
  return response.ok && !isPage ? response.status : 0;
}

void CCNetwork::Error(const XReply& reply) {
  if (reply.iID == kGetFriend) return RetryFriend(reply);
  if (reply.iID == kFindFriend || reply.iID == kFindFriendAgain) return GoOnSearching(reply);
  CXGameUIScene* scene = GetGameUIScene();
  // An upload of the score alone was to bring no list, and one that was given up has no window.
  const bool isAwaited = m_XNetworkValue[reply.iID].m_iNumber == reply.iNumber;
  if (scene == nullptr || !isAwaited || reply.update.m_iSelect != 0) return;
  if (reply.iID == kListVSPlayers || reply.iID == kPostVSPlayer) CloseVSPlayers(*scene);
  if (reply.iID == kListSharkPlayers || reply.iID == kPostSharkPlayer) CloseSharkPlayers(*scene);
}
