#include "ui/battle/stage.h"

void CXGameUIStage::OnDrawGameOver() {}

void CXGameUIStage::OnDrawGameResult() {}
