#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuFactory() { m_iMenuFactory = 0; }

void CXGameUIScene::OnDrawMainMenuFactory() {}
