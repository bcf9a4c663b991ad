#include "ui/lobby/elements/element_blocks.h"

bool EditDeckSlot(XElementStep&) { return true; }
