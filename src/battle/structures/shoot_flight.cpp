/*
 * Leaves four flight hooks empty, so calling them changes nothing.
 */
#include "battle/structures/shoot.h"

void CXShoot::OnStraight() {}

void CXShoot::OnMissile() {}

void CXShoot::OnTrace() {}

void CXShoot::OnTwist() {}
