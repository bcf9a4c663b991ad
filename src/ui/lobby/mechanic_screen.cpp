#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveMainMenuMechanic() { m_iMenuMechanic = 0; }

void CXGameUIScene::OnDrawMainMenuMechanic() {}

void CXGameUIScene::OnMoveEquippedMechanic() {}

void CXGameUIScene::OnDrawEquippedMechanic() {}

void CXGameUIScene::OnMoveResetMechanic() {}

void CXGameUIScene::OnDrawResetMechanic() {}
