#include "ui/lobby/elements/element_blocks.h"

bool PressScreenButton(XElementStep&) { return true; }
