#include "ui/battle/stage.h"

void CXGameUIStage::OnSetStageClear() {}

void CXGameUIStage::OnSetGameResult(int /*newProgress*/) {}

void CXGameUIStage::OnSetGamePlayerExp() {}

void CXGameUIStage::SetRewardStageMode(int /*clearedCount*/) {}

void CXGameUIStage::SetGameClearPVP() {}
