#include "ui/lobby/elements/element_blocks.h"

bool PressMoneyBar(XElementStep&) { return true; }

bool PressFreeGems(XElementStep&) { return true; }
