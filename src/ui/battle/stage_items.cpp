#include "ui/battle/scene.h"
#include "ui/battle/stage.h"

void CXGameUIScene::OnDrawUIFactoryFX() {}

void CXGameUIStage::SetUseFactoryItems() {}

void CXGameUIStage::SetFactoryItemsResult() {}

void CXGameUIStage::ResetFactoryItemsResult(int /*id*/) {}

void CXGameUIStage::SetUseSuitsItems() {}

void CXGameUIStage::SetUseMechanicItems() {}
