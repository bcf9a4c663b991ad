#include "ui/battle/battle_ui.h"

int CXRenderBattleUI::OnLoadTexture() { return 1; }
