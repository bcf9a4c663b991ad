#include "ui/lobby/elements/draw_blocks.h"

bool DrawActionButton(XElementDraw&) { return true; }
