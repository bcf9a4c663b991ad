#include "ui/battle/scene.h"

void CXGameUIScene::ReleaseRanking() {}

void CXGameUIScene::ReleaseRanking(int /*kind*/) {}

CXGameUIGameServer* CXGameUIScene::CreateRanking(int /*kind*/) { return nullptr; }

void CXGameUIScene::ResetSelectRect() {}
