#include "ui/lobby/elements/element_blocks.h"

bool PressWave(XElementStep&) { return true; }

bool PressCombat(XElementStep&) { return true; }

bool PressColony(XElementStep&) { return true; }

bool PressZombies(XElementStep&) { return true; }

bool PressShowdown(XElementStep&) { return true; }

bool PressShark(XElementStep&) { return true; }
