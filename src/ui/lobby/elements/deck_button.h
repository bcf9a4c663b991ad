#pragma once

#include "platform/vectors.h"

struct XElementStep;

// The button beside the selected unit that puts it into a deck in front, or takes it out. Also
// keeps the scene's mark of whether the unit stands in one.
void MoveDeckButton(XElementStep& step, int family);

// A button of the unit's panel, with a touch box larger than its picture.
bool IsPartTappedLarge(XElementStep& step, int button, int motion, const PVRTVec2& pos);

// Only units that began a paused battle can leave it and come back. `unit` is its code in a deck.
bool BeganBattle(int unit);
