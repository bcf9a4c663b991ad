#include "ui/battle/scene.h"

int CXGameUIScene::IsMainMenuUnlocked(int /*id*/) { return 0; }

int CXGameUIScene::IsTabsDroidsUnlock() { return 0; }

int CXGameUIScene::IsTabsBugsUnlock() { return 0; }

int CXGameUIScene::IsTabsDevilsUnlock() { return 0; }

int CXGameUIScene::IsPlayerDroidsUnlock() { return 0; }

int CXGameUIScene::IsPlayerBugsUnlock() { return 0; }

int CXGameUIScene::IsPlayerDevilzUnlock() { return 0; }
