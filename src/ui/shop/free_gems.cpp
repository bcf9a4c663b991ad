#include "ui/shop/shop.h"

void CXGameUIShop::OnMoveFreeGems() {}
void CXGameUIShop::OnDrawFreeGems() {}
