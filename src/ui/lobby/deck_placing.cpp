#include "ui/battle/scene.h"

void CXGameUIScene::SetBuyPlayerBattleSlotHeroes(int /*number*/, int /*state*/) {}

void CXGameUIScene::SetBuyPlayerBattleSlotDroids(int /*number*/, int /*state*/) {}

void CXGameUIScene::SetBuyPlayerBattleSlotBugs(int /*number*/, int /*state*/) {}

void CXGameUIScene::SetBuyPlayerBattleSlotDevils(int /*number*/, int /*state*/) {}
