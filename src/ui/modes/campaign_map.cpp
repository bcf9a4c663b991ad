#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveUIBattleCampaign() { m_iUIBattleCampaign = 0; }
