#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIPVPFriends() { m_iUIPVPFriends = 0; }

void CXGameUIScene::OnDrawUIPVPFriends() {}
