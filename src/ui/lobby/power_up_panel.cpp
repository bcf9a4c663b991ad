#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuPowerUp() { m_iMenuPowerUp = 0; }

void CXGameUIScene::OnDrawMainMenuPowerUp() {}
