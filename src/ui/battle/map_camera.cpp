#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIMapCamera(int /*active*/) {}

void CXGameUIScene::OnDrawUIPlayer() {}
