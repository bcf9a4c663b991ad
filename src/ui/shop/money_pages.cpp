#include "ui/shop/shop.h"

void CXGameUIShop::OnMoveBuyMoney() {}
void CXGameUIShop::OnDrawGems() {}
void CXGameUIShop::OnDrawGold() {}
