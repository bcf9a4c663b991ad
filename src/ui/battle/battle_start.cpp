#include "ui/battle/scene.h"

void CXGameUIScene::OnLoadBattlePlayer() {}

void CXGameUIScene::OnLoadBattleEnemies() {}

void CXGameUIScene::OnLoadWeapons() {}

void CXGameUIScene::OnSetFactoryLV() {}

void CXGameUIScene::UseFactoryMineralBooster() {}

void CXGameUIScene::CreateColonyItemAttack() {}

int CXGameUIScene::GetBattleSlotFileIOGroup() { return 0; }

void CXGameUIScene::ReleaseBattleUnits() {}
