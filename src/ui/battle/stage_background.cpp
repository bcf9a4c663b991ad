#include "ui/battle/stage.h"

void CXGameUIStage::OnCreateBackGnd() {}

void CXGameUIStage::DrawStageTutorialTitle() {}

void CXGameUIStage::DrawStageTutorialRect(const PVRTVec3& /*centre*/, float /*height*/) {}
