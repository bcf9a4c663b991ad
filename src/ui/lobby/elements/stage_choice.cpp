#include "ui/lobby/elements/element_blocks.h"

bool PressStagePanel(XElementStep&) { return true; }

bool PressStageArrow(XElementStep&) { return true; }

bool PressPlayLevel(XElementStep&) { return true; }

bool PressStageMode(XElementStep&) { return true; }
