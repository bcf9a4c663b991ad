#include "ui/lobby/elements/element_blocks.h"

bool PressUnitCard(XElementStep&) { return true; }

bool PressItemCard(XElementStep&) { return true; }
