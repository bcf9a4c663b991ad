#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIInfomation(int /*active*/) {}

void CXGameUIScene::OnDrawUIInfomation() {}

void CXGameUIScene::DrawGameUIInformationTips() {}

void CXGameUIScene::DrawGameUIInformationTutorial() {}

void CXGameUIScene::OnDrawUICutScene() {}

void CXGameUIScene::OnDrawUICutSceneFx() {}

void CXGameUIScene::SetCreateFxFontCount() {}

void CXGameUIScene::DrawShadowIcon(const PVRTVec3& /*pos*/, const PVRTVec3& /*scale*/) {}
