#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameShowdownAddFriend() {}

void CXGameUIScene::OnDrawGameShowdownAddFriend() {}

void CXGameUIScene::CloseGameShowdownAddFriend() {}
