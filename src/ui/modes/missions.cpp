#include "ui/battle/scene.h"

void CXGameUIScene::SetBattleMissionStage(int /*stage*/) {}

void CXGameUIScene::SetGameModeMissionStage() {}

void CXGameUIScene::SetGameModeMissionShark() {}

void CXGameUIScene::SetGameModeObjectShark() {}
