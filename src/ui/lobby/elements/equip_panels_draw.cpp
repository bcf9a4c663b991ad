#include "ui/lobby/elements/draw_blocks.h"

bool DrawEquipPanel(XElementDraw&) { return true; }
