#pragma once

#include "art.h"
#include "picture.h"
#include "rig.h"

// The texture of a figure: every cell of the rigs filled with the drawings and colours that the
// description's line names. Several drawings joined by "+" lie over one another.
// With a place for a cockpit's cut, the face is there once more, and the cells lie below it.
Picture drawSkin(const Line& line, const Rigs& rigs, const Art& art, const Box& cockpit = {});
