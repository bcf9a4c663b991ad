#include "ui/battle/scene.h"

void CXGameUIScene::OnLoadBattleObjects() {}

void CXGameUIScene::OnLoadEnemies() {}
