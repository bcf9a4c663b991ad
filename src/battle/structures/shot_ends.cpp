#include "battle/structures/shoot.h"

void CXShoot::Release() {}

void CXShoot::SetReleaseFX() {}
