#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameModePVP() { m_iGameModePVPStep = 0; }
