#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuWeapons() { m_iMenuWeapons = 0; }

void CXGameUIScene::OnDrawMainMenuWeapons() {}
