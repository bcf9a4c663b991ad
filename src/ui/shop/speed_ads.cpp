#include "ui/shop/shop.h"

void CXGameUIShop::MoveGamePack2XADS() {}
void CXGameUIShop::MoveGamePack3XADS() {}
void CXGameUIShop::OnMoveGamePack2XADS() {}
void CXGameUIShop::OnMoveGamePack3XADS() {}
