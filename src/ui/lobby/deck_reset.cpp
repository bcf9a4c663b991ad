#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveBattleSlot() {}

void CXGameUIScene::OnDrawBattleSlot() {}
