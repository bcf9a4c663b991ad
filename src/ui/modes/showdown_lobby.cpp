#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIBattleShowdownMode() { m_iUIBattleShowdownMode = 0; }

void CXGameUIScene::OnDrawUIBattleShowdownMode() {}
