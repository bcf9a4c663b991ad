#include "ui/battle/scene.h"

int CXGameUIScene::OnMoveGameEventPremiumPack() {
  m_iGameEventPremiumPack = 0;
  return 0;
}

void CXGameUIScene::OnDrawGameEventPremiumPack() {}

void CXGameUIScene::OnMoveGameEventPaid() { m_iGameEventPaid = 0; }

void CXGameUIScene::OnDrawGameEventPaid() {}

void CXGameUIScene::OnMoveADS_FullScreen() { m_iADSFullScreen = 0; }

void CXGameUIScene::OnDrawADS_FullScreen() {}
