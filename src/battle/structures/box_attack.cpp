#include "battle/structures/box.h"

void CXBox::OnMoveAI() {}

void CXBox::OnMoveBase() {}

void CXBox::OnAttack() {}

void CXBox::OnAttackCollide() {}

void CXBox::SetTargetBase() {}
