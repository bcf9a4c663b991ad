#include "ui/battle/item.h"

void CXGameUIItem::OnUseItem() {}

int IsStimpackActive() { return 0; }
