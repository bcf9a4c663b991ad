#include "ui/battle/scene.h"

void CXGameUIScene::CreateShopCostumeVxSprite(int /*hero*/, int /*costume*/) {}

void CXGameUIScene::ResetShopCostumeVxSprite(int /*hero*/, int /*costume*/) {}

void CXGameUIScene::ReleaseShopCostumeVxSprite() {}

void CXGameUIScene::EraseShopCostumeVxSprite() {}
