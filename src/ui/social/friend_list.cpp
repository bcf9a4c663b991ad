#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameShowdownListFriend() {}

void CXGameUIScene::OnDrawGameShowdownListFriend() {}
