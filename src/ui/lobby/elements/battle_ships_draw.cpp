#include "ui/lobby/elements/draw_blocks.h"

bool DrawShipPlate(XElementDraw&) { return true; }

bool DrawShipCard(XElementDraw&) { return true; }

void DrawShipDetails(XElementDraw&) {}
