#include "ui/battle/item.h"

void CXGameUIItem::OnMovePlayer() {}

void CXGameUIItem::OnMoveEnemy() {}
