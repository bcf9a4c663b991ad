#include <algorithm>
#include <memory>
#include <utility>

#include "data/file_io.h"
#include "data/game_singletons.h"
#include "net/cloud_fields.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "platform/log.h"

// The player's VS score lives in his own file among the VS players and in no save. An upload that
// went out before the file was read would replace the score by nothing, for good. Once it is known,
// the file counts only where it may know better: it may have been read before the last win was
// stored there, and a win that couldn't be stored waits for the next upload.

namespace {

constexpr int kVSList = 1;

std::string GetOwnCode() { return GetSave<CXFileIODeviceID>()->m_szGameID; }

XGameUploadDatas& Own() { return Registry().m_tGamePVPSavedID[0]; }

}  // namespace

void PostScore(float score, int select) {
  SendNow(kPostVSPlayer, {.m_iSelect = select, .m_vValue = {score, 0, 0}});
}

bool CCNetwork::IsScoreKnown() const { return m_strScoreOf == GetOwnCode(); }

// The request takes the score along that the file holds, + 1; 0 when that isn't the player's.
void CCNetwork::AskForOwnScore() {
  XGameServerUpdate update{.m_iSelect = 2, .m_iSendMode = 1};
  if (m_nStoredScore == Own().uiPVPScore) update.m_nInfo = Own().uiPVPScore + 1;
  update.SetName2(GetOwnCode() + ".txt");
  OnSend(kGetVSPlayer, &update);
}

void CCNetwork::PostVSPlayer(XGameServerUpdate upload) {
  if (IsOnline() && !IsScoreKnown()) return PostAfterScore(upload);
  m_nStoredScore.reset();  // until the answer
  upload.m_nInfo = Own().uiPVPScore;
  Start(kPostVSPlayer, &upload);
}

void CCNetwork::OnScoreStored(const XReply& reply) {
  platform::log("CCNetwork::OnFinishedPostGamePVPData%s",
                reply.update.m_iSelect == 1 ? "Self" : "");
  if (reply.bAccepted) m_nStoredScore = reply.update.m_nInfo;
}

void CCNetwork::PostAfterScore(const XGameServerUpdate& upload) {
  m_XNetworkValue[kPostVSPlayer].m_iBusy = 1;
  m_XNetworkValue[kPostVSPlayer].m_iDone = 0;
  m_vecUploadsForScore.push_back(upload);
  if (m_vecUploadsForScore.size() == 1) AskForOwnScore();
}

bool CCNetwork::OnDownloadUserIDMyPVP(const XReply& reply) {
  auto player = std::make_unique<XGameUploadDatas>();
  if (IsBrokenOff(reply.strText) || !SetUserIDGamePVP(reply.strText, *player)) return false;
  if (!IsSamePlayer(player->strUserID, GetOwnCode())) return false;
  if (!IsScoreKnown() || reply.update.m_nInfo == Own().uiPVPScore + 1) {
    m_nStoredScore = player->uiPVPScore;
    const uint64_t won = m_strScoreOf.empty() ? Own().uiPVPScore : 0;  // before the file came
    Own().uiPVPScore = won + player->uiPVPScore;
  }
  player->uiPVPScore = Own().uiPVPScore;
  const auto record = std::make_unique<CXGameUIGameServer>();
  SetOpponent(*record, kVSList, *player, FindDeckLeader(*player, false));
  Own().uiPowerScore = static_cast<uint64_t>(std::max(record->m_fScore, 0.0f));
  return true;
}

void CCNetwork::OnScoreAnswered(const XReply& reply) {
  constexpr int kNotFound = 404;
  const bool isKnown = reply.bAccepted || reply.iStatus == kNotFound;
  if (isKnown) m_strScoreOf = GetOwnCode();
  for (XGameServerUpdate& upload : std::exchange(m_vecUploadsForScore, {})) {
    if (!isKnown) {
      m_XNetworkValue[kPostVSPlayer].m_iBusy = 0;
      XReply failed;
      failed.iID = kPostVSPlayer;
      failed.iNumber = m_XNetworkValue[kPostVSPlayer].m_iNumber;
      failed.update = upload;
      Error(failed);
      continue;
    }
    // Less than a point ends a season
    float& score = upload.m_vValue.x;
    if (score > 0 && score < 1)
      Own().uiPVPScore = 0;
    else if (upload.m_iSelect == 1)
      score = static_cast<float>(Own().uiPVPScore);
    OnPost(kPostVSPlayer, &upload);
  }
}
