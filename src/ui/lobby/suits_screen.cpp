#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuSuits() { m_iMenuSuits = 0; }

void CXGameUIScene::OnDrawMainMenuSuits() {}

void CXGameUIScene::OnMoveEquippedSuits() {}

void CXGameUIScene::OnDrawEquippedSuits() {}

void CXGameUIScene::OnMoveResetSuits() {}

void CXGameUIScene::OnDrawResetSuits() {}
