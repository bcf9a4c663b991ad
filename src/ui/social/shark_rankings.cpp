#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUISharkRankings() { m_iUISharkRankings = 0; }

void CXGameUIScene::OnDrawUISharkRankings() {}

void CXGameUIScene::CloseUISharkRankings() {}
