#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIController(int /*active*/) {}

void CXGameUIScene::OnDrawUIController() {}
