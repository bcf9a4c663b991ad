#include "ui/battle/scene.h"

void CXGameUIScene::SetBattleVSmodeMatch() {}

void CXGameUIScene::SetBattleVSmodeSwitch(int /*on*/) {}

void CXGameUIScene::SetBattleVSmodeEach(int /*slot*/, int /*request*/) {}

void CXGameUIScene::SetBattlePVPLoadData(int /*slot*/, CXGameUIGameServer* /*player*/) {}

int CXGameUIScene::SetBattlePVPLoadInfo() { return 0; }

void CXGameUIScene::SetBattlePVPFriends(int /*slot*/) {}

int CXGameUIScene::IsGameModeBattleOut(int /*family*/, int /*index*/, int /*difficulty*/) {
  return 0;
}
