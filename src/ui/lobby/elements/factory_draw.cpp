#include "ui/lobby/elements/draw_blocks.h"

bool DrawFactoryPlate(XElementDraw&) { return true; }

bool DrawFactoryCard(XElementDraw&) { return true; }

bool DrawFactoryDetails(XElementDraw&) { return true; }
