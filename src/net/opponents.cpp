#include "net/network.h"
#include "net/opponent_record.h"

bool CCNetwork::OnDownloadGameVSPlayerID(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDGamePVP(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDListPVP(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDMyPVP(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDGameShark(const XReply& /*reply*/) { return false; }

bool CCNetwork::OnDownloadUserIDMyShark(const XReply& /*reply*/) { return false; }

template <>
bool CXGamePVPFriendsSortList<CXGameUIGameServer>::operator()(const CXGameUIGameServer* a,
                                                              const CXGameUIGameServer* b) const {
  return a != nullptr && b != nullptr && a->m_fScore > b->m_fScore;
}

XDeckLeader FindDeckLeader(const XGameUploadDatas& /*player*/, bool /*secondDeck*/) { return {}; }

float GetPowerScore(const XGameUploadDatas& /*player*/, const XDeckLeader& /*leader*/) { return 0; }

void SetOpponent(CXGameUIGameServer& record, int kind, const XGameUploadDatas& /*player*/) {
  record.m_iRankingKind = kind;
}
