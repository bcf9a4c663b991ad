#include "ui/battle/scene.h"

void CXGameUIScene::SetUIPause() {}

void CXGameUIScene::ResetUIPause() {}

void CXGameUIScene::ResetViewBattle() {}

void CXGameUIScene::ResetGetColonyBonus() {}

void CXGameUIScene::OnMoveUIMiniShop() {}

void CXGameUIScene::OnDrawUIMiniShop() {}

void CXGameUIScene::OnDrawUIMiniShopPause() {}

void CXGameUIScene::OnMoveAdInterstitial() {}

void CXGameUIScene::OnVisibleAdInterstitial() {}

void CXGameUIScene::MoveGameUIInformationMenuMini() {}

void CXGameUIScene::DrawGameUIInformationMenuMini() {}
