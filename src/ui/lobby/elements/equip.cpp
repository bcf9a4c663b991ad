#include "ui/lobby/elements/element_blocks.h"

bool PressFactoryStore(XElementStep&) { return true; }

bool PressSuitPanel(XElementStep&) { return true; }

bool PressMechanicPanel(XElementStep&) { return true; }

bool PressShipSelect(XElementStep&) { return true; }
