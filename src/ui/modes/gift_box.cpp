#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameServerGift() { m_iGameServerGift = 0; }

void CXGameUIScene::OnDrawGameServerGift() {}

void CXGameUIScene::OnSetGameGift() {}
