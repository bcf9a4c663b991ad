#include "ui/lobby/elements/element_blocks.h"

bool StepUnitCard(XElementStep&) { return true; }
