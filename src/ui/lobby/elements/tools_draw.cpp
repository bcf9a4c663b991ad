#include "ui/lobby/elements/draw_blocks.h"

bool DrawToolPlate(XElementDraw&) { return true; }

bool DrawToolCard(XElementDraw&) { return true; }

void DrawToolDetails(XElementDraw&) {}
