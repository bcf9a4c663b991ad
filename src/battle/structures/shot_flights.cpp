#include "battle/structures/shoot.h"

void CXShoot::OnMoveTarget() {}

void CXShoot::OnMovedItems() {}

void CXShoot::OnBoxLaser() {}

void CXShoot::OnAnimationShoot() {}
