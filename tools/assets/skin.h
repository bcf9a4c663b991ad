#pragma once

#include "art.h"
#include "picture.h"
#include "rig.h"

// The texture of a figure: every cell of the rigs filled with the drawings and colours that the
// description's line names. Several drawings joined by "+" lie over one another.
Picture drawSkin(const Line& line, const Rigs& rigs, const Art& art);
