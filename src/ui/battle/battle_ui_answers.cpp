#include "ui/battle/battle_ui.h"

void CXRenderBattleUI::OnCheckPopUp() {}

void CXRenderBattleUI::SetPopUp(CXGameUIPopUp* /*popup*/, int& /*action*/) {}
