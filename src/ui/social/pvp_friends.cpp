#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIPVPFriends() { m_iUIPVPFriends = 0; }

void CXGameUIScene::OnDrawUIPVPFriends() {}

// The friend list and the search are run by this window alone.
void CXGameUIScene::CloseUIPVPFriends() { m_iUIListFriend = m_iUIAddFriend = 0; }
