#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIBattleCombatmode() { m_iBattleCombatmode = 0; }
