#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameTutorial() { m_iGameTutorial = 0; }

void CXGameUIScene::OnDrawGameTutorial() {}

void CXGameUIScene::CloseGameTutorial() {}
