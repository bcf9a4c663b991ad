#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuPilot() { m_iMenuPilot = 0; }

void CXGameUIScene::OnDrawMainMenuPilot() {}
