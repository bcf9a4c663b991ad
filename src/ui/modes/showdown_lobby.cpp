#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIBattleShowdownMode() { m_iUIBattleShowdownMode = 0; }

void CXGameUIScene::OnDrawUIBattleShowdownMode() {}

void CXGameUIScene::OnMoveGameShowdownButtons() {}

void CXGameUIScene::OnDrawGameShowdownButtons() {}

void CXGameUIScene::OnMoveUIBattleShowdownReward() {}

void CXGameUIScene::OnDrawUIBattleShowdownReward() {}
