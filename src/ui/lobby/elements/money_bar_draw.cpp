#include "ui/lobby/elements/draw_blocks.h"

bool DrawMoneyBar(XElementDraw&) { return true; }
