#pragma once

#include "data/rosters.h"

// What a suit (its element) does at a level, from 0. All 0 for other numbers.
XSuitsAbility GetSuitAbilities(int suit, float level);
float GrowSuitAbility(float value, float level);  // by a tenth with each level
