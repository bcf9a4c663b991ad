#include "ui/battle/scene.h"

void CXGameUIScene::OnDrawUIBattleCampaign() {}

void CXGameUIScene::DrawGameUITimeAttack2DMap(const PVRTVec3& /*pos*/) {}
