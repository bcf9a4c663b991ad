#include "battle/objects/fx.h"

bool CXFx::OnRenderCount() { return false; }

bool CXFx::OnRenderFont() { return false; }
