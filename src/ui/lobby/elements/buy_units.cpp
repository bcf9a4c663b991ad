#include "ui/lobby/elements/element_blocks.h"

bool PressPanelHeader(XElementStep&) { return true; }
