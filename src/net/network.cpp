#include "net/network.h"

#include <cerrno>
#include <cstring>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "data/file_io.h"
#include "net/backup.h"
#include "net/reply.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "net/upload.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/request.h"

namespace {

constexpr int kLastMap =
    kGetTutorialTiles;  // requests up to this one hold up the loading of a view

const char* GetTag(bool post, const XGameServerUpdate& update) {
  if (post) return "post response";
  return update.m_iSendMode == 1 ? "db response immediate" : "db response";
}

// The last text that went out stays beside the saves. Its name is the player's code, which the log
// must not tell.
void KeepUpload(const std::string& text) {
  const std::string code = GetSave<CXFileIODeviceID>()->m_szGameID;
  if (IsSoundName(code) && !platform::writeFile(platform::savePath(code + ".txt"), text))
    platform::log("The uploaded text could not be kept: %s", std::strerror(errno));
}

// A request that can't be sent gets no address, and so fails.
void Prepare(platform::Request& request, const XRequestRow& row, const std::string& file,
             const XGameServerUpdate* params) {
  if (file.empty() || (!request.post && row.pParser == nullptr)) return;
  if (request.post) {
    std::string text;
    if (row.pWriter != nullptr) {
      text = row.pWriter(row.iID, params);
      if (text.empty()) return;
      KeepUpload(text);
    }
    request.headers = {g_strFormHeader};
    request.body = WriteForm(file, text);
  }
  request.url = GetRequestAddress(row, file, params);
}

}  // namespace

bool CCNetwork::IsOnline() {
  auto* buy = CXGameInBuy::GetInstPtr();
  return buy != nullptr && buy->IsConnectedNetwork() != 0;
}

void CCNetwork::Reset() {
  m_iPendingCount = 0;
  m_iLoadingCount = 0;
  m_iLoadingTimeOut = 0;
}

void CCNetwork::ReleaseContentsType() {
  for (auto& list : m_vecContentsType) list.clear();
}

void CCNetwork::EraseContestsType(int list) { m_vecContentsType[list].clear(); }

int CCNetwork::IsNetWorkLoading() {
  constexpr int kIdlePolls = 90, kTimeOut = 30, kMostPolls = 40;
  if (m_iLoadingTimeOut != 0) return 0;
  ++m_iLoadingCount;
  if (m_iPendingCount == 0) return m_iLoadingCount < kIdlePolls;
  platform::log("CXViewBattle::OnLoadObjects, Internet Check %d %d", m_iLoadingCount, kTimeOut);
  if (m_iLoadingCount != kTimeOut) return m_iLoadingCount <= kMostPolls;
  ++m_iLoadingCount;
  m_iLoadingTimeOut = 1;
  return 1;
}

void CCNetwork::OnSend(int id, const XGameServerUpdate* params) {
  if (id < 0 || id >= kFirstPost || IsGiftOnItsWay(*this, id)) return;
  Start(id, params);
}

void CCNetwork::OnPost(int id, const XGameServerUpdate* params) {
  if (id < kFirstPost || id >= kRequests || (id == kPostCopy && !HasProgress())) return;
  if (id == kPostVSPlayer && params != nullptr)
    PostVSPlayer(*params);
  else
    Start(id, params);
}

void SendNow(int id, XGameServerUpdate update) {
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return;
  update.m_iSendMode = 1;
  if (id < CCNetwork::kFirstPost)
    network->OnSend(id, &update);
  else
    network->OnPost(id, &update);
}

void AskForFile(int id, const std::string& name, int select) {
  XGameServerUpdate update;
  update.m_iSelect = select;
  update.SetName2(name);
  SendNow(id, std::move(update));
}

// Without a connection nothing is touched. A request without a row leaves its slot busy.
void CCNetwork::Start(int id, const XGameServerUpdate* params) {
  if (!IsOnline()) return;
  XGameNetworkValue& slot = m_XNetworkValue[id];
  slot.m_iBusy = 1;
  slot.m_iDone = 0;
  slot.m_iNumber = ++m_iLastNumber;
  const XRequestRow* row = FindRequest(id, params);
  if (row == nullptr) return;

  XReply reply;
  reply.iID = id;
  reply.iNumber = slot.m_iNumber;
  if (params != nullptr) reply.update = *params;
  reply.strFile = GetRequestFile(*row, params);
  slot.m_iSelect = reply.update.m_iSelect;
  if (id <= kLastMap) ++m_iPendingCount;
  if (reply.update.m_iSendMode != 0 && reply.update.m_iSendMode != 1) return;
  auto* marks = GetContentsType(reply);
  if (marks != nullptr) marks->push_back(1);

  platform::Request request;
  request.patient = marks != nullptr;
  request.fresh = id >= kGetCopy && id <= kGetBackup02;  // a restored save is deleted there
  request.post = id >= kFirstPost;
  request.tag = GetTag(request.post, reply.update);
  Prepare(request, *row, reply.strFile, params);
  request.done = [reply](const platform::Response& response) {
    XReply finished = reply;
    finished.strText = GetResponseData(response);
    finished.iStatus = GetResponseStatus(response);
    if (CCNetwork* network = GetNetwork()) network->OnFinished(finished);
  };
  platform::send(std::move(request));
}

// The slot is free before anything else runs: parser and follow-up may send the same request again.
// A reply for which nobody waits any more, or which a later request has overtaken, leaves it alone.
void CCNetwork::OnFinished(XReply& reply) {
  const XRequestRow& row = *FindRequest(reply.iID, &reply.update);
  XGameNetworkValue& slot = m_XNetworkValue[reply.iID];
  auto* marks = GetContentsType(reply);
  if (marks != nullptr && !marks->empty()) marks->pop_back();
  const auto isAwaited = [&] { return slot.m_iNumber == reply.iNumber; };
  // Of a list's players the marks tell who is still on his way.
  if (marks != nullptr || isAwaited()) slot.m_iBusy = 0;
  if (reply.strText.empty())
    Error(reply);
  else
    reply.bAccepted = row.pParser == nullptr || row.pParser(*this, reply);
  if (reply.bAccepted) {
    if (isAwaited()) slot.m_iDone = 1;
    if (reply.iID <= kLastMap) --m_iPendingCount;
  }
  if (row.pFollowUp != nullptr) row.pFollowUp(*this, reply);
}

std::vector<int>* CCNetwork::GetContentsType(const XReply& reply) {
  if (reply.update.m_iSelect != 0) return nullptr;
  if (reply.iID == kGetVSPlayer) return &m_vecContentsType[0];
  return reply.iID == kGetSharkPlayer ? &m_vecContentsType[1] : nullptr;
}
