#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuBattleShip() { m_iMenuBattleShip = 0; }

void CXGameUIScene::OnDrawMainMenuBattleShip() {}
