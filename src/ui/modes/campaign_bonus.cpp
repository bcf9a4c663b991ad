#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveBattleColonyBonus() {}

void CXGameUIScene::OnDrawBattleColonyBonus() {}
