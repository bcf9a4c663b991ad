#include "battle/structures/box.h"

void CXBox::OnCheck() {}

void CXBox::OnCollide() {}

void CXBox::OnCollideBox() {}

void CXBox::OnCollideLanding(CXObj* /*surface*/) {}

void CXBox::OnCollideWall(CXObj* /*wall*/) {}

void CXBox::OnCheckFX() {}

bool CXBox::OnCheckBackGnd() { return false; }

void CXBox::SetJumpCount() {}
