#include "net/network.h"

#include "app/game_in_buy.h"

void CCNetwork::Reset() {
  m_iPendingCount = 0;
  m_iLoadingCount = 0;
  m_iLoadingTimeOut = 0;
}

void CCNetwork::ReleaseContentsType() {
  for (auto& list : m_vecContentsType) list.clear();
}

void CCNetwork::EraseContestsType(int list) { m_vecContentsType[list].clear(); }

void CCNetwork::OnSend(int id, const XGameServerUpdate*) {
  if (id >= 0 && id < kFirstPost) Start(id);
}

void CCNetwork::OnPost(int id, const XGameServerUpdate*) {
  if (id >= kFirstPost && id < kRequests) Start(id);
}

// No request has an address yet, so each ends as a failed one does.
void CCNetwork::Start(int id) {
  auto* buy = CXGameInBuy::GetInstPtr();
  if (!buy || !buy->IsConnectedNetwork()) return;
  m_XNetworkValue[id].m_iBusy = 1;
  m_XNetworkValue[id].m_iDone = 0;
  Error(id);
}

void CCNetwork::Error(int id) { m_XNetworkValue[id].m_iBusy = 0; }
