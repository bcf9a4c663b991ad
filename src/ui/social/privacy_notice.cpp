#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGamePersonality() { m_iGamePersonality = 0; }

void CXGameUIScene::OnDrawGamePersonality() {}

void CXGameUIScene::OnMoveGameRestrictions() { m_iGameRestrictions = 0; }
