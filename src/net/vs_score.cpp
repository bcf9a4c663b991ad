#include <algorithm>
#include <memory>
#include <utility>

#include "data/file_io.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/request_table.h"
#include "net/upload_datas.h"

// The player's VS score lives in his own file among the VS players and in no save. An upload that
// went out before the file was read would replace the score by nothing, for good.

namespace {

constexpr int kPlayerFile = 31, kUpload = 124, kVSList = 1;

std::string GetOwnCode() { return GetSave<CXFileIODeviceID>()->m_szGameID; }

XGameUploadDatas& Own() { return Registry().m_tGamePVPSavedID[0]; }

}  // namespace

bool CCNetwork::IsScoreKnown() const { return m_strScoreOf == GetOwnCode(); }

void CCNetwork::PostAfterScore(const XGameServerUpdate& upload) {
  m_XNetworkValue[kUpload].m_iBusy = 1;
  m_XNetworkValue[kUpload].m_iDone = 0;
  m_vecUploadsForScore.push_back(upload);
  if (m_vecUploadsForScore.size() > 1) return;
  AskForFile(kPlayerFile, GetOwnCode() + ".txt", 2);
}

bool CCNetwork::OnDownloadUserIDMyPVP(const XReply& reply) {
  auto player = std::make_unique<XGameUploadDatas>();
  if (!SetUserIDGamePVP(reply.strText, *player)) return false;
  if (!IsSamePlayer(player->strUserID, GetOwnCode())) return false;
  const auto record = std::make_unique<CXGameUIGameServer>();
  SetOpponent(*record, kVSList, *player, FindDeckLeader(*player, false));
  Own().uiPowerScore = static_cast<uint64_t>(std::max(record->m_fScore, 0.0f));
  // What was won before the file came is added. Later on, an upload under way is newer than it.
  if (m_strScoreOf.empty())
    Own().uiPVPScore += player->uiPVPScore;
  else if (!IsScoreKnown() || m_XNetworkValue[kUpload].m_iBusy == 0)
    Own().uiPVPScore = player->uiPVPScore;
  return true;
}

void CCNetwork::OnScoreAnswered(const XReply& reply) {
  constexpr int kNotFound = 404;
  const bool isKnown = reply.bAccepted || reply.iStatus == kNotFound;
  if (isKnown) m_strScoreOf = GetOwnCode();
  for (XGameServerUpdate& upload : std::exchange(m_vecUploadsForScore, {})) {
    if (!isKnown) {
      m_XNetworkValue[kUpload].m_iBusy = 0;
      XReply failed;
      failed.iID = kUpload;
      Error(failed);
      continue;
    }
    // Less than a point ends a season
    float& score = upload.m_vValue.x;
    if (score > 0 && score < 1)
      Own().uiPVPScore = 0;
    else if (upload.m_iSelect == 1)
      score = static_cast<float>(Own().uiPVPScore);
    OnPost(kUpload, &upload);
  }
}
