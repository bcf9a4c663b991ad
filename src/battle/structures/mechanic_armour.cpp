#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

void CXBox::OnMoveAIMechanic() {}

void CXBox::OnAttackMechanic() {}

void CXBox::SetMechanicAttack01() {}

void CXBox::SetMechanicAttack02() {}

void CXBox::SetMechanicAttack03() {}

const BoxRules kMechanicBox;

void CXBox::OnAttackCollide() {}
