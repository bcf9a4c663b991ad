#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuCostume() { m_iMenuCostume = 0; }

void CXGameUIScene::OnDrawMainMenuCostume() {}
