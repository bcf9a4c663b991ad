#include "ui/lobby/elements/draw_blocks.h"

bool DrawWeaponPlate(XElementDraw&) { return true; }

bool DrawWeaponCard(XElementDraw&) { return true; }

void DrawWeaponDetails(XElementDraw&) {}
