#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuTools() { m_iMenuTools = 0; }

void CXGameUIScene::OnDrawMainMenuTools() {}
