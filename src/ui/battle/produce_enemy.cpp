#include "ui/battle/create_button.h"

void CXGameUIBattleCreateButton::OnMoveEnemy() {}
