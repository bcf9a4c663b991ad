#include "battle/structures/box.h"

void CXBox::OnAnimation() {}

void CXBox::OnMoveAnimation() {}

void CXBox::OnDrawPlayerHPBar() {}

void CXBox::CreateBoxObject() {}
