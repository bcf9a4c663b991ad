#include "battle/structures/box.h"

void CXBox::SetBaseIndex(int /*index*/) {}

void CXBox::SetBaseGroup() {}

void CXBox::SetAttackBoxBase(float /*base*/, float /*rate*/) {}

bool CXBox::ResetCreateBase(int /*appear*/) { return false; }

void CXBox::SetAvilitiesEnemyBase() {}

void CXBox::OnMoveBaseTarget(float /*speed*/) {}
