#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameVideoTimer() { m_iGameVideoTimer = 0; }

void CXGameUIScene::OnDrawGameVideoTimer() {}
