#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIRankingButton() { m_iUIRanking = 0; }

void CXGameUIScene::OnDrawUIRankingButton() {}

void CXGameUIScene::OnMoveUIRanking() {}

void CXGameUIScene::OnMoveUIRankingCreate() {}

void CXGameUIScene::OnDrawUIRankingCreate() {}
