#include "ui/battle/scene.h"

void CXGameUIScene::ResetBestAttackPower() {}

void CXGameUIScene::OnSetBestAttackPowerPlayer(CXGameUIBattleCreateButton* /*button*/) {}

void CXGameUIScene::OnSetBestAttackPowerEnemy(CXGameUIBattleCreateButton* /*button*/) {}

void CXGameUIScene::OnSetSortAttackPowerPlayer(CXGameUIBattleCreateButton* /*button*/, int& /*rank*/) {}

void CXGameUIScene::OnSetSortAttackPowerEnemy(CXGameUIBattleCreateButton* /*button*/, int& /*rank*/) {}
