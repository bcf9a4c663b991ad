#include "ui/battle/stage.h"

void CXGameUIStage::ReleaseGameRankingPVP() {}

void CXGameUIStage::OnMoveGameClearPVP() {}

void CXGameUIStage::OnDrawGameClearPVP() {}

int CXGameUIStage::SetDrawGameReview() { return 0; }
