#include "ui/modes/match_build.h"

void CountMatch(CXGameUIScene& /*scene*/, bool /*waiting*/) {}

void FindTeamLeaders(CXGameUIScene& /*scene*/) {}
