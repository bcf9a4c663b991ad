#include "ui/lobby/elements/draw_blocks.h"

bool DrawUnitPlate(XElementDraw&) { return true; }

bool DrawUnitCard(XElementDraw&) { return true; }
