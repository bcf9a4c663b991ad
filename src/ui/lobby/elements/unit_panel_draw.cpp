#include "ui/lobby/elements/draw_blocks.h"

bool DrawUnitExtras(XElementDraw&) { return true; }
