#include "ui/lobby/elements/mini_shop.h"

void CXGameUIBattleMiniShop::SetPlayerUpgradeLevelUp(int) {}

void CXGameUIBattleMiniShop::SetDroidsUpgradeLevelUp(int) {}

void CXGameUIBattleMiniShop::SetBugsUpgradeLevelUp(int) {}

void CXGameUIBattleMiniShop::SetDevilsUpgradeLevelUp(int) {}
