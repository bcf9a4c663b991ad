#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameSettings() { m_iGameSettings = 0; }

void CXGameUIScene::OnDrawGameSettings() {}
