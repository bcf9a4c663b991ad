#include "ui/battle/scene.h"

void CXGameUIScene::OnLoadSpriteEnemies(int /*lineup*/) {}

void CXGameUIScene::OnLoadSpriteZombies(int /*lineup*/) {}

int CXGameUIScene::GetLoadEnemyID(int /*id*/) { return 0; }

void CXGameUIScene::GetLoadEnemyFile(int /*id*/, std::string& /*name*/) {}

void CXGameUIScene::GetLoadZombieFile(int /*id*/, int& /*sheet*/, std::string& /*name*/) {}

void CXGameUIScene::SetLoadSpriteStageZombies(int /*slot*/) {}

void CXGameUIScene::SetLoadSpriteSuitsZombies(int /*side*/, int /*family*/, int /*unit*/) {}

VXSPRITE*CXGameUIScene::SetLoadSpriteBattleShip(int /*id*/) { return nullptr; }

void CXGameUIScene::OnReleaseEnemies() {}
