#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveBuyBattleNewDeck() {}

void CXGameUIScene::OnDrawBuyBattleNewDeck() {}

void CXGameUIScene::MoveBuyBattleNewDeck() {}

void CXGameUIScene::DrawBuyBattleNewDeck() {}
