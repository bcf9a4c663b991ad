#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameRewardType() { m_iGameRewardOpen = 0; }

void CXGameUIScene::OnDrawGameRewardType() {}

int CXGameUIScene::OnMoveConfirmLevelUp() {
  m_iConfirmLevelUp = 0;
  return 0;
}

void CXGameUIScene::OnDrawConfirmLevelUp() {}
