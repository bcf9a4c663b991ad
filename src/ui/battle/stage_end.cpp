#include "ui/battle/stage.h"

void CXGameUIStage::OnMoveStageClear() {}

void CXGameUIStage::OnMoveGameOver() {}

void CXGameUIStage::OnSetGameOver() {}

void CXGameUIStage::OnMoveGameContinue() {}

void CXGameUIStage::OnMoveGameResult() {}

void CXGameUIStage::OnMoveButtonGameResult() {}

void CXGameUIStage::SetRenderBattle() {}

void CXGameUIStage::SetRenderRetry() {}

void CXGameUIStage::ResetVisibleAdFullReward() {}

void CXGameUIStage::SetVisibleAdFullReward() {}

void CXGameUIStage::SetEnableAdFullReward(int& /*done*/) {}
