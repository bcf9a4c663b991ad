#include "ui/battle/scene.h"

void CXGameUIScene::SetMiniShopSelectSave() {}

void CXGameUIScene::ResumeMiniShopSelectSave() {}
