#include "ui/lobby/elements/draw_blocks.h"

bool FindUnitValues(XElementDraw&) { return true; }
