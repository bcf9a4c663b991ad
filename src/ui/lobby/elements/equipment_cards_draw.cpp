#include "ui/lobby/elements/draw_blocks.h"

bool DrawSuitPlate(XElementDraw&) { return true; }

bool DrawSuitCard(XElementDraw&) { return true; }

bool FindSuitValues(XElementDraw&) { return true; }

bool DrawCostumePlate(XElementDraw&) { return true; }

bool DrawCostumeCard(XElementDraw&) { return true; }
