#include "ui/battle/create_button.h"
#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUICreateButton(int /*active*/) {}

void CXGameUIScene::OnDrawUICreateButton() {}

void CXGameUIBattleCreateButton::OnDrawPlayer() {}
