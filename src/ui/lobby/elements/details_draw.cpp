#include "ui/lobby/elements/draw_blocks.h"

bool DrawDetails(XElementDraw&) { return true; }
