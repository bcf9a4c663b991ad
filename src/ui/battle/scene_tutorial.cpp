#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUITutorial() {}

void CXGameUIScene::OnDrawUITutorial() {}

void CXGameUIScene::OnMoveUIButtonTutorial() {}

void CXGameUIScene::OnDrawUIButtonTutorial() {}

void CXGameUIScene::OnMoveUIMiniShopTutorial() {}

void CXGameUIScene::OnDrawUIMiniShopTutorial() {}
