#include "ui/battle/scene.h"

void CXGameUIScene::CreateCampaignVxSprite() {}

void CXGameUIScene::CreateCampaignBuildings() {}

void CXGameUIScene::CreateCampaignPlayer() {}

void CXGameUIScene::ReleaseCampaignVxSprite() {}

void CXGameUIScene::ReleaseCampaignBuilding() {}
