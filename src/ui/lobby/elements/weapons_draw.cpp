#include "ui/lobby/elements/draw_blocks.h"

bool DrawWeaponPlate(XElementDraw&) { return true; }

bool DrawWeaponCard(XElementDraw&) { return true; }

bool FindWeaponValues(XElementDraw&) { return true; }

bool DrawWeaponDetails(XElementDraw&) { return true; }
