#include "ui/battle/scene.h"

void CXGameUIScene::OnCheckBattleGAS(int /*side*/) {}

void CXGameUIScene::GetChangedStageLV(float& /*value*/, float /*k*/) {}

void CXGameUIScene::GetChangedModeLV(float& /*value*/, float /*k*/) {}

void CXGameUIScene::GetChangedNormalLV(float& /*value*/, float /*k*/, float /*level*/) {}

void CXGameUIScene::SetTimeOverGameLevel(float& /*value*/, int /*base*/) {}

void CXGameUIScene::GetBattlePlayerMineralMin() {}
