#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameVideo() { m_iGameVideo = 0; }

void CXGameUIScene::OnDrawGameVideo() {}
