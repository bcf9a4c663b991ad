#include "ui/battle/stage.h"

void CXGameUIStage::SetGameQuest(int /*unused*/) {}

void CXGameUIStage::OnSetGameQuest(int /*unused*/) {}

void CXGameUIStage::SetGameEquipQuest() {}

int CXGameUIStage::SetGameEquipSuitsContents(int /*suit*/) { return 0; }

void CXGameUIStage::SetGameEquipSuitsMessage(int /*suit*/) {}
