#include "ui/lobby/elements/element_blocks.h"

bool PressBattle(XElementStep&) { return true; }
