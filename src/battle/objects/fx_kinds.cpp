#include "battle/objects/fx.h"

void CXFx::OnMoveTarget() {}

bool CXFx::OnInitialAlpha() { return false; }

void CXFx::OnCheckEnd() {}
