#include "ui/battle/battle_ui.h"

int CXRenderBattleUI::OnLoadTexture() {
  SetEnable();
  return 1;
}
