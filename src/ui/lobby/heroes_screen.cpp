#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuHero() { m_iMenuHero = 0; }
