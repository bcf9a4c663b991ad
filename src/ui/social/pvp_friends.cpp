#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIPVPFriends() {
  if (m_iUIPVPFriends != 0) m_iUIListFriend = 0;
  m_iUIPVPFriends = 0;
}

void CXGameUIScene::OnDrawUIPVPFriends() {}
