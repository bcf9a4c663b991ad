#pragma once

#include "art.h"
#include "picture.h"
#include "rig.h"

// The texture of a figure: every cell of the rigs filled with the drawings and colours that the
// description's line names. Several drawings joined by "+" lie over one another.
// Where `layout` says so, the face is there a second time.
Picture drawSkin(const Line& line, const Rigs& rigs, const Art& art, const Layout& layout = {});
