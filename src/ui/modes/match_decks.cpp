#include "ui/modes/match_build.h"

XMatchBands DrawMatchBands() { return {}; }

void BuildMatch(CXGameUIScene& /*scene*/, const XMatchBands& /*bands*/) {}
