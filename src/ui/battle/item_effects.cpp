#include "ui/battle/item.h"

void CXGameUIItem::OnUseItem() {}
