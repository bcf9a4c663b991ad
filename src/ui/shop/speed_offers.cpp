#include "ui/shop/shop.h"

void CXGameUIShop::OnMoveGameSpeed3X() {}
void CXGameUIShop::OnDrawGameSpeed3X() {}
