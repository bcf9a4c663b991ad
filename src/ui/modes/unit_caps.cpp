#include "ui/battle/scene.h"

void CXGameUIScene::SetBattleHeroLVMax(float& /*level*/, int /*hero*/, int /*bonus*/,
                                       int /*mode*/) {}

void CXGameUIScene::SetBattleBaseLVMax(float& /*level*/, int /*base*/, int /*bonus*/,
                                       int /*mode*/) {}

void CXGameUIScene::SetNewDeckPVPPlayers(int /*side*/, int /*hero*/, float /*level*/) {}

void CXGameUIScene::SetNewDeckPVPPlayer(int /*side*/, int /*entry*/, float /*level*/) {}

void CXGameUIScene::SetEnemySuitsLV(int /*first*/, int /*end*/) {}
