#include <algorithm>
#include <iterator>

#include "app/engine.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "ui/battle/scene.h"

void CXGameUIScene::ReleaseRanking() {
  for (int kind = 0; kind < static_cast<int>(std::size(m_plRanking)); ++kind) ReleaseRanking(kind);
}

void CXGameUIScene::ReleaseRanking(int kind) {
  if (m_pPVPFriendsPreset != nullptr && m_pPVPFriendsPreset->m_iRankingKind == kind) {
    m_pPVPFriendsPreset = nullptr;
    m_iPVPFriendsPreset = 0;  // he is looked for again
  }
  m_plRanking[kind].clear();
  if (CCNetwork* network = GetNetwork()) network->ForgetList(kind);
}

CXGameUIGameServer* CXGameUIScene::CreateRanking(int kind) {
  auto& player = m_plRanking[kind].emplace_back(std::make_unique<CXGameUIGameServer>());
  player->m_iRankingKind = kind;
  return player.get();
}

void CXGameUIScene::ResetSelectRect() {
  std::fill(std::begin(m_pvListScroll), std::end(m_pvListScroll), PVRTVec3(0, 0, 0));
  std::fill(std::begin(m_pvListMotion), std::end(m_pvListMotion), PVRTVec3(0, 0, 0));
  std::fill(std::begin(m_piListHold), std::end(m_piListHold), 0);
}
