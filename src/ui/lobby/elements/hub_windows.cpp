#include "ui/lobby/elements/element_blocks.h"

bool PressSettings(XElementStep&) { return true; }

bool PressGuide(XElementStep&) { return true; }

bool PressRankings(XElementStep&) { return true; }

bool PressVS(XElementStep&) { return true; }
