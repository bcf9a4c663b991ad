#include "ui/lobby/elements/draw_blocks.h"

bool DrawMechanicPlate(XElementDraw&) { return true; }

bool DrawMechanicCard(XElementDraw&) { return true; }

bool FindMechanicValues(XElementDraw&) { return true; }
