#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIBattleZombiesMode() { m_iUIBattleZombiesMode = 0; }

void CXGameUIScene::OnDrawUIBattleZombiesMode() {}
