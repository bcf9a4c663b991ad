#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameEventDaily() { m_iGameEventDaily = 0; }

void CXGameUIScene::OnDrawGameEventDaily() {}

void CXGameUIScene::OnMoveGameVideoDaily() { m_iGameVideoDaily = 0; }

void CXGameUIScene::OnDrawGameVideoDaily() {}

void CXGameUIScene::SetGameVideoDaily(unsigned long long /*day*/, unsigned long long /*amount*/) {}
