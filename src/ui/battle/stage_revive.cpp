#include "ui/battle/stage.h"

void CXGameUIStage::OnMoveGameOverMissionStage() {}

void CXGameUIStage::OnDrawGameOverMissionStage() {}

int CXGameUIStage::GetGameOverContinue() { return 0; }

void CXGameUIStage::SetGameOverContinue() {}

void CXGameUIStage::SetRebirthPlayer() {}

void CXGameUIStage::OnSetEnemiesDead() {}

void CXGameUIStage::SetRenderShop() {}

void CXGameUIStage::SetObjectMoveStop(int /*stop*/) {}

int CXGameUIStage::IsGameStageEnd() { return 0; }

int CXGameUIStage::IsCameraAreaMax() { return 0; }

void CXGameUIStage::SetGameBaseLV(int /*side*/, int /*level*/) {}
