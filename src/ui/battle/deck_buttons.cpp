#include "ui/battle/scene.h"

void CXGameUIScene::ResetBattleCreateButtons() {}

void CXGameUIScene::ResetBattleCreateButtons(int /*family*/, int /*id*/, int /*open*/) {}

int CXGameUIScene::GetSelectedBestLVID(int /*family*/) { return 0; }

void CXGameUIScene::ResetNewDeckBattleCreateButtons() {}

void CXGameUIScene::SetNewDeckBattleCreateButtons(int /*deck*/) {}

void CXGameUIScene::ResetNewDeckPosition() {}
