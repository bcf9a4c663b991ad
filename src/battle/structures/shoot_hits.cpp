#include "battle/structures/shoot.h"

void CXShoot::OnSendMessage(int /*message*/, CXObj* /*sender*/) {}

void CXShoot::OnCheck() {}

void CXShoot::OnAttack() {}

void CXShoot::OnCollide() {}

void CXShoot::OnCollideTile() {}

void CXShoot::OnCollideTileShoot() {}

void CXShoot::OnCollideBox() {}

void CXShoot::OnCollideLanding(CXObj* /*surface*/) {}

void CXShoot::OnCollideWall(CXObj* /*wall*/) {}

void CXShoot::SetJumpCount() {}

void CXShoot::OnDeactive() {}
