#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveNationChange() { m_iNationChange = 0; }

void CXGameUIScene::OnDrawNationChange() {}

void CXGameUIScene::OnMoveUINation() {}

void CXGameUIScene::OnDrawUINation() {}
