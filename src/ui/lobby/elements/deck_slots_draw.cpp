#include "ui/lobby/elements/draw_blocks.h"

bool DrawDeckPlate(XElementDraw&) { return true; }

bool DrawDeckSlot(XElementDraw&) { return true; }

bool DrawDeckMarks(XElementDraw&) { return true; }
